/*
 * Follows the title data from the backend to the game: which keys are accepted, what is kept for
 * the next start, and how calendars and letters are filled in with dates. Each test sets the
 * backend's configuration, starts an install and signs in, then reads the result through the
 * services. Several starts within one test share what was saved before. The clock has to be set
 * before the login, as the dates are worked out from it.
 */
#include <map>

#include "content/framework/VeskDataVersion.h"
#include "services/BackendTest.h"
#include "services/IPlayerDataService.h"
#include "services/ITitleDataService.h"
#include "services/PlayerDataKeys.h"
#include "services/TitleDataPrefix.h"

namespace mirrowen {
namespace {

// Each accepted key is followed by a space, so an empty text means that none was accepted.
std::string evaluate(const std::vector<std::string>& keys) {
  std::string text;
  for (const TitleDataKey& key : RemoteKVPDataUtil::Evaluate(keys).acceptedKeys) text += key.key + " ";
  return text;
}

TEST(TitleDataKeyTest, KeysTellForWhomTheyAreMeant) {
  const std::string version = VeskDataVersion::Wrap(nullptr)->m_version;
  EXPECT_EQ(
      evaluate({"disabled_coins", "Disabled_coins", "disabled:2024_coins", "versionNumber:1.2.4_coins"}), "");
  // Without its prefix the first key is "coins" too, and the two become one.
  EXPECT_EQ(evaluate({"versionNumber:" + version + "_coins", "coins"}), "coins ");
  EXPECT_EQ(evaluate({version + "_coins"}), "coins ");
  // A number in front that is not the current version shuts the key out, while "event_" below is
  // simply part of the name.
  EXPECT_EQ(evaluate({"20240501_coins"}), "");
  EXPECT_EQ(evaluate({"event_summer_coins", "appVersion:required", "__"}),
            "event_summer_coins appVersion:required __ ");
  EXPECT_EQ(RemoteKVPDataUtil::Evaluate({"coins", version + "_coins"}).rejectedKeys[0].second,
            "Key has been overwritten.");
}

TEST_F(BackendTest, TitleDataIsThereAfterASignInAndAtTheNextStart) {
  Json titleData = Json::object();
  titleData.set("coins", "5");
  titleData.set("quickFix:fix_12", "mend");
  configuration.set("titleData", titleData);
  {
    Install install = start();
    auto& service = install.get<ITitleDataService>();
    EXPECT_EQ(service.dataProvider().GetTitleData("coins"), nullptr);
    install.login();
    EXPECT_EQ(*service.dataProvider().GetTitleData("coins"), "5");
    // Changes only what the backend has. The fetch brings it to the device.
    install.setTitleData("coins", "6");
    EXPECT_TRUE(install.services.finish(service.FetchTitleData())->isSuccess());
  }
  // Nobody signs in this time, so "6" can only come from what the first run has saved.
  Install install = start();
  ITitleDataProvider& data = install.get<ITitleDataService>().dataProvider();
  EXPECT_EQ(*data.GetTitleData("coins"), "6");
  const auto fixes = data.TryGetRepeatedTitleData(TitleDataPrefix("quickFix"));
  // The prefix and its colon are cut off, but the underscore in the rest is left alone.
  EXPECT_EQ(fixes, (std::vector<std::pair<std::string, std::string>>{{"fix_12", "mend"}}));

  const std::map<std::string, std::string> other{{"gems", "1"}};
  data.SetTitleDataOverwrite(&other);
  EXPECT_NE(data.GetTitleData("coins"), nullptr);
  // The overwrite counts only from here. It then takes the place of all other data: "coins" is
  // gone and "gems" is there.
  data.EvaluateTitleData();
  EXPECT_EQ(data.GetTitleData("coins"), nullptr);
  EXPECT_NE(data.GetTitleData("gems"), nullptr);
}

TEST_F(BackendTest, ABrokenTextShutsNobodyOut) {
  Install install = start();
  // Not valid JSON, where other texts of this kind are parsed.
  install.setTitleData("communityGoals", "x");
  EXPECT_TRUE(install.login()->isSuccess());
}

TEST_F(BackendTest, ACalendarRepeatsWithoutEnd) {
  configuration = Json::parse(R"({
    "schedulesRepeatAfterDays": 28,
    "titleData": { "liveOpSchedule:fair": { "m_occurrences": { "$values": [
      { "m_id": "w01", "m_startTime": "2027-01-04T00:00:00Z", "m_endTime": "2027-01-09T00:00:00Z" }
    ] } } }
  })");
  Install install = start();
  install.services.clock->utc = DateTime(2027, 3, 2);
  install.login();
  const std::string* text =
      install.get<ITitleDataService>().dataProvider().GetTitleData("liveOpSchedule:fair");
  ASSERT_NE(text, nullptr);
  const Json schedule = Json::parse(*text);
  std::string runs;
  for (const Json& run : schedule["m_occurrences"]["$values"].elements())
    runs += run["m_id"].text() + " " + run["m_startTime"].text() + "\n";
  // 28 days after January 4 is February 1, and 28 more is March 1. On March 2 the list has the run
  // before the current one and the current one, each with its number of repeats after the id.
  EXPECT_EQ(runs, "w01.1 2027-02-01T00:00:00Z\nw01.2 2027-03-01T00:00:00Z\n");
}

// Also for those who came before it was written, but nobody gets one that is overdue.
TEST_F(BackendTest, ALetterIsDatedOnTheDayOnWhichItIsDue) {
  const auto letters = [this](const char* written, DateTime now) {
    configuration = Json::parse(written);
    Install install = start();
    // The part of a second shows that the time of day is kept: it comes back as "00.3Z" in each
    // date.
    install.services.clock->utc = now + TimeSpan::fromSeconds(0.3);
    install.login();
    std::string dates;
    for (const UserDataValue& letter :
         install.get<IPlayerDataService>().TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages))
      dates += letter.Key + " " + Json::parse(letter.Value)["m_sentDate"].text() + "\n";
    return dates;
  };
  // Soup has no days to wait and is dated now. Salt comes 40 days after March 2, on April 11.
  EXPECT_EQ(
      letters(R"({"lettersToNewcomers": {"soup": {}, "salt": {"afterDays": 40}}})", DateTime(2027, 3, 2)),
      "inboxMessage:salt 2027-04-11T00:00:00.3Z\ninboxMessage:soup 2027-03-02T00:00:00.3Z\n");
  // Days count from the player's first day, March 2, and not from today. Bread was due on March 3
  // and is left out, fish is due on April 21. The two earlier letters stay, although the
  // configuration no longer names them.
  EXPECT_EQ(letters(R"({"lettersToNewcomers": {"bread": {"afterDays": 1}, "fish": {"afterDays": 50}}})",
                    DateTime(2027, 3, 12)),
            "inboxMessage:fish 2027-04-21T00:00:00.3Z\ninboxMessage:salt 2027-04-11T00:00:00.3Z\n"
            "inboxMessage:soup 2027-03-02T00:00:00.3Z\n");
}

