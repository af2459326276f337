#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractCompositeStoreProductDefinition;
class AbstractStorePresentationRuleDefinition;
class DataCondition;
class FeaturePackageDefinition;
class GameplayMergePathDefinition;
class RewardModifierDefinition;

class CustomerOrderSlotDefinition;
class CustomerTimedProceduralOrderSlotDefinition;
class OrderCooldownSettings;
class TimedProceduralSlotMappingItem;

enum class OrderSlotDifficulty : int32_t {
  easy = 0,
  medium = 1,
  hard = 2,
  veryHard = 3,
};

class CustomerOrderSlotDefinition : public VeskTableItem {
 public:
  Ref<OrderCooldownSettings> m_cooldown;
  MIRROWEN_RECORD(CustomerOrderSlotDefinition, VeskTableItem)
};

class CustomerProceduralOrderSlotDefinition : public CustomerOrderSlotDefinition {
 public:
  int32_t m_energyCostMin = 0;
  int32_t m_energyCostMax = 0;
  int32_t m_maxItemsInOrder = 3;
  float m_additionalItemRollChance = 0.5f;
  OrderSlotDifficulty m_orderSlotDifficulty = {};
  MIRROWEN_RECORD(CustomerProceduralOrderSlotDefinition, CustomerOrderSlotDefinition)
};

class CustomerTimedProceduralOrderSlotDefinition : public CustomerOrderSlotDefinition {
 public:
  int32_t m_minSessions = 0;
  int32_t m_maxSessions = 0;
  int32_t m_energyPerSession = 0;
  int32_t m_maxItemsInOrder = 3;
  float m_additionalItemRollChance = 0.5f;
  TimeSpan m_orderDuration;
  TimeSpan m_lowOnTimeThreshold;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  VeskItemReference<GameplayMergePathDefinition> m_forcedMergePath;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  std::vector<VeskItemReference<AbstractCompositeStoreProductDefinition>> m_compositeBoardItemsListProductDefinition;
  std::vector<VeskItemReference<AbstractStorePresentationRuleDefinition>> m_storePresentationRules;
  MIRROWEN_RECORD(CustomerTimedProceduralOrderSlotDefinition, CustomerOrderSlotDefinition)
};

class OrderCooldownSettings : public VeskItem {
 public:
  TimeSpan m_cooldown;
  int32_t m_itemCountTrigger = 1;
  int32_t m_skipCooldownPriority = 0;
  MIRROWEN_RECORD(OrderCooldownSettings, VeskItem)
};

class ProceduralSlotMappingItem : public VeskItem {
 public:
  std::string m_slotId;
  VeskItemReference<CustomerOrderSlotDefinition> m_slotDefinition;
  MIRROWEN_RECORD(ProceduralSlotMappingItem, VeskItem)
};

class TimedProceduralSlotMappingItem : public VeskItem {
 public:
  std::string m_slotId;
  VeskItemReference<CustomerTimedProceduralOrderSlotDefinition> m_slotDefinition;
  MIRROWEN_RECORD(TimedProceduralSlotMappingItem, VeskItem)
};

class TimedProceduralOrderScheduleMappingItem : public VeskItem {
 public:
  std::string m_scheduleId;
  std::vector<Ref<TimedProceduralSlotMappingItem>> m_timedSlotDefinitions;
  int32_t m_scheduleIterations = 0;
  Ref<OrderCooldownSettings> m_scheduleCooldown;
  bool m_forcedCompletion = false;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(TimedProceduralOrderScheduleMappingItem, VeskItem)
};

extern const IVeskUnion CustomerOrderSlotDefinitionInheritance;

}  // namespace mirrowen
