/*
 * Plays one live event with one phase, whose answers come from public fields that a test sets
 * directly. FakeLiveOps owns the event, the event owns its phase and features, and the phase
 * refers back to the event for its dates. Goals stand apart: a test makes a FakeGoals, gives it a
 * FakeGoal and may put it among the event's features. Little is worked out from other fields, so a
 * test has to keep those that belong together in step, such as a goal's completed amount and the
 * progress of its provider.
 */
#pragma once

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/Hash.h"
#include "liveops/ILiveOpsManager.h"
#include "save/records/economy/LiveOpResultRecords.h"

namespace mirrowen {

// A live event that is what a test says, for tests of those who only ask about events.

struct FakeGoal : Object, ILiveOpGoal {
  explicit FakeGoal(int32_t index = 0) : index(index) {}
  const AbstractLiveOpGoalDefinition& definition() const override { return content; }
  int32_t goalIndex() const override { return index; }
  Ref<RewardDefinition> reward() const override { return content.m_reward; }
  const std::vector<Ref<AbstractLiveOpTargetDefinition>>& GetTargetDefinitions() const override {
    return targets;
  }
  int64_t GetRequiredAmount() const override { return content.m_targetAmount; }
  int64_t GetCompletedAmount() const override { return completed; }
  // Compares the two amounts at each call: with a target of 5, a completed of 4 is not enough, 5
  // and 6 are. The acknowledged and collected flags play no part in it.
  bool IsCompleted() const override { return completed >= content.m_targetAmount; }
  bool HasRewardBeenAcknowledged() const override { return acknowledged; }
  bool HasRewardBeenCollected() const override { return collected; }
  bool isBonusBankGoal() const override { return isBonus; }

  CollectionGoalDefinition content;
  std::vector<Ref<AbstractLiveOpTargetDefinition>> targets;
  int32_t index;
  int64_t completed = 0;
  bool acknowledged = false, collected = false, isBonus = false;
};

struct FakeGoals : Object, ILiveOpFeatureGoalProvider {
  // The list has one entry in every case, the same goal that CurrentGoal and ActiveGoal give.
  std::vector<ILiveOpGoal*> Goals() const override { return {goal.get()}; }
  ILiveOpGoal* CurrentGoal() const override { return goal.get(); }
  ILiveOpGoal* ActiveGoal() const override { return goal.get(); }
  int32_t GetMilestoneIndex() const override { return 0; }
  // Goes by progress and not by the goal: a completed amount at its target leaves this false until
  // progress is set to 1 as well.
  bool HasCompletedAllGoals() const override { return progress >= 1; }
  bool HasCollectedAllGoals() const override { return progress >= 1; }
  float GetTotalProgress() const override { return progress; }
  std::string GetProgressString(int64_t) const override { return {}; }
  void AddProgress(int64_t) override {}
  // Reaches into the goal without asking whether there is one, as AwardCompleteGoal does, so goal
  // has to be set before either is called.
  void AcknowledgeCompleteGoal() override { goal->acknowledged = true; }
  // An assignment, not a comparison: it marks the goal as collected and hands back true, on a
  // second call too.
  bool AwardCompleteGoal() override { return goal->collected = true; }

