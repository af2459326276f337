#pragma once

#include "content/data/packages/IFeaturePackageDependentItem.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractCompositeStoreProductDefinition;
class AbstractStorePresentationRuleDefinition;
class DataCondition;
class GameplayMergePathDefinition;
class IVeskUnion;
class RewardModifierDefinition;

// Harder orders raise the chance of bubbles on the merge paths that they ask for.
enum class OrderSlotDifficulty : int32_t {
  easy = 0,
  medium = 1,
  hard = 2,
  veryHard = 3,
};

// How long a slot stays without an order. Slots that share a definition share its cooldown.
class OrderCooldownSettings : public VeskItem {
 public:
  TimeSpan m_cooldown;
  int32_t m_itemCountTrigger = 1;      // starts after so many completed orders
  int32_t m_skipCooldownPriority = 0;  // when all slots are cooling down, the lowest is let off
  MIRROWEN_RECORD(OrderCooldownSettings, VeskItem)
};

// A place on a board that holds one customer order at a time.
class CustomerOrderSlotDefinition : public VeskTableItem {
 public:
  Ref<OrderCooldownSettings> m_cooldown;
  MIRROWEN_RECORD(CustomerOrderSlotDefinition, VeskTableItem)

 protected:
  CustomerOrderSlotDefinition() = default;
};

// Its orders are made up to fit an energy budget, in which an item costs 2 to the power of its level.
class CustomerProceduralOrderSlotDefinition : public CustomerOrderSlotDefinition {
 public:
  int32_t m_energyCostMin = 0;  // of the first item
  int32_t m_energyCostMax = 0;  // of the whole order
  int32_t m_maxItemsInOrder = 3;
  float m_additionalItemRollChance = 0.5f;  // that the order ends after an item
  OrderSlotDifficulty m_orderSlotDifficulty = OrderSlotDifficulty::easy;
  MIRROWEN_RECORD(CustomerProceduralOrderSlotDefinition, CustomerOrderSlotDefinition)
};

// Holds a timed customer's order, which runs out, or that of a customer whom the player called, which
// doesn't. The order is made up from one merge path, to be worth a number of play sessions.
class CustomerTimedProceduralOrderSlotDefinition : public CustomerOrderSlotDefinition,
                                                   public IFeaturePackageDependentItem {
 public:
  std::vector<FeaturePackageDefinition*> GetRequiredFeaturePackages() const override;

  int32_t m_minSessions = 0;
  int32_t m_maxSessions = 0;
  int32_t m_energyPerSession = 0;
  int32_t m_maxItemsInOrder = 3;
  float m_additionalItemRollChance = 0.5f;  // that another item follows once the minimum is reached
  TimeSpan m_orderDuration;
  TimeSpan m_lowOnTimeThreshold;
  std::vector<VeskItemReference<RewardModifierDefinition>> m_rewardModifiers;
  VeskItemReference<GameplayMergePathDefinition> m_forcedMergePath;
  std::vector<VeskItemReference<FeaturePackageDefinition>> m_requiredFeaturePackages;
  std::vector<VeskItemReference<AbstractCompositeStoreProductDefinition>>
      m_compositeBoardItemsListProductDefinition;  // read by nothing
  std::vector<VeskItemReference<AbstractStorePresentationRuleDefinition>> m_storePresentationRules;
  MIRROWEN_RECORD(CustomerTimedProceduralOrderSlotDefinition, CustomerOrderSlotDefinition)
};

extern const IVeskUnion CustomerOrderSlotDefinitionInheritance;

// A slot of a board, under the id by which saves find it.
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

// The timed customers who come to a board one after the other.
class TimedProceduralOrderScheduleMappingItem : public VeskItem {
 public:
  static constexpr int32_t endless = -1;

  std::string m_scheduleId;
  int32_t m_scheduleIterations = endless;  // 0: the schedule is passed over
  Ref<OrderCooldownSettings> m_scheduleCooldown;
  bool m_forcedCompletion = false;  // read by nothing
  std::vector<Ref<DataCondition>> m_conditions;
  std::vector<Ref<TimedProceduralSlotMappingItem>> m_timedSlotDefinitions;
  MIRROWEN_RECORD(TimedProceduralOrderScheduleMappingItem, VeskItem)
};

}  // namespace mirrowen
