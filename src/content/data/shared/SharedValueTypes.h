/*
 * Declares records that only hold data: a list of conditions, and a set of rejection rules in
 * which each rule joins a kind of match with the text to match and a fingerprint.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class DataCondition;

// Declared ahead because the rule set refers to it before the class is defined.
class ErrorReportingRejectionRule;

enum class ErrorReportingRejectionRuleType : int32_t {
  StringExactMatch = 0,
  SubstringMatch = 1,
  RegexExactMatch = 2,
  RegexSubstringMatch = 3,
  VersionNumberLessThan = 4,
  VersionNumberMatch = 5,
};

class ConditionalComponentDataStructure : public VeskItem {
 public:
  std::vector<Ref<DataCondition>> m_Conditions;
  MIRROWEN_RECORD(ConditionalComponentDataStructure, VeskItem)
};

class ErrorReportingRejectionRules : public VeskItem {
 public:
  std::vector<Ref<ErrorReportingRejectionRule>> m_rules;
  std::vector<std::string> m_fingerprintsToIgnore;
  MIRROWEN_RECORD(ErrorReportingRejectionRules, VeskItem)
};

class ErrorReportingRejectionRule : public VeskItem {
 public:
  // Empty braces give zero, so a new rule starts out as StringExactMatch.
  ErrorReportingRejectionRuleType m_ruleType = {};
  std::string m_ruleValue;
  std::string m_fingerprint;
  MIRROWEN_RECORD(ErrorReportingRejectionRule, VeskItem)
};

}  // namespace mirrowen
