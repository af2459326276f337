/*
 * Removes items tied to a story order once that order is done, and turns the coins and gems of its
 * reward into items on the board. RetireSolver does the removing: on the board it marks items dead
 * and creates replacements, in storage it rewrites the slots. One system uses it for items whose
 * order is already complete, the other when a story customer is served. Both gather the retired
 * and created items into a Result and pass them on in a follow-up action. Serving a customer also
 * breaks money rewards into items, places them, and pays the rest straight to the player.
 */
#include "board/rules/StoryCustomerCollection.h"

#include <functional>
#include <map>

#include "board/GameEntityDtoUtil.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/RewardsManager.h"
#include "engine/canvas/Stage.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {
namespace {

// Shared by the solver's group and by RetireBoardItemsSystem, so both agree on what may retire.
// Leaving out dead items keeps one from being retired, and replaced, a second time.
GameMatcher retiring() {
  return GameMatcher()
      .AllOf<DefinitionComponent, GridPositionComponent, RetireComponent>()
      .NoneOf<LockedComponent, DeadComponent>();
}

Vector3 middleOfScreen() {
  const auto& handler = Injection::Need<IGridHandler>();
  const auto* stage = Injection::Get<Stage>();
  // Without a stage or a grid layout the origin has to do.
  if (!stage || !handler.gridLayout()) return {};
  const Vector2 middle = handler.gridLayout()->ScreenToGrid(stage->size() * 0.5f);
  return {middle.x, middle.y, 0};
}

}  // namespace

RetireSolver::RetireSolver(Contexts& contexts)
    : m_contexts(contexts), m_retireEntities(contexts.game().GetGroup(retiring())) {}

void RetireSolver::RetireEntity(GameEntity& item, Result& result) {
  // The item is only marked dead here and stays listed in the result, so that the action made from
  // it can still refer to it.
  item.set<DeadComponent>();
  result.retired.push_back(&item);
  const GameEntityDefinition* replacement = item.get<RetireComponent>().replacementEntity();
  if (!replacement) return;
  GameEntity& created = m_contexts.game().CreateEntity(replacement);
  // The replacement takes the very cell of the item that goes.
  created.set<GridPositionComponent>(item.get<GridPositionComponent>().position);
  result.created.push_back(&created);
}

RetireSolver::Result RetireSolver::RetireItemsOnBoardForOrder(const std::string& orderId) {
  Result result;
  for (GameEntity* item : m_retireEntities.GetEntities()) {
    // An item without an order never matches, whatever id is asked for.
    const CustomerOrderDefinition* order = item->get<RetireComponent>().order();
    if (order && order->id() == orderId) RetireEntity(*item, result);
  }
  return result;
}

void RetireSolver::RetireItemsInStorageForOrder(const std::string& orderId) {
  // Storage is read from the default board, which needn't be the board that is being played.
  const BoardManager* board = Injection::Need<MultipleBoardsManager>().defaultBoardManager();
  if (!board || orderId.empty()) return;
  bool hasChanged = false;
  for (InventorySlot* slot : board->inventory()->GetAllInventorySlots()) {
    const GameEntityDto* stored = slot->m_storedEntity.get();
    // Locked slots are left alone, even if something is stored in them.
    if (!stored || slot->m_isLocked) continue;
    const GameEntityDefinition* item = GameEntityDtoUtil::FindGameEntityDefinition(stored);
    if (!item) {
      Log::Error("Could not find Game Entity Definition for " +
                 (stored->m_identifier ? stored->m_identifier->ToString() : "") + "! May have been renamed.");
      // One unknown item doesn't stop the others from being retired.
      continue;
    }
    // Stored items are records and not entities, so the order and the replacement come from the
    // definition instead of a live RetireComponent.
    const auto* retire = item->GetComponentDefinition<RetireComponent::Definition>();
    if (!retire || retire->m_order.rowId() != orderId) continue;
    const GameEntityDefinition* replacement = retire->m_replacementEntity.value();
    // The replacement stays in the same slot. Without one the slot becomes empty.
    slot->m_storedEntity = replacement ? GameEntityDtoUtil::CreateGameEntityDto(*replacement) : nullptr;
    hasChanged = true;
  }
  // Registered once after the loop, and not at all if no slot was touched.
  if (hasChanged) board->inventory()->RegisterChange();
}

