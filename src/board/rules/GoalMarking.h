#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// The items that customers want: all are marked anew when an order has come or gone,
class OrderGoalMarkingSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit OrderGoalMarkingSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity&) override { return true; }
  void Execute(const std::vector<PlayerMoveEntity*>&) override;
  void OnActivate() override;
  void OnDeactivate() override { stopListening(); }

  const Group<GameEntity>& m_items;
};

// and one by one as they land on a cell, or are uncovered there.
Ref<System> EntityGoalMarkingSystem(Contexts& contexts);

// Finds out, whenever something has changed, which orders can be served.
class CompleteGoalCheckingSystem final : public System {
 public:
  explicit CompleteGoalCheckingSystem(Contexts& contexts);

  void Activate() override;
  void Deactivate() override { stopListening(); }
  void Execute() override;

 private:
  const Group<GameEntity>& m_goalTargets;
  bool m_execute = false;
};

// Has the customers' cards look again what is there.
Ref<System> GoalMarkingOrderUIUpdateSystem(Contexts& contexts);

}  // namespace mirrowen
