#include "content/data/gameplay/SpawnDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SpawnDefinition,
                FIELD(0, m_items))

MIRROWEN_FIELDS(QueueDefinition,
                FIELD(0, m_items))

MIRROWEN_FIELDS(SpawnDefinitionItem,
                FIELD(0, m_items),
                FIELD(2, m_weight))

MIRROWEN_FIELDS(LevelSpawnerDefinition,
                FIELD(1, m_spawnWeights))

MIRROWEN_UNION(LevelSpawnerDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
