/*
 * Answers the building of the board, merges in a row and the loss of the last blocker by creating
 * player moves. The systems only choose and fill in the actions. The length of a chain is kept in
 * a component on the merged item and handed on from merge to merge, while a cleared board is read
 * from the count of a group.
 */
#include "board/rules/CelebrationSystems.h"

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/moves/PlayerMoveUtil.h"
#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "foundation/Injection.h"

namespace mirrowen {

void LevelStartSystem::Initialize() {
  auto* bus = metaBus();
  if (!bus) return;
  bus->Add<InitialBoardBuiltEvent>(*this, [this](const InitialBoardBuiltEvent& event) {
    // On the market a new player has a lesson to begin with.
    const GameGrid* grid = CurrentGrid();
    if (!grid || event.boardId == BoardId::Default) return;
    PlayerMoveEntity& move =
        m_contexts.playerMove().entityFactory().CreateAction<LevelStartSwipeAction>(nullptr);
    auto& swipe = move.get<LevelStartSwipeAction>();
    swipe.entities.AddRange(
        m_contexts.game().GetGroup(GameMatcher().AllOf<GridPositionComponent>()).GetEntities());
    // The swipe runs from the node at the grid's origin to all nodes.
    swipe.sourceNodes = {grid->GetNode({})};
    swipe.targetNodes = grid->GetNodes();
    // Nothing fires before it has been seen.
    PlayerMoveUtil::LockEntities(move, move, false);
  });
}

MatchChainSystem::MatchChainSystem(Contexts& contexts)
    : m_contexts(contexts),
      m_chained(contexts.game().GetGroup(GameMatcher().AllOf<MatchChainCountComponent>())) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<MatchAction, LevelUpAction>()));
}

bool MatchChainSystem::Filter(PlayerMoveEntity& move) {
  return move.has<MatchAction>() && move.has<LevelUpAction>();
}

static constexpr int32_t shownChain = 3;  // two come of themselves

void MatchChainSystem::end(GameEntity& last) {
  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<MatchChainEndAction>(last);
  node.set<TargetComponent>(&last);
  node.get<MatchChainEndAction>().entity = &last;
}

void MatchChainSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (PlayerMoveEntity* move : moves) {
    // The count passes from a merged item to its result. Merging two fresh items gives 1, merging
    // that result gives 2, and the next merge gives 3, the first that is shown. A merge without a
    // chained item begins again at 1.
    int32_t count = 1;
    for (GameEntity* item : m_chained.GetEntities()) {
      const int32_t before = item->get<MatchChainCountComponent>().chainCount;
      if (move->get<MatchAction>().entities.Contains(*item)) {
        // A chain that is broken off gets an end action only if it was long enough to have been
        // shown, and only on an item that is still alive.
        count = before + 1;
      } else if (before >= shownChain && !item->has<DeadComponent>()) {
        end(*item);
      }
      // Taken from every chained item, whether it was merged or not, so that only the result of
      // the latest merge carries a count.
      item->remove<MatchChainCountComponent>();
    }
    GameEntity* result = move->get<LevelUpAction>().entity.get();
    // Without a result the chain is dropped, as nothing is left to carry it.
    if (!result) continue;
    result->set<MatchChainCountComponent>(count);
    // From 3 on, each further merge gets its own start action with the higher count.
    if (count < shownChain) continue;
    PlayerMoveEntity& node =
        m_contexts.playerMove().entityFactory().CreateChildAction<MatchChainStartAction>(move);
    node.set<TargetComponent>(result);
    auto& chain = node.get<MatchChainStartAction>();
    chain.entity = result;
    chain.chainCount = count;
  }
}

// Bubbles come and go.
WreckageClearanceSystem::WreckageClearanceSystem(Contexts& contexts)
    : m_contexts(contexts),
      m_blockers(contexts.game().GetGroup(GameMatcher()
                                              .AllOf<BlockerComponent, GridPositionComponent>()
                                              .NoneOf<DeadComponent, BonusItemComponent>())),
      m_powerups(contexts.game().GetGroup(
          GameMatcher().AllOf<PowerupComponent, GridPositionComponent>().NoneOf<DeadComponent>())) {
  // Only a removal can clear the board. Bubbles are not in this group, so a bubble that bursts
  // does not set off the celebration.
  m_collector.watch(m_blockers, GroupEvent::Removed);
}

void WreckageClearanceSystem::Execute(const std::vector<GameEntity*>&) {
  const auto& handler = Injection::Need<IGridHandler>();
  // A removal is no proof that the board is clear: others may remain, or blockers may go while
  // there is no built grid.
  if (m_blockers.count() > 0 || !handler.hasBuiltGrid()) return;
  tellMeta(GameEvents::AllWreckageCleared());
  celebrate();
}

void WreckageClearanceSystem::celebrate() {
  const GameEntityDefinition* coin = CMS::gameplay()->m_gameplaySettings->m_extraCoinDefinition.value();
  PlayerMoveFactory& factory = m_contexts.playerMove().entityFactory();
  PlayerMoveEntity& party = factory.CreateAction<WonGameCelebrationAction>(nullptr);
  // The celebration move already exists at this point, so it takes place even without a coin
  // definition or powerups. Only the rewards are left out.
  if (!coin || m_powerups.count() == 0) return;
  PlayerMoveEntity& rewards = factory.CreateChildAction<ChildGroupAction>(&party);
  for (GameEntity* powerup : m_powerups.GetEntities()) {
    // Each powerup gets two actions in the group: one for its moves, and one for a coin spawned
    // from its position.
    factory.CreateChildAction<SpawnRewardMovesAction>(&rewards).get<SpawnRewardMovesAction>().entity =
        powerup;
    factory.CreateChildAction<SpawnRewardCoinsAction>(&rewards).get<SpawnRewardCoinsAction>().entity =
        Injection::Need<SpawnSolver>().SpawnGameEntityDefinition(
            powerup->get<GridPositionComponent>().position, *coin);
    // Marked dead only after its position has been read, which also takes it out of m_powerups.
    powerup->set<DeadComponent>();
  }
}

}  // namespace mirrowen
