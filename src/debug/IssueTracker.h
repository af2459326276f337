#pragma once

#include <filesystem>
#include <string>

#include "engine/Async.h"
#include "engine/Http.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The developers' issue tracker and their chat, which tells of each new issue. Where they are, and who may
// write there, stands in the settings of the developer's own machine (settings.txt in the data folder), never
// in the game:
//
//   tracker.address = https://…/rest/api/2/    chat.address = https://…/api/
//   tracker.web = https://…                    chat.web = https://…/
//   tracker.token = …                          chat.token = …
//   tracker.project = …                        chat.channel = …
//   tracker.reporter = …
//
// What fails says so in the log, and gives an empty text.
struct IssueTracker {
  static bool IsConfigured();
  // Gives the key of the new issue.
  static Async<std::string> CreateIssue(std::string summary, std::string description);
  static Async<bool> SendAttachment(std::string issueKey,
                                    std::filesystem::path file,
                                    std::string contentType);
  static std::string UrlOf(const std::string& issueKey);
  // Where the chat speaks of it: a page of the chat itself, and no other.
  static Async<std::string> FindSlackIssue(std::string issueKey);
};

}  // namespace mirrowen
