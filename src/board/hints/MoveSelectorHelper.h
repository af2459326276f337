#pragma once

#include <map>
#include <vector>

#include "board/entities/Contexts.h"
#include "board/grid/GameNodeFilter.h"

namespace mirrowen {

class MoveHintSettings;

enum class PotentialMoveType : int32_t {
  Empty = 0,
  GeneratorMerge = 1,
  LockedMerge = 2,  // frees a buried item
  OrderItemMerge = 3,
  GenericMerge = 4,
  Currency = 5,
  Storage = 6,
  Chest = 7,
  TapGenerator = 8,
  GoButton = 9,       // an order can be served
  TaskDeepLink = 10,  // the story can go on
  Consume = 11,
};

// What the player could do next. A merge names both items; feeding, who is hungry and what it wants.
struct PotentialMove {
  PotentialMoveType type = PotentialMoveType::Empty;
  std::vector<GameEntity*> targets;
};

// Finds the best thing to do on the board.
class MoveSelectorHelper : public Object {
 public:
  explicit MoveSelectorHelper(Contexts& contexts);

  PotentialMove GetBestPotentialMove() const;
  PotentialMove FindPotentialConsumeMove() const;

 private:
  using Entities = std::vector<GameEntity*>;

  PotentialMove findMerge(GameEntity*& storageCandidate) const;
  PotentialMove moveOnFreeBoard(int32_t level) const;
  PotentialMove moveOnFullBoard(GameEntity* storageCandidate) const;

  const Group<GameEntity>& m_matchableEntities;
  const Group<GameEntity>& m_currencyEntities;
  const Group<GameEntity>& m_chestEntities;
  const Group<GameEntity>& m_generatorEntities;
  const Group<GameEntity>& m_consumeBlockers;
  const GameBlockerNodeFilter m_consumeFilter, m_generatorFilter, m_draggableFilter;
};

const MoveHintSettings* GetMoveHintSettings();
// Of the player, as the customers of the board see it; from 0.
int32_t CurrentBoardLevel();

}  // namespace mirrowen
