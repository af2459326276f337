#pragma once

#include "content/framework/LocString.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CustomerOrderDefinition;
class GameEntityDefinition;
class GameEntityLevelLayoutItem;
class LevelLayoutItem;
class LiveOpEventId;


enum class ConsumeType : int32_t {
  All = 0,
  Rotate = 1,
  Random = 2,
  ExclusiveRandom = 3,
};

enum class PortalFunction : int32_t {
  Entrance = 0,
  Exit = 1,
};

// DRAFT nested in CounterComponent
class CounterComponent {
 public:
  class Definition : public VeskItem {
   public:
    int32_t m_triggerCount = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in TimerLockComponent
class TimerLockComponent {
 public:
  class Definition : public VeskItem {
   public:
    LocString m_unlockingDescription;
    LocString m_unlockedDescription;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in RetireComponent
class RetireComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<CustomerOrderDefinition> m_order;
    VeskItemReference<GameEntityDefinition> m_replacementEntity;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in LinkedEntitiesComponent
class LinkedEntitiesComponent {
 public:
  class Definition : public VeskItem {
   public:
    std::vector<Ref<LevelLayoutItem>> m_entities;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ConsumeComponent
class ConsumeComponent {
 public:
  class Definition : public VeskItem {
   public:
    std::vector<Ref<GameEntityLevelLayoutItem>> m_requiredItems;
    ConsumeType m_consumeType = {};
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in LiveOpItemComponent
class LiveOpItemComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<LiveOpEventId> m_liveOpId;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in PortalComponent
class PortalComponent {
 public:
  class Definition : public VeskItem {
   public:
    PortalFunction m_function = {};
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ExpansionComponent
class ExpansionComponent {
 public:
  class Definition : public VeskItem {
   public:
    bool m_expandFromEveryGroup = false;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
