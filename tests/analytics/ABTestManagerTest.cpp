#include <gtest/gtest.h>

#include "analytics/ABTestManager.h"
#include "content/data/settings/ABTestDefinition.h"
#include "engine/Hash.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "support/SavedGame.h"

namespace mirrowen {
namespace {

// A device of the player's, with one test of two variants.
struct OwnDevice final : SavedGame {
  OwnDevice(const std::filesystem::path& folder, const std::filesystem::path& backend)
      : SavedGame(folder, backend) {
    load();
    test->m_Id = "shells";
    test->m_Guid = guidOfPath("shells");
    test->m_assignmentEnabled = true;
    for (const char* name : {"blue", "red"}) {
      const auto variant = make<ABTestVariantConfiguration>();
      variant->m_variantId = name;
      variant->m_weight = 1;
      test->m_variantList.push_back(variant);
    }
    CMS::settings()->m_abTestDefinitions->Add(test);
  }
  std::string variant(uint64_t seed) {
    const auto manager = make<ABTestManager>(RandomNumberGenerator(seed));
    manager->LoadAndInitialise();
    services.runFrames(10);
    const TestStateDto* state = manager->GetTestState("shells");
    return state ? state->m_variantId : "";
  }
  const Ref<ABTestDefinition> test = make<ABTestDefinition>();
};

TEST(ABTestManagerTest, APlayerKeepsTheVariantOnAllDevices) {
  TemporaryFolder folder;
  std::string first;
  {
    OwnDevice device(folder.path / "a", folder.path / "backend");
    first = device.variant(1);
    EXPECT_FALSE(first.empty());
    for (uint64_t seed = 2; seed < 8; ++seed) EXPECT_EQ(device.variant(seed), first);
  }
  {
    OwnDevice device(folder.path / "b", folder.path / "backend");
    for (uint64_t seed = 1; seed < 8; ++seed) EXPECT_EQ(device.variant(seed), first);
  }
  // Unless everybody gets another one, or the test is over.
  OwnDevice device(folder.path / "a", folder.path / "backend");
  device.test->m_variantList[first == "blue" ? 1 : 0]->m_forcedResolvedVariant = true;
  device.test->m_variantList.push_back(nullptr);  // of a kind that only newer versions know
  EXPECT_NE(device.variant(1), first);
  CMS::settings()->m_abTestDefinitions->Clear();
  EXPECT_EQ(device.variant(1), "");
}

}  // namespace
}  // namespace mirrowen
