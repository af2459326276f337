#include "liveops/LiveOpEventEvaluator.h"

#include "board/BoardEvents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/ScheduleManager.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"
#include "services/AnalyticsEvents.h"
#include "ui/popups/PopupInstance.h"

namespace mirrowen {
namespace {

using State = LiveOpPhaseState;

struct Time {
  DateTime now;
  bool isTrusted;
};

// False for a phase that is passed over: its time is gone.
bool start(LiveOpEvent& event, AbstractLiveOpPhase& phase, const Time& time) {
  if (phase.state() > State::WaitingToStart) return true;
  const bool isPast = phase.GetTimeUntilEnd() < TimeSpan() && phase.CanCompleteAutomatically();
  if (isPast && !phase.actionControl.HasAnyAction()) return false;
  if (phase.phaseId() == LiveOpPhaseId::Running) event.CreateBoard();
  Log::MessageRelease("LiveOpsManagerRunner: begin " + phase.toldName() + " phase of event " +
                      event.eventDefinition().m_Id);
  phase.Start(time.now);
  trackMilestone(event, LiveOpsMilestoneCompleteEventContext::PhaseStart);
  return true;
}

// Somebody was too early: the phase goes on to its end, or it was the device's clock that ended the play.
bool isTooEarly(const AbstractLiveOpPhase& phase) {
  const bool endedByTime = phase.phaseId() == LiveOpPhaseId::Running && !phase.isForcedToComplete();
  return (phase.RequireEndDateForCompletion() || endedByTime) && phase.GetTimeUntilEnd() > TimeSpan();
}

void run(AbstractLiveOpPhase& phase, const Time& time, bool allowPhaseUpdate) {
  if (phase.state() == State::Running) {
    const bool isOver = phase.CanCompleteAutomatically() && phase.GetTimeUntilEnd() <= TimeSpan();
    // What it would begin to show now goes with it: the next phase shows that. Only the play ends by the
    // device's clock, too, as it can be taken up again.
    if (!isOver) {
      if (allowPhaseUpdate) phase.Update();
    } else if (time.isTrusted || phase.phaseId() == LiveOpPhaseId::Running) {
      Log::MessageRelease("LiveOpsManagerRunner: " + phase.liveOpEvent().eventDefinition().m_Id +
                          " Completing phase " + phase.toldName() + " due to end time passing.");
      phase.CompleteByTime();
    }
  }
  // Taken up again, the phase may insist.
  if (phase.state() > State::Running && time.isTrusted && isTooEarly(phase)) {
    phase.SetState(State::Running);
    phase.Activate();
  }
}

// The player is through with this date. What he reached is kept. Who never began may still, should the date
// be moved.
void finish(LiveOpEvent& event, DateTime now) {
  auto& schedules = Injection::Need<ScheduleManager>();
  if (schedules.IsCompleted(event.schedule())) return;
  if (event.WasEventStartedByPlayer()) {
    const Ref<AbstractLiveOpResultDto> result = event.GetResult();
    auto* registry = Injection::Get<RegistryModel>();
    if (result && registry) {
      registry->liveOps.AddLiveOpEventResult(result);
    } else if (!result) {
      Log::Error("[LiveOpsManagerRunner] Null result in live op event " + event.eventDefinition().m_Id +
                 " | " + event.schedule().OccurrenceId() + ". User might have lost event rewards");
    }
  }
  if (event.WasEventStartedByPlayer() || now < event.GetEndDate()) schedules.Complete(event.schedule());
}

void complete(LiveOpEvent& event, AbstractLiveOpPhase& phase, DateTime now) {
  phase.SetState(State::Complete);
  if (phase.popupUnloadRule() == AutoUnloadRule::DontAutoUnload) phase.UnloadPhasePopup();
  if (phase.phaseId() == LiveOpPhaseId::Complete) finish(event, now);
}

void awaitCompletion(LiveOpEvent& event, AbstractLiveOpPhase& phase, const Time& time) {
  const bool isShowing = phase.HasCurrentAction();
  if (phase.state() == State::WaitingForActions && !isShowing) phase.SetState(State::PendingCompletion);
  if (phase.state() == State::PendingCompletion) {
    const bool waits = isShowing && phase.WaitForActionsToComplete();
    phase.SetState(waits ? State::WaitingForActions : State::WaitingToComplete);
  }
  if (phase.state() != State::WaitingToComplete) return;
  if (!time.isTrusted) {
    // Until the server tells the time, nothing counts there.
    if (phase.isOnOwnBoard()) tellMeta(GameEvents::RequestCloseCore());
    return;
  }
  if (isTooEarly(phase) && !phase.isForcedToComplete()) {
    phase.SetState(State::Running);
  } else {
    complete(event, phase, time.now);
  }
}

}  // namespace

bool EvaluateLiveOpEvent(LiveOpEvent& event, bool allowPhaseUpdate) {
  Time time{};
  time.isTrusted = LiveOpUtil::GetCurrentTime(time.now);
  while (AbstractLiveOpPhase* phase = event.GetCurrentPhase()) {
    bool isOver = !start(event, *phase, time);
    if (!isOver) {
      const State before = phase->state();
      run(*phase, time, allowPhaseUpdate);
      awaitCompletion(event, *phase, time);
      // What a phase was about to show doesn't outlast its state.
      if (phase->state() != before && phase->state() != State::WaitingForActions)
        phase->actionControl.Cancel();
      isOver = phase->state() == State::Complete;
    }
    if (!isOver) return true;
    AbstractLiveOpPhase* next = event.GetNextPhase();
    if (!next) break;
    event.SetPhase(*next);
  }
  // Also when its last phase is of another kind, or nothing of it was there to be played.
  finish(event, time.now);
  return false;
}

}  // namespace mirrowen
