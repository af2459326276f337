#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class GameEntityDto;
class GameGridNode;

// A sold item leaves the board and pays coins.
class SellBoardItemSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit SellBoardItemSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  void sell(PlayerMoveEntity& move, GameEntity& item);

  Contexts& m_contexts;
};

// The item that was sold last comes back, for what was paid: to its own cell, else to any free one. On a full
// board it takes its cell all the same, and what stands there waits beside the board.
class BuybackBoardItemSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit BuybackBoardItemSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity&) override { return true; }
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  static GameGridNode* chooseNode(const GameEntityDto& item);

  Contexts& m_contexts;
  const Group<GameEntity>& m_lockedEntities;
};

// Coins, gems and other gifts that lie on the board are taken with a tap.
class BoardItemRewardSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit BoardItemRewardSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
  void claim(GameEntity& item);

  Contexts& m_contexts;
};

// Brings the next of the items that wait beside the board onto a free cell.
class QueuedItemsPlacementSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit QueuedItemsPlacementSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  void place(PlayerMoveEntity& move);

  Contexts& m_contexts;
};

}  // namespace mirrowen
