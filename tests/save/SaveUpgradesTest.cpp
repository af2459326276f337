/*
 * Checks that saves of former versions are brought to the present form, first as records in memory
 * and then on disk. check() reads a save from JSON into a record, wraps it, puts an old version on
 * the wrapper and lets Process change the record in place, after which its JSON is searched for
 * the expected pieces. Two tests follow the history of the store from the player's save into the
 * registry: one in memory, the other with the game killed at later and later points, where the
 * next start must still end with one whole result.
 */
#include <gtest/gtest.h>

#include "content/framework/RecordWriter.h"
#include "content/framework/VeskJson.h"
#include "engine/Files.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/registry/RegistryModel.h"
#include "save/upgrades/ModelMigrations.h"
#include "save/upgrades/SaveUpgrade.h"
#include "support/ConsoleRecorder.h"
#include "support/KilledRun.h"
#include "support/SavedGame.h"

namespace mirrowen {
namespace {

// The upgrades are registered with VeskDataVersion itself and not with a test, so they are cleared
// before the next test registers its own. The on-disk test below stands outside this fixture:
// there the game has to bring them.
class SaveUpgradesTest : public testing::Test {
 protected:
  SaveUpgradesTest() { RegisterSaveUpgrades(); }
  ~SaveUpgradesTest() override { VeskDataVersion::ClearProcessors(); }
};

// A save of a former version in words: a class before each object that is of several, as VeskJson has it.
struct Case {
  const char* version;
  const char* save;
  // Pieces are divided by |, and what lies between two of them in the save is not compared.
  const char* expected;  // what the upgraded save has, in this order
};

// Looks for each piece only behind the end of the one before, so a piece that is listed twice,
// like Winter2023-LeftRoomBack, has to be there twice. A piece that reaches from the opening of a
// list to an entry proves that this entry is the first: that is how Spring shows that Halloween 1
// is gone.
template <class TModelDto>
void check(const Case& c) {
  const Ref<TModelDto> save = make<TModelDto>();
  VeskJson::Read(*save, c.save);
  const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(save);
  wrapper->m_version = c.version;
  EXPECT_EQ(VeskDataVersion::Process(*wrapper), DataProcessResult::DataUpdated) << c.version;
  std::string upgraded = VeskJson::Write(*save);
  // Spaces and line breaks go from both sides, from within texts too: "level 1" is compared as
  // "level1".
  std::erase_if(upgraded, [](char c) { return c == ' ' || c == '\n'; });
  std::string words = c.expected;
  std::erase_if(words, [](char c) { return c == ' ' || c == '\n'; });
  std::string_view expected = words;
  for (size_t at = 0; !expected.empty();) {
    const std::string_view next = expected.substr(0, expected.find('|'));
    at = upgraded.find(next, at);
    // Ends only this call of check(), so the caller goes on with its next case.
    ASSERT_NE(at, upgraded.npos) << c.version << " lacks " << next << " in\n" << upgraded;
    at += next.size();
    // The 1 is for the bar. The last piece has none behind it, and without the minimum one
    // character too many would be taken off.
    expected.remove_prefix(std::min(expected.size(), next.size() + 1));
  }
}

TEST_F(SaveUpgradesTest, BringEachFormerVersionOfThePlayerUpToDate) {
  ConsoleRecorder console;
  // In the 0.31.2 case 300, 900 and 0 add up to 1200 and come back as 500, 200 and 500: override 1
  // puts the third record ahead of the second with its 2, which is left with 1200 - 500 - 500 =
  // 200. In the 0.24.0 case the 250 has to turn up both before and after the type of the new
  // feature.
  constexpr Case cases[] = {
      {"0.1.9", "{}", R"("m_playerSeenMeta": true|"m_playerSeenCore": true)"},
      {"0.9.0",
       R"({"m_tutorial": {"m_deprecated_seenScriptedTutorials": [0, 21, 22, 23, 1],
           "m_deprecated_seenCustomTutorials": ["Events-End Of Content-Leaderboard"]}})",
       R"("m_seenTutorialIdentifiers"|LiveOp-Toyshop-Reminder|Game-OutOfEnergy|EndOfContent-Leaderboard)"},
      {"0.15.7",
       R"({"m_purchases": {"m_catalogTriggeredOffers": {"m_completedProducts": [
           {"m_productId": "Halloween 1"}, {"m_productId": "Spring"}]}}})",
       R"("m_completedProducts": {
        "$type": "BankProductStateDto[]",
        "$values": [
          {
            "$type": "BankProductStateDto",
            "m_productId": "Spring")"},
      {"0.21.0",
       R"({"m_currency": {"m_coins": 70, "m_gems": 5, "m_currencyValues": [{"m_currencyId": 3, "m_value": 2}],
           "m_energyRefillCostDto": {"m_refillsSinceLastReset": 4}}})",
       R"("m_name": "Coins"|"m_value": 70.0|"m_name": "Gems"|"m_value": 5.0|"m_refillsSinceLastReset": 4|"m_currencyId": 13)"},
      {"0.24.0",
       R"({"m_liveOps": {"m_activeEvents": [{"m_eventDefinition": {"m_Id": "e"},
           "m_logic": {"$type": "GoalWithShopLiveOpLogicDto",
             "m_goalRecords": [{"m_deprecated_collectedAmount": 250}],
             "m_storeGoalRecords": [{"m_deprecated_collectedAmount": 30}]}}]}})",
       R"("m_collectedAmount": 250|"m_collectedAmount": 30|"$type": "CollectionGoalListLiveOpFeatureDto"|"m_collectedAmount": 250)"},
      {"0.28.0",
       R"({"m_liveOps": {"m_activeEvents": [{"m_logic": {"$type": "LeaderboardBasedLiveOpLogicDto",
           "m_leaderboardId": "cup", "m_timesUsedCoinDonation": 2}}]}})",
       R"("m_logic": null|"$type": "LocalLeaderboardLiveOpFeatureDto"|"m_leaderboardId": "cup"|"m_timesUsedCoinDonation": 2)"},
      {"0.30.0",
       R"({"m_liveOps": {"m_activeEvents": [
           {"m_eventDefinition": {"m_Id": "SeasonPass-Old"}, "m_logic": {"$type": "SeasonPassLiveOpLogicDto"}},
           {"m_eventDefinition": {"m_Id": "SeasonPass-Generic-2023May"}, "m_logic": {
             "$type": "SeasonPassLiveOpLogicDto", "m_hasPurchasedPremiumPass": true,
             "m_seasonPassGoalRecordDtos": [{"$type": "RewardTierGoalRecordDto", "m_collectedAmount": 7}]}}]}})",
       R"("m_activeEvents"|SeasonPass-Generic-2023May|"m_hasPurchasedPremiumPass": true|"m_collectedAmount": 7|DailyQuestsLiveOp)"},
      // The first and the third are filled before the second.
      {"0.31.2",
       R"({"m_liveOps": {"m_activeEvents": [{"m_eventDefinition": {"m_Id": "Rebalanced"}, "m_featureProcessors": [
           {"$type": "BonusBankRewardTiersLiveOpFeatureDto", "m_goalsRecords": [
             {"$type": "BonusBankRewardTierGoalRecordDto", "m_collectedAmount": 300, "m_goalIndexOverride": -1},
             {"$type": "BonusBankRewardTierGoalRecordDto", "m_collectedAmount": 900, "m_goalIndexOverride": 2},
             {"$type": "BonusBankRewardTierGoalRecordDto", "m_collectedAmount": 0, "m_goalIndexOverride": 1}]},
           {"$type": "RewardTiersLiveOpFeatureDto", "m_goalsRecords": [{"$type": "RewardTierGoalRecordDto"}]}]}]}})",
       R"("m_collectedAmount": 500|"m_collectedAmount": 200|"m_collectedAmount": 500|"m_collectedAmount": 2015)"},
      {"0.36.0",
       R"({"m_ads": {"m_bubbleAdDto": {"m_cyclesSinceOrigin": 9}}})",
       R"("m_mainEnergyAdDto": null|"m_mainBubbleAdDto": {|"m_cyclesSinceOrigin": 9)"},
      {"0.40.0",
       R"({"m_itemShop": {"m_purchasedItems": [{"m_itemId": "Winter2023-SantasSleigh"}]}, "m_liveOps": {
           "m_eventResults": [{"$type": "LiveOpResultGoalDto", "m_milestoneReached": 11,
             "m_eventDefinitionId": {"m_Id": "Winter-Winter2023"}}]}})",
       "Winter2023-OutsideRight|Winter2023-RightRoomWallsAndFloor|Winter2023-RightRoomFireplace|"
       "Winter2023-RightRoomCenter|Winter2023-LeftRoomBack|Winter2023-LeftRoomBack|"
       "Winter2023-LeftRoomWallsAndFloor"},
      {"0.45.3",
       R"({"m_liveOps": {"m_activeEvents": [{"m_eventDefinition": {"m_Id": "GoodCause-2024"}, "m_featureProcessors": [
           {"$type": "ActionToolkitLiveOpFeatureDto", "m_actionToolKitItems": []},
           {"$type": "CommunityGoalTrackLiveOpFeatureDto",
            "m_goalRecords": [{"m_hasBeenAcknowledged": true}]}]}]}})",
       R"("$type": "ActionToolKitItemDto"|"m_hasBeenCollected": true|"m_hasBeenCollected": true)"}};
  for (const Case& c : cases) check<PlayerModelDto>(c);
}

