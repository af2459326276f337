#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "content/framework/VeskDatabase.h"

namespace mirrowen {

struct CompiledContent {
  std::map<std::string, Ref<VeskDatabase>> databases;  // by the name of their file
  // All of them, each with the file, row and field where it is.
  std::vector<std::string> mistakes;
  // What the game can't play or show yet. It leaves that out.
  std::vector<std::string> gaps;
};

// Members that an object has twice, with their place. Libraries keep one of them, and don't tell.
std::vector<std::string> findDoubles(std::string_view json);

// Makes databases of the text sources; content/README.md tells how they are written.
CompiledContent compileContent(const std::filesystem::path& contentFolder);

}  // namespace mirrowen
