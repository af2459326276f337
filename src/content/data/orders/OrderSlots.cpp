/*
 * Lists the fields of order slots, their cooldowns and the mappings that give slots an id. A
 * schedule holds timed mappings, a mapping refers to a slot definition, and that holds its
 * cooldown settings; the schedule has cooldown settings of its own, in the same record type. The
 * one method here resolves the feature packages of a timed slot.
 */
#include "content/data/orders/OrderSlots.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The procedural and the timed definition both derive straight from CustomerOrderSlotDefinition,
// so a cast to one never matches the other. Their m_maxItemsInOrder are separate members, with
// number 3 in one table and 4 in the other.
MIRROWEN_FIELDS(OrderCooldownSettings,
                FIELD(0, m_cooldown),
                FIELD(1, m_itemCountTrigger),
                FIELD(2, m_skipCooldownPriority))

MIRROWEN_FIELDS(CustomerOrderSlotDefinition, FIELD(1, m_cooldown))

MIRROWEN_FIELDS(CustomerProceduralOrderSlotDefinition,
                FIELD(1, m_energyCostMin),
                FIELD(2, m_energyCostMax),
                FIELD(3, m_maxItemsInOrder),
                FIELD(4, m_additionalItemRollChance),
                FIELD(5, m_orderSlotDifficulty))

MIRROWEN_FIELDS(CustomerTimedProceduralOrderSlotDefinition,
                FIELD(1, m_minSessions),
                FIELD(2, m_maxSessions),
                FIELD(3, m_energyPerSession),
                FIELD(4, m_maxItemsInOrder),
                FIELD(5, m_additionalItemRollChance),
                FIELD(6, m_orderDuration),
                FIELD(7, m_lowOnTimeThreshold),
                FIELD(8, m_rewardModifiers),
                FIELD(9, m_forcedMergePath),
                FIELD(10, m_requiredFeaturePackages),
                FIELD(11, m_compositeBoardItemsListProductDefinition),
                FIELD(12, m_storePresentationRules))

std::vector<FeaturePackageDefinition*>
CustomerTimedProceduralOrderSlotDefinition::GetRequiredFeaturePackages() const {
  // Can hold nulls, as the interface allows, so check each pointer.
  return ExtractValues(m_requiredFeaturePackages);
}

// A ProceduralSlotMappingItem refers to the base class and so can take the derived kinds too; a
// TimedProceduralSlotMappingItem takes only the timed one.
MIRROWEN_UNION(CustomerOrderSlotDefinitionInheritance,
               {&CustomerOrderSlotDefinition::Record, 0},
               {&CustomerProceduralOrderSlotDefinition::Record, 1},
               {&CustomerTimedProceduralOrderSlotDefinition::Record, 2})

MIRROWEN_FIELDS(ProceduralSlotMappingItem, FIELD(0, m_slotId), FIELD(1, m_slotDefinition))

MIRROWEN_FIELDS(TimedProceduralSlotMappingItem, FIELD(0, m_slotId), FIELD(1, m_slotDefinition))

MIRROWEN_FIELDS(TimedProceduralOrderScheduleMappingItem,
                FIELD(0, m_scheduleId),
                FIELD(2, m_scheduleIterations),
                FIELD(3, m_scheduleCooldown),
                FIELD(4, m_forcedCompletion),
                FIELD(5, m_conditions).of(DataConditionInheritance),
                FIELD(1, m_timedSlotDefinitions))

}  // namespace mirrowen