TEST_F(SaveUpgradesTest, BringEachFormerVersionOfTheBoardUpToDate) {
  // In the 0.21.1 case the two ids lie on either side of a border: x1234567 with 8 characters is
  // cleared, x12345678 with 9 stays. In the 0.23.0 case 8 unlocked slots become 3 bought ones, so
  // 5 are not counted as bought. In the 0.8.18 case garden must be the first entity left, as the
  // one before it goes.
  constexpr Case cases[] = {
      {"0.8.18",
       R"({"m_defaultBoard": {"m_board": {"m_entities": [
           {"m_identifier": {"$type": "GameEntityDefinitionIdentifierDto", "m_gameEntityId": "TarnsToyshop-paint"}},
           {"m_identifier": {"$type": "GameEntityMergePathIdentifierDto", "m_pathId": "garden"}}]}}})",
       R"("$values": [
          {
            "$type": "GameEntityDto",
            "m_identifier": {
              "$type": "GameEntityMergePathIdentifierDto",
              "m_pathId": "garden")"},
      {"0.21.1",
       R"({"m_defaultBoard": {"m_inventory": {"m_storedEntities": [{"m_components": [
           {"$type": "LiveOpItemComponentDto", "m_liveOpInstanceId": "x1234567"},
           {"$type": "LiveOpItemComponentDto", "m_liveOpInstanceId": "x12345678"}]}]}}})",
       R"("m_liveOpInstanceId": null|"m_liveOpInstanceId": "x12345678")"},
      {"0.23.0",
       R"({"m_defaultBoard": {"m_inventory": {"m_unlockedSlotsCount": 8}}})",
       R"("m_gemSlotsPurchased": 3)"},
      {"0.35.0",
       R"({"m_localLeaderboard": {"m_leaderboards": [{"m_definitionId": "EndOfContentCup"},
           {"m_definitionId": "CustomerClashHigher-2"}]}})",
       "EndOfContent-Cup|CustomerClash-2"},
      {"0.44.0",
       R"({"m_defaultBoard": {"m_inventory": {"m_storedEntities": [
           {"m_identifier": {"$type": "GameEntityMergePathIdentifierDto", "m_pathId": "LevelUpChest"}}]}}})",
       R"("m_gameEntityId": "mergePath-levelUpChest-level 1")"}};
  for (const Case& c : cases) check<GameplayModelDto>(c);

  // Two entries for the event e give one list that has B once. The piece includes both brackets,
  // so a second B or a further entry would fail the test.
  check<RegistryModelDto>({"0.44.9",
                           R"({"m_liveOps": {"m_persistentEventData": [
      {"m_eventId": {"m_Id": "e"}, "m_cutsceneData": {"m_viewedCutscenes": ["A", "B"]}},
      {"m_eventId": {"m_Id": "e"}, "m_cutsceneData": {"m_viewedCutscenes": ["B", "C"]}}]}})",
                           R"(["A", "B", "C"])"});
}

