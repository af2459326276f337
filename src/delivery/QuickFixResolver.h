#pragma once

#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

class CMSService;
class QuickFixConfiguration;
class QuickFixPatchData;

// Corrects the loaded content by what the backend says: each title-data value "quickFix:…" is a
// QuickFixConfiguration as JSON, and holds for the players whom its conditions mean. What can't be applied is
// logged and left out.
//
//   title quickFix:1={"m_id": "cheaper tulips", "m_csvData": "Container:gameplay.gameEntities\n…"}
class QuickFixResolver {
 public:
  explicit QuickFixResolver(CMSService& content) : m_content(content) {}

  void LoadAndResolve();

  // A correction may end the game; then it must not do so at each start. False for those with which the town
  // did not open twice running: they are left out until they change.
  static bool BeginTrial();
  // The town is open, or the player leaves or is asked something on the way there: that is no crash.
  static void EndTrial();

 private:
  void apply(const std::string& key, const QuickFixConfiguration& fix);
  void patch(const QuickFixPatchData& patch, const std::string& origin);

  CMSService& m_content;
};

}  // namespace mirrowen
