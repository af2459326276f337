#include "state/conditions/DataConditionalResolver.h"

#include <set>

#include "foundation/Log.h"
#include "state/conditions/ConditionResolvers.h"

namespace mirrowen {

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
  addDateConditions(*this);
  addDeviceConditions(*this);
}

DataConditionalResolver& DataConditionalResolver::Instance() {
  static DataConditionalResolver instance;
  return instance;
}

void DataConditionalResolver::add(const RecordType& type, Resolver resolver) {
  if (!m_resolversByConditionType.emplace(&type, std::move(resolver)).second) {
    Log::Error("Condition resolver for type " + std::string(type.name) + " already registered.");
  }
}

const DataConditionalResolver::Resolver* DataConditionalResolver::GetResolverForCondition(
    const DataCondition& condition) const {
  const auto entry = m_resolversByConditionType.find(&condition.recordType());
  if (entry != m_resolversByConditionType.end()) return &entry->second;
  Log::Error("Condition " + std::string(condition.recordType().name) + " has no way of being resolved.");
  return nullptr;
}

bool DataConditionalResolver::Resolve(Conditions conditions, ResolveLogic logic, ResolveOptions options) {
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
    const Resolver* resolve = GetResolverForCondition(*condition);
    if (!resolve) continue;
    const std::optional<bool> answer = ask(*resolve, *condition);
    // Nothing comes about by a condition that nobody can answer.
    if (!answer && logic != ResolveLogic::Any) return false;
    const bool holds = answer.value_or(false);
    if (holds && logic == ResolveLogic::Any) return true;
    if (!holds && logic == ResolveLogic::All) return false;
    oneHolds |= holds;
  }
  return conditions.empty() || oneHolds == (logic != ResolveLogic::None);
}

bool DataConditionalResolver::ResolveNotEmpty(Conditions conditions,
                                              ResolveLogic logic,
                                              ResolveOptions options) {
  return !conditions.empty() && Resolve(conditions, logic, options);
}

bool DataConditionalResolver::Resolve(const DataCondition& condition) const {
  const Resolver* resolve = GetResolverForCondition(condition);
  return resolve && ask(*resolve, condition).value_or(false);
}

// Asked again and again, it is told once.
std::optional<bool> DataConditionalResolver::ask(const Resolver& resolve, const DataCondition& condition) {
  static std::set<std::string> told;
  try {
    return resolve(condition);
  } catch (const std::exception& error) {
    const std::string what = std::string(condition.recordType().name) + " can't be answered";
    if (told.insert(what + error.what()).second) Log::Exception(what, error);
    return std::nullopt;
  }
}

std::optional<DateTime> DataConditionalResolver::GetEndTime(const DataCondition& condition,
                                                            std::optional<DateTime> startTime) const {
  const auto entry = m_endTimes.find(&condition.recordType());
  if (entry == m_endTimes.end()) return std::nullopt;
  return entry->second(condition, startTime);
}

}  // namespace mirrowen
