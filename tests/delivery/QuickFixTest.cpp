/*
 * Tests how corrections delivered as title data reach content rows, and the JSON delta format they
 * use. The fixture maps its own title data provider and adds one gift link, "welcome" with a limit
 * of 3, to the shared content. fix() loads a text under the key "quickFix:1" and resolves it at
 * once, so corrections within one test build on each other. The trial test instead delivers texts
 * without resolving them and plays through starts that do or don't get to their end.
 */
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/shared/SocialDatabase.h"
#include "delivery/DeliveryTest.h"
#include "delivery/JsonDelta.h"
#include "delivery/QuickFixResolver.h"
#include "engine/Hash.h"
#include "engine/Preferences.h"
#include "services/backend/Backend_TitleDataWrapper.h"
#include "shell/MetaLoopStates.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// In a delta, [new] adds, [old,new] replaces and [old,0,0] removes. For lists, marked by "_t":"a",
// keys with an underscore are positions in the old list and plain ones are positions in the new.
// In the second case [1,2,3,4] loses its first entry, gets 9 at position 2 to become [2,3,9,4],
// and then 3 turns into 7 at position 1. ["",0,3] moves an entry, here from position 2 to 0.
TEST(JsonDeltaTest, ChangesWhatItNames) {
  struct Case {
    const char *value, *delta, *result;
  };
  for (const auto& [value, delta, result] : {
           Case{R"({"a":1,"b":2,"c":{"d":3}})",
                R"({"a":[1,5],"b":[2,0,0],"c":{"d":[3,4]},"e":["new"]})",
                R"({"a":5,"c":{"d":4},"e":"new"})"},
           Case{R"({"l":[1,2,3,4]})",
                R"({"l":{"_t":"a","_0":[1,0,0],"2":[9],"1":[3,7]}})",
                R"({"l":[2,7,9,4]})"},
           Case{"[1,2,3]", R"({"_t":"a","_2":["",0,3]})", "[3,1,2]"},
           Case{"[{\"a\":1}]", R"({"_t":"a","0":{"a":[1,2]}})", "[{\"a\":2}]"},
       }) {
    EXPECT_EQ(applyJsonDelta(Json::parse(value), Json::parse(delta)).write(), result) << delta;
  }
  // Against the list [1,2] these fail as no delta at all, as an object's delta without the list
  // mark, and for positions 7 and 3, which the list doesn't have.
  for (const char* delta : {"5", R"({"a":[1]})", R"({"_t":"a","7":[1,2]})", R"({"_t":"a","_3":[1,0,0]})"})
    EXPECT_THROW(applyJsonDelta(Json::parse("[1,2]"), Json::parse(delta)), std::runtime_error) << delta;
}

class QuickFixTest : public DeliveryTest {
 protected:
  QuickFixTest() {
    Injection::Map<ITitleDataProvider>(titleData);
    link->m_Id = "welcome";
    link->m_Guid = guidOfPath("welcome");
    link->m_activationLimit = 3;
    CMS::social()->m_giftLinks->Add(link);
  }
  void fix(const std::string& text) {
    titleData->LoadRemoteTitleData({{"quickFix:1", text}}, {});
    QuickFixResolver(*CMSService::SharedInstance()).LoadAndResolve();
  }
  // The delta goes in as a string, so even a broken one such as "{" leaves the surrounding JSON
  // well formed and fails only when the row is patched.
  std::string patch(const std::string& delta, const VeskIdentifiedItem& row) const {
    Json item = Json::object();
    item.set("m_itemGuid", row.guid().toString());
    item.set("m_jsonPatch", delta);
    Json fix = Json::object();
    fix.set("m_items", Json::list()).add(item);
    return fix.write();
  }

  const Ref<Backend_TitleDataWrapper> titleData = make<Backend_TitleDataWrapper>();
  const Ref<GiftLinkDefinition> link = make<GiftLinkDefinition>();
};

TEST_F(QuickFixTest, LeavesOutCorrectionsWithWhichTheTownNeverOpens) {
  const TemporaryFolder folder;
  Injection::Map<Preferences>(InjectionContext::Shell, make<Preferences>(folder.path / "preferences.json"));
  const auto deliver = [&](const char* text) { titleData->LoadRemoteTitleData({{"quickFix:1", text}}, {}); };
  deliver("harmless");
  for (int start = 0; start < 5; ++start) {
    EXPECT_TRUE(QuickFixResolver::BeginTrial());
    QuickFixResolver::EndTrial();
  }
  deliver(R"({"m_csvData": "Container:social.giftLinks\nObject ID,m_activationLimit\nwelcome,7"})");
  // Two starts in a row that never reach EndTrial use up the trust in this text. From the third on
  // BeginTrial refuses, and the EndTrial after a refusal doesn't lift that. Only a different text
  // gets a new trial.
  EXPECT_TRUE(QuickFixResolver::BeginTrial());
  EXPECT_TRUE(QuickFixResolver::BeginTrial());
  ConsoleRecorder console;
  for (int start = 0; start < 3; ++start) {
    EXPECT_FALSE(QuickFixResolver::BeginTrial());
    QuickFixResolver::EndTrial();
    const auto correcting = make<MetaStateQuickFix>();
    correcting->Init();
    correcting->Enable();
    EXPECT_EQ(link->m_activationLimit, 3);
  }
  deliver("mended");
  EXPECT_TRUE(QuickFixResolver::BeginTrial());
}

TEST_F(QuickFixTest, CorrectsARowWhole_OrNotAtAll) {
  fix(patch(R"({"m_activationLimit":[3,5]})", *link));
  EXPECT_EQ(link->m_activationLimit, 5);
  fix(R"({"m_csvData": "Container:social.giftLinks\nObject ID,m_activationLimit\nwelcome,7"})");
  EXPECT_EQ(link->m_activationLimit, 7);
  // Each delta but the last pairs a good change, 7 to 8, with one that must fail: a new id or a
  // date that can't be read. The limit has to stay at 7, so no half of a patch may stick.
  for (const char* delta : {R"({"m_activationLimit":[7,8],"m_Id":["welcome","other"]})",
                            R"({"m_activationLimit":[7,8],"m_expiryDate":["","soon"]})",
                            "{"})
    fix(patch(delta, *link));
  fix(patch("{}", *CMS::social()->m_giftLinks));
  fix("no JSON");
  // The condition isn't met here, so the 9 is never written.
  fix(R"({"m_conditions": [{"$type": "iOSCondition"}],
          "m_csvData": "Container:social.giftLinks\nObject ID,m_activationLimit\nwelcome,9"})");
  EXPECT_EQ(link->m_activationLimit, 7);
  EXPECT_EQ(link->id(), "welcome");
  CMS::currency()->m_notEnoughGemsSettings = make<NotEnoughGemsSettings>();
  // The delta would put null where an object is. The settings must still be there afterwards,
  // since a correction may not take an object away.
  fix(patch(R"({"m_notEnoughGemsSettings":[0,null]})", *CMS::currency()));
  EXPECT_TRUE(CMS::currency()->m_notEnoughGemsSettings);
}

}  // namespace
}  // namespace mirrowen
