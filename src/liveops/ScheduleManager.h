#pragma once

#include <set>
#include <vector>

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "liveops/LiveOpScheduleOccurrence.h"

namespace mirrowen {

// Has the dates of live events, which the backend delivers as title data, "liveOpSchedule:summer": each is a
// template, which says for whom, and its occurrences, which say when. It remembers for which of them an event
// runs, and which the player is through with; those never come again.
class ScheduleManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  // All that are for this player, as they were delivered.
  std::vector<LiveOpScheduleOccurrence*> GetScheduleOccurrences() const;
  // Every schedule that was delivered, for whoever it is, with those of its dates that the player isn't
  // through with.
  struct Schedule {
    const LiveOpScheduleTemplate& forWhom;
    std::vector<const LiveOpScheduleOccurrence*> occurrences;
  };
  std::vector<Schedule> GetAllScheduleWrapperData() const;
  // Those for which an event runs.
  const std::vector<Ref<LiveOpScheduleOccurrence>>& usedOccurrences() const { return m_usedOccurrences; }
  // Of those for the end of the story the one that is on, or else the next; null while none is known.
  LiveOpScheduleOccurrence* FindNextEndOfContentEvent(DateTime now) const;
  // Null, with a word in the log, for one that isn't delivered any more, or that the player is through with.
  LiveOpScheduleOccurrence* FindOccurrence(const ScheduleOccurrenceDto* record) const;

  // An event runs for it, runs no more, or has come to its end.
  void Use(LiveOpScheduleOccurrence& occurrence);
  void Release(LiveOpScheduleOccurrence& occurrence);
  void Complete(LiveOpScheduleOccurrence& occurrence);
  bool IsCompleted(const LiveOpScheduleOccurrence& occurrence) const;

 private:
  using Occurrences = std::vector<Ref<LiveOpScheduleOccurrence>>;

  void EvaluateConditions();
  void load(const std::string& json);
  void addOccurrences(const ScheduleDeliveryData& schedule, const Ref<LiveOpScheduleTemplate>& forWhom);
  void release(LiveOpScheduleOccurrence& occurrence);
  void save() const;

  std::vector<Ref<LiveOpScheduleTemplate>> m_allTemplates;
  Occurrences m_allOccurrences, m_usedOccurrences, m_completedOccurrences;
};

}  // namespace mirrowen
