#pragma once

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Notes what the player has found: an item under something is seen, a free one is theirs. The first of its
// kind is told to everybody.
class ItemCreationObserverSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit ItemCreationObserverSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
  void notice(const GameGridNode& node);

  const GameBlockerNodeFilter m_mergePathFilter;
};

// Items that wait for a free cell go on as soon as there is one.
class BoardEmptySpaceSystem final : public System {
 public:
  explicit BoardEmptySpaceSystem(Contexts& contexts);

  void Execute() override;

 private:
  const Group<GameEntity>& m_waiting;
};

}  // namespace mirrowen
