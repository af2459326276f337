#include "engine/FilesAhead.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <fstream>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/Files.h"
#include "engine/Worker.h"
#include "engine/draw/Picture.h"

namespace engine {

namespace {

// What a start has read, and after an empty line the pictures that it has shown.
constexpr const char* listOfFiles = "files.txt";

struct Files {
  std::mutex mutex;
  std::vector<std::string> names;
  bool isStarting = true;
};
Files& files() {
  static Files& files = *new Files;  // threads may still read when the program ends
  return files;
}
Picture::Readings unpacked;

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

void readFilesAhead(const std::filesystem::path& folder) {
  std::ifstream list(folder / listOfFiles);
  std::vector<std::string> names, pictures;
  std::string line;
  while (std::getline(list, line) && !line.empty()) names.push_back(line);
  while (std::getline(list, line)) pictures.push_back(line);
  // They hardly do anything but wait for the disk to tell where the files are.
  constexpr size_t most = 24;
  const size_t threads = std::min(names.size(), most);
  const auto all = std::make_shared<const std::vector<std::string>>(std::move(names));
  const auto next = std::make_shared<std::atomic<size_t>>(0);
  for (size_t i = 0; i < threads; ++i) {
    std::thread([all, next] {
      for (size_t file; (file = (*next)++) < all->size();) read((*all)[file]);
    }).detach();
  }
  unpacked = Picture::readAhead(pictures);
}

void rememberFiles(const std::filesystem::path& folder, Worker& worker) {
  unpacked.clear();
  std::string list;
  {
    Files& all = files();
    const std::lock_guard lock(all.mutex);
    // The game may be built anew, long after the start.
    if (!std::exchange(all.isStarting, false)) return;
    for (const std::string& name : std::exchange(all.names, {})) list += name + "\n";
  }
  list += "\n";
  for (const std::string& picture : Picture::loadedFiles()) list += picture + "\n";
  (void)worker.run([list, file = folder / listOfFiles] { replaceFile(file, list); });
}

}  // namespace engine
