/*
 * Serialises analytics events and their parts to JSON and compares the text, key order included,
 * with what is expected. The cases pair a finished Json with its literal text, so one loop can
 * check them all. A second test covers what toJson does when a key is given twice.
 */
#include <gtest/gtest.h>

#include "services/AnalyticsEvents.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// The backend reads these texts: a key that changes breaks its tables without a word.
TEST(AnalyticsEventsTest, ArriveAsTheBackendKnowsThem) {
  // Counts for one id are summed in the place of the first, so gems come out as 3 + 4 = 7 before
  // coins. Of the two timers for one id, 2 May remains, which was added first and is also the
  // later.
  WalletEventData wallet;
  wallet.Add("gems", 3);
  wallet.Add("coins", 1);
  wallet.Add("gems", 4);
  wallet.AddTimer("energyInfinite", DateTime(2026, 5, 2));
  wallet.AddTimer("energyInfinite", DateTime(2026, 5, 1));
  // Unset fields are written as null in events such as the session start, but a quest requirement
  // leaves them out. The bubble's level 3 is sent as 4.
  const std::pair<Json, std::string_view> cases[] = {
      {wallet.toJson(),
       R"([{"id":"gems","count":7},{"id":"coins","count":1},{"id":"energyInfinite","timer":"2026-05-02T00:00:00Z"}])"},
      {SessionStartEvent{.launchContext = "start"}.toJson(), R"({"ctx":"start","lang":null,"isa":false})"},
      {TutorialStepCompleteEvent{"Bakery", ""}.toJson(), R"({"tuti":"Bakery","tutn":""})"},
      {GameDayCompletedEvent{4}.toJson(), "{}"},
      {RewardClaimedEvent().toJson(), R"({"ctx":"","rsn":null,"rwid":"","riid":null,"wltd":[]})"},
      {BankUiScreenEvent{.productId = "Gems1", .area = "bank"}.toJson(),
       R"({"prid":"Gems1","ofid":null,"strid":null,"area":"bank","ctx":null,"rsn":null,"act":null,"iid":null,"oln":true})"},
      {IapFailEvent{{.itemId = "gems.1", .segmentsId = ""}}.toJson(),
       R"({"iid":"gems.1","otc":null,"tst":null,"tid":null,"oid":null,"frs":7,"ccod":null,"prid":null,"purchid":null,"ofid":null,"strid":null,"time":null,"psegids":"","wltd":[]})"},
      {MonetisationPopupTrackingDataComponent{.assetId = "Bank", .availableProducts = {"a", "b"}}.toJson(),
       R"({"asid":"Bank","className":null,"availableProducts":"a,b","popupDepth":null,"time":null,"button":null})"},
      {AdOfferedDiff{{{"MainBubble", 2}}, {{.path = "Tea", .level = 3, .count = 2}}, {}}.toJson(),
       R"({"ado":[{"ctx":"MainBubble","amt":2}],"bub":[{"objp":"Tea","objl":4,"cnt":2}]})"},
      {QuestEvent{.requirements = {{"merge", "obj", "Tea", 2}, {.trackerType = "energy"}}}.toJson()["req"],
       R"([{"qtracker":"merge","itemType":"obj","level":2,"path":"Tea"},{"qtracker":"energy"}])"},
      {CustomerOrderRequirement{.id = "Tea3", .count = 1, .effort = {{{"Tea", 60}}}}.toJson(),
       R"({"id":"Tea3","count":1,"effort":[{"id":"Tea","amt":60.0}],"itemType":null,"path":null,"level":0})"},
  };
  for (const auto& [sent, expected] : cases) EXPECT_EQ(sent.write(), expected);
}

TEST(AnalyticsEventsTest, KeepTheFirstOfTwoValuesWithOneKey) {
  // Has to exist before toJson runs, because the complaint about the second key is counted through
  // it.
  const ConsoleRecorder console;
  EXPECT_EQ(toJson({{"lvl", 3}, {"lvl", 4}}).write(), R"({"lvl":3})");
  EXPECT_EQ(console.errors.size(), 1u);
}

}  // namespace
}  // namespace mirrowen
