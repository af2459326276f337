#pragma once

#include <optional>

#include "liveops/ILiveOpPhase.h"
#include "liveops/LiveOpPhaseActionControl.h"

namespace mirrowen {

class LiveOpEvent;
class LiveOpPhaseDto;
class RecordType;
enum class AutoUnloadRule : int32_t;

// What all phases have in common: their state, their dates and what they show. A phase asks for its own
// completion; the evaluation of its event then takes it from state to state and goes on to the next phase.
//
// Its kinds say what happens while it is active, and at each evaluation until something is to be shown.
class AbstractLiveOpPhase : public Object, public ILiveOpPhase {
 public:
  AbstractLiveOpPhase(LiveOpEvent& event, Ref<AbstractLiveOpPhaseDefinition> definition);
  ~AbstractLiveOpPhase() override;

  Event<ILiveOpPhase&> onStarted;

  ILiveOpEvent& liveOpEvent() const final;
  const AbstractLiveOpPhaseDefinition& definition() const final;
  LiveOpPhaseState state() const final { return m_state; }
  void SetState(LiveOpPhaseState state);
  DateTime startDate() const final;
  DateTime endDate() const final { return CalculateEndDate(); }
  DateTime GetTimerDate() const final { return endDate(); }
  virtual TimeSpan GetTimeUntilEnd() const;

  // An event may begin with it.
  virtual bool CanStartEvent() const { return false; }
  // Its end date is enough for it to be over, whether it has begun or not.
  virtual bool CanCompleteAutomatically() const { return true; }
  // It goes on until its end date, whoever says it is complete.
  virtual bool RequireEndDateForCompletion() const { return false; }
  bool CanShowEntrypoint() const override { return true; }

  void Start(DateTime time);
  void Activate();
  void Deactivate();
  // At each evaluation of the event, while the phase runs.
  void Update();

  void Complete(bool awaitActionCompletion = false) { complete(true, awaitActionCompletion); }
  // When all features of the event have nothing left to do, and its date allows it.
  void TryComplete();
  void CompleteByTime() { complete(false, true); }
  bool isForcedToComplete() const { return m_forceComplete; }
  bool WaitForActionsToComplete() const { return m_waitForActions; }

  LiveOpPhaseActionControl actionControl;
  bool HasCurrentAction() const final { return actionControl.HasCurrentAction(); }
  void TryImmediateProcessAction(const Ref<AbstractQueueItem>& action) final;

  Guid phasePopup() const final;
  bool seenStartPopup() const final { return m_seenStartPopup; }
  void SetStartPopupSeen();
  // What the phase shows was begun earlier, and the player didn't see it to its end.
  bool hasMoreToShow() const { return m_hasMoreToShow; }
  void setHasMoreToShow(bool hasMoreToShow);
  // It invites the player to something, which has time until he is in town.
  bool isInvitation() const;
  bool isOnOwnBoard() const;
  // Whether the player has time for so many screens now. On the event's own board he has.
  bool mayTell(int32_t screens) const;
  void QueueStartPopup() final { m_queueStartPopup = true; }
  bool isStartPopupQueued() const final;
  void ShowPhasePopup() override;
  // Whether its popup is kept once it was closed, so that the next tap finds it ready.
  virtual AutoUnloadRule popupUnloadRule() const;
  // Also one that is open.
  void UnloadPhasePopup() const;

  Ref<LiveOpPhaseDto> ToDto() const;
  bool IsSavedAs(const LiveOpPhaseDto& record) const;
  void FromDto(const LiveOpPhaseDto& record);

 protected:
  virtual DateTime CalculateEndDate() const;
  // Every time that it becomes active, also after a restart of the game; the first time it `hasJustStarted`.
  virtual void OnActivate(bool /*hasJustStarted*/) {}
  virtual void OnDeactivate() {}
  virtual void OnComplete() {}
  // While nothing is shown and nothing waits for it.
  virtual void OnUpdate() {}
  // Shows the phase's popup once, where its content wants it.
  virtual void DefaultUpdateActions();
  // The record that this kind is saved as.
  virtual const RecordType& dtoType() const = 0;

  // Takes it up again in a later run of the game when this one ends in the middle of it.
  const Ref<AbstractQueueItem>& toItsEnd(const Ref<AbstractQueueItem>& steps);
  // Shows the phase's popup as the next thing; then it counts as seen. The board closes for it.
  void queueStartPopupNow();
  // The same for an event that begins. It waits until there is time for it.
  void introduceEvent();
  // That popup, with what follows it.
  Ref<AbstractQueueItem> makeStart();
  // What the player sees when he has closed it; null for nothing.
  virtual Ref<AbstractQueueItem> MakeNextStep() { return nullptr; }

  LiveOpEvent& m_event;
  // In the name of this it hears what concerns it only while it is active, up to the last score.
  Object m_whileActive;

 private:
  void complete(bool isForced, bool awaitActionCompletion);
  bool isIdle() const { return !actionControl.HasAnyAction(); }

  const Ref<AbstractLiveOpPhaseDefinition> m_definition;
  LiveOpPhaseState m_state = LiveOpPhaseState::None;
  std::optional<DateTime> m_startDate;
  bool m_isActive = false, m_isStarting = false;
  bool m_forceComplete = false, m_waitForActions = false;
  bool m_seenStartPopup = false, m_queueStartPopup = false, m_hasMoreToShow = false;
};

}  // namespace mirrowen
