#pragma once

#include "content/framework/EntityDefinitions.h"
#include "engine/Math.h"
#include "engine/Time.h"

namespace mirrowen {

// Which item a saved board item is. A merge-path identifier never equals a definition identifier, even when
// both name the same item.
class GameEntityIdentifierDto : public VeskItem {
 public:
  // The item's name, for messages and comparisons.
  virtual std::string ToString() const { return {}; }
  MIRROWEN_RECORD(GameEntityIdentifierDto, VeskItem)

 protected:
  GameEntityIdentifierDto() = default;
};

// The item at a level of a merge path.
class GameEntityMergePathIdentifierDto : public GameEntityIdentifierDto {
 public:
  std::string m_pathId;
  int32_t m_pathLevel = 0;

  friend bool operator==(const GameEntityMergePathIdentifierDto& a,
                         const GameEntityMergePathIdentifierDto& b) {
    return a.m_pathLevel == b.m_pathLevel && a.m_pathId == b.m_pathId;
  }
  std::string ToString() const override { return m_pathId + ":" + std::to_string(m_pathLevel); }
  MIRROWEN_RECORD(GameEntityMergePathIdentifierDto, GameEntityIdentifierDto)
};

class GameEntityDefinitionIdentifierDto : public GameEntityIdentifierDto {
 public:
  std::string m_gameEntityId;

  friend bool operator==(const GameEntityDefinitionIdentifierDto& a,
                         const GameEntityDefinitionIdentifierDto& b) {
    return a.m_gameEntityId == b.m_gameEntityId;
  }
  std::string ToString() const override { return m_gameEntityId; }
  MIRROWEN_RECORD(GameEntityDefinitionIdentifierDto, GameEntityIdentifierDto)
};

extern const IVeskUnion GameEntityIdentifierDtoInheritance;

// The saved states of an item's components.
class GridPositionComponentDto : public AbstractComponentDto {
 public:
  Vector2Int m_position;
  MIRROWEN_RECORD(GridPositionComponentDto, AbstractComponentDto)
};

class GeneratorInventoryComponentDto : public AbstractComponentDto {
 public:
  int32_t m_items = 0;
  MIRROWEN_RECORD(GeneratorInventoryComponentDto, AbstractComponentDto)
};

class ChargeTimerComponentDto : public AbstractComponentDto {
 public:
  DateTime m_startTime;
  MIRROWEN_RECORD(ChargeTimerComponentDto, AbstractComponentDto)
};

class SpriteChooserComponentDto : public AbstractComponentDto {
 public:
  int32_t m_spriteIndex = 0;
  MIRROWEN_RECORD(SpriteChooserComponentDto, AbstractComponentDto)
};

// How often each entry of the generator's spawn definition was picked, index for index.
class GeneratorTallyComponentDto : public AbstractComponentDto {
 public:
  std::vector<int32_t> m_spawnedItemsTally;
  int32_t m_totalSpawnedCount = 0;
  MIRROWEN_RECORD(GeneratorTallyComponentDto, AbstractComponentDto)
};

class GeneratorBufferInventoryComponentDto : public AbstractComponentDto {
 public:
  int32_t m_bufferItems = 0;
  MIRROWEN_RECORD(GeneratorBufferInventoryComponentDto, AbstractComponentDto)
};

class BufferChargeTimerComponentDto : public AbstractComponentDto {
 public:
  DateTime m_startTime;
  MIRROWEN_RECORD(BufferChargeTimerComponentDto, AbstractComponentDto)
};

class ActivationCountComponentDto : public AbstractComponentDto {
 public:
  int32_t m_count = 0;
  MIRROWEN_RECORD(ActivationCountComponentDto, AbstractComponentDto)
};

class ConsumeTargetComponentDto : public AbstractComponentDto {
 public:
  int32_t m_levelLayoutItem = 0;
  MIRROWEN_RECORD(ConsumeTargetComponentDto, AbstractComponentDto)
};

class LiveOpItemComponentDto : public AbstractComponentDto {
 public:
  std::string m_liveOpInstanceId;
  MIRROWEN_RECORD(LiveOpItemComponentDto, AbstractComponentDto)
};

extern const IVeskUnion EntityComponentDtoInheritance;

// An item of a board, a storage slot or a queue.
class GameEntityDto : public VeskItem {
 public:
  Ref<GameEntityIdentifierDto> m_identifier;
  std::vector<Ref<AbstractComponentDto>> m_components;

  // The first T among the components; one that only derives from it counts where there is none. Null for
  // none.
  template <class T>
  T* GetComponent() const {
    T* derived = nullptr;
    for (const Ref<AbstractComponentDto>& component : m_components) {
      auto* found = dynamic_cast<T*>(component.get());
      if (found && &found->recordType() == &T::Record) return found;
      if (!derived) derived = found;
    }
    return derived;
  }
  // False, and (0, 0), for an item that is not on a grid.
  bool TryGetGridPosition(Vector2Int& position) const;
  MIRROWEN_RECORD(GameEntityDto, VeskItem)
};

}  // namespace mirrowen
