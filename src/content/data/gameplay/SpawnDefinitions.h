#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class SpawnDefinitionItem;

class SpawnDefinition : public VeskItem {
 public:
  std::vector<Ref<SpawnDefinitionItem>> m_items;
  MIRROWEN_RECORD(SpawnDefinition, VeskItem)
};

class QueueDefinition : public VeskItem {
 public:
  std::vector<Ref<SpawnDefinitionItem>> m_items;
  MIRROWEN_RECORD(QueueDefinition, VeskItem)
};

class SpawnDefinitionItem : public VeskItem {
 public:
  int32_t m_items = 0;  // DRAFT vector of union values of the layout-item union
  int32_t m_weight = 0;
  MIRROWEN_RECORD(SpawnDefinitionItem, VeskItem)
};

class LevelSpawnerDefinition : public VeskTableItem {
 public:
  std::vector<int32_t> m_spawnWeights;
  MIRROWEN_RECORD(LevelSpawnerDefinition, VeskTableItem)
};

extern const IVeskUnion LevelSpawnerDefinitionInheritance;

}  // namespace mirrowen
