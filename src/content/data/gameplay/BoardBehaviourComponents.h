#pragma once

#include "content/framework/DefinedComponent.h"
#include "content/framework/LocString.h"

namespace mirrowen {

class CustomerOrderDefinition;
class GameEntityDefinition;
class GameEntityLevelLayoutItem;
class LiveOpEventId;

// A chest that takes its time to open; what merges, stores and splits it treats it by rules of its own.
class TimerLockComponent : public DefinedComponent<TimerLockComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    LocString m_unlockingDescription;
    LocString m_unlockedDescription;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_unlockingDescription> unlockingDescription{*this};
  Override<&Definition::m_unlockedDescription> unlockedDescription{*this};
};

// The item goes when a story order is done, on the board and in storage, and another may take its place.
class RetireComponent : public DefinedComponent<RetireComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<CustomerOrderDefinition> m_order;
    VeskItemReference<GameEntityDefinition> m_replacementEntity;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_order> order{*this};
  Override<&Definition::m_replacementEntity> replacementEntity{*this};
};

// Items that come with this one and follow it.
class LinkedEntitiesComponent : public DefinedComponent<LinkedEntitiesComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::vector<Ref<GameEntityLevelLayoutItem>> m_entities;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_entities> entities{*this};
};

// Which of its items a generator wants next. With fewer than two it is always the first.
enum class ConsumeType : int32_t {
  All = 0,  // always the first
  Rotate = 1,
  Random = 2,
  ExclusiveRandom = 3,  // never the same twice in a row
};

// The item needs others, which it uses up: a blocker or a chest all at once, a generator one each time.
class ConsumeComponent : public DefinedComponent<ConsumeComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::vector<Ref<GameEntityLevelLayoutItem>> m_requiredItems;
    ConsumeType m_consumeType = ConsumeType::All;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_requiredItems> requiredItems{*this};
  Override<&Definition::m_consumeType> consumeType{*this};
};

// The item belongs to a live event, and to the run of it in which it was made.
class LiveOpItemComponent : public DefinedComponent<LiveOpItemComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<LiveOpEventId> m_liveOpId;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_liveOpId> liveOpId{*this};
  std::string liveOpInstanceId;
};

// The live event whose board the item belongs on. Saving it with another board is reported as an error.
class LiveOpBoardIdComponent : public DefinedComponent<LiveOpBoardIdComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<LiveOpEventId> m_liveOpId;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_liveOpId> liveOpId{*this};
};

// Read by nothing.
class ExpansionComponent : public DefinedComponent<ExpansionComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    bool m_expandFromEveryGroup = false;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_expandFromEveryGroup> expandFromEveryGroup{*this};
};

}  // namespace mirrowen
