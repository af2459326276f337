/*
 * Puts its own versions of some file calls before those of the system, to kill a process at a
 * chosen change, look at the files around changes, or make a file fail. killedRun plays in a
 * forked child and tells from its end whether the kill came. EachChange and BadSector set shared
 * state when made and clear it when destroyed, so one of each can be in use at a time.
 */
#include "support/KilledRun.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <stdexcept>
#include <string_view>

// Counts down to the kill. At 0 there is none, since the first change takes it to -1 and past the
// end; 1 means the very first change.
static std::atomic<int> changesLeft{0};
static std::atomic<int> changes{0};
static std::atomic<bool> isWatched{false};
static std::mutex watching;
static std::function<void()> look;
static thread_local bool isLooking = false;

template <class... Parameters>
static int change(bool changesFolder, int (*next)(Parameters...), Parameters... parameters) {
  // The look may change files itself. Those calls go straight on, as they would otherwise wait for
  // the lock that their own thread holds.
  if (isLooking) return next(parameters...);
  // The kill comes before the change is done: with 3, two changes happen and the third doesn't.
  // SIGKILL can't be caught, so nothing gets flushed or tidied up.
  if (--changesLeft == 0) kill(getpid(), SIGKILL);
  ++changes;
  if (!isWatched || !changesFolder) return next(parameters...);
  // Nothing changes while somebody looks.
  const std::lock_guard lock(watching);
  isLooking = true;
  if (look) look();
  isLooking = false;
  return next(parameters...);
}

static std::string unwritable;
static ino_t unreadable = 0;

// Stands last in its conditions, so errno is set only when the call is really refused.
static bool refuse() {
  errno = EIO;
  return true;
}
// A file may get another name, and another one its name.
static bool refusesToRead(const char* path) {
  struct stat file;
  return unreadable != 0 && stat(path, &file) == 0 && file.st_ino == unreadable && refuse();
}
static bool refusesToWrite(const char* path) { return !unwritable.empty() && unwritable == path && refuse(); }

// Finds the next function of that name after this one. Calling it by its plain name would lead
// back here.
#define NEXT(name, ...) reinterpret_cast<int (*)(__VA_ARGS__)>(dlsym(RTLD_NEXT, name))

// These stand between the game and the system.
extern "C" {
int rename(const char* from, const char* to) noexcept {
  static const auto next = NEXT("rename", const char*, const char*);
  if (refusesToWrite(to)) return -1;
  return change(true, next, from, to);
}
int open(const char* path, int flags, ...) {
  static const auto next = NEXT("open", const char*, int, mode_t);
  va_list more;
  va_start(more, flags);
  // A mode is passed only when a file may be created. Without such flags none is read, as there
  // may be no argument.
  const mode_t mode = flags & (O_CREAT | O_TMPFILE) ? va_arg(more, mode_t) : 0;
  va_end(more);
  // Opening for both reading and writing counts as writing.
  const bool isWritten = (flags & O_ACCMODE) != O_RDONLY;
  return (isWritten ? refusesToWrite(path) : refusesToRead(path)) ? -1 : next(path, flags, mode);
}
int unlink(const char* path) noexcept {
  static const auto next = NEXT("unlink", const char*);
  // A database has its own ways, and can't be looked at while it does that.
  return change(std::string_view(path).find(".db-") == std::string_view::npos, next, path);
}
int fsync(int file) {
  static const auto next = NEXT("fsync", int);
  return change(false, next, file);
}
// What is being written has another name until it is whole.
ssize_t write(int file, const void* bytes, size_t size) {
  static const auto next = reinterpret_cast<decltype(&write)>(dlsym(RTLD_NEXT, "write"));
  // Counted for EachChange but not for the kill, so count can be higher than the number of places
  // where killedRun can strike.
  ++changes;
  return next(file, bytes, size);
}
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t at) {
  static const auto next = reinterpret_cast<decltype(&pwrite64)>(dlsym(RTLD_NEXT, "pwrite64"));
  ++changes;
  return next(file, bytes, size, at);
}
int fdatasync(int file) {
  static const auto next = NEXT("fdatasync", int);
  return change(false, next, file);
}
}

namespace mirrowen {

bool killedRun(int at, const std::function<void(const std::function<void()>& begin)>& play) {
  // Otherwise the child would get a copy of the text still in the buffers, and it could be printed
  // twice.
  std::fflush(nullptr);
  const pid_t run = fork();
  if (run < 0) throw std::runtime_error("no process for a run");
  if (run == 0) {
    // The count starts when play calls begin, so changes made while it prepares don't use it up.
    play([at] { changesLeft = at; });
    // Leaves without the exit handlers and static destructors that the child has copied from its
    // parent.
    _exit(0);
  }
  int status = 0;
  waitpid(run, &status, 0);
  // True means that the kill came. False means that play ended before reaching that change, so a
  // caller who raises the number from 1 can stop there.
  if (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) return true;
  if (!WIFEXITED(status) || WEXITSTATUS(status) != 0) throw std::runtime_error("a run has failed");
  return false;
}

EachChange::EachChange(std::function<void()> call) {
  const std::lock_guard lock(watching);
  changes = 0;
  look = std::move(call);
  // Set last, because change reads it before taking the lock.
  isWatched = true;
}

int EachChange::count() const { return changes; }

EachChange::~EachChange() {
  // No new look begins after this, and taking the lock waits for one still going on. A thread that
  // got past the check before finds look empty, hence the test in change.
  isWatched = false;
  const std::lock_guard lock(watching);
  look = nullptr;
}

BadSector::BadSector(const std::filesystem::path& file, Refuses what) {
  struct stat found;
  // Writing goes by the path, which has to be spelled just as the game spells it. Reading goes by
  // the file's inode, so the file has to exist already, or nothing is refused.
  if (what == Refuses::Writing) {
    unwritable = file;
  } else if (stat(file.c_str(), &found) == 0) {
    unreadable = found.st_ino;
  }
}

BadSector::~BadSector() {
  unwritable.clear();
  unreadable = 0;
}

}  // namespace mirrowen
