#pragma once

#include <algorithm>
#include <vector>

#include "liveops/AbstractLiveOpPhase.h"

namespace mirrowen {

class IRewardBehaviourLiveOpFeature;
class VeskItem;

// The phases that an event's content lists, each as the kind that fits the event's features.
std::vector<Ref<AbstractLiveOpPhase>> CreateEventPhases(LiveOpEvent& event);
bool IsPhasePlayed(const VeskItem& definition);

// The event is announced. It ends when the event starts.
class ForeshadowingLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::Foreshadowing; }
  bool CanStartEvent() const override { return true; }

 protected:
  DateTime CalculateEndDate() const override;
  const RecordType& dtoType() const override;
};

// Sets currencies back before the event is played.
class ResetCurrencyLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::ResetCurrency; }
  bool CanCompleteAutomatically() const override { return false; }
  bool CanShowEntrypoint() const override { return false; }

 protected:
  void DefaultUpdateActions() override;
  const RecordType& dtoType() const override;
};

// Tells the player that it begins.
class StartingLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::Starting; }
  bool CanStartEvent() const override { return true; }
  // It may have ended while the player was away, and goes only once it is quiet.
  bool CanShowEntrypoint() const override { return GetTimeUntilEnd() > TimeSpan(); }
  void ShowPhasePopup() override;

 protected:
  DateTime CalculateEndDate() const override;
  void OnActivate(bool hasJustStarted) override;
  void OnComplete() override;
  void DefaultUpdateActions() override;
  Ref<AbstractQueueItem> MakeNextStep() override;
  const RecordType& dtoType() const override;
};

// The event is played: its features are active. It ends at its date, or once they have nothing left to do.
class RunningLiveOpPhase : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::Running; }
  bool CanStartEvent() const override { return true; }
  bool CanShowEntrypoint() const override;
  bool RequireEndDateForCompletion() const override;
  // A season has many steps, and is looked at all the time.
  AutoUnloadRule popupUnloadRule() const override;

 protected:
  DateTime CalculateEndDate() const override;
  void OnActivate(bool hasJustStarted) override;
  void OnDeactivate() override;
  void DefaultUpdateActions() override;
  const RecordType& dtoType() const override;
};

// With a list of goals. It may end early, once the player has all that they bring, presents for who plays on
// included. A shop has no other phase to begin with.
class RunningLiveOpPhase_GoalCollection final : public RunningLiveOpPhase {
 public:
  using RunningLiveOpPhase::RunningLiveOpPhase;
  bool CanStartEvent() const override;
  bool RequireEndDateForCompletion() const override;

 protected:
  void OnActivate(bool hasJustStarted) override;
  void OnUpdate() override;

 private:
  IRewardBehaviourLiveOpFeature* goals() const;
  void acknowledgeByItself();
  void onGoalAcknowledged();
};

// Gives the player what he earned and didn't collect, and takes the event's items off the boards.
class CollectRewardsLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::CollectRewards; }
  LiveOpPhaseId toldId() const override;
  // A player who never began has nothing to collect.
  bool CanCompleteAutomatically() const override;
  bool CanShowEntrypoint() const override { return false; }
  // The popup has nothing to show before what was missed is given: that happens now, whatever else is told.
  void ShowPhasePopup() override { m_isAskedFor = true; }

 protected:
  void OnActivate(bool hasJustStarted) override;
  void DefaultUpdateActions() override;
  const RecordType& dtoType() const override;

 private:
  void collectBoardItems();
  void giveMissedRewards();

  bool m_collectedLiveOpBoardItems = false, m_isAskedFor = false;
  Ref<AbstractQueueItem> m_flight;  // of what was missed
};

// Tells the player how it ended for him.
class CompletedLiveOpPhase final : public AbstractLiveOpPhase {
 public:
  using AbstractLiveOpPhase::AbstractLiveOpPhase;
  LiveOpPhaseId phaseId() const override { return LiveOpPhaseId::Complete; }
  TimeSpan GetTimeUntilEnd() const override { return {}; }
  bool CanCompleteAutomatically() const override;
  bool CanShowEntrypoint() const override { return waitsForPopup(); }
  void ShowPhasePopup() override;
  // What the player had left behind was handed to him with a few words: these are enough.
  void SetFarewellSaid() { m_farewell = Farewell::Said; }
  // The player asked for it while the event was still being cleared away, or it hands over what that brought:
  // it follows at once.
  void SetAskedFor() { m_farewell = std::max(m_farewell, Farewell::Expected); }

 protected:
  void OnActivate(bool hasJustStarted) override;
  void DefaultUpdateActions() override;
  Ref<AbstractQueueItem> MakeNextStep() override;
  const RecordType& dtoType() const override;

 private:
  bool waitsForPopup() const;
  // Null for the popup.
  Ref<AbstractQueueItem> makeEnding();
  void endWithOthers();

  enum class Farewell { Due, Expected, Said } m_farewell = Farewell::Due;
};

}  // namespace mirrowen
