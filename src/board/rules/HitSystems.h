#pragma once

#include "board/entities/MoveComponents.h"
#include "board/moves/BoardStatic.h"

namespace mirrowen {

// A merge shakes its own cell and the four beside it.
class NewMatchBlastSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit NewMatchBlastSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// Merges sound higher, the further up their path they lead.
class MergeSoundSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit MergeSoundSystem(Contexts& contexts);

  // Of the item that a merge has made, by its level from 0.
  static float pitchOf(int32_t level);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

class MergerHitSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit MergerHitSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// What a sequence has not hit by its end is hit then.
class HitFinalResolveSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit HitFinalResolveSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override { return move.has<CompletedComponent>(); }
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// Hits cost health, fill counters and fire powerups. What flies through the air can be hit again as soon as
// nothing holds it.
class HitSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit HitSystem(Contexts& contexts);
  void Cleanup() override;

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;

  const Group<GameEntity>& m_landed;
};

// Once the board rests, it forgets who has hit whom, and who went off together.
class HitByCleanupSystem final : public BoardStaticReactiveSystem {
 public:
  explicit HitByCleanupSystem(Contexts& contexts);

 private:
  void OnExecute() override;
  bool EvaluateStatic(const BoardStaticHelper& board) const override { return board.isReadyToFire(); }

  AggregateContext& m_aggregates;
  const Group<GameEntity>& m_hitBefore;
};

// What has none left is dead, as soon as nothing shows it any more.
class OutOfHealthDeathSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit OutOfHealthDeathSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

// A blocker that dies frees the item that it was around, and all else that follows that item.
class UnblockedSetSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit UnblockedSetSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

class UnblockedCleanupSystem final : public System {
 public:
  explicit UnblockedCleanupSystem(Contexts& contexts);
  void Cleanup() override;

 private:
  const Group<GameEntity>& m_group;
};

}  // namespace mirrowen
