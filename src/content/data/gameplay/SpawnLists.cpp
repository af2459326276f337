/*
 * Sets field numbers for the shared spawn lists and queues, and for the component definition that
 * refers to a queue.
 */
#include "content/data/gameplay/SpawnLists.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/SpawnDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(SpawnListDefinition,
                FIELD(1, m_generatorSpawn))

MIRROWEN_FIELDS(SpawnQueueDefinition,
                FIELD(1, m_queueSpawn))

MIRROWEN_FIELDS(QueueComponent::Definition,
                FIELD(0, m_spawnQueueReference),
                FIELD(1, m_type))

}  // namespace mirrowen
