#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

// The game may end before this frame does.
struct SaveBoardNowEvent : IEvent {};

// Hands the items of the board to its manager whenever one of them has changed, once a frame, and when the
// player leaves the board or the game.
class BoardSaveSystem final : public ReactiveSystem<GameEntity> {
 public:
  explicit BoardSaveSystem(Contexts& contexts);

  void Initialize() override;

 private:
  bool Filter(GameEntity&) override { return true; }  // one that has gone is a change, too
  void Execute(const std::vector<GameEntity*>&) override { save(); }
  void save() const;

  const Group<GameEntity>& m_saveGroup;
  const Group<GameEntity>& m_liveOpBoardGroup;
};

}  // namespace mirrowen
