#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// Lets a new board come in piece by piece.
class LevelStartSystem final : public System {
 public:
  explicit LevelStartSystem(Contexts& contexts) : m_contexts(contexts) {}
  void Initialize() override;

 private:
  Contexts& m_contexts;
};

// Counts merges in a row, in which each goes on with what the one before has made.
class MatchChainSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit MatchChainSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  void end(GameEntity& last);

  Contexts& m_contexts;
  const Group<GameEntity>& m_chained;
};

// Notices when nothing lies in the player's way any more. Whatever could still have fired becomes a coin
// then.
class WreckageClearanceSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit WreckageClearanceSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity&) override { return true; }
  void Execute(const std::vector<GameEntity*>&) override;
  void celebrate();

  Contexts& m_contexts;
  const Group<GameEntity>& m_blockers;
  const Group<GameEntity>& m_powerups;
};

}  // namespace mirrowen