// Results of events were named by texts, and season passes by their schedule only.
TEST_F(SaveUpgradesTest, ResultsOfPastEventsGetTheirIds) {
  const auto save = make<PlayerModelDto>();
  VeskJson::Read(*save, R"({"m_liveOps": {"m_eventResults": [{"$type": "LiveOpResultGoalDto",
      "m_deprecated_eventId": "SeasonPass", "m_deprecated_scheduleId": "SeasonPass-Themed-LakePass"}]}})");
  const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(save);
  wrapper->m_version = "0.8.3";
  VeskDataVersion::Process(*wrapper);
  const AbstractLiveOpResultDto& result = *save->m_liveOps->m_eventResults[0];
  // The event's text is taken over as it is, while the schedule SeasonPass-Themed-LakePass loses
  // its ending "Pass" to name the theme.
  EXPECT_EQ(result.m_liveOpId.m_Id, "SeasonPass");
  EXPECT_EQ(result.m_themeId.m_Id, "SeasonPass-Themed-Lake");
}

// Before 0.44 the player's save held the history of the store, before 0.32 in yet another form.
TEST_F(SaveUpgradesTest, TheRegistryTakesOverFromThePlayerOnce) {
  const auto player = make<PlayerModel>();
  const auto registry = make<RegistryModel>();
  const std::vector<Ref<IPersistentModel>> models{player, registry};
  const auto save = make<PlayerModelDto>();
  VeskJson::Read(*save, R"({"m_purchases": {"m_catalogTriggeredOffers": {"m_completedProducts": [
      {"m_productId": "Starter Pack 2", "m_purchaseTimes": ["2021-05-01T10:00:00", "2021-05-02T10:00:00"]}]}}})");
  const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(save);
  // Older than both borders, so the history has two steps to make: into the later form, then over
  // to the registry.
  wrapper->m_version = "0.31.9";
  player->LoadFromDto(*wrapper);

  EXPECT_TRUE(MigrateLoadedModels(models));
  const auto& offers = registry->monetisation.GetRegistryOfferRecords();
  ASSERT_EQ(offers.size(), 1u);
  EXPECT_EQ(offers[0]->m_cmsDefinitionId.m_Id, "StarterOffer-Offer 2");
  // Two purchase times give three records, so this count is not the number of purchases.
  EXPECT_EQ(offers[0]->m_records.size(), 3u);
  EXPECT_EQ(offers[0]->m_valueInCents, 598);
  // Takes from the player the old record that the migration reads; the next call then has nothing
  // left to move and says so.
  player->ForgetLoadedRecord();
  EXPECT_FALSE(MigrateLoadedModels(models));
}

