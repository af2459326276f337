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
  using DataFilter = std::function<bool(const GameEntityDto&)>;
  using BoardFilter = std::function<bool(const GameEntity&)>;
  // Where it looks.
  enum class RunFlags : int32_t {
    ModelBoard = 2,
    ModelRewardQueue = 4,
    ModelInventory = 8,
    RuntimeBoard = 16,  // what lives on the board, if that is on the screen
    AllModel = 14,
    All = 30,
  };
  friend constexpr RunFlags operator|(RunFlags a, RunFlags b) { return RunFlags(int32_t(a) | int32_t(b)); }

  explicit EntityCleanupSolver(Contexts& contexts);

  // What the filters take: one judges what is saved, the other what lives. An empty one takes nothing.
  RemovedItems CleanupEntities(IBoardManager& board,
                               const DataFilter& dataFilter,
                               const BoardFilter& boardFilter,
                               RunFlags places = RunFlags::All) const;
  // What belongs to this run of the event.
  RemovedItems CleanupLiveOpEntities(IBoardManager& board, const ILiveOpEvent& event) const;
  // What belongs to events that don't run any more.
  RemovedItems CleanupEndedLiveOps(IBoardManager& board) const;
  // What the player could have tapped to get a reward.
  RemovedItems CleanupRewardEntities(IBoardManager& board) const;

 private:
  const Group<GameEntity>& m_entitiesOnBoard;
};

}  // namespace mirrowen
