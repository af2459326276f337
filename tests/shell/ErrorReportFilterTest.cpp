/*
 * Checks which errors are kept out of the crash reports, and what the reports hold once they are
 * written. The first two tests put rules straight into an ErrorReportFilter and ask it about plain
 * messages, with no game running. The ErrorReports tests run a whole game, cause errors or ask for
 * help, and read the files that appear in the Reports folder some frames later.
 */
#include <gtest/gtest.h>

#include "engine/Console.h"
#include "engine/Files.h"
#include "engine/Links.h"
#include "services/ServiceManager.h"
#include "shell/ErrorReportFilter.h"
#include "support/RunningGame.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {
namespace {

using Type = ErrorReportingRejectionRuleType;

Ref<ErrorReportingRejectionRule> rule(Type type, const char* value, const char* fingerprint = "") {
  const auto rule = make<ErrorReportingRejectionRule>();
  rule->m_ruleType = type;
  rule->m_ruleValue = value;
  rule->m_fingerprint = fingerprint;
  return rule;
}

// Text and patterns are compared without regard to case, and <newline> in a rule stands for a line
// break. An exact pattern has to cover the whole message: a|ab settles for the a in ab and so
// doesn't count. A pattern that can't be compiled, one that would backtrack without end over the
// 48 letters, and an unknown type reject nothing.
TEST(ErrorReportFilter, RejectsWhatARuleMatches) {
  const struct {
    Type type;
    const char* value;
    const char* message;
    bool isRejected;
  } cases[] = {
      {Type::StringExactMatch, "A<newline>b", "a\nB", true},
      {Type::StringExactMatch, "a", "ab", false},
      {Type::SubstringMatch, "Lost", "we LOST it", true},
      {Type::RegexExactMatch, "Code \\d+", "code 17", true},
      {Type::RegexExactMatch, "code", "code 17", false},
      {Type::RegexExactMatch, "a|ab", "ab", false},
      {Type::RegexSubstringMatch, "E\\d", "at e5 again", true},
      {Type::RegexSubstringMatch, "(", "(", false},
      {Type::RegexSubstringMatch, "(a+)+$", "aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa!", false},
      {Type::VersionNumberLessThan, "1.3", "any", true},
      {Type::VersionNumberLessThan, "1.2", "any", false},
      {Type::VersionNumberMatch, "1.2.0", "any", true},
      {Type(9), "any", "any", false},
  };
  for (const auto& [type, value, message, isRejected] : cases) {
    ErrorReportFilter filter("1.2.0");
    ErrorReportingRejectionRules rules;
    // The empty entry comes first, so a filter that stumbled over it would never reach the rule
    // under test.
    rules.m_rules = {nullptr, rule(type, value)};
    filter.AddRejectionRules(rules, false);
    EXPECT_EQ(filter.rejects(message), isRejected) << value << " / " << message;
  }
}

// Rules are replaced by fingerprint. The backend's rule for weather takes the place of fog, and
// its ignored birds take away both gull and tern, while mast was given no fingerprint and stays.
TEST(ErrorReportFilter, TheBackendsRulesReplaceThoseOfTheGame) {
  ErrorReportFilter filter("1.2.0");
  ErrorReportingRejectionRules own, backend;
  own.m_rules = {rule(Type::SubstringMatch, "fog", "weather"),
                 rule(Type::SubstringMatch, "gull", "birds"),
                 rule(Type::SubstringMatch, "tern", "birds"),
                 rule(Type::SubstringMatch, "mast")};
  filter.AddRejectionRules(own, false);
  EXPECT_TRUE(filter.rejects("tern"));
  backend.m_rules = {rule(Type::SubstringMatch, "rain", "weather")};
  backend.m_fingerprintsToIgnore = {"birds", ""};
  filter.AddRejectionRules(backend, true);
  // The game's own rules are added a second time, after the backend's, because what was replaced
  // or ignored must not come back with them.
  filter.AddRejectionRules(own, false);
  EXPECT_TRUE(filter.rejects("rain"));
  EXPECT_FALSE(filter.rejects("fog"));
  EXPECT_FALSE(filter.rejects("gull"));
  EXPECT_TRUE(filter.rejects("mast"));
}

class ErrorReports : public RunningGame {
 protected:
  // The opener is shared by the whole program. This one only claims to have opened the link, so
  // that no browser starts during a test, and the destructor has to take it away again for the
  // tests that follow.
  ErrorReports() {
    Links::opener = [](const std::string&) { return true; };
  }
  ~ErrorReports() override { Links::opener = nullptr; }
  // Once all of it is written, beside the frames.
  std::string report(const char* file) {
    // A second is always waited, even if the file is there already, so that a later entry can
    // still be added to it. After that it takes up to 1000 frames more, and a file that never
    // comes reads as an empty text.
    frames(60);
    for (int i = 0; i < 1000 && !exists(reports / file); ++i) frames(1);
    return readFile(reports / file).value_or("");
  }

  // Members are initialised after the base class, so the game of RunningGame has been set up by
  // the time this asks for its ServiceManager.
  const std::filesystem::path reports = Injection::Need<ServiceManager>().dataFolder() / "Reports";
};

TEST_F(ErrorReports, TellWhatIsWorthItWithoutSecrets) {
  // The long number looks like an identifier and must arrive as three stars, with the words around
  // it left as they are.
  Console::error("The seedling withered for 5f0c1d2e3b4a59687766554433221100");
  Console::error("Nothing came: 503 Service Unavailable");
  const std::string log = report("CrashLog.jsonl");
  EXPECT_NE(log.find("The seedling withered for ***"), log.npos);
  EXPECT_NE(log.find("\"ShellState\""), log.npos);
  EXPECT_EQ(log.find("Nothing came\""), log.npos);
  // A copy of the saved game is put beside the report of an error.
  EXPECT_FALSE(readFile(reports / "Error" / "Player.dat").value_or("").empty());
}

TEST_F(ErrorReports, TellOnceWhoLooksForHelp) {
  Log::MessageRelease("Signed in as 5f0c1d2e3b4a59687766554433221100");
  WebPages::openHelp();
  const std::string log = report("CrashLog.jsonl");
  EXPECT_NE(log.find("CustomerSupportReport: conversationStart"), log.npos);
  EXPECT_NE(log.find("\"customerSupport\""), log.npos);
  const std::string help = report("Support/logReport.txt");
  EXPECT_NE(help.find("::::: Player :::::"), log.npos);
  EXPECT_NE(help.find("Signed in as ***"), log.npos);
  WebPages::openHelp("345");
  // The second call for help names a page, yet adds no line: the log is the same text as before,
  // also after the frames that report() waits.
  EXPECT_EQ(report("CrashLog.jsonl"), log);
}

}  // namespace
}  // namespace mirrowen
