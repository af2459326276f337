/*
 * Makes, empties and copies folders through std::filesystem; EnsurePathExists() reports failure by
 * its result, the others by exceptions.
 */
#include "foundation/DirectoryUtils.h"

namespace mirrowen {

namespace fs = std::filesystem;

bool DirectoryUtils::EnsurePathExists(const fs::path& path) {
  std::error_code error;
  fs::create_directories(path, error);
  // create_directories() also returns false for a folder that was there already, so the answer
  // comes from looking at the path itself.
  return fs::is_directory(path, error);
}

void DirectoryUtils::RecreateDirectory(const fs::path& directory) {
  fs::remove_all(directory);
  fs::create_directories(directory);
}

void DirectoryUtils::DirectoryCopy(const fs::path& source, const fs::path& target, bool copySubDirs) {
  if (!fs::is_directory(source)) {
    throw fs::filesystem_error("Source directory does not exist or could not be found",
                               source,
                               std::make_error_code(std::errc::no_such_file_or_directory));
  }
  fs::create_directories(target);
  // Without the recursive option, only the files directly in the source are copied, and its
  // subfolders are left out.
  fs::copy(source, target, copySubDirs ? fs::copy_options::recursive : fs::copy_options::none);
}

void DirectoryUtils::CopyFileToDirectory(const fs::path& file, const fs::path& folder, bool overwrite) {
  EnsurePathExists(folder);
  fs::copy_file(file,
                folder / file.filename(),
                overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none);
}

}  // namespace mirrowen
