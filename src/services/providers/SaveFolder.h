#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace mirrowen {

// The folder with the files of all models. What is written together is there together: a game that is killed
// meanwhile, or whose device loses its power, finds either all of the new files or all of the old ones.
//
// New files are written in the folder "draft". Renamed to "whole" they count, and go to their places one by
// one; the next start ends what was left of that. The file that each of them replaces stays as NAME.spare and
// becomes the next draft, so that progress can be saved on a full disk, too.
class SaveFolder {
 public:
  struct File {
    std::string name;
    std::string bytes;
  };

  explicit SaveFolder(std::filesystem::path path) : m_path(std::move(path)) {}

  // Before anything is read.
  void Recover() const;
  // No file gets shorter. Throws a std::system_error when there is no room, with the old files in place.
  void Write(std::vector<File> files) const;
  // Makes room for the next draft of a file that is there.
  void Reserve(const std::string& name) const;

 private:
  std::filesystem::path spareOf(const std::string& name) const { return m_path / (name + ".spare"); }

  std::filesystem::path m_path;
};

}  // namespace mirrowen
