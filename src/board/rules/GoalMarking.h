#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Items at the end of their merge path.
class MaxLevelMarkingSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit MaxLevelMarkingSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity&) override { return true; }
  void Execute(const std::vector<GameEntity*>& items) override;
};

// The items that customers want: all are marked anew when an order came or was served,
class OrderGoalMarkingSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit OrderGoalMarkingSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity&) override { return true; }
  void Execute(const std::vector<PlayerMoveEntity*>&) override;
  void OnActivate() override;
  void OnDeactivate() override;

  const Group<GameEntity>& m_items;
};

// and one by one as they land on a cell, or are uncovered there.
class EntityGoalMarkingSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit EntityGoalMarkingSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity&) override { return true; }
  void Execute(const std::vector<GameEntity*>& items) override;
};

// Finds out, whenever something has changed, which orders can be served.
class CompleteGoalCheckingSystem final : public System {
 public:
  explicit CompleteGoalCheckingSystem(Contexts& contexts);

  void Activate() override;
  void Deactivate() override;
  void Execute() override;

 private:
  const Group<GameEntity>& m_goalTargets;
  bool m_execute = false;
};

// Has the customers' cards look again what is there.
class GoalMarkingOrderUIUpdateSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit GoalMarkingOrderUIUpdateSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity&) override { return true; }
  void Execute(const std::vector<GameEntity*>&) override;
};

}  // namespace mirrowen
