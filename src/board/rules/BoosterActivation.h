#pragma once

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class BoosterTypeDefinition;
class GameGridNode;

// Carries out the boosters that the player has confirmed.
class BoosterActivationSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit BoosterActivationSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;

  // One item becomes two of the level below. What finds no room waits beside the board.
  void split(PlayerMoveEntity& move, GameEntity& booster, GameEntity& target);
  // A second one of the item. The booster is gone.
  void clone(PlayerMoveEntity& move, GameEntity& booster, GameEntity& target);
  // Time goes on for all generators that recharge.
  void skipTime(PlayerMoveEntity& move, GameEntity& booster, int32_t minutes);
  std::vector<GameGridNode*> findNodesForHalves(const GameEntity& booster, const GameEntity& target) const;

  Contexts& m_contexts;
};

// Counts the uses of a booster, until the last one.
class BoosterActivationLimitSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit BoosterActivationLimitSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity&) override { return true; }
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// Two used boosters make one that is as used as both, but never used up.
class ActivationLimitMergeSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit ActivationLimitMergeSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

}  // namespace mirrowen
