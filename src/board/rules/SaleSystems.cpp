#include "board/rules/SaleSystems.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/GameplayItemQueueItem.h"
#include "board/RandomNumberGenerators.h"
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
#include "board/rules/ItemBanner.h"
#include "board/rules/LiveOpItemSystems.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/rewards/RewardDefinition.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardsManager.h"
#include "engine/SceneObject.h"
#include "engine/audio/Audio.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/IRewardPresenter.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {
namespace {

// Gives what an item brings, and lets it fly from there. The node keeps the flight for its sequence.
void reward(GameEntity& item, PlayerMoveEntity& node, const ApplyRewardData& data) {
  auto& rewards = Injection::Need<RewardsManager>();
  std::vector<SceneObject*> sources;
  if (SceneObject* object = ObjectOf(item)) sources.push_back(object);
  auto& action = node.get<BoardRewardAction>();
  action.entity = &item;
  action.rewardSequence = rewards.ApplyRewardWithRewardUIQueue(data, sources, FlySourceType::Core).flight;
  auto* presenter = Injection::Get<IRewardPresenter>();
  if (presenter && action.rewardSequence) presenter->Play(action.rewardSequence);
}

Ref<GameEntityGameplayItemQueueItem> waitInFront(const std::vector<Ref<GameEntityDto>>& items) {
  const auto& board = Injection::Need<IBoardManager>();
  if (items.empty() || !board.itemQueue()) return nullptr;
  const auto entry = make<GameEntityGameplayItemQueueItem>();
  entry->setGameEntityDto(items);
  board.itemQueue()->AddQueueItem(entry, true);
  return entry;
}

GameMatcher triggeredRewards() {
  return GameMatcher().AllOf<RewardComponent, TriggerComponent>().NoneOf<LockedComponent, DeadComponent>();
}

}  // namespace

// ---- Selling

SellBoardItemSystem::SellBoardItemSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<SellBoardItemAction>()));
}

bool SellBoardItemSystem::Filter(PlayerMoveEntity& move) { return move.has<SellBoardItemAction>(); }

void SellBoardItemSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  for (PlayerMoveEntity* move : moves) {
    GameEntity* item = move->get<SellBoardItemAction>().entity.get();
    // Nothing is sold twice.
    const bool isForSale = item && item->has<SellableComponent>() && !item->has<DeadComponent>() &&
                           !item->has<PlaceholderComponent>();
    if (isForSale) sell(*move, *item);
  }
}

void SellBoardItemSystem::sell(PlayerMoveEntity& move, GameEntity& item) {
  const auto& sellable = item.get<SellableComponent>();
  const CurrencyId currency = sellable.currencyId();
  if (!Injection::Need<CurrencyManager>().GetCurrency(currency)) {
    Log::Error("CurrencyId=" + std::to_string(int32_t(currency)) + " not found.");
    return;
  }
  const int32_t cost = std::max(0, sellable.cost());
  const auto paid = make<CurrencyAmount>();
  paid->m_currency = CurrencyId::Coins;
  paid->m_amount = cost;
  const auto& handler = Injection::Need<IGridHandler>();
  if (handler.buyback()) handler.buyback()->Add(item, paid);
  item.set<DeadComponent>();
  Audio::current().play("sell");

  PlayerMoveFactory& factory = m_contexts.playerMove().entityFactory();
  if (cost > 0) {
    const auto coins = make<RewardItemCoin>();
    coins->m_rewardAmount = cost;
    reward(item,
           factory.CreateNewActionOrExtend<BoardRewardAction>(&move),
           ApplyRewardData(
               {coins}, RewardContext::BoardItem(), RewardReasonBoardItem::ItemSold(), item.definitionId()));
  }
  factory.CreateNewActionOrExtend<RemoveBoardItemAction>(&move).get<RemoveBoardItemAction>().entities.Add(
      item);
  tellMeta(GameEvents::ObjectSold{{}, &item, cost, currency});
}

// ---- Buying back

BuybackBoardItemSystem::BuybackBoardItemSystem(Contexts& contexts)
    : m_contexts(contexts),
      m_lockedEntities(contexts.game().GetGroup(GameMatcher().AllOf<LockedComponent>())) {
  m_collector.watch(
      contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<AttemptBuybackBoardItemAction>()));
}

