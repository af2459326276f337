#pragma once

#include <filesystem>

namespace mirrowen {

// For the folders that saves and downloads lie in. Unless told otherwise, what fails throws a
// std::filesystem::filesystem_error.
struct DirectoryUtils {
  // Makes the folder, and those around it, where it is missing. False when it can't.
  static bool EnsurePathExists(const std::filesystem::path& path);
  // Leaves it empty.
  static void RecreateDirectory(const std::filesystem::path& directory);
  // Throws when the source is missing, or the target has a file of the same name.
  static void DirectoryCopy(const std::filesystem::path& source,
                            const std::filesystem::path& target,
                            bool copySubDirs);
  static void CopyFileToDirectory(const std::filesystem::path& file,
                                  const std::filesystem::path& folder,
                                  bool overwrite = true);
};

}  // namespace mirrowen
