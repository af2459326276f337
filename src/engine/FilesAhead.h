#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace engine {

// A start reads hundreds of small files, one after the other, and on a slow disk would wait for each. So a
// run keeps in mind what it reads, and the next one has many threads read the same at once: when somebody
// needs a file, the system has it in memory already.

// Whoever reads a file that the next start needs, too, says so. Any thread may.
void keepInMind(const std::filesystem::path& file);
// All of them, in their order. Those that come later are not kept in mind.
std::vector<std::string> filesOfThisStart();
// Returns at once.
void readFilesAhead(std::vector<std::string> files);

}  // namespace engine