// ----

Ref<System> RetireBoardItemsSystem(Contexts& contexts) {
  return rule(contexts.game(), retiring(), [&contexts](const std::vector<GameEntity*>& items) {
    const auto& board = Injection::Need<IBoardManager>();
    const auto* orders = board.orders() ? board.orders()->narrativeOrderManager() : nullptr;
    if (!orders) return;
    RetireSolver::Result result;
    auto& solver = Injection::Need<RetireSolver>();
    for (GameEntity* item : items) {
      const CustomerOrderDefinition* order = item->get<RetireComponent>().order();
      if (order && orders->IsIdentifiedOrderCompleted(order->id())) solver.RetireEntity(*item, result);
    }
    // The first retired item is the target of the action below, so the list mustn't be empty.
    if (result.retired.empty()) return;
    // All items of this pass share a single action, whichever orders they belonged to.
    auto& action = contexts.playerMove()
                       .entityFactory()
                       .CreateNewActionOrExtendTarget<RetireBoardItemAction>(*result.retired.front())
                       .get<RetireBoardItemAction>();
    action.entities.AddRange(result.retired);
    action.createdEntities.AddRange(result.created);
  });
}

// ---- Coins and gems as items

// The items of a merge path whose rewards add up to the amount, or to less: what they lack is left in
// `amount`.
static std::vector<GameEntityDefinition*> ConvertRewardIntoBoardItems(CurrencyId currency, int32_t& amount) {
  const MergePath* path =
      Injection::Need<GameMergeModel>().GetMergePathById(currency == CurrencyId::Gems ? "Gems" : "Coins");
  // Sorted from the largest value down, so the loop below tries the big items first. If two levels
  // are worth the same, emplace keeps the lower one.
  std::map<int32_t, GameEntityDefinition*, std::greater<>> values;
  for (int32_t level = 0; path && level < path->LevelCount(); ++level) {
    GameEntityDefinition* item = path->GetDefinitionAtLevel(level);
    const auto* component = item ? item->GetComponentDefinition<RewardComponent::Definition>() : nullptr;
    if (!component || !component->m_rewardDefinition) continue;
    for (const Ref<RewardItem>& reward : component->m_rewardDefinition->m_rewardItems) {
      const auto* money = dynamic_cast<const IRewardItemCurrency*>(reward.get());
      // Only positive values are taken in: an item worth 0 would fit forever and the loop below
      // would never end.
      if (money && money->Currency() == currency && reward->m_rewardAmount > 0) {
        values.emplace(reward->m_rewardAmount, item);
        break;
      }
    }
  }
  // One of each that fits, again and again, so that there is a bit of everything.
  std::vector<GameEntityDefinition*> items;
  // Goes round until a pass adds nothing; SIZE_MAX lets the first pass begin with an empty list.
  // For an amount of 17 and items worth 10, 5 and 1, the first pass takes 10, 5 and 1, the second
  // another 1, and the third nothing. Were there only 10 and 5, an amount of 2 would be left for
  // the caller to pay out.
  for (size_t before = SIZE_MAX; before != items.size();) {
    before = items.size();
    for (const auto& [value, item] : values) {
      if (value > amount) continue;
      items.push_back(item);
      amount -= value;
    }
  }
  return items;
}

