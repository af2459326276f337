/*
 * Pairs the fields of the generator components with numbers and answers which items a generator's
 * own spawn can yield. GeneratesDefinition relies on GetAllGeneratedDefinitions, which collects
 * the nested items anew at every call. No result is kept in the component, so repeated questions
 * repeat the work.
 */
#include "content/data/gameplay/GeneratorComponents.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

// Numbers are independent of the line order: m_rechargeTime comes first with 2,
// m_inventoryCapacity fourth with 0.
MIRROWEN_FIELDS(GeneratorComponent::Definition,
                FIELD(2, m_rechargeTime),
                FIELD(1, m_minimumRechargeCost),
                FIELD(6, m_maximumRechargeCost),
                FIELD(0, m_inventoryCapacity),
                FIELD(3, m_energyCost),
                FIELD(4, m_spawnCount),
                FIELD(5, m_excessItemsToQueue))

MIRROWEN_FIELDS(GeneratorPassive::Definition)
MIRROWEN_FIELDS(GeneratorSpawnList::Definition, FIELD(0, m_generatorSpawn))

MIRROWEN_FIELDS(GeneratorGlobalSpawnList::Definition,
                FIELD(0, m_spawnListReference),
                FIELD(1, m_ignoreItemDiscovery))

MIRROWEN_FIELDS(QueueComponent::Definition, FIELD(0, m_spawnQueueReference), FIELD(1, m_type))

MIRROWEN_FIELDS(GeneratorBuffer::Definition,
                FIELD(0, m_rechargeTime),
                FIELD(1, m_capacity),
                FIELD(2, m_rechargeType))

MIRROWEN_FIELDS(GeneratorTemporary::Definition,
                FIELD(0, m_limitType),
                FIELD(1, m_limit),
                FIELD(2, m_combineFromMerge))

MIRROWEN_FIELDS(SpawnOnDeathComponent::Definition, FIELD(0, m_itemToSpawn))
MIRROWEN_FIELDS(Lvl1OutputObjectData, FIELD(0, m_mergePath), FIELD(1, m_lvl1ExpectedValue))
MIRROWEN_FIELDS(Lvl1Output::Definition, FIELD(0, m_output))
MIRROWEN_FIELDS(IgnoreTapGeneratorHint::Definition)
MIRROWEN_FIELDS(ChestSpawnWarningComponent::Definition)

std::vector<GameEntityDefinition*> GeneratorSpawnList::GetAllGeneratedDefinitions() const {
  // Null when no spawn is set; the answer is then an empty list, not an error. A list shared
  // through GeneratorGlobalSpawnList is not looked at.
  SpawnDefinition* spawn = generatorSpawn();
  return spawn ? FindAllNestedGameEntities(*spawn) : std::vector<GameEntityDefinition*>();
}

bool GeneratorSpawnList::GeneratesDefinition(const GameEntityDefinition& definition) const {
  const auto generated = GetAllGeneratedDefinitions();
  // The search goes by address, so an equal copy of the definition is not found. Repeated entries
  // make no difference.
  return contains(generated, &definition);
}

}  // namespace mirrowen
