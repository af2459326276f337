/*
 * Works out what a dropped item merges with and what comes of it. A lookup narrows from the drop
 * point to a cell, then to a pair of items, and the pair is tried as two equals before it is tried
 * as a recipe. The answer goes back as data that names both items, the cell and the items still to
 * be made; the merge itself is not carried out here. Content settings, recipes, restrictions and
 * the grid are fetched anew for each question, so nothing is kept between calls.
 */
#include "board/rules/MergeUtils.h"

#include <cmath>

#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "board/items/MergePath.h"
#include "board/items/RecipeModel.h"
#include "board/rules/FollowUtility.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/Recipes.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// An item in a crate doesn't merge, wherever it is dropped.
bool isKeptFromMerging(const GameEntity& item) {
  for (const GameEntity* follower :
       FollowUtility::GetFollowers(item, GameMatcher().AllOf<BlockerComponent>())) {
    // One follower that blocks matchable things is enough to hold the item back, whatever the
    // others do.
    if (Blocks(follower->get<BlockerComponent>(), GameMatcher().AllOf<MatchableComponent>())) return true;
  }
  return false;
}

// Without content or settings the range is 0, which FindNodeMergeInRange takes as no search beyond
// the cell itself.
float mergeOnNeighboursRange() {
  const GameplayDatabase* content = CMS::gameplay();
  return content && content->m_gameplaySettings ? content->m_gameplaySettings->m_mergeOnNeighboursRange : 0;
}

}  // namespace

bool MergeUtils::IsOpenedChest(const GameEntity& item) {
  return item.has<TimerLockComponent>() && item.has<GeneratorInventoryComponent>() &&
         item.has<GeneratorTallyComponent>();
}

// The same object on both sides fails, so an item put back on its own cell doesn't merge with
// itself. Two items of level 3 on one path pass if there is a level above; levels 3 and 4 don't,
// nor do two at the top.
static bool areAlike(const GameEntity& lhs, const GameEntity& rhs) {
  const auto* left = lhs.find<MergeLevelComponent>();
  const auto* right = rhs.find<MergeLevelComponent>();
  if (&lhs == &rhs || !left || !right) return false;
  return left->path && left->path == right->path && left->level == right->level && !left->IsMaxLevel();
}

bool MergeUtils::CanEntitiesNormalMerge(const GameEntity& lhs, const GameEntity& rhs) {
  return areAlike(lhs, rhs) && !IsOpenedChest(lhs) && !IsOpenedChest(rhs);
}

// Alike pairs fall either here or under CanEntitiesNormalMerge, not under both, so a refusal due
// to a chest can be told from a mere mismatch.
bool MergeUtils::IsKeptByOpenedChest(const GameEntity& lhs, const GameEntity& rhs) {
  return areAlike(lhs, rhs) && (IsOpenedChest(lhs) || IsOpenedChest(rhs));
}

MergeRecipeDefinition* MergeUtils::CanEntitiesRecipeMerge(const GameEntity& lhs, const GameEntity& rhs) {
  if (&lhs == &rhs || !lhs.has<RecipeComponent>() || !rhs.has<RecipeComponent>()) return nullptr;
  const GameEntityDefinition* left = lhs.definition();
  const GameEntityDefinition* right = rhs.definition();
  const auto& recipes = Injection::Need<RecipeModel>();
  return left && right ? recipes.HasMergePathRecipeForEntities(*left, *right) : nullptr;
}

MergeResultData MergeUtils::CanEntitiesMerge(GameEntity& lhs, GameEntity& rhs) {
  MergeResultData result;
  if (CanEntitiesNormalMerge(lhs, rhs)) {
    const auto next = make<GameEntityLevelLayoutItem>();
    // There is a next level to ask for, because areAlike has turned down items at the top of their
    // path.
    next->m_entity.setValue(lhs.get<MergeLevelComponent>().GetNextLevel());
    result.resultEntity = {next};
    result.success = true;
  } else if (MergeRecipeDefinition* recipe = CanEntitiesRecipeMerge(lhs, rhs)) {
    result.type = MergeType::Recipe;
    result.resultEntity = recipe->m_output;
    result.mergePayload = recipe;
    result.success = true;
  }
  return result;
}

MergeResultData MergeUtils::EvaluateNodeMerge(GameEntity& source, GameGridNode& node) {
  MergeResultData result;
  GameEntity* target = GameMatcherCache::MatchableFilter().First(node);
  if (target && !isKeptFromMerging(source)) {
    result = CanEntitiesMerge(source, *target);
    auto& restrictions = Injection::Need<IBoardRestrictions>();
    // A restriction clears success alone. The type, the result items and the recipe stay filled
    // in, so success must be read before them.
    if (result.success && restrictions.IsMergeEndRestricted(source, *target)) {
      result.success = false;
    }
  }
  // These come after CanEntitiesMerge, whose result replaces the whole struct. They are set on
  // failure too, and the target is null where the cell has nothing matchable.
  result.sourceEntity = &source;
  result.targetEntity = target;
  result.nodeTarget = &node;
  return result;
}

MergeResultData MergeUtils::FindNodeMergeInRange(GameEntity& source,
                                                 GameGridNode& node,
                                                 Vector2 currentPosition) {
  MergeResultData result = EvaluateNodeMerge(source, node);
  const float range = mergeOnNeighboursRange();
  const auto& handler = Injection::Need<IGridHandler>();
  // A merge on the cell itself beats a closer neighbour. The negated comparison also turns down a
  // range that is not a number.
  if (result.success || !(range >= 0.5f) || !handler.mergeGraph()) return result;
  for (GameGridNode* neighbour : handler.mergeGraph()->GetNeighbours(node)) {
    const float distance = std::hypot(float(neighbour->position.x) - currentPosition.x,
                                      float(neighbour->position.y) - currentPosition.y);
    // With a range of 0.7, a drop at (2.4, 3) on cell (2, 3) reaches (3, 3), 0.6 away, but not (1,
    // 3), 1.4 away. Among several in reach the first in the graph's order wins, not the nearest.
    if (!(distance < range)) continue;
    MergeResultData other = EvaluateNodeMerge(source, *neighbour);
    if (other.success) return other;
  }
  // When no neighbour merges, the caller gets the failed result of the cell itself, with its
  // target, not that of the last neighbour tried.
  return result;
}

GameEntity* MergeUtils::IsItemInBubble(const GameEntity& item) {
  return FollowUtility::GetFollower(item, GameMatcher().AllOf<BonusItemComponent>());
}

}  // namespace mirrowen