// Onto free cells, and what finds none waits beside the board.
static std::vector<GameEntity*> placeRewards(Contexts& contexts,
                                             const std::vector<GameEntityDefinition*>& rewards) {
  const auto& handler = Injection::Need<IGridHandler>();
  std::vector<GameEntity*> placed;
  if (!handler.gridGraph()) return placed;
  // A list of its own, from which each used cell is struck. Otherwise two rewards could be put on
  // the same cell.
  std::vector<GameGridNode*> cells = handler.gridGraph()->emptyNodes().nodes();
  const auto& board = Injection::Need<IBoardManager>();
  auto& chance = Injection::Need<RandomNumberGenerators>();
  for (const GameEntityDefinition* reward : rewards) {
    if (cells.empty()) {
      // Queued rewards aren't among the returned entities, as they have no place on the board yet.
      board.itemQueue()->AddItems({GameEntityDtoUtil::CreateGameEntityDto(*reward)}, false);
      continue;
    }
    const auto cell = cells.begin() + chance.gameplay.GetInt(int32_t(cells.size()));
    GameEntity& item = contexts.game().CreateEntity(reward);
    item.set<GridPositionComponent>((*cell)->position);
    placed.push_back(&item);
    cells.erase(cell);
  }
  return placed;
}

Ref<System> StoryCustomerCollectionSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<CollectionAction>().NoneOf<CompletedComponent>();
  return rule(contexts.playerMove(), fits, [&contexts](PlayerMoveEntity& move) {
    const auto& collection = move.get<CollectionAction>();
    const auto* order = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(collection.targetOrder.get());
    // Collections for other kinds of orders are none of this system's business.
    if (!order) return;
    auto& solver = Injection::Need<RetireSolver>();
    auto& bank = Injection::Need<RewardsManager>();
    RetireSolver::Result changes = solver.RetireItemsOnBoardForOrder(order->identifier());
    // Yields no result: what changes in storage isn't part of the action below, which shows only
    // items on the board.
    solver.RetireItemsInStorageForOrder(order->identifier());
    std::vector<GameEntityDefinition*> rewards;
    for (const Ref<RewardItem>& reward : order->GetPlayerRewardItems()) {
      const auto* money = dynamic_cast<const IRewardItemCurrency*>(reward.get());
      const CurrencyId currency = money ? money->Currency() : CurrencyId::None;
      // Only coins and gems become items. Other rewards of the order aren't handed out here.
      if (currency != CurrencyId::Coins && currency != CurrencyId::Gems) continue;
      // A copy, because the conversion lowers it to what no item could cover. With no fitting
      // merge path the full amount remains and is paid directly.
      int32_t amount = reward->m_rewardAmount;
      const auto items = ConvertRewardIntoBoardItems(currency, amount);
      rewards.insert(rewards.end(), items.begin(), items.end());
      if (amount > 0) {
        bank.ApplyReward(ApplyRewardData({CreateCurrencyReward(currency, amount)},
                                         RewardContext::Customer(),
                                         {},
                                         order->identifier(),
                                         order->orderId));
      }
    }
    // Placed after all rewards are converted, so they draw from one list of free cells.
    const std::vector<GameEntity*> placed = placeRewards(contexts, rewards);
    // From here on replacements and reward items are treated alike, both in the action and in the
    // locking.
    changes.created.insert(changes.created.end(), placed.begin(), placed.end());
    PlayerMoveFactory& factory = contexts.playerMove().entityFactory();
    auto& action = factory.CreateAction<StoryCustomerCollectionSequenceAction>(&move)
                       .get<StoryCustomerCollectionSequenceAction>();
    action.entities.AddRange(collection.GetEntities());
    action.targetOrderController = collection.targetOrderController;
    action.centerScreen = middleOfScreen();
    action.retiredEntities.AddRange(changes.retired);
    action.createdEntities.AddRange(changes.created);
    // Retired and new items alike are locked with the collecting move.
    for (const auto* items : {&changes.retired, &changes.created}) {
      for (GameEntity* item : *items) item->Lock(move);
    }
  });
}

}  // namespace mirrowen
