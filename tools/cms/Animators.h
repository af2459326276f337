#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace mirrowen {

// Names what animators ask for without declaring it as a parameter, each with its template and object: a
// trigger that nobody declares stays set for ever. Also what clips tell animators and none of them knows, and
// sounds that aren't in the folder of sounds: nothing would be heard.
std::vector<std::string> findSlipsInTemplates(const std::filesystem::path& templates,
                                              const std::filesystem::path& sounds);

}  // namespace mirrowen
