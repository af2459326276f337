/*
 * Puts its own read, pread64, posix_fadvise and fsync before those of the system; each finds the
 * next one through dlsym and passes the call on. Reads wait for the moment whenRead keeps for a
 * file, advice only sets that moment, and fsync waits each time. Until slowDownDisk is called the
 * delay is 0 and nothing waits.
 */
#include "SlowDisk.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <mutex>
#include <thread>
#include <unordered_map>

using Clock = std::chrono::steady_clock;

static std::atomic<int64_t> delay{0};  // in microseconds

static Clock::time_point whenRead(int file) {
  static std::mutex mutex;
  static auto& files = *new std::unordered_map<ino_t, Clock::time_point>;  // read until the program ends
  struct stat found;
  // The empty time point lies in the past, so sleep_until returns at once.
  if (delay == 0 || fstat(file, &found) != 0 || !S_ISREG(found.st_mode) || found.st_size == 0) return {};
  const std::lock_guard lock(mutex);
  // The first moment stays: with 8 ms, a file announced at 0 and read at 5 waits 3 more.
  return files.try_emplace(found.st_ino, Clock::now() + std::chrono::microseconds(delay)).first->second;
}

#define NEXT(name) reinterpret_cast<decltype(&(name))>(dlsym(RTLD_NEXT, #name))

// These stand between the game and the system.
extern "C" {
ssize_t read(int file, void* bytes, size_t size) {
  static const auto next = NEXT(read);
  std::this_thread::sleep_until(whenRead(file));
  return next(file, bytes, size);
}
ssize_t pread64(int file, void* bytes, size_t size, off64_t at) {
  static const auto next = NEXT(pread64);
  std::this_thread::sleep_until(whenRead(file));
  return next(file, bytes, size, at);
}
int posix_fadvise(int file, off_t at, off_t size, int advice) noexcept {
  static const auto next = NEXT(posix_fadvise);
  (void)whenRead(file);
  return next(file, at, size, advice);
}
int fsync(int file) {
  static const auto next = NEXT(fsync);
  std::this_thread::sleep_for(std::chrono::microseconds(delay));
  return next(file);
}
}

void slowDownDisk(double milliseconds) { delay = int64_t(1000 * milliseconds); }
