#pragma once

#include <optional>

#include "economy/RewardModifierManager.h"
#include "foundation/IManager.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpFarewells.h"
#include "liveops/LiveOpsSchedule.h"
#include "meta/ITutorialManager.h"
#include "meta/characters/MetaDynamicCharacterManager.h"

namespace mirrowen {

class LiveOpEvent;
class LiveOpEventDto;
class LiveOpScheduleOccurrence;

// Runs the live events. It makes an event of every date whose turn it is, takes all of them from phase to
// phase and saves them; the MetaLiveOpsTask tells it when the game has a moment for that. To the rest of the
// game it offers what events bring along: people in town, better rewards, an end of the story.
class LiveOpsManager final : public IManager,
                             public ILiveOpsManager,
                             public IRewardModifierProvider,
                             public ITutorialProvider,
                             public IMetaDynamicCharacterProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  LiveOpsManager();
  ~LiveOpsManager() override;

  LiveOpFarewells farewells;

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  void Destroy() override;

  void EvaluateConditions();

  // From then on events are active, and time goes by for them.
  void Activate();
  void Deactivate();

  bool areEventsLoaded() const override { return m_isLoaded; }
  const std::vector<Ref<LiveOpEvent>>& runningEvents() const { return m_runningEvents; }
  std::vector<ILiveOpEvent*> GetLiveOpEvents() const override;
  ILiveOpEvent* GetLiveOpEvent(const LiveOpEventId* eventId) const override;
  std::vector<Ref<AbstractLiveOpResultDto>> GetResults(const LiveOpEventId& eventId) const override;
  std::optional<DateTime> GetNextEndOfContentStart() const override;

  // Something may have changed: there is a reason to look.
  bool HasPendingEvaluation() const { return m_hasPendingEvaluation; }
  // New events come, and all go as far as they can, until one ends or has something to show.
  void EvaluateEvents();
  // Only that one.
  void EvaluateEvents(LiveOpEvent& event);

  // Features of all of them come and go by their conditions.
  void ReinitialiseEvents();

  // The event that has the player's attention. It keeps it for as long as it has more to show, and is asked
  // first when it has something again.
  bool IsProcessingEvent() const override { return bool(m_currentlyProcessedEvent); }
  LiveOpEvent* currentlyProcessedEvent() const { return m_currentlyProcessedEvent.get(); }
  void SetCurrentlyProcessedEvent(LiveOpEvent& event);
  void ClearCurrentlyProcessedEvent();
  LiveOpEvent* lastProcessedEvent() const { return m_lastProcessedEvent.get(); }

  // Writes them down when they have changed; before each save, too.
  void PushPendingChanges();

  std::vector<RewardModifierDefinition*> GetRewardModifiers() const override;
  // Of the events that are played, or begin.
  std::vector<TutorialDefinition*> GetTutorials() const override;
  std::vector<DynamicMapCharacterConfig*> GetDynamicCharacterConfigs() const override;

 private:
  void load();
  Ref<LiveOpEvent> load(LiveOpEventDto& record) const;
  void createScheduledEvents();
  // False, with an error, when the event is gone again.
  bool tryStart(const Ref<LiveOpEvent>& event);
  void start(const Ref<LiveOpEvent>& event);
  void listenTo(LiveOpEvent& event);
  void release(LiveOpEvent& event);
  // False when it is over and gone.
  bool evaluate(LiveOpEvent& event);
  void remove(LiveOpEvent& event, bool hasEnded);
  void onChanged(LiveOpEvent& event);
  void onTimerTick();

  Ref<LiveOpsSchedule> m_schedule;
  std::vector<Ref<LiveOpEvent>> m_runningEvents;
  std::vector<Ref<LiveOpEvent>> m_createdEvents;     // that haven't started yet
  std::vector<Ref<LiveOpEventDto>> m_unknownEvents;  // They stay in the save for newer content.
  // Their events broke when they began. They are left alone until the next start of the game.
  std::vector<Ref<LiveOpScheduleOccurrence>> m_brokenOccurrences;
  Weak<LiveOpEvent> m_currentlyProcessedEvent, m_lastProcessedEvent;
  bool m_isLoaded = false, m_isActive = false;
  bool m_hasPendingEvaluation = false, m_hasPendingChanges = false;
};

}  // namespace mirrowen
