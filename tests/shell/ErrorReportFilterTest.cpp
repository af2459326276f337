#include <gtest/gtest.h>

#include "shell/ErrorReportFilter.h"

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
    rules.m_rules = {nullptr, rule(type, value)};
    filter.AddRejectionRules(rules, false);
    EXPECT_EQ(filter.rejects(message), isRejected) << value << " / " << message;
  }
}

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
  filter.AddRejectionRules(own, false);
  EXPECT_TRUE(filter.rejects("rain"));
  EXPECT_FALSE(filter.rejects("fog"));
  EXPECT_FALSE(filter.rejects("gull"));
  EXPECT_TRUE(filter.rejects("mast"));
}

}  // namespace
}  // namespace mirrowen
