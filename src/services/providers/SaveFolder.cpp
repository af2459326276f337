/*
 * Replaces several files as one by renaming folders. Write fills the draft and renames it, and
 * Recover moves the files to their places, both after a Write and after a break.
 */
#include "services/providers/SaveFolder.h"

#include <algorithm>
#include <system_error>

#include "engine/Files.h"
#include "foundation/DirectoryUtils.h"
#include "foundation/Engine.h"

namespace mirrowen {

namespace fs = std::filesystem;

static constexpr const char* draft = "draft";
static constexpr const char* whole = "whole";

// None where there is no such folder.
static std::vector<std::string> namesIn(const fs::path& folder) {
  std::vector<std::string> names;
  std::error_code missing;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, missing)) {
    names.push_back(entry.path().filename().string());
  }
  return names;
}

static void renameIfThere(const fs::path& from, const fs::path& to) {
  std::error_code error;
  fs::rename(from, to, error);
  if (error && error != std::errc::no_such_file_or_directory) throw fs::filesystem_error("", from, to, error);
}

void SaveFolder::Recover() const {
  for (const std::string& name : namesIn(m_path / whole)) {
    // After a break between these two renames the old file is a spare already, so its absence is
    // no error.
    renameIfThere(m_path / name, spareOf(name));
    fs::rename(m_path / whole / name, m_path / name);
  }
  renameIfThere(m_path / whole, m_path / draft);
  // What never became whole doesn't count and only serves as spares again.
  for (const std::string& name : namesIn(m_path / draft)) fs::rename(m_path / draft / name, spareOf(name));
}

void SaveFolder::Write(std::vector<File> files) const {
  if (files.empty()) return;
  if (!DirectoryUtils::EnsurePathExists(m_path / draft)) {
    throw std::system_error(std::make_error_code(std::errc::not_a_directory), m_path.string());
  }
  // Also empties the draft, so that only files of this call become whole.
  Recover();
  for (File& file : files) {
    std::error_code isNew;
    const auto length = fs::file_size(m_path / file.name, isNew);
    // 80 bytes over a file of 100 get 20 zero bytes at the end.
    if (!isNew && length > file.bytes.size()) file.bytes.resize(length);
    renameIfThere(spareOf(file.name), m_path / draft / file.name);
    overwriteFile(m_path / draft / file.name, file.bytes);
  }
  fs::rename(m_path / draft, m_path / whole);
  // Comes before Recover touches the old files, so that the rename is on the disk first.
  flushFolder(m_path);
  Recover();
}

void SaveFolder::Reserve(const std::string& name) const {
  makeRoom(spareOf(name), fs::file_size(m_path / name));
}

}  // namespace mirrowen
