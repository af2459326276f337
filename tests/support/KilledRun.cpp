#include "support/KilledRun.h"

#include <dlfcn.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <stdexcept>

static std::atomic<int> changesLeft{0};

template <class... Parameters>
static int change(const char* name, Parameters... parameters) {
  if (--changesLeft == 0) kill(getpid(), SIGKILL);
  return reinterpret_cast<int (*)(Parameters...)>(dlsym(RTLD_NEXT, name))(parameters...);
}

// These stand between the game and the system.
extern "C" {
int rename(const char* from, const char* to) noexcept { return change("rename", from, to); }
int unlink(const char* path) noexcept { return change("unlink", path); }
int fsync(int file) { return change("fsync", file); }
int fdatasync(int file) { return change("fdatasync", file); }
}

namespace mirrowen {

bool killedRun(int at, const std::function<void(const std::function<void()>& begin)>& play) {
  std::fflush(nullptr);
  const pid_t run = fork();
  if (run < 0) throw std::runtime_error("no process for a run");
  if (run == 0) {
    play([at] { changesLeft = at; });
    _exit(0);
  }
  int status = 0;
  waitpid(run, &status, 0);
  if (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) return true;
  if (!WIFEXITED(status) || WEXITSTATUS(status) != 0) throw std::runtime_error("a run has failed");
  return false;
}

}  // namespace mirrowen
