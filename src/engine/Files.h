#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Nothing when there is no such file; throws a std::system_error when it can't be read.
std::optional<std::string> readFile(const std::filesystem::path& path);

// Makes `bytes` the whole content of a file, and its folder where that is missing. Whatever happens
// meanwhile, the file holds either the old or the new content. Only its owner can read it. Throws a
// std::system_error, with the old content in place, when it can't be written.
void replaceFile(const std::filesystem::path& path, std::string_view bytes);

// The same in place, which needs no room but for what the file grows by, and fails with the old content in
// place when there is none. What ends it halfway damages the file.
void overwriteFile(const std::filesystem::path& path, std::string_view bytes);

// Gives a file at least that size, so that it can be overwritten on a full disk.
void makeRoom(const std::filesystem::path& path, uintmax_t size);

// Makes what was renamed in a folder outlast a power cut.
void flushFolder(const std::filesystem::path& folder);

// Keeps a folder to one run of the program for as long as it lives. Throws a std::runtime_error when another
// run has it, and waits for one that is ending.
class FolderClaim {
 public:
  explicit FolderClaim(const std::filesystem::path& folder);
  ~FolderClaim();
  FolderClaim(const FolderClaim&) = delete;
  FolderClaim& operator=(const FolderClaim&) = delete;

  // The run is ending.
  void end();

 private:
  int m_file;
};

// A file that was built with the program and lies beside it.
std::filesystem::path programPath(std::string_view name);

// A file of those that come with the program, by its path in the folder `assets`.
std::filesystem::path assetPath(std::string_view name);
// Another folder takes the place of `assets` from now on: one that shows the same files, and some more.
void setAssetFolder(std::filesystem::path folder);

}  // namespace engine
