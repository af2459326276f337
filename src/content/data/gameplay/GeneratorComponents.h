#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class SpawnDefinition;
class SpawnListDefinition;


enum class BufferRechargeType : int32_t {
  PartiallyFull = 0,
  Empty = 1,
  EmptyAndGeneratorEmpty = 2,
};

enum class GeneratorTemporaryLimit : int32_t {
  Sets = 0,
  Items = 1,
};

// DRAFT nested in GeneratorComponent
class GeneratorComponent {
 public:
  class Definition : public VeskItem {
   public:
    int32_t m_inventoryCapacity = 0;
    int32_t m_minimumRechargeCost = 0;
    TimeSpan m_rechargeTime;
    int32_t m_energyCost = 1;
    int32_t m_spawnCount = 1;
    bool m_excessItemsToQueue = false;
    int32_t m_maximumRechargeCost = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in GeneratorSpawnList
class GeneratorSpawnList {
 public:
  class Definition : public VeskItem {
   public:
    Ref<SpawnDefinition> m_generatorSpawn;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in GeneratorGlobalSpawnList
class GeneratorGlobalSpawnList {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<SpawnListDefinition> m_spawnListReference;
    bool m_ignoreItemDiscovery = false;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in GeneratorBuffer
class GeneratorBuffer {
 public:
  class Definition : public VeskItem {
   public:
    TimeSpan m_rechargeTime;
    int32_t m_capacity = 0;
    BufferRechargeType m_rechargeType = {};
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in GeneratorTemporary
class GeneratorTemporary {
 public:
  class Definition : public VeskItem {
   public:
    GeneratorTemporaryLimit m_limitType = {};
    int32_t m_limit = 0;
    bool m_combineFromMerge = false;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
