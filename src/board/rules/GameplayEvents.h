#pragma once

#include "board/entities/Contexts.h"
#include "board/hints/MoveSelectorHelper.h"
#include "engine/entities/EntitySystem.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

// Tells tutorials that something on the board was set off.
class EventActivateSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  struct ActivateEvent : IEvent {};

  explicit EventActivateSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
};

// Tells analytics when no generator gives any more, and when there is nothing left to do at all.
class GeneratorCooldownTrackingSystem final : public ReactiveSystem<PlayerMoveEntity> {
 public:
  explicit GeneratorCooldownTrackingSystem(Contexts& contexts);

 private:
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;

  const Group<GameEntity>& m_stockedGenerators;
  const MoveSelectorHelper m_moveSelector;
};

}  // namespace mirrowen
