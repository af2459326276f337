#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

class IBoardPointsLiveOpFeature;
class ILiveOpEvent;
class RewardItem;

// An item of a live event belongs to the run of the event in which it came to the board.
Ref<System> LiveOpItemSystem(Contexts& contexts);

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
Ref<System> LiveOpEntityMergeSystem(Contexts& contexts);

}  // namespace mirrowen
