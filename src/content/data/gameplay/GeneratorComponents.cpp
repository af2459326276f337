#include "content/data/gameplay/GeneratorComponents.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/gameplay/SpawnLists.h"

namespace mirrowen {

MIRROWEN_FIELDS(GeneratorComponent::Definition,
                FIELD(0, m_inventoryCapacity),
                FIELD(1, m_minimumRechargeCost),
                FIELD(2, m_rechargeTime),
                FIELD(3, m_energyCost),
                FIELD(4, m_spawnCount),
                FIELD(5, m_excessItemsToQueue),
                FIELD(6, m_maximumRechargeCost))

MIRROWEN_FIELDS(GeneratorSpawnList::Definition,
                FIELD(0, m_generatorSpawn))

MIRROWEN_FIELDS(GeneratorGlobalSpawnList::Definition,
                FIELD(0, m_spawnListReference),
                FIELD(1, m_ignoreItemDiscovery))

MIRROWEN_FIELDS(GeneratorBuffer::Definition,
                FIELD(0, m_rechargeTime),
                FIELD(1, m_capacity),
                FIELD(2, m_rechargeType))

MIRROWEN_FIELDS(GeneratorTemporary::Definition,
                FIELD(0, m_limitType),
                FIELD(1, m_limit),
                FIELD(2, m_combineFromMerge))

}  // namespace mirrowen
