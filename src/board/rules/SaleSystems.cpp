/*
 * Sells board items and takes the last sale back. A sale stores the item with the price paid for
 * it, marks it dead and gives the reward; buying back reads that stored record and price, checks
 * everything, and only then takes the money and returns the item. The two halves share the
 * GridBuyback of the grid handler. Each step is also written to the player's move as an action,
 * and the meta game is told by events.
 */
#include "board/rules/SaleSystems.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/rules/ItemRewards.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "economy/RewardsManager.h"
#include "engine/SceneObject.h"
#include "engine/audio/Audio.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {
namespace {

// Null means that nothing was queued, because there were no items or the board has no queue.
Ref<GameEntityGameplayItemQueueItem> waitInFront(const std::vector<Ref<GameEntityDto>>& items) {
  const auto& board = Injection::Need<IBoardManager>();
  return items.empty() || !board.itemQueue() ? nullptr : board.itemQueue()->AddItems(items, true);
}

}  // namespace

// ---- Selling

static void sell(Contexts& contexts, PlayerMoveEntity& move, GameEntity& item) {
  const auto& sellable = item.get<SellableComponent>();
  const CurrencyStat* currency = Injection::Need<CurrencyManager>().GetCurrency(sellable.currencyId());
  // Stops before anything has changed, so an item with an unknown currency stays on the board.
  if (!currency) {
    Log::Error("CurrencyId=" + CurrencyName::InCode(sellable.currencyId()) + " not found.");
    return;
  }
  // A negative price in the content counts as 0, so that a sale can't take coins away.
  const int32_t cost = std::max(0, sellable.cost());
  const auto paid = make<CurrencyAmount>();
  paid->m_currency = CurrencyId::Coins;
  paid->m_amount = cost;
  const auto& handler = Injection::Need<IGridHandler>();
  // Stored with the amount actually given, before the item is marked dead, so that buying back
  // costs what the sale brought.
  if (handler.buyback()) handler.buyback()->Add(item, paid);
  item.set<DeadComponent>();
  Audio::current().play("sell");

  PlayerMoveFactory& factory = contexts.playerMove().entityFactory();
  // An item sold for 0 brings no reward, but it is still stored and can be had back for nothing.
  if (cost > 0) {
    const auto coins = make<RewardItemCoin>();
    coins->m_rewardAmount = cost;
    GiveItemReward(
        item,
        factory.CreateNewActionOrExtend<BoardRewardAction>(&move),
        ApplyRewardData(
            {coins}, RewardContext::BoardItem(), RewardReasonBoardItem::ItemSold(), item.definitionId()));
  }
  factory.CreateNewActionOrExtend<RemoveBoardItemAction>(&move).get<RemoveBoardItemAction>().entities.Add(
      item);
  tellMeta(GameEvents::ObjectSold{{}, &item, cost, currency->id});
}

Ref<System> SellBoardItemSystem(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<SellBoardItemAction>();
  return rule(contexts.playerMove(), fits, [&contexts](PlayerMoveEntity& move) {
    GameEntity* item = move.get<SellBoardItemAction>().entity.get();
    // Nothing is sold twice.
    const bool isForSale = item && item->has<SellableComponent>() && !item->has<DeadComponent>() &&
                           !item->has<PlaceholderComponent>();
    if (isForSale) sell(contexts, move, *item);
  });
}

// ---- Buying back

static GameGridNode* chooseNode(const GameEntityDto& item) {
  // An item sold from (2, 3) returns there if the cell is empty. If it is taken and four others
  // are free, one of those four is drawn. On a full board (2, 3) is used all the same, unless a
  // blocker stands on it, and null is left for the rest. The caller must have made sure that there
  // is a grid.
  const auto& handler = Injection::Need<IGridHandler>();
  Vector2Int place;
  // A record without a position has no cell of its own and can only go to an empty one.
  GameGridNode* own = item.TryGetGridPosition(place) ? handler.grid()->GetNode(place) : nullptr;
  if (own && own->entitiesCount() == 0) return own;
  const std::vector<GameGridNode*> empty = handler.gridGraph()->emptyNodes().nodes();
  if (!empty.empty()) {
    return empty[size_t(Injection::Need<RandomNumberGenerators>().misc.GetInt(int32_t(empty.size())))];
  }
  // This is the one way to get an occupied cell; the caller then has to move its occupants out.
  return own && !GameMatcherCache::BlockerFilter().First(*own) ? own : nullptr;
}

