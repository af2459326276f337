#pragma once

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Keeps followers with their leader: they stand on its cell, both know of each other, and they die when it
// goes. All of it happens within the change that causes it.
class FollowManageSystem final : public System {
 public:
  explicit FollowManageSystem(Contexts& contexts);
};

// Ties what was made to follow (a bubble, a crate in a layout) to the item on its cell. Without one, it dies.
class FollowAttachSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit FollowAttachSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  const GameNodeFilter m_attachable;
};

// Some items come with others that follow them.
class LinkedEntitiesCreationSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit LinkedEntitiesCreationSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  Contexts& m_contexts;
};

}  // namespace mirrowen
