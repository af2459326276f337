/*
 * Gives each field of the component definitions a number and binds it to its member, in one table
 * for each Definition. The components have no tables of their own: a component such as
 * RetireComponent names the same members through its Override fields.
 */
#include "content/data/gameplay/BoardBehaviourComponents.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers count within one Definition, so 0 comes back in each table here. The linked entities
// also name a union, which lists the types that an element of the list may have.
MIRROWEN_FIELDS(TimerLockComponent::Definition,
                FIELD(0, m_unlockingDescription),
                FIELD(1, m_unlockedDescription))

MIRROWEN_FIELDS(RetireComponent::Definition, FIELD(0, m_order), FIELD(1, m_replacementEntity))
MIRROWEN_FIELDS(LinkedEntitiesComponent::Definition, FIELD(0, m_entities).of(LevelLayoutItemInheritance))
MIRROWEN_FIELDS(ConsumeComponent::Definition, FIELD(0, m_requiredItems), FIELD(1, m_consumeType))
MIRROWEN_FIELDS(LiveOpItemComponent::Definition, FIELD(0, m_liveOpId))
MIRROWEN_FIELDS(LiveOpBoardIdComponent::Definition, FIELD(0, m_liveOpId))
MIRROWEN_FIELDS(ExpansionComponent::Definition, FIELD(0, m_expandFromEveryGroup))

}  // namespace mirrowen
