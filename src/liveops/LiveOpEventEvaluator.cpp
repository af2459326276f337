#include "liveops/LiveOpEventEvaluator.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/ScheduleManager.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/registry/RegistryModel.h"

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
  phase.Start(time.now);
  return true;
}

void run(AbstractLiveOpPhase& phase, const Time& time, bool allowPhaseUpdate) {
  if (phase.state() == State::Running) {
    if (allowPhaseUpdate) phase.Update();
    if (phase.CanCompleteAutomatically() && phase.GetTimeUntilEnd() <= TimeSpan()) phase.CompleteByTime();
  }
  // Somebody was too early. Taken up again, the phase may insist.
  const bool isTooEarly = phase.RequireEndDateForCompletion() && phase.GetTimeUntilEnd() > TimeSpan();
  if (phase.state() > State::Running && isTooEarly && time.isTrusted) {
    phase.SetState(State::Running);
    phase.Activate();
  }
}

// The player is through with this date. What he reached is kept.
void complete(LiveOpEvent& event, AbstractLiveOpPhase& phase) {
  phase.SetState(State::Complete);
  if (phase.phaseId() != LiveOpPhaseId::Complete || !event.WasEventStartedByPlayer()) return;
  const Ref<AbstractLiveOpResultDto> result = event.GetResult();
  auto* registry = Injection::Get<RegistryModel>();
  if (result && registry) {
    registry->liveOps.AddLiveOpEventResult(result);
  } else if (!result) {
    Log::Error("[LiveOpsManagerRunner] Null result in live op event " + event.eventDefinition().m_Id + " | " +
               event.schedule().OccurrenceId() + ". User might have lost event rewards");
  }
  Injection::Get<ScheduleManager>()->Complete(event.schedule());
}

void awaitCompletion(LiveOpEvent& event, AbstractLiveOpPhase& phase, const Time& time) {
  const bool isShowing = phase.HasCurrentAction();
  if (phase.state() == State::WaitingForActions && !isShowing) phase.SetState(State::PendingCompletion);
  if (phase.state() == State::PendingCompletion) {
    const bool waits = isShowing && phase.WaitForActionsToComplete();
    phase.SetState(waits ? State::WaitingForActions : State::WaitingToComplete);
  }
  if (phase.state() != State::WaitingToComplete || !time.isTrusted) return;
  const bool isTooEarly = phase.RequireEndDateForCompletion() && phase.GetTimeUntilEnd() > TimeSpan();
  if (isTooEarly && !phase.isForcedToComplete()) {
    phase.SetState(State::Running);
  } else {
    complete(event, phase);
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
    if (!next) return false;
    event.SetPhase(*next);
  }
  return false;
}

}  // namespace mirrowen
