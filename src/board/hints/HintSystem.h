#pragma once

#include "board/hints/MoveSelectorHelper.h"
#include "engine/entities/EntitySystem.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class Contexts;

// A player who waited was shown what to do, or there was nothing to show. On the meta game's bus.
struct HintEvent : IEvent {
  PotentialMove move;
};

// Shows a player who does nothing for a while what to do next, and frees a buried item when there is no move
// left on a full board. Whatever the player does ends the hint and begins the wait anew.
class HintSystem final : public System {
 public:
  explicit HintSystem(Contexts& contexts);

  void Activate() override;
  void Deactivate() override;
  void Execute() override;

 private:
  bool mayWait() const;
  void EnableHints();
  void show(const PotentialMove& move);
  void lean(GameEntity& item, Vector3 direction);
  void CheckForBoardStuck();
  GameEntity* findBlockerToRemove() const;
  void Reset();

  Contexts& m_contexts;
  MoveSelectorHelper m_moveSelector;
  const Group<InputEntity>& m_inputs;
  const Group<PlayerMoveEntity>& m_playerMoves;
  const Group<GameEntity>& m_lockedEntities;
  const Group<GameEntity>& m_halfDirtBlockers;
  const GameBlockerNodeFilter m_draggableFilter;
  bool m_hintActive = false;
  float m_currentTime = 0;  // without a move
  std::vector<Weak<GameEntity>> m_hintingEntities;
};

// Takes away the sand over an item of a board that is stuck.
Ref<System> BoardStuckSystem(Contexts& contexts);

}  // namespace mirrowen
