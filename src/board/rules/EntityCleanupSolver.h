#pragma once

#include <functional>
#include <vector>

#include "board/entities/GameEntity.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class Contexts;
class GameEntityDto;
class IBoardManager;
class ILiveOpEvent;

// Takes all items of one kind off a board, wherever they are: on its cells, waiting beside it and in its
// storage. It tells which ones, so that the player can be paid for them.
class EntityCleanupSolver final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;
  using RemovedItems = std::vector<Ref<GameEntityDto>>;

  explicit EntityCleanupSolver(Contexts& contexts);

  // What belongs to this run of the event.
  RemovedItems CleanupLiveOpEntities(IBoardManager& board, const ILiveOpEvent& event) const;
  // What belongs to events that don't run any more.
  RemovedItems CleanupEndedLiveOps(IBoardManager& board) const;
  // What the player could have tapped to get a reward.
  RemovedItems CleanupRewardEntities(IBoardManager& board) const;

 private:
  using DataFilter = std::function<bool(const GameEntityDto&)>;
  using BoardFilter = std::function<bool(const GameEntity&)>;
  RemovedItems cleanup(IBoardManager& board,
                       const DataFilter& dataFilter,
                       const BoardFilter& boardFilter) const;

  const Group<GameEntity>& m_entitiesOnBoard;
};

}  // namespace mirrowen
