#pragma once

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// The selected item follows the finger. Its cell stays its own until the drop.
class GridDragSystem final : public ReactiveSystem<InputEntity> {
 public:
  explicit GridDragSystem(Contexts& contexts);

 private:
  bool Filter(InputEntity& gesture) override;
  void Execute(const std::vector<InputEntity*>& gestures) override;

  const Group<GameEntity>& m_held;
  const GameBlockerNodeFilter m_draggableFilter;
};

// The end of a drag begins a move. What it comes to, the rules of drops decide in the same frame.
class GridDragDropSystem final : public ReactiveSystem<InputEntity> {
 public:
  explicit GridDragDropSystem(Contexts& contexts);

 private:
  bool Filter(InputEntity& gesture) override;
  void Execute(const std::vector<InputEntity*>& gestures) override;

  PlayerMoveContext& m_playerMove;
};

}  // namespace mirrowen
