#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace mirrowen {

// Names what animators ask for without declaring it as a parameter, each with its template and object. A
// trigger that nobody declares stays set for ever.
std::vector<std::string> findUndeclaredParameters(const std::filesystem::path& templates);

}  // namespace mirrowen