TEST_F(BackendTest, ALetterThatWaitsForProgressIsDatedOnTheDayOnWhichItComes) {
  configuration =
      Json::parse(R"({"lettersToNewcomers": {"mill": {"afterDays": 2, "m_targetingConditions": [{}]}}})");
  const auto dateOn = [this](int32_t day, const std::string& status) {
    Install install = start();
    install.services.clock->utc = DateTime(2027, 3, day);
    install.login();
    auto& data = install.get<IPlayerDataService>();
    const std::string letter = data.TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).at(0).Value;
    // Saved after the letter was read, so this status counts only from the next start on.
    install.services.finish(data.SavePlayerDataValue(
        PlayerDataKeys::Inbox_MessagesStatus, status, UserDataValuePermission::Private));
    return Json::parse(letter)["m_sentDate"].text().substr(0, 10);
  };
  // Two days after March 1 is the 3rd. On the 8th the status from the day before didn't name the
  // letter, so its date moves to that day. It is then saved as having come, and on the 9th the
  // date stays at the 8th.
  EXPECT_EQ(dateOn(1, "{}"), "2027-03-03");
  EXPECT_EQ(dateOn(8, R"({"m_messagesStatus": [{"m_id": "mill"}]})"), "2027-03-08");
  EXPECT_EQ(dateOn(9, "{}"), "2027-03-08");
}

}  // namespace
}  // namespace mirrowen
