#pragma once

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "engine/entities/EntitySystem.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

// What becomes of an item that the player lets go of. The systems are asked one after the other, and the
// first that takes the drop ends it: storage, feeding a blocker or a generator, merging, changing places, and
// last the way back.
class AbstractDropSystem : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit AbstractDropSystem(Contexts& contexts);

 protected:
  // True when the drop is dealt with. The item is there, but it may be dead.
  virtual bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) = 0;

  Contexts& m_contexts;

 private:
  bool Filter(PlayerMoveEntity& move) final;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) final;
};

// Into the storage, by its button.
class InventoryDropSystem final : public AbstractDropSystem {
 public:
  struct InventoryPutEvent : IEvent {};
  struct InventoryRetrieveEvent : IEvent {};

  using AbstractDropSystem::AbstractDropSystem;

 private:
  bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) override;
};

// Two items become one. The result stands where the target stood, and is selected.
class DragDropMergeSystem final : public AbstractDropSystem {
 public:
  using AbstractDropSystem::AbstractDropSystem;

 private:
  bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) override;
};

// To a free cell, or in exchange with the item that stands on it.
class DragDropSwapSystem final : public AbstractDropSystem {
 public:
  using AbstractDropSystem::AbstractDropSystem;

 private:
  bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) override;
};

// Nobody wanted the item: it goes back to its cell, which it has never left.
class DragDropReturnSystem final : public AbstractDropSystem {
 public:
  using AbstractDropSystem::AbstractDropSystem;

 private:
  bool TakeDrop(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) override;
};

}  // namespace mirrowen
