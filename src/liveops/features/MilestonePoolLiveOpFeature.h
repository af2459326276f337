#pragma once

#include "content/data/liveops/MilestonePoolDefinitions.h"
#include "liveops/features/AbstractLiveOpFeature.h"
#include "liveops/features/LiveOpGoal.h"

namespace mirrowen {

class MergerRewardUISequenceQueue;
class MilestoneGoalDefinition;
class TrackerLiveOpFeature;

// One of a pool of goals. Events that run beside this one can add to what it brings.
class MilestoneLiveOpGoal final : public LiveOpGoal {
 public:
  MilestoneLiveOpGoal(MilestoneGoalDefinition& definition, int32_t index);
  Ref<RewardDefinition> reward() const override;
  // Its content lists rewards that depend on other events.
  bool HasConditionalRewards() const;
  using ILiveOpGoal::IsTargetValid;
  bool IsTargetValid(const RewardItem&) const override { return true; }
  bool IsTargetValid(const Rewards&) const override { return true; }
  // At least one point: those for nothing would never end.
  int64_t GetRequiredAmount() const override;
  Ref<LiveOpGoalRecordDto> ToDto() const override;
};

// Gives the player one goal at a time, and a new one from its pool whenever it is reached, without end. What
// he has reached waits until he takes it.
class MilestonePoolLiveOpFeature final
    : public SavedAs<LiveOpFeature<MilestonePoolLiveOpFeatureDefinition>, MilestonePoolLiveOpFeatureDto>,
      public ILiveOpFeatureGoalProvider {
 public:
  using SavedAs::SavedAs;

  void Initialize() override;
  void Activate() override;
  Rewards TakeMissedRewards() override;
  int32_t GetBreadcrumbNotifications() const override;
  bool IsLogicComplete() const override { return false; }
  Ref<AbstractLiveOpResultDto> CreateResult() const override;

  // What is being filled, then all that waits to be taken.
  std::vector<ILiveOpGoal*> Goals() const override;
  ILiveOpGoal* CurrentGoal() const override { return m_currentGoal.get(); }
  // The first that waits, or else the one that is being filled.
  ILiveOpGoal* ActiveGoal() const override;
  int32_t GetMilestoneIndex() const override { return int32_t(Goals().size()); }
  bool HasCompletedAllGoals() const override { return false; }
  bool HasCollectedAllGoals() const override { return false; }
  float GetTotalProgress() const override;
  std::string GetProgressString(int64_t) const override;
  void AddProgress(int64_t score) override;
  void AcknowledgeCompleteGoal() override {}
  bool AwardCompleteGoal() override;
  // Pays the goal, which then flies from there; null when it can't be had, or there is nothing to see.
  Ref<MergerRewardUISequenceQueue> Claim(ILiveOpGoal& goal, SceneObject* from);

 private:
  void save(MilestonePoolLiveOpFeatureDto& record) const override;
  void load(const MilestonePoolLiveOpFeatureDto& record) override;
  Ref<MilestoneLiveOpGoal> makeGoal(int32_t index);
  void createNextGoal();
  int32_t drawNext(const RandomMilestonePoolLogic& logic, int32_t previous) const;
  MilestoneLiveOpGoal* firstWaiting() const;

  TrackerLiveOpFeature* m_trackerFeature = nullptr;
  Ref<MilestoneLiveOpGoal> m_currentGoal;  // null for an empty pool
  std::vector<Ref<MilestoneLiveOpGoal>> m_completedGoals;
};

}  // namespace mirrowen
