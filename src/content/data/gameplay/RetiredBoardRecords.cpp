/*
 * Keeps the field numbers and union numbers of the retired board records, so that their format
 * stays fixed although the records are out of use.
 */
#include "content/data/gameplay/RetiredBoardRecords.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/ViewEntityDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// These numbers are part of the format and must not be changed or given to other fields. Among the
// spawners only the growth sequence has a field; the other two list none and differ just by their
// union numbers, 0 and 2. The same goes for the two level properties.
MIRROWEN_FIELDS(GameplayOrderSettings,
                FIELD(0, m_defaultAmountOfOrders),
                FIELD(1, m_partialOrderHighlightColor),
                FIELD(2, m_readyOrderHighlightColor),
                FIELD(3, m_lockedItemHighlightColor))

MIRROWEN_FIELDS(GameplaySequences, FIELD(0, m_merge))
MIRROWEN_FIELDS(BonusItemSpawnChance, FIELD(0, m_startingLevel), FIELD(1, m_spawnChance))

MIRROWEN_FIELDS(BoosterDefinition,
                FIELD(1, m_currencyId),
                FIELD(2, m_boosterGameEntity),
                FIELD(3, m_boosterTimeline),
                FIELD(4, m_entityToSpawn))

MIRROWEN_FIELDS(LevelSpawnerDefinition)
MIRROWEN_FIELDS(GrowthSequenceSpawnerDefinition, FIELD(1, m_spawnWeights))
MIRROWEN_FIELDS(DefinedSpawnerLevelDefinition)

MIRROWEN_UNION(LevelSpawnerDefinitionInheritance,
               {&LevelSpawnerDefinition::Record, 0},
               {&GrowthSequenceSpawnerDefinition::Record, 1},
               {&DefinedSpawnerLevelDefinition::Record, 2})

MIRROWEN_FIELDS(AbstractLevelProperty)
MIRROWEN_FIELDS(PlusOneDisplayProperty)

MIRROWEN_UNION(AbstractLevelPropertyInheritance,
               {&AbstractLevelProperty::Record, 0},
               {&PlusOneDisplayProperty::Record, 1})

}  // namespace mirrowen
