#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "content/data/shared/ErrorReportingRejectionRules.h"

namespace mirrowen {

// Decides which error reports are not worth sending. The game brings rules of its own; the backend adds to
// them, and replaces or removes them by their fingerprints.
class ErrorReportFilter {
 public:
  explicit ErrorReportFilter(std::string appVersion);
  ~ErrorReportFilter();

  // The game's own are passed over once the backend's are there.
  void AddRejectionRules(const ErrorReportingRejectionRules& rules, bool isFromServer);
  bool rejects(std::string_view message) const;

 private:
  struct Rule {
    ErrorReportingRejectionRuleType type;
    std::string value;
    std::string fingerprint;
    Ref<Regex> pattern;  // null for one that is none, which matches nothing
  };

  // Whether a rule in the list already stands for the new one.
  bool merge(const Rule& rule, bool isFromServer);
  bool matches(const Rule& rule, const std::string& message) const;

  const std::string m_appVersion;
  std::vector<Rule> m_rejectionRules;
  bool m_hasReceivedServerRules = false;
};

}  // namespace mirrowen
