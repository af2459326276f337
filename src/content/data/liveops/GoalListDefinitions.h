#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"

namespace mirrowen {

class AbstractLiveOpGoalDefinition;
class AbstractLiveOpTargetDefinition;
class AbstractStoreProductDefinition;
class CollectionGoalDefinition;
class RewardTierGoalDefinition;

// Goals that are reached one after the other.
class GoalListLiveOpFeatureDefinition : public AbstractConditionalIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractLiveOpTargetDefinition>>
      m_defaultGoalTarget;  // counts towards every goal of the list

  // In the order of the list; null where it holds something else.
  virtual std::vector<AbstractLiveOpGoalDefinition*> GetGoals() const = 0;
  MIRROWEN_RECORD(GoalListLiveOpFeatureDefinition, AbstractConditionalIdentifiedLiveOpFeatureDefinition)
};

class CollectionGoalListLiveOpFeatureDefinition : public GoalListLiveOpFeatureDefinition {
 public:
  std::vector<Ref<CollectionGoalDefinition>> m_goals;

  std::vector<AbstractLiveOpGoalDefinition*> GetGoals() const override;
  MIRROWEN_RECORD(CollectionGoalListLiveOpFeatureDefinition, GoalListLiveOpFeatureDefinition)
};

// What a slot of the event shop sells: the upgrade until the player owns it, from then on the replacement.
class ShopSlotDefinition : public VeskItem {
 public:
  VeskItemReference<AbstractStoreProductDefinition> m_upgradeProduct;
  VeskItemReference<AbstractStoreProductDefinition> m_replacementProduct;
  MIRROWEN_RECORD(ShopSlotDefinition, VeskItem)
};

// A goal list with a shop beside it.
class ShopGoalListLiveOpFeatureDefinition : public GoalListLiveOpFeatureDefinition {
 public:
  std::vector<Ref<CollectionGoalDefinition>> m_goals;
  bool m_hasShopTrack = false;  // upgrades bought during the event stay on show
  std::vector<Ref<ShopSlotDefinition>> m_shopSlots;

  std::vector<AbstractLiveOpGoalDefinition*> GetGoals() const override;
  MIRROWEN_RECORD(ShopGoalListLiveOpFeatureDefinition, GoalListLiveOpFeatureDefinition)
};

// A ladder of rewards.
class AbstractRewardTiersLiveOpFeatureDefinition : public GoalListLiveOpFeatureDefinition {
 public:
  std::vector<Ref<RewardTierGoalDefinition>> m_rewards;

  std::vector<AbstractLiveOpGoalDefinition*> GetGoals() const override;
  MIRROWEN_RECORD(AbstractRewardTiersLiveOpFeatureDefinition, GoalListLiveOpFeatureDefinition)

 protected:
  AbstractRewardTiersLiveOpFeatureDefinition() = default;
};

class RewardTiersLiveOpFeatureDefinition : public AbstractRewardTiersLiveOpFeatureDefinition {
 public:
  Ref<RewardTierGoalDefinition> m_firstReward;  // stands before the listed tiers and is none of them
  MIRROWEN_RECORD(RewardTiersLiveOpFeatureDefinition, AbstractRewardTiersLiveOpFeatureDefinition)
};

// Opens once the main goals of the event are reached.
class BonusBankRewardTiersLiveOpFeatureDefinition : public AbstractRewardTiersLiveOpFeatureDefinition {
 public:
  bool m_tiersAreRepeating = false;
  MIRROWEN_RECORD(BonusBankRewardTiersLiveOpFeatureDefinition, AbstractRewardTiersLiveOpFeatureDefinition)
};

}  // namespace mirrowen
