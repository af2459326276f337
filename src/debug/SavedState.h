#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/Clock.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The player's progress as a folder with the files of all models, as they lie on the device: snapshots that
// developers go back to, and what a tester hands in with a report.
struct SavedState {
  // Throws a std::system_error when it can't be written.
  static void Save(const std::filesystem::path& folder);
  // In place of the present progress, with the game built anew. Throws what is wrong with a file, with the
  // progress as it was.
  static void Load(const std::filesystem::path& folder);

  static std::vector<std::string> Snapshots();
  static std::filesystem::path SnapshotFolder(const std::string& name);

  // Plays on from a report: ./play --set play.report=FOLDER. Gives a data folder of its own for that, below
  // the usual one, and sets the clock to the moment of the report.
  static std::filesystem::path Unpack(const std::filesystem::path& report,
                                      const std::filesystem::path& dataFolder,
                                      Ref<Clock>& clock);
};

}  // namespace mirrowen
