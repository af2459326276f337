/*
 * Reads and writes whole files through POSIX calls, and finds those that come with the program.
 * The helpers leave the reason of a failure in errno and fail() turns it into the exception, so
 * nothing may change errno in between. Replacing goes through a draft that takes the file's name
 * only once it is flushed; overwriting reserves the room first and then writes in place.
 */
#include "engine/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <stdexcept>
#include <system_error>
#include <thread>

#include "engine/FilesAhead.h"

namespace engine {

namespace {

[[noreturn]] void fail(const char* what, const std::filesystem::path& path) {
  throw std::system_error(errno, std::generic_category(), std::string("can't ") + what + " " + path.string());
}

class OpenFile {
 public:
  OpenFile(const std::filesystem::path& path, int flags)
      : m_file(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
  ~OpenFile() {
    if (m_file >= 0) close(m_file);
  }
  OpenFile(const OpenFile&) = delete;

  explicit operator bool() const { return m_file >= 0; }
  int number() const { return m_file; }

 private:
  int m_file;
};

bool writeAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = write(file, bytes.data(), bytes.size());
    // An interrupted write is tried again, and a short one goes on with what is left.
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) bytes.remove_prefix(size_t(written));
  }
  return true;
}

bool allocate(const OpenFile& file, uintmax_t size) {
  // posix_fallocate returns its error instead of setting errno; stored there, it reaches fail()
  // like the others.
  errno = posix_fallocate(file.number(), 0, off_t(size));
  return errno == 0;
}

}  // namespace

static std::optional<std::string> tryToRead(const std::filesystem::path& path) {
  const OpenFile file(path, O_RDONLY);
  if (!file && errno == ENOENT) return {};
  if (!file) fail("read", path);
  keepInMind(path);

  std::string bytes;
  struct stat found;
  // The size only spares the string from growing; reading goes on until nothing more comes.
  if (fstat(file.number(), &found) == 0) bytes.reserve(size_t(found.st_size));
  char part[64 * 1024];
  while (const ssize_t count = read(file.number(), part, sizeof part)) {
    if (count < 0 && errno != EINTR) fail("read", path);
    if (count > 0) bytes.append(part, size_t(count));
  }
  return bytes;
}

// A disk that does not answer may do so a moment later, and much may depend on it.
std::optional<std::string> readFile(const std::filesystem::path& path) {
  for (int attempt = 1;; ++attempt) {
    try {
      return tryToRead(path);
    } catch (const std::system_error& e) {
      // Only an input/output error is worth another try: after two pauses of 50 ms the third
      // failure goes to the caller.
      if (e.code() != std::errc::io_error || attempt == 3) throw;
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
  }
}

void replaceFile(const std::filesystem::path& path, std::string_view bytes) {
  const std::filesystem::path folder = path.has_parent_path() ? path.parent_path() : ".";
  std::filesystem::create_directories(folder);
  std::filesystem::path draft = path;
  draft += ".new";
  const OpenFile file(draft, O_WRONLY | O_CREAT | O_TRUNC);
  // The order matters: were the draft renamed before fsync, a power cut could leave the file's
  // name on incomplete content.
  if (!file || !writeAll(file.number(), bytes) || fsync(file.number()) != 0 ||
      rename(draft.c_str(), path.c_str()) != 0) {
    // unlink may set errno anew, and fail() has to tell the first error.
    const int error = errno;
    unlink(draft.c_str());
    errno = error;
    fail("write", path);
  }
  flushFolder(folder);
}

void flushFolder(const std::filesystem::path& folder) {
  const OpenFile directory(folder, O_RDONLY | O_DIRECTORY);
  if (directory) fsync(directory.number());
}

void overwriteFile(const std::filesystem::path& path, std::string_view bytes) {
  const OpenFile file(path, O_WRONLY | O_CREAT);
  // Room is reserved before the first old byte is lost. ftruncate then cuts off the tail of an old
  // file that was longer.
  if (!file || !allocate(file, bytes.size()) || !writeAll(file.number(), bytes) ||
      ftruncate(file.number(), off_t(bytes.size())) != 0 || fsync(file.number()) != 0) {
    fail("write", path);
  }
}

void makeRoom(const std::filesystem::path& path, uintmax_t size) {
  const OpenFile file(path, O_WRONLY | O_CREAT);
  if (!file || !allocate(file, size)) fail("write", path);
}

// A run holds an exclusive lock on the folder, which end() turns into a shared one. So when the
// shared lock can be had here, the holder is ending: this run lets go and tries again after 50 ms.
// When it can't, the holder is still going on.
FolderClaim::FolderClaim(const std::filesystem::path& folder)
    : m_file(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
  // Some disks know no claims; that keeps nobody from playing.
  while (flock(m_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    // Only a run that is ending shares its claim.
    if (flock(m_file, LOCK_SH | LOCK_NB) != 0) {
      // The destructor does not run when the constructor throws.
      close(m_file);
      throw std::runtime_error("The game is open already");
    }
    flock(m_file, LOCK_UN);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
}

void FolderClaim::end() { flock(m_file, LOCK_SH | LOCK_NB); }

FolderClaim::~FolderClaim() {
  if (m_file >= 0) close(m_file);
}

std::filesystem::path programPath(std::string_view name) {
  static const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
  return program.parent_path() / name;
}

static std::filesystem::path& assetFolder() {
  static std::filesystem::path folder = programPath("assets");
  return folder;
}

std::filesystem::path assetPath(std::string_view name) { return assetFolder() / name; }

void setAssetFolder(std::filesystem::path folder) { assetFolder() = std::move(folder); }

}  // namespace engine
