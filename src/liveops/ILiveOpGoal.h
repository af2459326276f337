#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/data/rewards/RewardItem.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

class AbstractLiveOpGoalDefinition;
class AbstractLiveOpTargetDefinition;
class RewardDefinition;

// One step on the way through an event: an amount to reach, and what the player gets for it. Once it is
// reached he is shown that (it is acknowledged), and then gets the reward (it is collected).
class ILiveOpGoal {
 public:
  Event<ILiveOpGoal&> onRewardAcknowledged, onRewardCollected;

  virtual const AbstractLiveOpGoalDefinition& definition() const = 0;
  virtual int32_t goalIndex() const = 0;
  // Null for none. Other events that run can add to it.
  virtual Ref<RewardDefinition> reward() const = 0;

  // What counts for it.
  virtual const std::vector<Ref<AbstractLiveOpTargetDefinition>>& GetTargetDefinitions() const = 0;
  virtual bool IsTargetValid(const RewardItem& reward) const;
  // One of them is enough.
  virtual bool IsTargetValid(const Rewards& rewards) const;
  bool IsTargetValid(const RewardDefinition* reward) const;
  virtual int64_t GetRequiredAmount() const = 0;
  virtual int64_t GetCompletedAmount() const = 0;
  float GetProgress() const;
  // Never past its ends, and full once it was reached, whatever it has come to ask for since.
  float shownProgress() const;
  virtual bool IsCompleted() const = 0;
  virtual bool HasRewardBeenAcknowledged() const = 0;
  virtual bool HasRewardBeenCollected() const = 0;
  // One of those that come after all others, again and again.
  virtual bool isBonusBankGoal() const = 0;

 protected:
  ~ILiveOpGoal() = default;
};

// A feature of an event with goals that are reached one after the other.
class ILiveOpFeatureGoalProvider {
 public:
  // By a new score.
  Event<ILiveOpGoal&> onGoalComplete;
  // After every score, with the goal that the next one counts for; null when all are reached.
  Event<ILiveOpGoal*> onGoalProgress;
  // With what is left of the score.
  Event<int64_t> onAllGoalsCompleted;

  virtual std::vector<ILiveOpGoal*> Goals() const = 0;
  // What the next score counts for; null when all are reached.
  virtual ILiveOpGoal* CurrentGoal() const = 0;
  // What the player is to look at: a goal that he reached without having been told, or else the next one. The
  // last one when he has been told of all.
  virtual ILiveOpGoal* ActiveGoal() const = 0;
  // Reached, and he hasn't been told yet; or null.
  ILiveOpGoal* GetCompleteUnacknowledgedGoal() const;
  std::optional<int32_t> activeGoalIndex() const;
  // How far the player has come, for results and analytics.
  virtual int32_t GetMilestoneIndex() const = 0;

  virtual bool HasCompletedAllGoals() const = 0;
  virtual bool HasCollectedAllGoals() const = 0;
  // 1 when everything is reached.
  virtual float GetTotalProgress() const = 0;
  // Such as "30/50".
  virtual std::string GetProgressString(int64_t secondaryGoalProviderOverflowAmount = 0) const = 0;

  virtual void AddProgress(int64_t score) = 0;
  virtual void AcknowledgeCompleteGoal() = 0;
  // Grants the reward of the first goal that the player hasn't been told of. False when there is none, or
  // when it can't be given now; he can collect it later then.
  virtual bool AwardCompleteGoal() = 0;

 protected:
  ~ILiveOpFeatureGoalProvider() = default;
};

// Makes one of all goals that an event has: its tiers or goal list, and the bonus bank that comes after them.
class IRewardBehaviourLiveOpFeature {
 public:
  Event<ILiveOpGoal&> onGoalComplete;

  virtual const std::vector<ILiveOpFeatureGoalProvider*>& GoalProviders() const = 0;
  // The one whose rewards the player collects now; null when there are none left.
  virtual ILiveOpFeatureGoalProvider* CurrentGoalProvider() const = 0;
  virtual ILiveOpGoal* GetActiveGoal() const = 0;
  virtual std::string GetActiveGoalProgressString() const = 0;

 protected:
  ~IRewardBehaviourLiveOpFeature() = default;
};

}  // namespace mirrowen
