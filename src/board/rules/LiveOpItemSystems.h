#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class IBoardPointsLiveOpFeature;
class ILiveOpEvent;
class RewardItem;

// An item of a live event belongs to the run of the event in which it came to the board.
class LiveOpItemSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit LiveOpItemSystem(Contexts& contexts);

 private:
  bool Filter(GameEntity& item) override;
  void Execute(const std::vector<GameEntity*>& items) override;
};

// The points of a live event that an item gives, and who counts them. Null for none.
struct EventPoints {
  static EventPoints Of(const GameEntity& item);

  const RewardItem* points = nullptr;
  ILiveOpEvent* event = nullptr;
  IBoardPointsLiveOpFeature* feature = nullptr;
};

// When a board is opened, items of events that are over leave it.
class LiveOpEntityCleanupSystem final : public System {
 public:
  void Activate() override;
  void Execute() override;

 private:
  bool m_isDue = false;
};

// What comes of two items of a live event belongs to the same run of that event.
class LiveOpEntityMergeSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit LiveOpEntityMergeSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

}  // namespace mirrowen
