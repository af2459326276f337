#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// What a rule compares with its value: the report's message, or the version of the game.
enum class ErrorReportingRejectionRuleType : int32_t {
  StringExactMatch = 0,
  SubstringMatch = 1,
  RegexExactMatch = 2,
  RegexSubstringMatch = 3,
  VersionNumberLessThan = 4,
  VersionNumberMatch = 5,
};

class ErrorReportingRejectionRule : public VeskItem {
 public:
  ErrorReportingRejectionRuleType m_ruleType = ErrorReportingRejectionRuleType::StringExactMatch;
  std::string m_ruleValue;    // "<newline>" in it stands for a line break
  std::string m_fingerprint;  // names the rule, so that others can replace or remove it
  MIRROWEN_RECORD(ErrorReportingRejectionRule, VeskItem)
};

// Error reports that are not worth sending.
class ErrorReportingRejectionRules : public VeskItem {
 public:
  std::vector<Ref<ErrorReportingRejectionRule>> m_rules;
  std::vector<std::string> m_fingerprintsToIgnore;
  MIRROWEN_RECORD(ErrorReportingRejectionRules, VeskItem)
};

}  // namespace mirrowen
