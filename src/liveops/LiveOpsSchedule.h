#pragma once

#include <set>
#include <string>
#include <vector>

#include "content/data/liveops/IContentGateProvider.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class LiveOpEvent;
class LiveOpScheduleOccurrence;
class LiveOpsManager;

// Which of the delivered dates are an event's turn now: those that are for this player, whose event doesn't
// run and wasn't played yet, from their announcement to their end. Nothing is, while the server's time isn't
// known.
class LiveOpsSchedule final : public Object, public IContentGateProvider {
 public:
  explicit LiveOpsSchedule(const LiveOpsManager& manager) : m_manager(manager) {}

  void Enable();
  void Disable();
  // After the game has changed.
  void EvaluateAvailableItems();
  // As time goes by; looks only every half minute unless told to.
  void EvaluateCurrentItems(bool ignoreCooldown);
  const std::vector<Ref<LiveOpScheduleOccurrence>>& GetCurrentScheduledItems() const {
    return m_currentScheduleItems;
  }

  // The event for one of them, in the phase in which it begins. Null when it can't run.
  static Ref<LiveOpEvent> CreateEvent(const Ref<LiveOpScheduleOccurrence>& occurrence);

  // Events at the end of the story hold it back there.
  bool HasStoryContentGateDefined() const override { return m_storyContentGate >= 0; }
  int StoryContentGate() const override { return m_storyContentGate; }

 private:
  void evaluateContentGate(DateTime now);
  bool hasEvent(const LiveOpScheduleOccurrence& occurrence);

  const LiveOpsManager& m_manager;
  std::vector<Ref<LiveOpScheduleOccurrence>> m_availableScheduleItems, m_currentScheduleItems;
  DateTime m_lastTimeEvaluation;
  int32_t m_storyContentGate = -1;
  std::set<std::string> m_withoutEvent;  // schedules that the log knows to name none
};

}  // namespace mirrowen
