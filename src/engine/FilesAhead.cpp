#include "engine/FilesAhead.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

namespace {

struct Files {
  std::mutex mutex;
  std::vector<std::string> names;
  bool isStarting = true;
};
Files& files() {
  static Files& files = *new Files;  // threads may still read when the program ends
  return files;
}

void read(const std::string& file) {
  const int number = open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (number < 0) return;
  // The system goes on by itself. Of long ones, such as music, only the beginning is needed soon.
  posix_fadvise(number, 0, 1 << 20, POSIX_FADV_WILLNEED);
  close(number);
}

}  // namespace

void keepInMind(const std::filesystem::path& file) {
  Files& all = files();
  const std::lock_guard lock(all.mutex);
  if (all.isStarting) all.names.push_back(file.string());
}

std::vector<std::string> filesOfThisStart() {
  Files& all = files();
  const std::lock_guard lock(all.mutex);
  all.isStarting = false;
  return std::exchange(all.names, {});
}

void readFilesAhead(std::vector<std::string> files) {
  // They hardly do anything but wait for the disk to tell where the files are.
  constexpr size_t most = 24;
  const size_t threads = std::min(files.size(), most);
  const auto all = std::make_shared<const std::vector<std::string>>(std::move(files));
  const auto next = std::make_shared<std::atomic<size_t>>(0);
  for (size_t i = 0; i < threads; ++i) {
    std::thread([all, next] {
      for (size_t file; (file = (*next)++) < all->size();) read((*all)[file]);
    }).detach();
  }
}

}  // namespace engine