  Ref<FakeGoal> goal;
  float progress = 0;
};

struct FakePhase : Object, ILiveOpPhase {
  explicit FakePhase(ILiveOpEvent& event) : event(event) {}
  ILiveOpEvent& liveOpEvent() const override { return event; }
  const AbstractLiveOpPhaseDefinition& definition() const override { return content; }
  LiveOpPhaseId phaseId() const override { return id; }
  LiveOpPhaseState state() const override { return LiveOpPhaseState::Running; }
  DateTime startDate() const override { return event.GetStartDate(); }
  // Foreshadowing ends when the event starts, any other phase when the event ends. For an event
  // from the 1st to the 8th, Foreshadowing gives the 1st and Running the 8th. The timer date
  // follows this.
  DateTime endDate() const override {
    return id == LiveOpPhaseId::Foreshadowing ? event.GetStartDate() : event.GetEndDate();
  }
  DateTime GetTimerDate() const override { return endDate(); }
  bool CanShowEntrypoint() const override { return true; }
  Guid phasePopup() const override { return guidOfPath("popup"); }
  // Only ShowPhasePopup raises the counter. Queueing a popup does nothing here, so it never makes
  // this true.
  bool seenStartPopup() const override { return popupsShown > 0; }
  void QueueStartPopup() override {}
  bool isStartPopupQueued() const override { return false; }
  void ShowPhasePopup() override { ++popupsShown; }
  bool HasCurrentAction() const override { return bool(action); }
  // The item is kept and not processed, so a test can look at it afterwards. From then on
  // HasCurrentAction is true for an item that isn't null, and a later item takes the place of the
  // earlier one.
  void TryImmediateProcessAction(const Ref<AbstractQueueItem>& item) override { action = item; }

  // A plain reference, since the event owns the phase: a counted one would make a ring in which
  // each keeps the other alive. The phase must not be used after its event is gone.
  ILiveOpEvent& event;
  RunningPhaseDefinition content;
  LiveOpPhaseId id = LiveOpPhaseId::Running;
  int popupsShown = 0;
  Ref<AbstractQueueItem> action;
};

struct FakeEvent : Object, ILiveOpEvent {
  const LiveOpEventDefinition& eventDefinition() const override { return content; }
  std::string instanceId() const override { return "this run"; }
  DateTime GetStartDate() const override { return start; }
  DateTime GetEndDate() const override { return end; }
  DateTime GetTimerDate() const override { return end; }
  std::vector<ILiveOpPhase*> GetAllPhases() const override { return {phase.get()}; }
  ILiveOpPhase* GetCurrentPhase() const override { return phase.get(); }
  bool isEndOfContentEvent() const override { return isAtEndOfContent; }
  IBoardOwner* board() const override { return itsBoard; }

  LiveOpEventDefinition content;
  DateTime start, end;
  bool isAtEndOfContent = false;
  IBoardOwner* itsBoard = nullptr;
  // The event is still being built when the phase gets it, which works because the phase's
  // constructor only stores the reference.
  const Ref<FakePhase> phase = make<FakePhase>(*this);
  std::vector<Ref<Object>> itsFeatures;

 protected:
  // Hands out plain pointers in the order of itsFeatures, which goes on owning the objects. Taking
  // a feature out of there may leave such a pointer with nothing behind it.
  std::vector<Object*> featureObjects() const override {
    std::vector<Object*> all;
    for (const Ref<Object>& feature : itsFeatures) all.push_back(feature.get());
    return all;
  }
};

struct FakeLiveOps : Object, ILiveOpsManager {
  bool areEventsLoaded() const override { return isLoaded; }
  // Without isRunning the list is empty, and GetLiveOpEvent gives nullptr, so the two agree.
  // isLoaded is separate: events can be loaded while none is running.
  std::vector<ILiveOpEvent*> GetLiveOpEvents() const override {
    return isRunning ? std::vector<ILiveOpEvent*>{event.get()} : std::vector<ILiveOpEvent*>();
  }
  // The id is never looked at, so any id, even a null one, finds the one event.
  ILiveOpEvent* GetLiveOpEvent(const LiveOpEventId*) const override {
    return isRunning ? event.get() : nullptr;
  }
  // Neither the id nor isRunning matters here, so results can be there for an event that has
  // ended.
  std::vector<Ref<AbstractLiveOpResultDto>> GetResults(const LiveOpEventId&) const override {
    return results;
  }
  bool IsProcessingEvent() const override { return false; }

  bool isRunning = true, isLoaded = true;
  const Ref<FakeEvent> event = make<FakeEvent>();
  std::vector<Ref<AbstractLiveOpResultDto>> results;
};

}  // namespace mirrowen
