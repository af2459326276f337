/*
 * Picks the one move that a hint should show, by trying kinds of move in a fixed order and
 * returning the first that fits. Business beside the board comes first, then a blocker that
 * consumes items, then a merge. Failing these, a board with a free cell gets a chest or generator
 * to tap, and a full one a reward to collect or an item to store. The groups made in the
 * constructor supply the entities, and findMerge also hands back the item that moveOnFullBoard may
 * store.
 */
#include "board/hints/MoveSelectorHelper.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/rules/BoardItemSolver.h"
#include "board/rules/MergeUtils.h"
#include "board/screen/GameplayScreenController.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/settings/GameplayModuleSettings.h"
#include "content/data/settings/MoveHintSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"

namespace mirrowen {

using Type = PotentialMoveType;

const MoveHintSettings* GetMoveHintSettings() {
  const SettingsDatabase* content = CMS::settings();
  return content && content->m_gameplayModule ? content->m_gameplayModule->m_moveHintSettings.get() : nullptr;
}

int32_t CurrentBoardLevel() {
  IBoardOwner* const owner = Injection::Need<IBoardManager>().boardOwner();
  return owner ? owner->OrderDataProvider().Queue_GetCurrentLevel() : 0;
}

static GameMatcher living() { return GameMatcher().NoneOf<LockedComponent, DeadComponent>(); }

MoveSelectorHelper::MoveSelectorHelper(Contexts& contexts)
    : m_matchableEntities(
          contexts.game().GetGroup(living().AllOf<MatchableComponent, SelectableComponent>())),
      m_currencyEntities(contexts.game().GetGroup(
          living()
              .AllOf<RewardComponent, MatchableComponent, SelectableComponent, ActivationMethodComponent>())),
      m_chestEntities(contexts.game().GetGroup(
          living()
              .AllOf<TimerLockComponent, GeneratorInventoryComponent, SelectableComponent>()
              .NoneOf<ChargeTimerComponent>())),
      m_generatorEntities(contexts.game().GetGroup(
          living().AllOf<GeneratorComponent, GeneratorInventoryComponent, SelectableComponent>())),
      m_consumeBlockers(contexts.game().GetGroup(
          living().AllOf<ConsumeComponent, BlockerComponent, SelectableComponent, GridPositionComponent>())),
      m_consumeFilter(living().AllOf<ConsumeComponent>()),
      m_generatorFilter(living().AllOf<GeneratorComponent>().NoneOf<IgnoreTapGeneratorHint>()),
      m_draggableFilter(living().AllOf<DraggableComponent, SelectableComponent>()) {}

static bool isTaskOffered() {
  const GameplayScreenController* screen = GameplayScreenController::Current();
  const MergerUIGoalsController* customers = screen ? screen->goalsController() : nullptr;
  const CoreDeeplinkController* shortcuts = customers ? customers->deeplinkController() : nullptr;
  return shortcuts && shortcuts->IsDeepLinkItemShown<CoreDeeplinkTaskItem>() &&
         CoreDeeplinkTaskItem::IsTaskReady();
}

// Customers and the story come first. The story's card shines when the player has the coins; he is sent to
// it when there is nothing left to do on the board.
static Type moveBesideTheBoard() {
  const auto& board = Injection::Need<IBoardManager>();
  const AbstractOrdersManager* orders = board.orders();
  const MoveHintSettings* settings = GetMoveHintSettings();
  if (!orders || !settings) return Type::Empty;
  // The limit itself is excluded: with a limit of 10, a ready order is hinted at level 9 but not
  // at level 10, where the check below decides.
  if (CurrentBoardLevel() < settings->m_playerLevelToStopHintingGoButton && orders->IsAnyOrderReady()) {
    return Type::GoButton;
  }
  const CurrencyStat* energy = Injection::Need<CurrencyManager>().GetCurrency(board.energyType());
  // Spent energy counts as over even with orders open; a missing energy currency doesn't.
  const bool isOver = orders->GetCurrentActiveOrders().empty() || (energy && energy->GetValue() <= 0);
  return isOver && isTaskOffered() ? Type::TaskDeepLink : Type::Empty;
}

PotentialMove MoveSelectorHelper::GetBestPotentialMove() const {
  const Type beside = moveBesideTheBoard();
  if (beside != Type::Empty) return {beside, {}};
  const PotentialMove consume = FindPotentialConsumeMove();
  if (consume.type != Type::Empty) return consume;
  // Filled in by findMerge as a by-product. Its search can stop early once it has a merge, so the
  // candidate is complete only when none was found, the one case in which it is used.
  GameEntity* storageCandidate = nullptr;
  const PotentialMove merge = findMerge(storageCandidate);
  if (merge.type != Type::Empty) return merge;
  const GameGridGraph* graph = Injection::Need<IGridHandler>().gridGraph();
  if (!graph) return {};
  return graph->emptyNodes().count() > 0 ? moveOnFreeBoard(CurrentBoardLevel())
                                         : moveOnFullBoard(storageCandidate);
}

static int32_t levelOf(const GameEntity& item) {
  const auto* merging = item.find<MergeLevelComponent>();
  // Ranks an item without a level below level 0. In findMerge it also keeps such items out of
  // storage, since -1 isn't greater than the starting -1.
  return merging ? merging->level : -1;
}

PotentialMove MoveSelectorHelper::FindPotentialConsumeMove() const {
  PotentialMove best;
  const auto& items = Injection::Need<BoardItemSolver>();
  for (GameEntity* hungry : m_consumeBlockers.GetEntities()) {
    if (!m_consumeFilter.Finds(*hungry)) continue;
    BoardItemSolver::Definitions wanted;
    for (const auto& item : hungry->get<ConsumeComponent>().requiredItems()) {
      if (item) wanted.push_back(item->GetGameEntityDefinition());
    }
    const Entities found = items.FindTargetsOnBoard(wanted);
    // Every required item must be found; one of two isn't enough. The test for empty also covers a
    // blocker with no usable requirement, where found[0] couldn't be read.
    if (found.empty() || found.size() < wanted.size()) continue;
    // A later blocker wins only if its first found item has a higher level: levels 2, 4 and 4 in
    // turn leave the second. best.targets[1] is read only once a move has been stored.
    if (best.type == Type::Empty || levelOf(*found[0]) > levelOf(*best.targets[1])) {
      best = {Type::Consume, {hungry, found[0]}};
    }
  }
  return best;
}

// What comes of merging it.
static bool isResultWanted(const GameEntity& item) {
  const AbstractOrdersManager* orders = Injection::Need<IBoardManager>().orders();
  const auto* merging = item.find<MergeLevelComponent>();
  if (!orders || !merging || !merging->path) return false;
  // An item of level 2 is wanted if an order asks for level 3 of its path. With no definition at
  // the next level it isn't.
  const GameEntityDefinition* result = merging->path->GetDefinitionAtLevel(merging->level + 1);
  return result && orders->HasGoalForItem(*result);
}

// Tests pairs of candidates, each at most once, and keeps the first pair of each type. Along the
// way storageCandidate rises to the draggable non-generator of the highest level, the earliest
// among equals.
PotentialMove MoveSelectorHelper::findMerge(GameEntity*& storageCandidate) const {
  struct Candidate {
    GameEntity* item;
    bool isDraggable;
  };
  std::vector<Candidate> candidates;
  for (GameEntity* item : m_matchableEntities.GetEntities()) {
    if (item->has<GoalTargetComponent>() || !GameMatcherCache::MatchableFilter().Finds(*item)) continue;
    candidates.push_back({item, m_draggableFilter.Finds(*item)});
  }
  const auto& merges = Injection::Need<GameMergeModel>();
  std::map<Type, PotentialMove> found;  // in the order of their worth
  for (size_t i = 0; i < candidates.size() && !found.contains(Type::GeneratorMerge); ++i) {
    const auto [a, isFirstDraggable] = candidates[i];
    if (isFirstDraggable && !a->has<GeneratorComponent>() &&
        levelOf(*a) > (storageCandidate ? levelOf(*storageCandidate) : -1)) {
      storageCandidate = a;
    }
    for (size_t j = i + 1; j < candidates.size(); ++j) {
      const auto [b, isSecondDraggable] = candidates[j];
      if (!MergeUtils::CanEntitiesNormalMerge(*a, *b) && !MergeUtils::CanEntitiesRecipeMerge(*a, *b))
        continue;
      const auto offer = [&, a = a, b = b](Type type) {
        found.try_emplace(type, PotentialMove{type, {a, b}});
      };
      // One pair can be offered as several types. If just one of the two can be dragged it is a
      // locked merge, whichever comes first; if neither can, nothing is offered.
      if (isFirstDraggable && merges.IsEntityOnGeneratorMergePath(*a)) offer(Type::GeneratorMerge);
      if (isFirstDraggable != isSecondDraggable) offer(Type::LockedMerge);
      if (isFirstDraggable && isResultWanted(*a)) offer(Type::OrderItemMerge);
      if (isFirstDraggable) offer(Type::GenericMerge);
    }
  }
  // The map sorts by enumerator value, so the order within PotentialMoveType decides which merge
  // is hinted; reordering it changes the choice.
  return found.empty() ? PotentialMove() : found.begin()->second;
}

PotentialMove MoveSelectorHelper::moveOnFreeBoard(int32_t level) const {
  const auto firstReady = [this](const Group<GameEntity>& group) -> GameEntity* {
    for (GameEntity* item : group.GetEntities()) {
      // Serves chests as well as generators: a chest needs GeneratorComponent too, though its
      // group doesn't ask for it, and IgnoreTapGeneratorHint keeps out either.
      if (m_generatorFilter.Finds(*item)) return item;
    }
    return nullptr;
  };
  if (GameEntity* chest = firstReady(m_chestEntities)) return {Type::Chest, {chest}};
  const MoveHintSettings* settings = GetMoveHintSettings();
  // Chests were handled above, so this limit stops only generators: with a limit of 8, level 7
  // still gets the hint and level 8 doesn't.
  if (settings && level >= settings->m_playerLevelToStopHintingGenerators) return {};
  GameEntity* const generator = firstReady(m_generatorEntities);
  return generator ? PotentialMove{Type::TapGenerator, {generator}} : PotentialMove();
}

PotentialMove MoveSelectorHelper::moveOnFullBoard(GameEntity* storageCandidate) const {
  static const GameBlockerNodeFilter uncovered(
      GameMatcher().AllOf<RewardComponent, SelectableComponent, ActivationMethodComponent>());
  for (GameEntity* item : m_currencyEntities.GetEntities()) {
    if (!uncovered.Finds(*item)) continue;
    const auto* merging = item->find<MergeLevelComponent>();
    // A reward that can still grow by merging is left alone; one at its top level, or with no
    // merge level at all, is offered for collection.
    if (!merging || merging->IsMaxLevel()) return {Type::Currency, {item}};
  }
  const InventoryManager* storage = Injection::Need<IBoardManager>().inventory();
  const bool canStore = storageCandidate && storage && storage->definition() && !storage->IsInventoryFull() &&
                        storage->CanStoreGameEntity(*storageCandidate) == InvalidStorageReason::None;
  // An empty move from here, on a full board, is what sends HintSystem looking for a blocker to
  // remove, if the stuck check is on.
  return canStore ? PotentialMove{Type::Storage, {storageCandidate}} : PotentialMove();
}

}  // namespace mirrowen
