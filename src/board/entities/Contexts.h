#pragma once

#include "board/entities/AggregateEntity.h"
#include "board/entities/GameEntity.h"
#include "board/entities/InputEntity.h"
#include "board/entities/PlayerMoveEntity.h"
#include "board/entities/ViewEntity.h"
#include "board/moves/PlayerMoveFactory.h"
#include "foundation/InjectionContext.h"

namespace engine {
template <class T>
class TemplateOf;
}

namespace mirrowen {

class AbstractViewEffectObject;
class SequenceSceneObject;
class ViewEntityDefinition;

class PlayerMoveContext : public EntityContext<PlayerMoveEntity> {
 public:
  PlayerMoveFactory& entityFactory() { return m_entityFactory; }

 private:
  PlayerMoveFactory m_entityFactory{*this};
};

class ViewContext : public EntityContext<ViewEntity> {
 public:
  using EntityContext::CreateEntity;
  ViewEntity& CreateEntity(const ViewEntityDefinition* definition);
  // Shows a move, and locks it and its items until that is over. Null, with an error, without a template.
  ViewEntity* CreateSequenceEntity(const TemplateOf<SequenceSceneObject>& sequence,
                                   PlayerMoveEntity& move,
                                   const ViewEntityDefinition* definition = nullptr);
  // The same for an effect, which plays where its target is.
  ViewEntity* CreateEffectEntity(const TemplateOf<AbstractViewEffectObject>& effect,
                                 ViewEntity* target,
                                 const ViewEntityDefinition* definition = nullptr);
};

// The board's world: its items and those of them that act together, what the player sees of them, the moves
// under way and the fingers on the screen. There is one for each start of the meta game, and all boards share
// it.
class Contexts : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  AggregateContext& aggregate() { return m_aggregate; }
  GameContext& game() { return m_game; }
  ViewContext& view() { return m_view; }
  PlayerMoveContext& playerMove() { return m_playerMove; }
  InputContext& input() { return m_input; }
  // While somebody holds it, no finger begins anything on the board.
  LockRefCounter& boardLock() { return *m_boardLock; }

  void DestroyAllEntities();
  // Belongs between two frames, also while no board is shown.
  void endFrame();

 private:
  AggregateContext m_aggregate;
  GameContext m_game;
  InputContext m_input;
  PlayerMoveContext m_playerMove;
  ViewContext m_view;
  const Ref<LockRefCounter> m_boardLock = make<LockRefCounter>();
};

}  // namespace mirrowen
