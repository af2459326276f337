/*
 * Sets the stored form of item groups and of the random and queued spawns built from them.
 */
#include "content/data/gameplay/SpawnDefinitions.h"

#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// One group can mix all the layout item kinds of the union.
MIRROWEN_FIELDS(SpawnDefinitionItem, FIELD(0, m_items).of(LevelLayoutItemInheritance), FIELD(2, m_weight))
MIRROWEN_FIELDS(SpawnDefinition, FIELD(0, m_items))
MIRROWEN_FIELDS(QueueDefinition, FIELD(0, m_items))
MIRROWEN_FIELDS(SpawnListDefinition, FIELD(1, m_generatorSpawn))
MIRROWEN_FIELDS(SpawnQueueDefinition, FIELD(1, m_queueSpawn))

}  // namespace mirrowen
