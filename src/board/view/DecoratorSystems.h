#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// The decorators come and go with the board.
class DecoratorsSystem final : public System {
 public:
  void Activate() override;
  void Deactivate() override;
};

// The frame around the selected item.
class SelectDecoratorSystem final : public System {
 public:
  explicit SelectDecoratorSystem(Contexts& contexts);
  void Activate() override { m_execute = true; }
  void Execute() override;

 private:
  const Group<GameEntity>& m_selectGroup;
  bool m_execute = false;
};

// The colours under what orders want, and under what is buried.
class GridHighlightDecoratorSystem final : public System {
 public:
  explicit GridHighlightDecoratorSystem(Contexts& contexts);
  void Activate() override;
  void Deactivate() override;
  void Execute() override;

 private:
  const Group<GameEntity>& m_goalTargets;
  const Group<GameEntity>& m_blockerEntities;
  Object m_changes;
  bool m_execute = false;
};

}  // namespace mirrowen
