#pragma once

#include "content/framework/VeskTableItem.h"

namespace mirrowen {

class LevelLayoutItem;

// A group of items that come out of a generator together.
class SpawnDefinitionItem : public VeskItem {
 public:
  std::vector<Ref<LevelLayoutItem>> m_items;
  int32_t m_weight = 0;  // how often the group is drawn before all are drawn anew
  MIRROWEN_RECORD(SpawnDefinitionItem, VeskItem)
};

// The groups that a generator draws from by chance.
class SpawnDefinition : public VeskItem {
 public:
  std::vector<Ref<SpawnDefinitionItem>> m_items;
  MIRROWEN_RECORD(SpawnDefinition, VeskItem)
};

// Groups that a generator gives out one after the other, whatever their weights.
class QueueDefinition : public VeskItem {
 public:
  std::vector<Ref<SpawnDefinitionItem>> m_items;
  MIRROWEN_RECORD(QueueDefinition, VeskItem)
};

// Groups that several generators draw from; they also share the count of what was drawn.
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

}  // namespace mirrowen
