/*
 * Pairs the fields of four component definitions, and of the output entry that one of them lists,
 * with numbers for the content framework.
 */
#include "content/data/gameplay/FurtherItemComponents.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/liveops/LiveOpIdentifiers.h"

namespace mirrowen {

// Of the fields below, only the booster's m_config names a union of types beside its number.
MIRROWEN_FIELDS(SpawnOnDeathComponent::Definition,
                FIELD(0, m_itemToSpawn))

MIRROWEN_FIELDS(BoosterTypeComponent::Definition,
                FIELD(0, m_config).of(BoosterTypeDefinitionInheritance))

MIRROWEN_FIELDS(Lvl1Output::Definition,
                FIELD(0, m_output))

MIRROWEN_FIELDS(Lvl1OutputObjectData,
                FIELD(0, m_mergePath),
                FIELD(1, m_lvl1ExpectedValue))

MIRROWEN_FIELDS(LiveOpBoardIdComponent::Definition,
                FIELD(0, m_liveOpId))

}  // namespace mirrowen
