/*
 * Builds the matchers and cell filters that many board rules share, each in a function-local
 * static made on its first call and kept from then on. Three of the filters search with the
 * matchers offered here, the sellable and generator ones with matchers of their own. The solver
 * finds the cell an item stands on and asks the fitting filter whether something there withholds
 * what the filter searches for.
 */
#include "board/grid/GameMatcherCache.h"

#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/Injection.h"

namespace mirrowen {

const GameMatcher& GameMatcherCache::SelectableEntity() {
  static const GameMatcher matcher = GameMatcher()
                                         .AllOf<SelectableComponent, GridPositionComponent>()
                                         .NoneOf<DeadComponent, LockedComponent>();
  return matcher;
}

const GameMatcher& GameMatcherCache::MatchableEntity() {
  static const GameMatcher matcher =
      GameMatcher()
          .AllOf<MatchableComponent, GridPositionComponent, MergeLevelComponent>()
          .NoneOf<DeadComponent, LockedComponent>();
  return matcher;
}

// Locked blockers still match here, unlike in the two matchers above; only death takes a blocker
// out.
const GameMatcher& GameMatcherCache::BlockerEntity() {
  static const GameMatcher matcher =
      GameMatcher().AllOf<BlockerComponent, GridPositionComponent>().NoneOf<DeadComponent>();
  return matcher;
}

const GameBlockerNodeFilter& GameMatcherCache::SelectableFilter() {
  static const GameBlockerNodeFilter filter(SelectableEntity());
  return filter;
}

const GameBlockerNodeFilter& GameMatcherCache::MatchableFilter() {
  static const GameBlockerNodeFilter filter(MatchableEntity());
  return filter;
}

const GameBlockerNodeFilter& GameMatcherCache::BlockerFilter() {
  static const GameBlockerNodeFilter filter(BlockerEntity());
  return filter;
}

const GameBlockerNodeFilter& GameMatcherCache::SellableFilter() {
  static const GameBlockerNodeFilter filter(
      GameMatcher().AllOf<SellableComponent, GridPositionComponent>().NoneOf<DeadComponent>());
  return filter;
}

const GameBlockerNodeFilter& GameMatcherCache::GeneratorFilter() {
  static const GameBlockerNodeFilter filter(
      GameMatcher().AllOf<GeneratorComponent, GridPositionComponent>().NoneOf<DeadComponent>());
  return filter;
}

// Asks about the whole cell, so a blocker counts whether it stands above or below the item. An
// item without a cell is never blocked.
static bool isBlocked(const GameEntity& item, const GameBlockerNodeFilter& filter) {
  const GameGridNode* node = NodeOf(item);
  return node && filter.Blocks(*node);
}

bool BlockerSolver::IsSellBlocked(const GameEntity& item) {
  return isBlocked(item, GameMatcherCache::SellableFilter());
}

bool BlockerSolver::IsGeneratorBlocked(const GameEntity& item) {
  return isBlocked(item, GameMatcherCache::GeneratorFilter());
}

}  // namespace mirrowen
