/*
 * Checks how ABTestManager draws a variant for a player, keeps it and agrees on it with the
 * backend. OwnDevice is a saved game whose content gets one test, "shells", and its variant
 * function starts a new manager with a seed and tells which variant it holds. Devices with the
 * same backend folder belong to one player. The tests change the definition or the backend's
 * record between such starts and compare the answers.
 */
#include <gtest/gtest.h>

#include "analytics/ABTestManager.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/ABTestDefinition.h"
#include "engine/Hash.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "services/Analytics.h"
#include "services/IPlayerDataService.h"
#include "services/PlayerDataKeys.h"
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
      // Equal weights leave the outcome to the seed alone.
      variant->m_weight = 1;
      test->m_variantList.push_back(variant);
    }
    CMS::settings()->m_abTestDefinitions->Add(test);
    // An empty group is the condition that fails, and "none of it" is therefore one that holds.
    always->m_logic = ConditionLogic::NoneOf;
    always->m_conditions = {never};
  }
  std::string variant(uint64_t seed) {
    // Each call makes a new manager, so a variant that stays the same must come from what was
    // stored outside it.
    const auto manager = make<ABTestManager>(RandomNumberGenerator(seed));
    manager->LoadAndInitialise();
    // Gives requests that are under way some frames to finish before the state is read.
    services.runFrames(10);
    const TestStateDto* state = manager->GetTestState("shells");
    return state ? state->m_variantId : "";
  }
  const Ref<ABTestDefinition> test = make<ABTestDefinition>();
  const Ref<GroupCondition> never = make<GroupCondition>(), always = make<GroupCondition>();
};

TEST(ABTestManagerTest, APlayerKeepsTheVariantOnAllDevices) {
  TemporaryFolder folder;
  std::string first;
  {
    OwnDevice device(folder.path / "a", folder.path / "backend");
    first = device.variant(1);
    EXPECT_FALSE(first.empty());
    // If each start drew anew, six more seeds would agree with the first by chance only once in
    // 64.
    for (uint64_t seed = 2; seed < 8; ++seed) EXPECT_EQ(device.variant(seed), first);
  }
  {
    // The folder of this device is new and only the backend's is shared, so the variant can come
    // from nowhere else.
    OwnDevice device(folder.path / "b", folder.path / "backend");
    for (uint64_t seed = 1; seed < 8; ++seed) EXPECT_EQ(device.variant(seed), first);
  }
  // Unless everybody gets another one, or the test is over.
  OwnDevice device(folder.path / "a", folder.path / "backend");
  // Blue lies at 0 and red at 1, so this forces the one that was not drawn.
  device.test->m_variantList[first == "blue" ? 1 : 0]->m_forcedResolvedVariant = true;
  device.test->m_variantList.push_back(nullptr);  // of a kind that only newer versions know
  EXPECT_NE(device.variant(1), first);
  // The stored variant must not outlive its definition.
  CMS::settings()->m_abTestDefinitions->Clear();
  EXPECT_EQ(device.variant(1), "");
}

TEST(ABTestManagerTest, TakesOnlyThoseWhomItIsMeantFor) {
  const TemporaryFolder folder;
  OwnDevice device(folder.path, folder.path / "backend");
  ABTestDefinition& test = *device.test;
  // Each hindrance is taken away before the next is set, so every empty answer has one cause. None
  // of these starts may store a variant, which leaves the last one a real draw.
  test.m_startConditions = {device.never};
  EXPECT_EQ(device.variant(1), "");
  test.m_startConditions.clear();
  test.m_endConditions = {device.always};
  EXPECT_EQ(device.variant(1), "");
  test.m_endConditions.clear();
  test.m_assignmentEnabled = false;
  EXPECT_EQ(device.variant(1), "");
  test.m_assignmentEnabled = true;
  // By weight alone blue would win 1000 draws of 1001. Red shows that a variant whose conditions
  // fail is left out before the weights count.
  test.m_variantList[0]->m_weight = 1000;
  test.m_variantList[0]->m_conditions = {device.never};
  EXPECT_EQ(device.variant(1), "red");
}

TEST(ABTestManagerTest, OnlyANewerRevisionOfTheBackendChangesAVariant) {
  const TemporaryFolder folder;
  OwnDevice device(folder.path, folder.path / "backend");
  auto& backend = *IServiceManager::Find<IPlayerDataService>();
  // Writes a record to the backend as another device would, then starts a manager that has to
  // settle it with its own.
  const auto tell = [&](const std::string& variant, int revision) {
    backend.SavePlayerDataValue(PlayerDataKeys::ABTestManager,
                                R"([{"m_testId": "shells", "m_variantId": ")" + variant +
                                    R"(", "m_revision": )" + std::to_string(revision) + "}]",
                                UserDataValuePermission::Private);
    return device.variant(1);
  };
  const std::string first = device.variant(1), other = first == "blue" ? "red" : "blue";
  EXPECT_EQ(tell(other, 1), other);
  // Revision 0 is older than the 1 taken before, so the variant stays.
  EXPECT_EQ(tell(first, 0), other);
  // A newer record without a variant takes the old one away. The new draw may give either, so only
  // emptiness is ruled out.
  EXPECT_NE(tell("", 2), "") << "is to be drawn anew";
}

// It has lost it, or was never reached.
TEST(ABTestManagerTest, TheBackendHearsOfAVariantUntilItKnowsIt) {
  const TemporaryFolder folder;
  OwnDevice device(folder.path, folder.path / "backend");
  auto& backend = *IServiceManager::Find<IPlayerDataService>();
  device.variant(1);
  // The device's own save still has the variant. The next start has to notice that the backend
  // lacks it and send it again.
  backend.ClearPlayerDataValue(PlayerDataKeys::ABTestManager);
  device.variant(1);
  EXPECT_NE(backend.GetData(PlayerDataKeys::ABTestManager, ""), "");
}

TEST(ABTestManagerTest, AnalyticsCompareAVariantOnceItIsToBeSeen) {
  struct Listener final : Object, IAnalytics {
    // Only the parameters of the latest event are kept, so each check below speaks of the last one
    // submitted.
    void SubmitEvent(const Ref<AnalyticsEventData>& event) override { last = event->parameters; }
    Json last;
  };
  const TemporaryFolder folder;
  OwnDevice device(folder.path, folder.path / "backend");
  const auto listener = make<Listener>();
  Injection::Map<IAnalytics>(listener);
  // The place of the drawn variant in the list, for its conditions are the ones that matter.
  const int own = device.variant(1) == "blue" ? 0 : 1;
  device.test->m_variantList[size_t(own)]->m_trackingStartConditions = {device.never};
  // This manager is kept, unlike those in variant, because the same one has to notice later that
  // the conditions have changed.
  const auto tests = make<ABTestManager>(RandomNumberGenerator(1));
  tests->LoadAndInitialise();
  tests->RaiseABTestEvent();
  // The test is listed under abG from the start, but under abU only once the tracking conditions
  // of its variant hold.
  EXPECT_EQ(listener->last["abG"].elements().size(), 1u);
  EXPECT_TRUE(listener->last["abU"].elements().empty());
  device.test->m_variantList[size_t(own)]->m_trackingStartConditions = {device.always};
  // Nobody raises the event here: EvaluateConditions has to submit a new one itself, or the
  // listener would still hold the old lists.
  tests->EvaluateConditions();
  EXPECT_EQ(listener->last["abU"].elements().size(), 1u);
}

}  // namespace
}  // namespace mirrowen
