#pragma once

#include "liveops/ILiveOpGoal.h"

namespace mirrowen {

class LiveOpGoalRecordDto;

// A goal of a running event, with what the player has of it so far.
class LiveOpGoal : public Object, public ILiveOpGoal {
 public:
  using Targets = std::vector<Ref<AbstractLiveOpTargetDefinition>>;
  LiveOpGoal(Ref<AbstractLiveOpGoalDefinition> definition, Targets targets, int32_t index);
  ~LiveOpGoal() override;

  // To be saved.
  Event<> onChange;

  const AbstractLiveOpGoalDefinition& definition() const override;
  int32_t goalIndex() const override { return m_goalIndex; }
  Ref<RewardDefinition> reward() const override;
  const Targets& GetTargetDefinitions() const override { return m_targets; }
  int64_t GetRequiredAmount() const override;
  int64_t GetCompletedAmount() const override { return m_collectedAmount; }
  // Also when content asked for less at the time.
  bool IsCompleted() const override;
  // There is nothing to show or to give for a goal without rewards.
  bool HasRewardBeenAcknowledged() const override { return m_acknowledged || IsRewardlessGoal(); }
  bool HasRewardBeenCollected() const override { return m_collected || IsRewardlessGoal(); }
  bool isBonusBankGoal() const override { return false; }
  bool IsRewardlessGoal() const;

  // Up to the target, unless it may be overfilled. Gives back how much of it the goal took.
  int64_t IncreaseCollectedAmount(int64_t increase, bool allowOverfill);
  void SetRewardAsAcknowledged();
  void SetRewardAsCollected();

  virtual Ref<LiveOpGoalRecordDto> ToDto() const;
  virtual void FromDto(const LiveOpGoalRecordDto& record);

 protected:
  // Before anybody else hears that the reward was collected.
  virtual void OnCollected() {}
  void fill(LiveOpGoalRecordDto& record) const;
  // As if it were another goal.
  void startAgain(int32_t goalIndex);

 private:
  const Ref<AbstractLiveOpGoalDefinition> m_definition;
  const Targets m_targets;
  int32_t m_goalIndex;
  int64_t m_collectedAmount = 0;
  bool m_acknowledged = false, m_collected = false;
  bool m_wasReached = false;  // by what was saved
};

// Those of a feature, in their order.
template <class Record>
void SaveGoals(const std::vector<Ref<LiveOpGoal>>& goals, std::vector<Ref<Record>>& records) {
  for (const Ref<LiveOpGoal>& goal : goals) records.emplace_back(static_cast<Record*>(goal->ToDto().get()));
}
template <class Record>
void LoadGoals(const std::vector<Ref<LiveOpGoal>>& goals, const std::vector<Ref<Record>>& records) {
  for (size_t i = 0; i < std::min(goals.size(), records.size()); ++i) {
    if (records[i]) goals[i]->FromDto(*records[i]);
  }
}

// A goal with a second reward for owners of the event's pass.
class RewardTierGoal : public LiveOpGoal {
 public:
  using LiveOpGoal::LiveOpGoal;

  Event<ILiveOpGoal&> onPremiumRewardCollected;

  using ILiveOpGoal::IsTargetValid;
  // Whatever its content says: a season is about its own points.
  bool IsTargetValid(const RewardItem& reward) const override;

  Ref<RewardDefinition> premiumReward() const;
  bool HasPremiumRewardBeenCollected() const { return m_premiumCollected || !premiumReward(); }
  virtual void SetPremiumRewardAsCollected();

  Ref<LiveOpGoalRecordDto> ToDto() const override;
  void FromDto(const LiveOpGoalRecordDto& record) override;

 protected:
  bool m_premiumCollected = false;
};

// A tier that comes after all goals. Where the bank repeats, it is another one once it was collected: the one
// as many places on as the bank has tiers.
class BonusBankRewardTierGoal final : public RewardTierGoal {
 public:
  BonusBankRewardTierGoal(Ref<AbstractLiveOpGoalDefinition> definition,
                          Targets targets,
                          int32_t index,
                          int32_t tiersThatRepeat);
  bool isBonusBankGoal() const override { return true; }
  // It begins anew each time that a prize of it is taken.
  bool isRepeating() const { return m_tiersThatRepeat > 0; }
  void SetPremiumRewardAsCollected() override;

  Ref<LiveOpGoalRecordDto> ToDto() const override;
  void FromDto(const LiveOpGoalRecordDto& record) override;

 private:
  void OnCollected() override;

  const int32_t m_tiersThatRepeat;  // 0 for a tier that comes only once
};

}  // namespace mirrowen
