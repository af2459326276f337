#pragma once

#include "content/data/orders/PlayerLevels.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractCustomerOrderDefinition;
class LiveOpEventId;
class RewardDefinition;
class RewardItem;

// A goal of a live event: how far it is, and what reaching it earns.
class AbstractLiveOpGoalDefinition : public VeskItem {
 public:
  Ref<RewardDefinition> m_reward;
  Ref<RewardDefinition> m_premiumReward;  // for owners of the premium pass, on top
  int64_t m_targetAmount = 0;
  MIRROWEN_RECORD(AbstractLiveOpGoalDefinition, VeskItem)

 protected:
  AbstractLiveOpGoalDefinition() = default;
};

enum class CollectionGoalImportance : int32_t {
  StandardPrize = 0,
  MiniGrandPrize = 1,
  BigGrandPrize = 2,
};

// The board settings hold for the event's own board while this goal is the current one.
class CollectionGoalDefinition : public AbstractLiveOpGoalDefinition {
 public:
  bool m_showTargetAmountWithSumOfPreviousGoals = false;
  CollectionGoalImportance m_goalImportance = CollectionGoalImportance::StandardPrize;
  int32_t m_board_concurrentOrders = 1;
  PlayerLevelProceduralOrderMode m_board_proceduralOrdersMode = PlayerLevelProceduralOrderMode::Enabled;
  std::vector<Ref<AbstractCustomerOrderDefinition>> m_board_predefinedOrders;
  MIRROWEN_RECORD(CollectionGoalDefinition, AbstractLiveOpGoalDefinition)
};

class RewardTierGoalDefinition : public AbstractLiveOpGoalDefinition {
 public:
  bool m_isHarderTier = false;
  MIRROWEN_RECORD(RewardTierGoalDefinition, AbstractLiveOpGoalDefinition)
};

// Given while another event runs, in place of the milestone's own reward or on top of it.
class LiveOpConditionalRewardItem : public VeskItem {
 public:
  VeskItemReference<LiveOpEventId> m_liveOpEventId;
  RewardModifierType m_type = RewardModifierType::Overwrite;
  std::vector<Ref<RewardItem>> m_rewards;
  MIRROWEN_RECORD(LiveOpConditionalRewardItem, VeskItem)
};

class MilestoneGoalDefinition : public AbstractLiveOpGoalDefinition {
 public:
  std::vector<Ref<LiveOpConditionalRewardItem>> m_conditionalRewards;
  int32_t m_weightOverride = 0;  // in a random pool; 0 takes the pool's
  MIRROWEN_RECORD(MilestoneGoalDefinition, AbstractLiveOpGoalDefinition)
};

extern const IVeskUnion AbstractLiveOpGoalDefinitionInheritance;

}  // namespace mirrowen
