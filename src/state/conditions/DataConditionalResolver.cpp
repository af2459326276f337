/*
 * Decides whether conditions from content hold. There is one shared instance, in which an
 * answering function is registered for each kind of condition; groups are a kind of their own and
 * come back into the resolver with their own list. Resolve walks a list under the logic Any, All
 * or None, and ask calls the function for one condition and turns an exception into no answer. The
 * options of the running call are kept in a member, where groups and the time conditions read
 * them.
 */
#include "state/conditions/DataConditionalResolver.h"

#include <set>

#include "foundation/Log.h"
#include "state/conditions/ConditionResolvers.h"

namespace mirrowen {

// Passes the current options on, so a group is judged as strictly as the list it stands in. An
// empty group does not hold, not even for NoneOf.
static bool resolveGroup(const GroupCondition& group) {
  DataConditionalResolver& resolver = DataConditionalResolver::Instance();
  switch (group.m_logic) {
    case ConditionLogic::AnyOf:
      return resolver.ResolveNotEmpty(
          group.m_conditions, ResolveLogic::Any, resolver.CurrentResolveOptions());
    case ConditionLogic::AllOf:
      return resolver.ResolveNotEmpty(
          group.m_conditions, ResolveLogic::All, resolver.CurrentResolveOptions());
    case ConditionLogic::NoneOf:
      return resolver.ResolveNotEmpty(
          group.m_conditions, ResolveLogic::None, resolver.CurrentResolveOptions());
  }
  return false;
}

DataConditionalResolver::DataConditionalResolver() {
  AddResolver<GroupCondition>(resolveGroup);
  // Handed *this, because Instance() can't be called again while it is still constructing this
  // object.
  addDateConditions(*this);
  addDeviceConditions(*this);
}

DataConditionalResolver& DataConditionalResolver::Instance() {
  static DataConditionalResolver instance;
  return instance;
}

bool DataConditionalResolver::isNew(const RecordType& kind) const {
  if (!m_resolvers.Plays(kind)) return true;
  Log::Error("Condition resolver for type " + std::string(kind.name) + " already registered.");
  return false;
}

bool DataConditionalResolver::hasResolver(const DataCondition& condition) const {
  if (m_resolvers.Plays(condition)) return true;
  Log::Error("Condition " + std::string(condition.recordType().name) + " has no way of being resolved.");
  return false;
}

bool DataConditionalResolver::Resolve(Conditions conditions, ResolveLogic logic, ResolveOptions options) {
  // Resolve calls itself through groups, so the outer call's options must come back on every way
  // out, early returns and exceptions included.
  struct OptionsScope {
    ResolveOptions& current;
    const ResolveOptions before;
    ~OptionsScope() { current = before; }
  } scope{m_currentResolveOptions, m_currentResolveOptions};
  m_currentResolveOptions = options;

  bool oneHolds = false;
  for (const Ref<DataCondition>& condition : conditions) {
    if (!condition) {
      Log::Error("Encountered a null condition");
      continue;
    }
    // Like a null entry, a kind without a resolver is logged and passed over: under All, the rest
    // of the list decides.
    if (!hasResolver(*condition)) continue;
    const std::optional<bool> answer = ask(*condition);
    // Nothing comes about by a condition that nobody can answer.
    if (!answer && logic != ResolveLogic::Any) return false;
    const bool holds = answer.value_or(false);
    if (holds && logic == ResolveLogic::Any) return true;
    if (!holds && logic == ResolveLogic::All) return false;
    oneHolds |= holds;
  }
  // The loop has already returned for Any with a hit and for All with a miss. For {false, true}
  // under None, oneHolds is true where false is needed, so the list fails. An empty list holds for
  // any logic; one whose entries were all passed over holds for None alone.
  return conditions.empty() || oneHolds == (logic != ResolveLogic::None);
}

bool DataConditionalResolver::ResolveNotEmpty(Conditions conditions,
                                              ResolveLogic logic,
                                              ResolveOptions options) {
  return !conditions.empty() && Resolve(conditions, logic, options);
}

// Sets no options of its own: the condition is judged by those in force at the time. No answer
// counts as not holding.
bool DataConditionalResolver::Resolve(const DataCondition& condition) const {
  return hasResolver(condition) && ask(condition).value_or(false);
}

// Asked again and again, it is told once.
std::optional<bool> DataConditionalResolver::ask(const DataCondition& condition) const {
  // Kept by kind and error text together, so a different error from the same kind is still logged.
  static std::set<std::string> told;
  try {
    return m_resolvers.Create(condition);
  } catch (const std::exception& error) {
    const std::string what = std::string(condition.recordType().name) + " can't be answered";
    if (told.insert(what + error.what()).second) Log::Exception(what, error);
    return std::nullopt;
  }
}

std::optional<DateTime> DataConditionalResolver::GetEndTime(const DataCondition& condition,
                                                            std::optional<DateTime> startTime) const {
  // A kind without a registered end time is normal here and, unlike one without a resolver, is not
  // logged.
  const auto entry = m_endTimes.find(&condition.recordType());
  if (entry == m_endTimes.end()) return std::nullopt;
  return entry->second(condition, startTime);
}

}  // namespace mirrowen
