#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Releases the cells that a move still keeps free when it is complete, or when it goes.
class PlayerMovePlaceholderCleanup final : public System {
 public:
  explicit PlayerMovePlaceholderCleanup(Contexts& contexts);
  void Cleanup() override;

 private:
  const Group<PlayerMoveEntity>& m_placeholderCompletedMoveEntities;
};

// Frees the cells that were kept for somebody who has gone without a word.
class PlaceholderUnlockCleanupSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit PlaceholderUnlockCleanupSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& placeholder) override;
  void Execute(const std::vector<GameEntity*>& placeholders) override;
};

}  // namespace mirrowen
