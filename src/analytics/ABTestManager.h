#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {

class ABTestDefinition;
class CMSLoader;
class CMSService;
class TestStateDto;

// Gives the player a variant of each A/B test that runs, and keeps to it: it stands in the save, and in the
// player data of the backend for the player's next device. A test whose conditions cease to hold keeps those
// whom it has; one that is gone from the content forgets them.
//
// Analytics compare the variants of a test from the moment on at which its tracking conditions hold.
class ABTestManager final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  explicit ABTestManager(RandomNumberGenerator random) : m_random(random) {}

  // Once, when the content is there.
  void LoadAndInitialise();
  void EvaluateConditions();
  // The player's state in a test that runs now; null when there is none.
  const TestStateDto* GetTestState(const std::string& testId) const;
  // For testers. The content follows with the next reload.
  void ChangeVariant(const std::string& testId, const std::string& variantId);
  // Tells analytics, and reports of errors, which variants the player is in.
  void RaiseABTestEvent() const;

 private:
  // Each true when the save has changed.
  bool restore();
  bool assign(const ABTestDefinition& test);
  // True when there are more variants to compare.
  bool startTracking();
  void writePlayerData() const;

  RandomNumberGenerator m_random;
  std::map<std::string, std::set<std::string>> m_trackedVariants;  // by test
  bool m_pendingPlayerDataUpdate = false;
};

// Some variants change whole databases: their patches are laid over these when they are loaded next. They are
// the databases' files in the context "ab", named after test and variant, "shells_red", or after all that
// change one, "C_shells_red_nets_wide". The databases that change.
std::vector<std::string> AddTestDatabasePatches(CMSLoader& loader);

// Changes the content as the player's variants want it. Each test may have a file for that, the database of
// its name in the context "ab": gzipped JSON, as ABTestPatchData names it. False when nothing has changed.
bool applyABTests(CMSService& content);

}  // namespace mirrowen
