/*
 * Checks when surveys are due, without showing them. The first half covers questions that arrive
 * as published JSON texts: they are read at a restart, become pending through their trigger
 * conditions, and make way for the next when answered. The second half covers the rows of the
 * settings, where the manager picks the one to offer from the player's level and from earlier
 * answers. In both halves the tests move the level through the player's saved progression.
 */
#include "content/data/settings/SurveyDefinition.h"
#include "foundation/Injection.h"
#include "meta/surveys/InGameSurveyManager.h"
#include "meta/surveys/SurveyManager.h"
#include "save/records/player/SurveySaveRecords.h"
#include "services/ITitleDataService.h"
#include "support/ConsoleRecorder.h"
#include "support/MetaGame.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

// Stands in for the published data. Tests write into texts, and the whole map is the one way to
// read it: asking for a single key gives null and asking by prefix gives nothing.
struct Published final : Object, ITitleDataProvider {
  const std::string* GetTitleData(const std::string&) const override { return nullptr; }
  const std::map<std::string, std::string>& GetAllTitleData() const override { return texts; }
  std::vector<std::pair<std::string, std::string>> TryGetRepeatedTitleData(
      const TitleDataPrefix&) const override {
    return {};
  }
  void SetTitleDataOverwrite(const std::map<std::string, std::string>*) override {}
  void EvaluateTitleData() override {}
  const RemoteKVPDataUtil::Evaluation& GetDebugData() const override { return evaluation; }

  std::map<std::string, std::string> texts;
  RemoteKVPDataUtil::Evaluation evaluation;
};

class InGameSurveysTest : public MetaGame {
 protected:
  // Both are mapped in the constructor, which runs before the test's set-up. The published data
  // already exists then, as members are initialised ahead of this body.
  InGameSurveysTest() {
    Injection::Map<ITitleDataProvider>(published);
    Injection::Map<IPlayerModel>(player);
  }
  void makeManagers() override {
    MetaGame::makeManagers();
    surveys = add<InGameSurveyManager>();
  }
  // Builds the JSON from pieces: the first leaves the outer brace open and the last closes it.
  // Empty triggers leave the field out altogether, which differs from an empty list. With "[]" the
  // text ends in "m_triggerConditions": []} and the survey is due at once; without the field it is
  // not asked. What is published takes effect with the next restart.
  void publish(const std::string& id, const std::string& triggers, const std::string& again = "") {
    published->texts["ingameSurvey:" + id] =
        R"({"m_enabled": true, "m_questionText": {"m_baseText": "Tea?"})" +
        (triggers.empty() ? "" : R"(, "m_triggerConditions": )" + triggers) +
        (again.empty() ? "" : R"(, "m_resurfacingConditions": )" + again) + "}";
  }
  std::string pending() const { return surveys->pendingSurvey() ? surveys->pendingSurvey()->Id() : ""; }
  // Needs a pending survey. Saving clears it, and the evaluation right after brings up the next
  // one.
  void answer(bool accepted) {
    surveys->SavePlayerActionAndClearSurvey(*surveys->pendingSurvey(), accepted);
    surveys->EvaluateConditions();
  }

  const Ref<Published> published = make<Published>();
  InGameSurveyManager* surveys = nullptr;
};

// The saved level counts from zero, so 4 is level five. A new player does not meet this condition.
constexpr const char* fromLevelFive =
    R"([{"$type": "PlayerLevelCondition", "m_compare": 3, "m_playerLevel": 4}])";

TEST_F(InGameSurveysTest, AreAskedOneAfterTheOtherAndAnsweredOnce) {
  publish("tea", "[]");
  publish("milk", R"({"$type": "DataCondition[]", "$values": []})");  // as the game writes lists
  publish("sugar", fromLevelFive);
  restart();
  // The map sorts by key into milk, sugar and tea, whatever the order of publishing, and the
  // choice starts from the end.
  EXPECT_EQ(pending(), "tea") << "the last one goes first";
  restart();
  EXPECT_EQ(pending(), "tea") << "it was never answered";
  answer(true);
  EXPECT_EQ(pending(), "milk");
  answer(false);
  // Milk was declined and has no conditions for coming back, and sugar is not due yet, so nothing
  // is left.
  EXPECT_EQ(pending(), "") << "nothing brings it back";
  restart();
  EXPECT_EQ(pending(), "");
  player->progression.SetPlayerLevelData({4, {}, {}});
  // A new level alone changes nothing here; the conditions are looked at when this is called.
  surveys->EvaluateConditions();
  EXPECT_EQ(pending(), "sugar");
  // The level falls back below the condition, but a survey that became due once is remembered over
  // the restart.
  player->progression.SetPlayerLevelData({});
  restart();
  EXPECT_EQ(pending(), "sugar") << "what was due stays so";
}

