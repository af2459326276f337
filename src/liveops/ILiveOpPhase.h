#pragma once

#include <string>

#include "engine/Guid.h"
#include "foundation/ExecutionQueue.h"
#include "liveops/ILiveOpTimeProvider.h"

namespace mirrowen {

class AbstractLiveOpPhaseDefinition;
class ILiveOpEvent;

enum class LiveOpPhaseId : int32_t {
  None = 0,
  Foreshadowing = 1,
  Starting = 2,
  Running = 3,
  Complete = 4,
  CollectRewards = 5,
  ResetCurrency = 6,
  SpendBuffer = 7,
  CommunityResultPending = 8,
  CommunityResultReward = 9,
  UnlockNewMapArea = 10,
};

// Saved as numbers.
enum class LiveOpPhaseState : int32_t {
  None = 0,
  WaitingToStart = 1,
  Running = 2,
  PendingCompletion = 3,
  WaitingForActions = 4,
  WaitingToComplete = 5,  // until the server has told the time
  Complete = 6,
};

// One phase of a running event. Phases follow each other by themselves; what a phase has to show waits until
// the game has nothing else to do.
class ILiveOpPhase : public ILiveOpTimeProvider {
 public:
  Event<ILiveOpPhase&> onChange;

  virtual ILiveOpEvent& liveOpEvent() const = 0;
  virtual const AbstractLiveOpPhaseDefinition& definition() const = 0;
  virtual LiveOpPhaseId phaseId() const = 0;
  // For reports: which of those that share an id.
  virtual LiveOpPhaseId toldId() const { return phaseId(); }
  std::string toldName() const;
  virtual LiveOpPhaseState state() const = 0;
  virtual DateTime startDate() const = 0;
  virtual DateTime endDate() const = 0;

  // Whether the event's entry point may be there in this phase.
  virtual bool CanShowEntrypoint() const = 0;
  // The popup that its content names; an empty id for none.
  virtual Guid phasePopup() const = 0;
  virtual bool seenStartPopup() const = 0;
  // Shows it by itself once, as soon as the phase runs and nothing else goes on.
  virtual void QueueStartPopup() = 0;
  virtual bool isStartPopupQueued() const = 0;
  // Shows it now, for a player who asks for it.
  virtual void ShowPhasePopup() = 0;

  // The phase is showing something.
  virtual bool HasCurrentAction() const = 0;
  // Shows it now, in place of what the phase shows or was about to show.
  virtual void TryImmediateProcessAction(const Ref<AbstractQueueItem>& action) = 0;

 protected:
  ~ILiveOpPhase() = default;
};

}  // namespace mirrowen
