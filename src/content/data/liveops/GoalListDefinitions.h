#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLiveOpGoalDefinition;
class AbstractLiveOpTargetDefinition;
class AbstractStoreProductDefinition;

class ShopSlotDefinition;

class GoalListLiveOpFeatureDefinition : public AbstractConditionalIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractLiveOpTargetDefinition>> m_defaultGoalTarget;
  MIRROWEN_RECORD(GoalListLiveOpFeatureDefinition, AbstractConditionalIdentifiedLiveOpFeatureDefinition)
};

class CollectionGoalListLiveOpFeatureDefinition : public GoalListLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_goals;
  MIRROWEN_RECORD(CollectionGoalListLiveOpFeatureDefinition, GoalListLiveOpFeatureDefinition)
};

class ShopGoalListLiveOpFeatureDefinition : public GoalListLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_goals;
  std::vector<Ref<ShopSlotDefinition>> m_shopSlots;
  bool m_hasShopTrack = false;
  MIRROWEN_RECORD(ShopGoalListLiveOpFeatureDefinition, GoalListLiveOpFeatureDefinition)
};

class ShopSlotDefinition : public VeskItem {
 public:
  VeskItemReference<AbstractStoreProductDefinition> m_upgradeProduct;
  VeskItemReference<AbstractStoreProductDefinition> m_replacementProduct;
  MIRROWEN_RECORD(ShopSlotDefinition, VeskItem)
};

}  // namespace mirrowen
