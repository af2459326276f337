#pragma once

#include <vector>

#include "engine/Guid.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntityDefinition;
class GameEntityDto;
class GameplayItemQueueDto;

// Something that waits beside the board until there is a free cell: a reward, an item that came back.
class GameplayItemQueueItem : public Object {
 public:
  // A record of another kind, or none, changes nothing.
  virtual void FromDto(const GameplayItemQueueDto* dto) = 0;
  virtual Ref<GameplayItemQueueDto> ToDto() const = 0;
  virtual bool ContainsGameEntity(const GameEntityDefinition& definition) const = 0;
  // An entry that isn't valid holds nothing, and is dropped.
  virtual bool IsValid() const = 0;
};

// Board items that are placed together.
class GameEntityGameplayItemQueueItem : public GameplayItemQueueItem {
 public:
  // Stays the same over saving and loading.
  const Guid& guid() const { return m_guid; }
  // May have nulls when it was loaded.
  const std::vector<Ref<GameEntityDto>>& gameEntityDto() const { return m_gameEntityDto; }
  // Leaves out nulls.
  void setGameEntityDto(std::vector<Ref<GameEntityDto>> items);

  void FromDto(const GameplayItemQueueDto* dto) override;
  Ref<GameplayItemQueueDto> ToDto() const override;
  bool ContainsGameEntity(const GameEntityDefinition& definition) const override;
  bool IsValid() const override { return !m_gameEntityDto.empty(); }

 private:
  Guid m_guid = Guid::unique();
  std::vector<Ref<GameEntityDto>> m_gameEntityDto;
};

}  // namespace mirrowen