GameGridNode* BuybackBoardItemSystem::chooseNode(const GameEntityDto& item) {
  const auto& handler = Injection::Need<IGridHandler>();
  Vector2Int place;
  GameGridNode* own = item.TryGetGridPosition(place) ? handler.grid()->GetNode(place) : nullptr;
  if (own && own->entitiesCount() == 0) return own;
  const std::vector<GameGridNode*> empty = handler.gridGraph()->emptyNodes().nodes();
  if (!empty.empty()) {
    return empty[size_t(Injection::Need<RandomNumberGenerators>().misc.GetInt(int32_t(empty.size())))];
  }
  return own && !GameMatcherCache::BlockerFilter().First(*own) ? own : nullptr;
}

void BuybackBoardItemSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  const auto& handler = Injection::Need<IGridHandler>();
  auto& wallet = Injection::Need<CurrencyManager>();
  auto& spawner = Injection::Need<SpawnSolver>();
  // While anything moves, the board is not what it seems: the offer stands, and the player taps again.
  if (moves.empty() || m_lockedEntities.count() > 0 || !handler.grid()) return;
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
  if (!attempt || attempt->entityDto != item) {
    Log::Error("Buyback: Attempting to buy back an item that is not the stored one in model.");
    return;
  }
  // Before anything is paid: the item must still be one.
  if (!GameEntityDtoUtil::FindGameEntityDefinition(item.get())) {
    Log::Error("Buyback: The item is not in the content any more.");
    return;
  }
  const CurrencyId currency = buyback->paid() ? buyback->paid()->m_currency : CurrencyId::Coins;
  const int32_t cost = buyback->paid() ? buyback->paid()->m_amount : 0;
  if (cost > 0 && !wallet.CanAffordToSpendCurrency(currency, float(cost))) {
    Log::MessageRelease("Buyback: Not enough currency");
    return;
  }
  buyback->Remove(*item);
  if (cost > 0) {
    wallet.SpendCurrency(currency, float(cost), true, "boardItemUnsold");
    tellMeta(RewardUndoneEvent{{}, RewardItemExtensions::CreateCurrencyReward(currency, cost)});
  }

  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtend<BuybackBoardItemAction>(&move);
  auto& action = node.get<BuybackBoardItemAction>();
  action.entityDto = item;
  GameGridNode* cell = chooseNode(*item);
  if (!cell) {
    Log::MessageRelease("Buyback: Undesirable behaviour - was put in to the queue.");
    action.replacedEntityQueuedItem = waitInFront({item});
    return;
  }
  std::vector<Ref<GameEntityDto>> displaced;
  for (GameEntity* standing : cell->GetEntitiesDepthSorted()) {
    const Ref<GameEntityDto> record = GameEntityDtoUtil::CreateGameEntityDto(*standing);
    if (!record) continue;
    displaced.push_back(record);
    standing->set<DeadComponent>();
    action.entities.Add(*standing);
  }
  action.replacedEntityQueuedItem = waitInFront(displaced);
  GameEntity* back = spawner.SpawnGameEntityDto(*item, cell->position);
  action.boughBackEntity = back;
  tellMeta(GameEvents::BoardItemUnsold{{}, back, cost, currency});
}

// ---- Gifts on the board

BoardItemRewardSystem::BoardItemRewardSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(contexts.game().GetGroup(triggeredRewards()));
}

bool BoardItemRewardSystem::Filter(GameEntity& item) { return triggeredRewards().matches(item); }

// Points of a live event are only good while it takes them. Once it is over they are only in the way.
static bool mayClaim(const GameEntity& item) {
  const EventPoints found = EventPoints::Of(item);
  if (!found.points) return true;
  if (found.event) return found.feature && found.feature->MayClaim(*found.points);
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  return !liveOps || liveOps->areEventsLoaded();
}

void BoardItemRewardSystem::Execute(const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) {
    if (mayClaim(*item)) claim(*item);
  }
}

void BoardItemRewardSystem::claim(GameEntity& item) {
  const RewardDefinition* definition = item.get<RewardComponent>().rewardDefinition();
  if (!definition) return;
  reward(item,
         m_contexts.playerMove().entityFactory().CreateAction<BoardRewardAction>(nullptr),
         ApplyRewardData(definition->m_rewardItems,
                         RewardContext::BoardItem(),
                         RewardReasonBoardItem::ItemClaimed(),
                         definition->id()));
  item.set<DeadComponent>();
  const bool isEaten = std::ranges::any_of(definition->m_rewardItems, [](const auto& gift) {
    const auto* currency = dynamic_cast<const IRewardItemCurrency*>(gift.get());
    return currency && currency->Currency() == CurrencyId::Energy;
  });
  Audio::current().play(isEaten ? "snack" : "bubble-pops");
  if (auto* haptics = Injection::Get<HapticsController>()) {
    haptics->TriggerHaptic(HapticFeature::BoardRewardItem);
  }
}

