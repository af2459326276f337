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
  void FromDto(const AbstractLiveOpFeatureDto& record) override;

  std::vector<ILiveOpGoal*> Goals() const override;
  ILiveOpGoal* CurrentGoal() const override { return currentGoal(); }
  ILiveOpGoal* ActiveGoal() const override;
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
  // Of a record of this feature.
  virtual std::vector<const LiveOpGoalRecordDto*> goalRecords(
      const AbstractLiveOpFeatureDto& record) const = 0;
  template <class Record>
  static std::vector<const LiveOpGoalRecordDto*> pointers(const std::vector<Ref<Record>>& records) {
    std::vector<const LiveOpGoalRecordDto*> goals;
    for (const Ref<Record>& record : records) goals.push_back(record.get());
    return goals;
  }
  virtual int32_t GetMilestoneIndex() const;
  virtual void onScore(int32_t score);
  bool givesOnlyHighest() const;

  TrackerLiveOpFeature* m_trackerFeature = nullptr;
  std::vector<Ref<LiveOpGoal>> m_goals;

 private:
  LiveOpGoal* completeUnacknowledgedGoal() const;
};

// On an event's own board, the goal that the player works on also says what customers order.
class CollectionGoalListLiveOpFeature : public AbstractGoalListLiveOpFeature,
                                        public IBoardPointsLiveOpFeature {
 public:
  using AbstractGoalListLiveOpFeature::AbstractGoalListLiveOpFeature;
  bool IsLogicComplete() const override;
  bool IsTargetValid(const RewardItem& points) const override;
  bool MayClaim(const RewardItem& points) override;
  Ref<AbstractLiveOpFeatureDto> ToDto() const override;

  // The goal from which the orders are taken.
  int32_t GetMilestoneOrderIndex() const;
  // For a goal that there isn't, as for a board without goals.
  int32_t GetConcurrentOrderLimit(int32_t milestone) const;
  PlayerLevelProceduralOrderMode GetProceduralOrderMode(int32_t milestone) const;
  std::vector<AbstractCustomerOrderDefinition*> GetMilestoneOrders(int32_t milestone) const;

 protected:
  std::vector<Ref<LiveOpGoal>> makeGoals() const override;
  std::vector<const LiveOpGoalRecordDto*> goalRecords(const AbstractLiveOpFeatureDto& record) const override;

 private:
  const CollectionGoalDefinition* milestone(int32_t index) const;
};

// The prizes of a season, one after the other. The first of them can be there from the start.
class RewardTiersLiveOpFeature final : public AbstractGoalListLiveOpFeature {
 public:
  using AbstractGoalListLiveOpFeature::AbstractGoalListLiveOpFeature;
  Ref<AbstractLiveOpFeatureDto> ToDto() const override;

 private:
  std::vector<Ref<LiveOpGoal>> makeGoals() const override;
  std::vector<const LiveOpGoalRecordDto*> goalRecords(const AbstractLiveOpFeatureDto& record) const override;
};

// Opens when all goals of the event are reached, with what was left of the score, so that it is still worth
// playing.
class BonusBankRewardTiersLiveOpFeature final : public AbstractGoalListLiveOpFeature {
 public:
  using AbstractGoalListLiveOpFeature::AbstractGoalListLiveOpFeature;

  void Initialize() override;
  void Activate() override;
  void AddProgress(int64_t score) override;
  // Nothing where only the highest goal of the event pays.
  Rewards TakeMissedRewards() override;
  Ref<AbstractLiveOpFeatureDto> ToDto() const override;
  bool IsUnlocked() const { return m_isUnlocked; }

 private:
  std::vector<Ref<LiveOpGoal>> makeGoals() const override;
  LiveOpGoal* currentGoal() const override;
  std::vector<const LiveOpGoalRecordDto*> goalRecords(const AbstractLiveOpFeatureDto& record) const override;
  int32_t GetMilestoneIndex() const override;
  void onScore(int32_t score) override;

  AbstractGoalListLiveOpFeature* m_goalProvider = nullptr;
  bool m_isUnlocked = false;
  int64_t m_unlockedInReport = -1;
};

}  // namespace mirrowen
