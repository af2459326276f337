#pragma once

#include "content/framework/DefinedComponent.h"
#include "engine/Time.h"

namespace mirrowen {

class GameEntityDefinition;
class GameplayMergePathDefinition;
class SpawnDefinition;
class SpawnListDefinition;
class SpawnQueueDefinition;

// A generator makes new items: for energy when it is tapped, or by itself. It holds a number of charges and
// fills up again all at once when its timer runs out. Chests are generators that can be used up.
class GeneratorComponent : public DefinedComponent<GeneratorComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    TimeSpan m_rechargeTime;
    // Gems to skip the rest of the timer: when it has just begun the maximum, towards its end the minimum.
    // Without either, the table of timer costs tells the price.
    int32_t m_minimumRechargeCost = 0;
    int32_t m_maximumRechargeCost = 0;
    int32_t m_inventoryCapacity = 0;  // charges when full
    int32_t m_energyCost = 1;
    int32_t m_spawnCount = 1;
    bool m_excessItemsToQueue = false;  // what finds no free cell waits beside the board
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_rechargeTime> rechargeTime{*this};
  Override<&Definition::m_minimumRechargeCost> minimumRechargeCost{*this};
  Override<&Definition::m_maximumRechargeCost> maximumRechargeCost{*this};
  Override<&Definition::m_inventoryCapacity> inventoryCapacity{*this};
  Override<&Definition::m_energyCost> energyCost{*this};
  Override<&Definition::m_spawnCount> spawnCount{*this};
  Override<&Definition::m_excessItemsToQueue> excessItemsToQueue{*this};
};

// The generator works by itself.
class GeneratorPassive : public DefinedComponent<GeneratorPassive> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// What the generator makes.
class GeneratorSpawnList : public DefinedComponent<GeneratorSpawnList> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    Ref<SpawnDefinition> m_generatorSpawn;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  // Everything that can come out, as often as the list names it.
  std::vector<GameEntityDefinition*> GetAllGeneratedDefinitions() const;
  bool GeneratesDefinition(const GameEntityDefinition& definition) const;

  Override<&Definition::m_generatorSpawn> generatorSpawn{*this};
};

// The same from a list that generators share.
class GeneratorGlobalSpawnList : public DefinedComponent<GeneratorGlobalSpawnList> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<SpawnListDefinition> m_spawnListReference;
    bool m_ignoreItemDiscovery = false;  // the details show items that the player has not found yet
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_spawnListReference> spawnListReference{*this};
  Override<&Definition::m_ignoreItemDiscovery> ignoreItemDiscovery{*this};
};

// Where the place in a spawn queue is counted.
enum class QueueType : int32_t {
  Instance = 0,  // each generator goes through it by itself
  Board = 1,
  Global = 2,
};

// What the generator makes first, one step an activation, before it draws from its list.
class QueueComponent : public DefinedComponent<QueueComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<SpawnQueueDefinition> m_spawnQueueReference;
    QueueType m_type = QueueType::Instance;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_spawnQueueReference> spawnQueueReference{*this};
  Override<&Definition::m_type> type{*this};
};

// What must have happened before a reserve begins to refill.
enum class BufferRechargeType : int32_t {
  PartiallyFull = 0,  // a charge was taken
  Empty = 1,
  EmptyAndGeneratorEmpty = 2,
};

// A reserve that the generator refills from.
class GeneratorBuffer : public DefinedComponent<GeneratorBuffer> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    TimeSpan m_rechargeTime;
    int32_t m_capacity = 0;
    BufferRechargeType m_rechargeType = BufferRechargeType::PartiallyFull;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_rechargeTime> rechargeTime{*this};
  Override<&Definition::m_capacity> capacity{*this};
  Override<&Definition::m_rechargeType> rechargeType{*this};
};

enum class GeneratorTemporaryLimit : int32_t {
  Sets = 0,  // full inventories
  Items = 1,
};

// The generator is used up after a number of sets or items.
class GeneratorTemporary : public DefinedComponent<GeneratorTemporary> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    GeneratorTemporaryLimit m_limitType = GeneratorTemporaryLimit::Sets;
    int32_t m_limit = 0;
    bool m_combineFromMerge = false;  // made by a merge, it begins with what the merged ones had given
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_limitType> limitType{*this};
  Override<&Definition::m_limit> limit{*this};
  Override<&Definition::m_combineFromMerge> combineFromMerge{*this};
};

// What a used-up generator leaves behind.
class SpawnOnDeathComponent : public DefinedComponent<SpawnOnDeathComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<GameEntityDefinition> m_itemToSpawn;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_itemToSpawn> itemToSpawn{*this};
};

class Lvl1OutputObjectData : public VeskItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  float m_lvl1ExpectedValue = 0;  // how many first items of the path one activation gives on average
  MIRROWEN_RECORD(Lvl1OutputObjectData, VeskItem)
};

// The merge paths that begin at the generator. Orders are planned and items are valued with it.
class Lvl1Output : public DefinedComponent<Lvl1Output> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::vector<Ref<Lvl1OutputObjectData>> m_output;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_output> output{*this};
};

// Hints never suggest to tap the generator.
class IgnoreTapGeneratorHint : public DefinedComponent<IgnoreTapGeneratorHint> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// The first chest of its kind warns the player before it opens.
class ChestSpawnWarningComponent : public DefinedComponent<ChestSpawnWarningComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

}  // namespace mirrowen
