#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "ContentCompiler.h"

namespace mirrowen {

// What is written correctly and still goes wrong without a word in the game: levels that a path doesn't have,
// names that a lesson or a scene never gave, items that no customer will want, texts that one language lacks,
// events that nobody delivers, letters whose gifts don't exist, and what nothing in the game leads to. Each
// with its place, in the order of the content. `assets` is the folder that has backend.json and the map.
std::vector<std::string> findOversights(const CompiledContent& content, const std::filesystem::path& assets);

}  // namespace mirrowen
