#pragma once

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A press selects the item below it, at once. One item is selected at a time, until another one is.
class GridSelectionSystem final : public ReactiveSystem<InputEntity> {
 public:
  explicit GridSelectionSystem(Contexts& contexts);

 private:
  bool Filter(InputEntity& gesture) override { return gesture.has<StartGridPosition>(); }
  void Execute(const std::vector<InputEntity*>& gestures) override;

  const GameBlockerNodeFilter m_selectableFilter;
};

class GridSelectionChangeSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GridSelectionChangeSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  const Group<GameEntity>& m_selected;
};

// Items forget the gesture that selected them when it ends.
class GridSelectionCleanupSystem final : public System {
 public:
  explicit GridSelectionCleanupSystem(Contexts& contexts);

  void Activate() override;
  void Deactivate() override { m_input.onEntityWillBeDestroyed.remove(*this); }

 private:
  InputContext& m_input;
  const Group<GameEntity>& m_touched;
};

}  // namespace mirrowen
