/*
 * Declares plain data records, each nested in an otherwise empty class, so that several of them
 * can be called Definition. They hold references to other content and have no logic of their own.
 * Only Lvl1OutputObjectData stands by itself, as the entry type of a list.
 */
#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class BoosterTypeDefinition;
class GameEntityDefinition;
class GameplayMergePathDefinition;
class LiveOpEventId;

// Declared ahead because Lvl1Output::Definition holds a list of references to it before the class
// itself is defined.
class Lvl1OutputObjectData;

// DRAFT nested in SpawnOnDeathComponent
class SpawnOnDeathComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<GameEntityDefinition> m_itemToSpawn;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in BoosterTypeComponent
class BoosterTypeComponent {
 public:
  class Definition : public VeskItem {
   public:
    Ref<BoosterTypeDefinition> m_config;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in Lvl1Output
class Lvl1Output {
 public:
  class Definition : public VeskItem {
   public:
    std::vector<Ref<Lvl1OutputObjectData>> m_output;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

class Lvl1OutputObjectData : public VeskItem {
 public:
  VeskItemReference<GameplayMergePathDefinition> m_mergePath;
  float m_lvl1ExpectedValue = 0;
  MIRROWEN_RECORD(Lvl1OutputObjectData, VeskItem)
};

// DRAFT nested in LiveOpBoardIdComponent
class LiveOpBoardIdComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<LiveOpEventId> m_liveOpId;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
