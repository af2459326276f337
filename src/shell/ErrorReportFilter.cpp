/*
 * Collects rejection rules in one list and tests error messages against it. AddRejectionRules
 * turns each incoming rule into a Rule with its expression already built, merges it with what is
 * there and then takes out those to be ignored. rejects lowers the message's case once and asks
 * matches about the rules in turn until one says yes. Version rules look at the app's version
 * alone, so one that holds rejects whatever the message says.
 */
#include "shell/ErrorReportFilter.h"

#include <algorithm>
#include <stdexcept>

#include "content/framework/VersionCompareUtil.h"
#include "engine/Regex.h"
#include "engine/Unicode.h"

namespace mirrowen {

using Type = ErrorReportingRejectionRuleType;

static std::string withLineBreaks(std::string value) {
  static constexpr std::string_view mark = "<newline>";
  for (size_t at = 0; (at = value.find(mark, at)) != value.npos; ++at) value.replace(at, mark.size(), "\n");
  return value;
}

static Ref<Regex> patternOf(Type type, const std::string& value) {
  if (type != Type::RegexExactMatch && type != Type::RegexSubstringMatch) return nullptr;
  // What the expression finds first must be the whole message, so it may not try again for a longer match.
  const bool isExact = type == Type::RegexExactMatch;
  try {
    // The message comes in lower case, so capitals in an expression need (?i) to match. For the
    // exact type, "a|ab" doesn't match "ab": the group settles for "a", and \z finds a "b" left
    // over.
    return make<Regex>("(?i)" + (isExact ? "\\A(?>" + value + ")\\z" : value));
  } catch (const std::invalid_argument&) {
    return nullptr;
  }
}

ErrorReportFilter::ErrorReportFilter(std::string appVersion) : m_appVersion(std::move(appVersion)) {}
ErrorReportFilter::~ErrorReportFilter() = default;

void ErrorReportFilter::AddRejectionRules(const ErrorReportingRejectionRules& rules, bool isFromServer) {
  if (m_hasReceivedServerRules && !isFromServer) return;
  m_hasReceivedServerRules = isFromServer;
  // Rules of one list may share a fingerprint.
  const bool isFirst = m_rejectionRules.empty();
  for (const auto& added : rules.m_rules) {
    if (!added) continue;
    const std::string value = withLineBreaks(added->m_ruleValue);
    Rule rule{added->m_ruleType, value, added->m_fingerprint, patternOf(added->m_ruleType, value)};
    if (isFirst || !merge(rule, isFromServer)) m_rejectionRules.push_back(std::move(rule));
  }
  // Comes after the adding, so a fingerprint that one list both brings and ignores ends up gone.
  for (const std::string& fingerprint : rules.m_fingerprintsToIgnore) {
    if (fingerprint.empty()) continue;  // rules without one stay
    std::erase_if(m_rejectionRules, [&](const Rule& rule) { return rule.fingerprint == fingerprint; });
  }
}

bool ErrorReportFilter::merge(const Rule& rule, bool isFromServer) {
  for (Rule& known : m_rejectionRules) {
    if (!known.fingerprint.empty() && known.fingerprint == rule.fingerprint) {
      // The backend's rule takes the place of the known one; one of the game's own is dropped,
      // though it still counts as merged.
      if (isFromServer) known = rule;
      return true;
    }
    if (known.type == rule.type && known.value == rule.value) return true;
  }
  return false;
}

bool ErrorReportFilter::rejects(std::string_view message) const {
  const std::string text = lowerCase(message);
  return std::ranges::any_of(m_rejectionRules, [&](const Rule& rule) { return matches(rule, text); });
}

bool ErrorReportFilter::matches(const Rule& rule, const std::string& message) const {
  switch (rule.type) {
    case Type::StringExactMatch:
      return message == lowerCase(rule.value);
    case Type::SubstringMatch:
      return message.find(lowerCase(rule.value)) != message.npos;
    case Type::RegexExactMatch:
    case Type::RegexSubstringMatch:
      return rule.pattern && rule.pattern->matches(message);
    case Type::VersionNumberLessThan:
      return VersionCompareUtil::GameVersion(m_appVersion, rule.value) == VersionComparisonResult::Higher;
    case Type::VersionNumberMatch:
      return VersionCompareUtil::GameVersion(m_appVersion, rule.value) == VersionComparisonResult::Equal;
  }
  return false;
}

}  // namespace mirrowen