// ---- Items that waited beside the board

QueuedItemsPlacementSystem::QueuedItemsPlacementSystem(Contexts& contexts) : m_contexts(contexts) {
  m_collector.watch(
      contexts.playerMove().GetGroup(PlayerMoveMatcher().AllOf<QueuedItemPlaceAttemptAction>()));
}

bool QueuedItemsPlacementSystem::Filter(PlayerMoveEntity& move) {
  return move.has<QueuedItemPlaceAttemptAction>();
}

void QueuedItemsPlacementSystem::Execute(const std::vector<PlayerMoveEntity*>& moves) {
  if (!Injection::Need<IGridHandler>().gridGraph()) return;
  for (PlayerMoveEntity* move : moves) place(*move);
}

// The first entry with anything in it that the content still knows.
static Ref<GameEntityGameplayItemQueueItem> nextPlaceable(const ItemQueueManager& queue) {
  for (const Ref<GameplayItemQueueItem>& item : queue.GetAllItems()) {
    auto* entry = dynamic_cast<GameEntityGameplayItemQueueItem*>(item.get());
    const auto isKnown = [](const auto& record) {
      return GameEntityDtoUtil::FindGameEntityDefinition(record.get()) != nullptr;
    };
    if (entry && std::ranges::any_of(entry->gameEntityDto(), isKnown)) {
      return Ref<GameEntityGameplayItemQueueItem>(entry);
    }
  }
  return nullptr;
}

static GameGridNode* chooseEmptyNode(const GameGridGraph& graph) {
  const std::vector<GameGridNode*> empty = graph.emptyNodes().nodes();
  auto* random = Injection::Get<RandomNumberGenerators>();
  if (empty.empty()) return nullptr;
  return empty[random && empty.size() > 1 ? size_t(random->gameplay.GetInt(int32_t(empty.size()))) : 0];
}

void QueuedItemsPlacementSystem::place(PlayerMoveEntity& move) {
  const auto& handler = Injection::Need<IGridHandler>();
  const auto& board = Injection::Need<IBoardManager>();
  auto& spawner = Injection::Need<SpawnSolver>();
  ItemQueueManager* queue = board.itemQueue();
  if (!queue) return;
  const auto& attempt = move.get<QueuedItemPlaceAttemptAction>();
  const auto* button = dynamic_cast<Component*>(attempt.queuedItemController.object());
  const GameGridNode* cell = chooseEmptyNode(*handler.gridGraph());
  if (!cell) {
    if (button) Injection::Need<ScreenBannerController>().ShowBoardFull(button->object());
    return;
  }
  const Ref<GameEntityGameplayItemQueueItem> entry =
      attempt.queuedItem ? attempt.queuedItem : nextPlaceable(*queue);
  const auto& waiting = queue->GetAllItems();
  if (!entry || std::find(waiting.begin(), waiting.end(), entry.get()) == waiting.end()) {
    Log::Error("Attempted to redeem an Queued Item that was not present in the model.");
    return;
  }

  std::vector<GameEntity*> placed;
  std::vector<Ref<GameEntityDto>> unknown;
  for (const Ref<GameEntityDto>& record : entry->gameEntityDto()) {
    GameEntity* item = record ? spawner.SpawnGameEntityDto(*record, cell->position) : nullptr;
    if (item) {
      placed.push_back(item);
      tellMeta(GameEvents::ObjectPlacedFromRewardQueue{{}, item});
    } else if (record) {
      unknown.push_back(record);
    }
  }
  if (placed.empty()) return;
  PlayerMoveEntity& node =
      m_contexts.playerMove().entityFactory().CreateNewActionOrExtend<PlaceQueuedItemOntoBoardAction>(&move);
  auto& action = node.get<PlaceQueuedItemOntoBoardAction>();
  action.entities.AddRange(placed);
  if (button && handler.gridLayout()) {
    const Vector2 from = handler.gridLayout()->ObjectToGrid(button->object());
    action.queueItemPosition = {from.x, from.y, 0};
  }
  // Another version of the game may know the rest.
  entry->setGameEntityDto(unknown);
  if (unknown.empty()) {
    queue->RemoveQueuedItem(*entry);
  } else {
    queue->RegisterChange();
  }
}

}  // namespace mirrowen
