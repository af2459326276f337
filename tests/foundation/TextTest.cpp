/*
 * Covers the helpers that make text for people and for support: durations, field names, links,
 * indented logs, id codes and reports of objects. Most tests compare fixed inputs with the text
 * expected for them. The last one also needs Preferences, mapped through Injection, to remember
 * across two runs what was already logged.
 */
#include <gtest/gtest.h>

#include "engine/Preferences.h"
#include "engine/Time.h"
#include "foundation/ErrorUtil.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "foundation/ShortStringObfuscation.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

TEST(MoravelStringUtil, FormatsDurations) {
  const double minute = 60, hour = 3600, day = 86400;
  // The first format cuts off and drops units that are zero; the other two round their smallest
  // unit up. So 23h 59m 30s stays as it is in the first but becomes 1d 00:00 and 1d 0h in the
  // others. The clock shows minutes and seconds below an hour, and hours and minutes from there
  // on. Negative times count as 0.
  const struct {
    double seconds;
    const char *target, *clock, *two;
  } cases[] = {
      {0, "0s", "00:00", "0h 0m"},
      {-5, "0s", "00:00", "0h 0m"},
      {0.9, "0s", "00:01", "0m 1s"},
      {5 * minute + 7.2, "5m 7s", "05:08", "5m 8s"},
      {59 * minute + 59.5, "59m 59s", "01:00", "1h 0m"},
      {hour, "1h", "01:00", "1h 0m"},
      {3 * hour + 4 * minute + 10, "3h 4m 10s", "03:05", "3h 5m"},
      {23 * hour + 59 * minute + 30, "23h 59m 30s", "1d 00:00", "1d 0h"},
      {day + 5 * hour + 20 * minute, "1d 5h 20m", "1d 05:20", "1d 6h"},
      {day + 5 * minute + 3.9, "1d 5m 3s", "1d 00:06", "1d 1h"},
  };
  for (const auto& c : cases) {
    const TimeSpan time = TimeSpan::fromSeconds(c.seconds);
    EXPECT_EQ(MoravelStringUtil::FormatTimeSpanTarget(time), c.target);
    EXPECT_EQ(MoravelStringUtil::FormatTimeSpan(time), c.clock);
    EXPECT_EQ(MoravelStringUtil::FormatTimeSpan_DHMS_maxTwo(time, true), c.two);
  }
  // Without the second argument a unit that is zero is dropped: "1h" and not "1h 0m".
  EXPECT_EQ(MoravelStringUtil::FormatTimeSpan_DHMS_maxTwo(TimeSpan::fromHours(1)), "1h");
  EXPECT_EQ(MoravelStringUtil::FormatTimeSpan(TimeSpan::fromDays(2), {.day = "T"}), "2T 00:00");
}

TEST(MoravelStringUtil, ReadsTheNamesOfFields) {
  EXPECT_EQ(MoravelStringUtil::SplitCamelCase("MyValueX"), "My Value X");
  // The prefix goes, a run of capitals stays one word, and an underscore becomes a space without a
  // capital after it, as in "Start level".
  const std::pair<const char*, const char*> names[] = {{"m_maxItemCount", "Max Item Count"},
                                                       {"_useHTMLParser", "Use HTML Parser"},
                                                       {"start_level", "Start level"},
                                                       {"", ""}};
  for (const auto& [name, shown] : names) EXPECT_EQ(MoravelStringUtil::ParseNameToDisplayName(name), shown);
}

TEST(MoravelStringUtil, WritesNumbersAsPeopleDo) {
  EXPECT_EQ(MoravelStringUtil::Digits(0.1f), "0.1");
  EXPECT_EQ(MoravelStringUtil::Digits(200000), "200000") << "not 2e+05";
}

TEST(MoravelStringUtil, MarksTheWordsOfLinks) {
  // The marks go inside the link tags, so the links themselves stay as they were.
  EXPECT_EQ(MoravelStringUtil::FormatHyperlink("See <link=\"a\">here</link>, <link=\"b\">there</link>."),
            "See <link=\"a\"><u><color=blue>here</color></u></link>, "
            "<link=\"b\"><u><color=blue>there</color></u></link>.");
  // A link that is not closed, runs over a line break or has its tags the wrong way round is left
  // alone.
  for (const char* plain :
       {"", "no link", "<link=\"a\">open", "<link=\"a\">over\nlines</link>", "</link><link=\""}) {
    EXPECT_EQ(MoravelStringUtil::FormatHyperlink(plain), plain);
  }
}

