/*
 * Describes spawns and queues kept as table items, and a component definition that names such a
 * queue by reference and adds a queue type.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class QueueDefinition;
class SpawnDefinition;

class SpawnQueueDefinition;

// The values are written out, so reordering the names does not change their numbers.
enum class QueueType : int32_t {
  Instance = 0,
  Board = 1,
  Global = 2,
};

class SpawnListDefinition : public VeskTableItem {
 public:
  Ref<SpawnDefinition> m_generatorSpawn;
  MIRROWEN_RECORD(SpawnListDefinition, VeskTableItem)
};

class SpawnQueueDefinition : public VeskTableItem {
 public:
  Ref<QueueDefinition> m_queueSpawn;
  MIRROWEN_RECORD(SpawnQueueDefinition, VeskTableItem)
};

// DRAFT nested in QueueComponent
class QueueComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<SpawnQueueDefinition> m_spawnQueueReference;
    // Empty braces give 0, which is Instance.
    QueueType m_type = {};
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
