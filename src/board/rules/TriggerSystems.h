#pragma once

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A tap triggers the topmost item that acts on taps.
class TriggerOnTapSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit TriggerOnTapSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  bool canBeTapped(GameEntity& item) const;

  const GameBlockerNodeFilter m_activatable;
};

// A trigger lasts until all rules have seen it in their turn.
class TriggerCleanupSystem final : public System {
 public:
  explicit TriggerCleanupSystem(Contexts& contexts);
  void Cleanup() override;

 private:
  const Group<GameEntity>& m_group;
};

// Marks the items that a recipe takes, so that nothing else is ever looked up in the recipes.
class RecipeMarkingSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit RecipeMarkingSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity&) override { return true; }
  void Execute(const std::vector<GameEntity*>& items) override;

  const GameBlockerNodeFilter m_mergeable;
};

// Gives every item that merges its place on its merge path, in the moment in which it comes.
class MergeLevelSystem final : public System {
 public:
  explicit MergeLevelSystem(Contexts& contexts);
  void Activate() override;
  void Deactivate() override;

 private:
  const Group<GameEntity>& m_matchablesWithoutAPath;
};

}  // namespace mirrowen