TEST(MoravelStringUtil, IndentsEveryLine) {
  std::string text = "log\n";
  // Appends to the text that is there. The empty line in the middle is indented too, and the last
  // one gets a line break.
  MoravelStringUtil::AppendLine(text, "  ", "a\n\nb");
  EXPECT_EQ(text, "log\n  a\n  \n  b\n");
}

TEST(ShortStringObfuscation, TurnsIdsIntoCodesAndBack) {
  // One function works both ways: text that starts with "QZ-" is turned back, all other text is
  // turned into a code.
  const auto& convert = ShortStringObfuscation::EncodeDecodeBackendIdSupportCode;
  const std::string id = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  const std::string code = convert(id);
  EXPECT_TRUE(code.starts_with("QZ-"));
  EXPECT_EQ(code.find("ABC"), code.npos);
  EXPECT_EQ(convert(code), id);
  // Small letters count as capitals, so turning the code back gives capitals.
  EXPECT_EQ(convert("a1b2"), convert("A1B2"));
  EXPECT_EQ(convert(""), "QZ-");
  EXPECT_EQ(convert("QZ-"), "");
  // Only letters and digits can be converted; the dash makes the whole id an error.
  EXPECT_EQ(convert("A-1"), "ERROR");
}

struct Player : IReportedObject {
  void ReportMembers(MemberReport& report) const override {
    report.add("m_name", name);
    report.add("m_level", 12);
    report.addSecret("m_token", "abc123");
    report.add("m_friend", other);
  }
  std::string name;
  // Lets two players point at each other, so that a report can run into a circle.
  const Player* other = nullptr;
};

TEST(ErrorUtil, ListsEachObjectOnceAndHidesSecrets) {
  Player a, b;
  a.name = "Ann";
  a.other = &b;
  // Closes the circle. The report goes from a to b, and there names the type of a without listing
  // it again, although the depth of 3 would allow it.
  b.other = &a;
  const std::string type = "mirrowen::(anonymous namespace)::Player";
  EXPECT_EQ(ErrorUtil::CatchObject(a, 3),
            " + " + type +
                "\n - field: m_name = Ann\n - field: m_level = 12\n - field: m_token = ***\n"
                " - field: m_friend = " +
                type + "\n   + " + type +
                "\n   - field: m_name = \n   - field: m_level = 12\n"
                "   - field: m_token = ***\n   - field: m_friend = " +
                type + "\n");
  b.other = nullptr;
  // With true, only fields that are empty or null are listed. The first player has none, but the
  // report still follows its friend to the second.
  EXPECT_EQ(ErrorUtil::CatchObject(a, 2, true),
            " + " + type + "\n   + " + type + "\n   - field: m_name = \n   - field: m_friend = \n");
}

TEST(ErrorUtil, TellsAnErrorOnceForEachDevice) {
  engine::ConsoleRecorder console;
  const TemporaryFolder folder;
  // The second round stands for a later start on the same device: new Preferences read the same
  // file, so the error counts as told.
  for (const bool isNew : {true, false}) {
    Injection::Map<Preferences>(make<Preferences>(folder.path / "preferences"));
    EXPECT_EQ(ErrorUtil::LogErrorOnce("no-sand", "There is no sand"), isNew);
    EXPECT_FALSE(ErrorUtil::LogErrorOnce("no-sand", "There is no sand"));
    // Has to come before the provider goes, because the next round knows only what is in the file.
    Injection::Get<Preferences>()->save();
    Injection::DestroyProvider(InjectionContext::Shell);
  }
  EXPECT_EQ(console.errors.size(), 1u);
  // No Preferences are mapped any more, so this variant has to remember the id without them.
  EXPECT_TRUE(ErrorUtil::LogErrorOnceThisSession("no-sea", "There is no sea"));
  EXPECT_FALSE(ErrorUtil::LogErrorOnceThisSession("no-sea", "There is no sea"));
}

}  // namespace
}  // namespace mirrowen
