#pragma once

#include "content/data/orders/PlayerLevels.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractCustomerOrderDefinition;
class LiveOpEventId;
class RewardDefinition;
class RewardItem;

class LiveOpConditionalRewardItem;

enum class CollectionGoalImportance : int32_t {
  StandardPrize = 0,
  MiniGrandPrize = 1,
  BigGrandPrize = 2,
};

// DRAFT
class LiveOpFeatureId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpFeatureId, VeskTableItem)
};

class AbstractLiveOpGoalDefinition : public VeskItem {
 public:
  Ref<RewardDefinition> m_reward;
  Ref<RewardDefinition> m_premiumReward;
  int64_t m_targetAmount = 0;
  MIRROWEN_RECORD(AbstractLiveOpGoalDefinition, VeskItem)
};

class CollectionGoalDefinition : public AbstractLiveOpGoalDefinition {
 public:
  std::vector<Ref<AbstractCustomerOrderDefinition>> m_board_predefinedOrders;
  CollectionGoalImportance m_goalImportance = {};
  PlayerLevelProceduralOrderMode m_board_proceduralOrdersMode = {};
  int32_t m_board_concurrentOrders = 1;
  bool m_showTargetAmountWithSumOfPreviousGoals = false;
  MIRROWEN_RECORD(CollectionGoalDefinition, AbstractLiveOpGoalDefinition)
};

class RewardTierGoalDefinition : public AbstractLiveOpGoalDefinition {
 public:
  bool m_isHarderTier = false;
  MIRROWEN_RECORD(RewardTierGoalDefinition, AbstractLiveOpGoalDefinition)
};

class MilestoneGoalDefinition : public AbstractLiveOpGoalDefinition {
 public:
  std::vector<Ref<LiveOpConditionalRewardItem>> m_conditionalRewards;
  int32_t m_weightOverride = 0;
  MIRROWEN_RECORD(MilestoneGoalDefinition, AbstractLiveOpGoalDefinition)
};

class LiveOpConditionalRewardItem : public VeskItem {
 public:
  VeskItemReference<LiveOpEventId> m_liveOpEventId;
  std::vector<Ref<RewardItem>> m_rewards;
  RewardModifierType m_type = {};
  MIRROWEN_RECORD(LiveOpConditionalRewardItem, VeskItem)
};

extern const IVeskUnion AbstractLiveOpGoalDefinitionInheritance;

}  // namespace mirrowen
