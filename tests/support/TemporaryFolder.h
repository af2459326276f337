#pragma once

#include <cstdlib>
#include <filesystem>

namespace engine {

// A folder of its own for a test that writes files.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "mirrowen-XXXXXX").string();
    path = mkdtemp(name.data());
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path); }
  TemporaryFolder(const TemporaryFolder&) = delete;

  std::filesystem::path path;
};

}  // namespace engine
