#pragma once

#include <filesystem>
#include <map>
#include <string>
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

// Makes databases of the text sources; content/README.md tells how they are written.
CompiledContent compileContent(const std::filesystem::path& contentFolder);

}  // namespace mirrowen