TEST_F(InGameSurveysTest, ComeBackWhenTheirConditionsSaySo) {
  publish("tea", "[]", fromLevelFive);
  restart();
  // Declined at the first level, the survey stays away until its second list of conditions is met.
  // The trigger list is empty and would hold all the time, so it does not decide about the return.
  answer(false);
  EXPECT_EQ(pending(), "");
  player->progression.SetPlayerLevelData({4, {}, {}});
  surveys->EvaluateConditions();
  EXPECT_EQ(pending(), "tea");
}

// Whoever runs the backend makes mistakes, too.
TEST_F(InGameSurveysTest, DamagedOnesAreLeftOut) {
  // The recorder has to exist before the restart, since that is when the texts are read and the
  // errors are written.
  const ConsoleRecorder console;
  published->texts = {
      {"ingameSurvey", "{}"}, {"ingameSurvey:x", "{"}, {"ingameSurvey:y", R"({"m_enabled": 7})"}};
  publish("neverAsked", "");
  publish("noList", R"({"$type": "PlayerLevelCondition", "m_compare": 3, "m_playerLevel": 4})");
  publish("tea", "[]");
  restart();
  // Six entries go in and one survey comes out. Three errors for five left out means that some are
  // passed over without a message.
  ASSERT_EQ(surveys->surveys().size(), 1u);
  EXPECT_EQ(pending(), "tea");
  EXPECT_EQ(console.errors.size(), 3u);
}

class SurveysTest : public MetaGame {
 protected:
  SurveysTest() { Injection::Map<IPlayerModel>(player); }
  void makeManagers() override {
    MetaGame::makeManagers();
    surveys = add<SurveyManager>();
  }
  // Takes the level as the player sees it and saves it one lower, so level 10 is stored as 9.
  void setLevel(int32_t level) { player->progression.SetPlayerLevelData({level - 1, {}, {}}); }
  // Gives the row itself and not a copy, so a test that switches it on changes what the manager
  // reads.
  SurveyDefinition& row(const char* id) const { return *CMS::settings()->m_surveys->GetById(id); }

  SurveyManager* surveys = nullptr;
};

// It may come twice, and three levels lie between.
TEST_F(SurveysTest, AreOfferedAsOftenAsTheirRowSays) {
  SurveyDefinition& friends = row("friends");
  setLevel(10);
  EXPECT_EQ(surveys->ResolveSurveys(), nullptr) << "it is switched off";
  friends.m_enabled = true;
  EXPECT_EQ(surveys->ResolveSurveys(), &friends);
  surveys->OnSurveyCompleted(friends, false);
  // Offered at 10, it may return at 10 + 3 = 13, so 12 is still too early. At 20 the distance
  // would do, but both times are used up.
  setLevel(12);
  EXPECT_EQ(surveys->ResolveSurveys(), nullptr);
  setLevel(13);
  EXPECT_EQ(surveys->ResolveSurveys(), &friends);
  surveys->OnSurveyCompleted(friends, false);
  setLevel(20);
  EXPECT_EQ(surveys->ResolveSurveys(), nullptr);
}

TEST_F(SurveysTest, TheFirstThatFitsIsOfferedUntilItIsAccepted) {
  setLevel(10);
  for (const char* id : {"friends", "opinion"}) row(id).m_enabled = true;
  // Both rows are switched on and fit the level, so the priority decides, and with 2 the friends
  // come second.
  row("friends").m_priority = 2;
  EXPECT_EQ(surveys->ResolveSurveys(), &row("opinion"));
  surveys->OnSurveyCompleted(row("opinion"), true);
  // An accepted survey does not return even after thirty days, and the turn passes to the other
  // row.
  pass(TimeSpan::fromDays(30));
  EXPECT_EQ(surveys->ResolveSurveys(), &row("friends"));
  const auto german = make<SurveyLocalisedUrl>();
  german->m_languageCode = "de";
  row("friends").m_localisedUrls = {german};
  // The one address listed is for German, which is not the language of this game. The row
  // therefore drops out, and with the other accepted nothing is left to offer.
  EXPECT_EQ(surveys->ResolveSurveys(), nullptr) << "it is only for others";
}

}  // namespace
}  // namespace mirrowen
