#pragma once

#include "board/entities/Contexts.h"
#include "board/entities/MoveActions.h"
#include "board/grid/BoardRestrictions.h"
#include "engine/entities/EntitySystem.h"
#include "foundation/EventDispatcher.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/input/UIInputInterceptor.h"

namespace mirrowen {

// The way to a booster: the player taps it, the board shows what it can act on and lets him touch nothing
// else, he chooses, and confirms on a panel. A tap anywhere else, or the back key, ends it without a trace.

// The panel is to show the attempt, from the moment at which it can be confirmed with its button.
struct BoosterActivatedEvent : IEvent {
  PlayerMoveEntity* activatedBoosterEntity = nullptr;
  bool showConfirmationButton = false;
};

// Whether a generator waits for anything that could come sooner.
bool IsRecharging(const GameEntity& generator);

Ref<System> TriggerBoosterOnTapSystem(Contexts& contexts);

// Looks for what the booster can act on. Without anything the attempt is over.
Ref<System> BoosterTriggerCheckSystem(Contexts& contexts);

// Only these items can be selected.
class TargetSelectionBoardRestriction final : public AbstractBoardRestriction {
 public:
  explicit TargetSelectionBoardRestriction(GameEntityList entities) : entities(std::move(entities)) {}
  RestrictionResult CanBeSelected(GameEntity& item) const override {
    return entities.Contains(item) ? RestrictionResult::Allow : RestrictionResult::Disallow;
  }

  const GameEntityList entities;
};

// Holds the board for one attempt at a time.
class BoosterBoardRestrictionSystem final : public ReactiveSystem<PlayerMoveEntity>,
                                            public IInputInterceptEvaluator,
                                            public ClickListener,
                                            public IBackButtonHook {
 public:
  explicit BoosterBoardRestrictionSystem(Contexts& contexts);
  void Cleanup() override;
  void TearDown() override { RemoveBoardRestrictions(); }

  InputInterceptResult ShouldIntercept(Vector2 screenPoint) override;
  void pointerClick(const Pointer& pointer) override;
  // Also while one is at its work.
  Action DesiredAction() const override {
    return m_restriction || m_working.count() > 0 ? Action::Block : Action::None;
  }
  void InvokeHook() override { Cancel(); }

  void Cancel();

 private:
  void OnActivate() override;
  void OnDeactivate() override;
  bool Filter(PlayerMoveEntity& move) override;
  void Execute(const std::vector<PlayerMoveEntity*>& moves) override;
  void arm(PlayerMoveEntity& move);
  void RemoveBoardRestrictions();

  const Group<PlayerMoveEntity>& m_working;
  Weak<PlayerMoveEntity> m_armedMove;
  Weak<GameEntity> m_booster;
  Ref<TargetSelectionBoardRestriction> m_restriction;
  double m_armedAt = 0;
};

// The player chooses one of the items.
Ref<System> BoosterTargetSelectionSystem(Contexts& contexts);

}  // namespace mirrowen
