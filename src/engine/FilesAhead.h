#pragma once

#include <filesystem>

namespace engine {

class Worker;

// A start reads hundreds of small files, one after the other, and on a slow disk would wait for each. So a
// run keeps in mind what it reads, and the next one has many threads read the same at once: when somebody
// needs a file, the system has it in memory already, and the pictures that are shown first are unpacked.

// Whoever reads a file that the next start needs, too, says so. Any thread may.
void keepInMind(const std::filesystem::path& file);
// Begins with what the last start has left in that folder. Returns at once.
void readFilesAhead(const std::filesystem::path& folder);
// The start is over: the worker writes there what the next one needs.
void rememberFiles(const std::filesystem::path& folder, Worker& worker);

}  // namespace engine