// Whenever the game dies meanwhile, the next start has all of it.
TEST(SaveUpgradeOnDiskTest, IsDoneWholeOrAgain) {
  const auto save = make<PlayerModelDto>();
  VeskJson::Read(*save, R"({"m_purchases": {"m_catalogTriggeredOffers": {"m_completedProducts": [
      {"m_productId": "Starter Pack 2", "m_purchaseTimes": ["2021-05-01T10:00:00", "2021-05-02T10:00:00"]}]}}})");
  // The change at which the game is killed: 1, then 4, then 7 and so on.
  int at = 1;
  // Goes on until a run gets to its end without being killed; that last run is still checked like
  // the others.
  for (bool wasKilled = true; wasKilled; at += 3) {
    const TemporaryFolder folder;
    { SavedGame(folder.path); }  // from then on, saves are wrapped as the game does
    // save is only written here and never processed, so each round begins with the same old
    // content in a new folder.
    const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(save);
    wrapper->m_version = "0.31.9";
    RecordWriter writer;
    const auto bytes = writer.writeRoot(*wrapper);
    replaceFile(folder.path / "Models" / "Player.dat",
                {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    // The kill is meant for the load and the six seconds after it, which are long enough for the
    // changed models to be saved; begin() is called only once the game is built.
    wasKilled = killedRun(at, [&](const auto& begin) {
      SavedGame game(folder.path);
      begin();
      game.load();
      game.wait(6);
    });
    // A second game takes up whatever the killed one left on the disk. One offer worth 598 cents
    // means that the purchases were neither lost nor counted twice.
    SavedGame game(folder.path);
    game.load();
    const auto& offers = game.models->find<RegistryModel>()->monetisation.GetRegistryOfferRecords();
    ASSERT_EQ(offers.size(), 1u) << "killed at change " << at;
    EXPECT_EQ(offers[0]->m_valueInCents, 598) << "killed at change " << at;
  }
  // Shows that the killing worked at all: had the first run gone through unharmed, the loop would
  // have ended with 4.
  EXPECT_GT(at, 5);
}

}  // namespace
}  // namespace mirrowen
