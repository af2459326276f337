#pragma once

#include <vector>

#include "analytics/IABTestManager.h"
#include "foundation/Engine.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {

class ABTestDefinition;
class CMSService;

// Gives the player a variant of each A/B test that runs, and keeps to it: it stands in the save, and in the
// player data of the backend for the player's next device. A test whose conditions cease to hold keeps those
// whom it has; one that is gone from the content forgets them.
class ABTestManager final : public Object, public IABTestManager {
 public:
  explicit ABTestManager(RandomNumberGenerator random) : m_random(random) {}

  // Once, when the content is there.
  void LoadAndInitialise();
  const TestStateDto* GetTestState(const std::string& testId) const override;

 private:
  // Each true when the save has changed.
  bool restore();
  bool assign(const ABTestDefinition& test);
  void writePlayerData() const;

  RandomNumberGenerator m_random;
  bool m_pendingPlayerDataUpdate = false;
};

// Changes the content as the player's variants want it. Each test may have a file for that, the database of
// its name in the context "ab": gzipped JSON, as ABTestPatchData names it. False when nothing has changed.
bool applyABTests(CMSService& content);

}  // namespace mirrowen
