#pragma once

#include "content/data/liveops/GoalListDefinitions.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/features/AbstractLiveOpFeature.h"
#include "liveops/features/LiveOpGoal.h"

namespace mirrowen {

enum class PlayerLevelProceduralOrderMode : int32_t;

class AbstractCustomerOrderDefinition;
class CollectionGoalDefinition;
class TrackerLiveOpFeature;

// The goals of an event in their order. A score goes to the first that isn't reached, and what is left of it
// to the next.
class AbstractGoalListLiveOpFeature : public LiveOpFeature<GoalListLiveOpFeatureDefinition>,
                                      public ILiveOpFeatureGoalProvider {
 public:
  using LiveOpFeature::LiveOpFeature;

  void Initialize() override;
  void Activate() override;
  Rewards TakeMissedRewards() override;
  Ref<AbstractLiveOpResultDto> CreateResult() const override;

  std::vector<ILiveOpGoal*> Goals() const override;
  ILiveOpGoal* CurrentGoal() const override { return currentGoal(); }
  ILiveOpGoal* ActiveGoal() const override;
  int32_t GetMilestoneIndex() const override;
  bool HasCompletedAllGoals() const override { return !currentGoal(); }
  bool HasCollectedAllGoals() const override;
  float GetTotalProgress() const override;
  std::string GetProgressString(int64_t secondaryGoalProviderOverflowAmount) const override;
  void AddProgress(int64_t score) override;
  void RemoveProgress(int64_t score);
  void AcknowledgeCompleteGoal() override;
  bool AwardCompleteGoal() override;
  // What the player has for goals that he wasn't told of yet.
  int64_t GetCollectedGoalCurrency() const;

 protected:
  virtual std::vector<Ref<LiveOpGoal>> makeGoals() const = 0;
  virtual LiveOpGoal* currentGoal() const;
  virtual void onScore(int32_t score);
  bool givesOnlyHighest() const;

  TrackerLiveOpFeature* m_trackerFeature = nullptr;
  std::vector<Ref<LiveOpGoal>> m_goals;

 private:
  LiveOpGoal* completeUnacknowledgedGoal() const;

  int64_t m_surplus = 0;  // that came after the last goal: when points are taken back, it goes first
};

// On an event's own board, the goal that the player works on also says what customers order.
class CollectionGoalListLiveOpFeature
    : public SavedAs<AbstractGoalListLiveOpFeature, CollectionGoalListLiveOpFeatureDto>,
      public IBoardPointsLiveOpFeature {
 public:
  using SavedAs::SavedAs;
  bool IsLogicComplete() const override;
  bool IsTargetValid(const RewardItem& points) const override;
  bool MayClaim(const RewardItem& points) override;
  // All points that the player has earned, as far as they counted for a goal.
  int64_t TotalScore() const;

  // The goal from which the orders are taken.
  int32_t GetMilestoneOrderIndex() const;
  // For a goal that there isn't, as for a board without goals.
  int32_t GetConcurrentOrderLimit(int32_t milestone) const;
  PlayerLevelProceduralOrderMode GetProceduralOrderMode(int32_t milestone) const;
  std::vector<AbstractCustomerOrderDefinition*> GetMilestoneOrders(int32_t milestone) const;

 protected:
  std::vector<Ref<LiveOpGoal>> makeGoals() const override;
  void save(CollectionGoalListLiveOpFeatureDto& record) const override;
  void load(const CollectionGoalListLiveOpFeatureDto& record) override;

 private:
  const CollectionGoalDefinition* milestone(int32_t index) const;
};

// The prizes of a season, one after the other. The first of them can be there from the start.
class RewardTiersLiveOpFeature final
    : public SavedAs<AbstractGoalListLiveOpFeature, RewardTiersLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;

 private:
  std::vector<Ref<LiveOpGoal>> makeGoals() const override;
  void save(RewardTiersLiveOpFeatureDto& record) const override;
  void load(const RewardTiersLiveOpFeatureDto& record) override;
};

// Opens when all goals of the event are reached, with what was left of the score, so that it is still worth
// playing.
class BonusBankRewardTiersLiveOpFeature final
    : public SavedAs<AbstractGoalListLiveOpFeature, BonusBankRewardTiersLiveOpFeatureDto> {
 public:
  using SavedAs::SavedAs;

  void Initialize() override;
  void Activate() override;
  // As they come: one that begins anew waits for the others.
  std::vector<ILiveOpGoal*> Goals() const override;
  void AddProgress(int64_t score) override;
  // Nothing where only the highest goal of the event pays.
  Rewards TakeMissedRewards() override;
  int32_t GetMilestoneIndex() const override;
  bool IsUnlocked() const { return m_isUnlocked; }

 private:
  std::vector<Ref<LiveOpGoal>> makeGoals() const override;
  void save(BonusBankRewardTiersLiveOpFeatureDto& record) const override;
  void load(const BonusBankRewardTiersLiveOpFeatureDto& record) override;
  LiveOpGoal* currentGoal() const override;
  void onScore(int32_t score) override;

  AbstractGoalListLiveOpFeature* m_goalProvider = nullptr;
  bool m_isUnlocked = false;
  int64_t m_unlockedInReport = -1;
};

}  // namespace mirrowen
