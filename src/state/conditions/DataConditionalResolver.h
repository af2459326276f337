#pragma once

#include <functional>
#include <optional>
#include <span>
#include <unordered_map>

#include "content/data/conditions/DataCondition.h"
#include "content/framework/KindsOf.h"
#include "engine/Time.h"

namespace mirrowen {

enum class ResolveLogic : int32_t {
  Any = 0,
  All = 1,
  None = 2,
};

enum class ResolveOptions : int32_t {
  None = 0,
  RequireServerTime = 1,  // conditions about time don't hold while the server's time is unknown
  OptionalServerTime = 2,
};

// Answers whether the conditions in content hold now. Nothing is kept: every question reads the state of the
// game, and no condition changes it. Whoever depends on conditions and must hear when they turn registers
// with the ConditionUpdater.
//
// A new kind of condition takes two steps. Its record goes to content/data/conditions/, with an id of its own
// in DataConditionInheritance. Its answer goes to the room that knows it, as save/PlayerConditions.cpp has it
// for new players:
//
//   resolver.AddResolver<NewPlayerCondition>([](const NewPlayerCondition&) {
//     const IPlayerModel* player = Injection::Get<IPlayerModel>();
//     return player && player->IsNewPlayer();
//   });
//
// So no answer reaches for a room below its own. While what it asks is not there, the condition does not
// hold.
class DataConditionalResolver {
 public:
  using Conditions = std::span<const Ref<DataCondition>>;

  static DataConditionalResolver& Instance();

  // An empty list holds, whatever the logic. Missing elements and kinds without an answer are errors and
  // don't count. Where answering one fails, it doesn't hold, and neither does its opposite.
  bool Resolve(Conditions conditions, ResolveLogic logic, ResolveOptions options = ResolveOptions::None);
  // For lists that say nothing when they are empty.
  bool ResolveNotEmpty(Conditions conditions,
                       ResolveLogic logic,
                       ResolveOptions options = ResolveOptions::None);
  // One condition on its own; it must have an answer.
  bool Resolve(const DataCondition& condition) const;
  // The options of the list now being resolved.
  ResolveOptions CurrentResolveOptions() const { return m_currentResolveOptions; }

  // When the condition turns, for something that starts at `startTime`; none for kinds that know no such
  // date.
  std::optional<DateTime> GetEndTime(const DataCondition& condition, std::optional<DateTime> startTime) const;

  // How conditions of exactly that class are answered. The first resolver of a class stays.
  template <class T, class F>
  void AddResolver(F resolve) {
    if (isNew(T::Record)) m_resolvers.Add<T>(resolve);
  }
  template <class T, class F>
  void AddEndTime(F getEndTime) {
    m_endTimes[&T::Record] = [getEndTime](const DataCondition& condition, std::optional<DateTime> startTime) {
      return getEndTime(static_cast<const T&>(condition), startTime);
    };
  }

 private:
  using EndTime = std::function<DateTime(const DataCondition&, std::optional<DateTime>)>;

  DataConditionalResolver();
  bool isNew(const RecordType& kind) const;
  bool hasResolver(const DataCondition& condition) const;
  std::optional<bool> ask(const DataCondition& condition) const;

  KindsOf<bool, const DataCondition> m_resolvers;
  std::unordered_map<const RecordType*, EndTime> m_endTimes;
  ResolveOptions m_currentResolveOptions = ResolveOptions::None;
};

}  // namespace mirrowen