Ref<System> BuybackBoardItemSystem(Contexts& contexts) {
  // Fetched once, as the system is made, and its count is read anew on each run.
  const auto& lockedEntities = contexts.game().GetGroup(GameMatcher().AllOf<LockedComponent>());
  const auto fits = PlayerMoveMatcher().AllOf<AttemptBuybackBoardItemAction>();
  // Takes all requests of a run together, so that two taps in the same moment don't buy twice.
  const auto apply = [&contexts, &lockedEntities](const std::vector<PlayerMoveEntity*>& moves) {
    const auto& handler = Injection::Need<IGridHandler>();
    // While anything moves, the board is not what it seems: the offer stands, and the player taps again.
    if (moves.empty() || lockedEntities.count() > 0 || !handler.grid()) return;
    GridBuyback* buyback = handler.buyback();
    const Ref<GameEntityDto> item(buyback ? buyback->Peek() : nullptr);
    if (!item) {
      Log::MessageRelease("Buyback: Attempting a buyback when there is nothing store to buy back.");
      return;
    }
    if (moves.size() > 1) {
      Log::Error("Buyback: More than one Buyback request to process. Processing only one!");
    }
    PlayerMoveEntity& move = *moves.front();
    const auto* attempt = move.find<AttemptBuybackBoardItemAction>();
    // The request must name the very record that is on offer now; one made for an earlier offer is
    // refused instead of buying something else.
    if (!attempt || attempt->entityDto != item) {
      Log::Error("Buyback: Attempting to buy back an item that is not the stored one in model.");
      return;
    }
    // Before anything is paid: the item must still be one.
    if (!GameEntityDtoUtil::FindGameEntityDefinition(item.get())) {
      Log::Error("Buyback: Trying to buyback an entity (" + item->m_identifier->ToString() +
                 ") that does not have a SellableComponent: it is not in the content any more");
      return;
    }
    // Without a stored price the item comes back for nothing.
    const CurrencyId currency = buyback->paid() ? buyback->paid()->m_currency : CurrencyId::Coins;
    const int32_t cost = buyback->paid() ? buyback->paid()->m_amount : 0;
    auto& wallet = Injection::Need<CurrencyManager>();
    if (cost > 0 && !wallet.CanAffordToSpendCurrency(currency, float(cost))) {
      Log::MessageRelease("Buyback: Not enough currency");
      return;
    }
    // All checks that can refuse lie above this line. From here on the offer is gone and the money
    // is spent, so the item has to go either to a cell or to the queue.
    buyback->Remove(*item);
    if (cost > 0) {
      wallet.SpendCurrency(currency, float(cost), true, "boardItemUnsold");
      tellMeta(RewardUndoneEvent{{}, CreateCurrencyReward(currency, cost)});
    }
    PlayerMoveEntity& node =
        contexts.playerMove().entityFactory().CreateNewActionOrExtend<BuybackBoardItemAction>(&move);
    auto& action = node.get<BuybackBoardItemAction>();
    action.entityDto = item;
    GameGridNode* cell = chooseNode(*item);
    if (!cell) {
      Log::MessageRelease("Buyback: Undesirable behaviour - was put in to the queue.");
      // Nothing stands on the board in this case, so boughBackEntity is not set and no
      // BoardItemUnsold is sent.
      action.replacedEntityQueuedItem = waitInFront({item});
      return;
    }
    std::vector<Ref<GameEntityDto>> displaced;
    // On an empty cell this does nothing. Otherwise each occupant is recorded first and marked
    // dead after, so that it can wait in the queue.
    for (GameEntity* standing : cell->GetEntitiesDepthSorted()) {
      const Ref<GameEntityDto> record = GameEntityDtoUtil::CreateGameEntityDto(*standing);
      // What can't be recorded could not be given back, so it stays where it is.
      if (!record) continue;
      displaced.push_back(record);
      standing->set<DeadComponent>();
      action.entities.Add(*standing);
    }
    action.replacedEntityQueuedItem = waitInFront(displaced);
    // Spawned last, when the former occupants are already marked dead and the cell is free for it.
    GameEntity* back = SpawnSolver::SpawnGameEntityDto(*item, cell->position);
    action.boughBackEntity = back;
    tellMeta(GameEvents::BoardItemUnsold{{}, back, cost, currency});
  };
  return rule(contexts.playerMove(), fits, apply);
}

}  // namespace mirrowen
