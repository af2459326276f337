#pragma once

#include <filesystem>

#include "engine/Async.h"
#include "foundation/Engine.h"

namespace mirrowen {

// What a tester hands in: the log report, the saves and a picture of the screen, in a folder of its own below
// Reports/. Whoever gets it starts the game where the tester was: ./play --set play.report=FOLDER. Where an
// IssueTracker is set up, it gets a new issue with the same files.
struct BugReporter {
  static Async<> SendBugReport();
  // Without a word to anybody.
  static std::filesystem::path WriteReport();
  // Shows what the developers' chat says of it.
  static Async<> OpenIssueInSlack(std::string issueKey);
};

}  // namespace mirrowen
