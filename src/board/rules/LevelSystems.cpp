/*
 * Frames a level with a move at either end. When a board has been built, a swipe brings in what
 * stands on it; when the last blocker is gone, the event is told and a celebration trades the
 * remaining powerups for coins. Both only create actions and set components, and leave it to other
 * systems to play them out.
 */
#include "board/rules/LevelSystems.h"

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/moves/PlayerMoveUtil.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {

void LevelStartSystem::Initialize() {
  hearMeta<InitialBoardBuiltEvent>(*this, [this](const InitialBoardBuiltEvent& event) {
    // On the market a new player has a lesson to begin with.
    const GameGrid* grid = CurrentGrid();
    if (!grid || event.boardId == BoardId::Default) return;
    PlayerMoveEntity& move =
        m_contexts.playerMove().entityFactory().CreateAction<LevelStartSwipeAction>(nullptr);
    auto& swipe = move.get<LevelStartSwipeAction>();
    // Everything that has a place on the grid takes part, blockers as well as items.
    swipe.entities.AddRange(
        m_contexts.game().GetGroup(GameMatcher().AllOf<GridPositionComponent>()).GetEntities());
    swipe.sourceNodes = {grid->GetNode({})};
    swipe.targetNodes = grid->GetNodes();
    // Nothing fires before it has been seen.
    PlayerMoveUtil::LockEntities(move, move, false);
  });
}

static void celebrate(Contexts& contexts, const std::vector<GameEntity*>& powerups) {
  const GameEntityDefinition* coin = CMS::gameplay()->m_gameplaySettings->m_extraCoinDefinition.value();
  PlayerMoveFactory& factory = contexts.playerMove().entityFactory();
  // Created before the check below, so the celebration takes place even if there is no coin or no
  // powerup left.
  PlayerMoveEntity& party = factory.CreateAction<WonGameCelebrationAction>(nullptr);
  if (!coin || powerups.empty()) return;
  // The group keeps all the rewards together as one child of the party.
  PlayerMoveEntity& rewards = factory.CreateChildAction<ChildGroupAction>(&party);
  for (GameEntity* powerup : powerups) {
    factory.CreateChildAction<SpawnRewardMovesAction>(&rewards).get<SpawnRewardMovesAction>().entity =
        powerup;
    // The coin appears on the powerup's own cell. The position is there to read because the
    // caller's group requires it.
    factory.CreateChildAction<SpawnRewardCoinsAction>(&rewards).get<SpawnRewardCoinsAction>().entity =
        &SpawnSolver::SpawnGameEntityDefinition(powerup->get<GridPositionComponent>().position, *coin);
    // A dead powerup no longer matches the caller's group and can't be traded again.
    powerup->set<DeadComponent>();
  }
}

Ref<System> WreckageClearanceSystem(Contexts& contexts) {
  // Bubbles come and go.
  const auto wreckage = GameMatcher()
                            .AllOf<BlockerComponent, GridPositionComponent>()
                            .NoneOf<DeadComponent, BonusItemComponent>();
  const auto& left = contexts.game().GetGroup(wreckage);
  const auto& powerups = contexts.game().GetGroup(
      GameMatcher().AllOf<PowerupComponent, GridPositionComponent>().NoneOf<DeadComponent>());
  // This outlives the function. Capturing by reference works because left and powerups are
  // themselves references to groups of the context; a local value would dangle.
  const auto apply = [&](const std::vector<GameEntity*>&) {
    // Each blocker that goes leads here, but while one of three has died, two are left and nothing
    // happens. Blockers that vanish while no grid is built don't count as cleared.
    if (left.count() > 0 || !Injection::Need<IGridHandler>().hasBuiltGrid()) return;
    tellMeta(GameEvents::AllWreckageCleared());
    celebrate(contexts, powerups.GetEntities());
  };
  return rule(contexts.game(), {{wreckage, GroupEvent::Removed}}, apply);
}

}  // namespace mirrowen
