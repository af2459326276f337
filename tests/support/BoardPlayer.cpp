/*
 * Plays the board by itself and tests on the way that it stays whole. move() gathers what can be
 * reached, shuffles it and tries one kind of move after the other until one reports that it has
 * acted; settle() then lets some frames pass. From time to time waitForTheEnd() waits until the
 * board is at rest, and check() looks for what should not be left over. The flags isRich,
 * thingsFire and isDisturbed shift the preferences and loosen or tighten what is expected, and
 * m_diary counts what was done.
 */
#include "support/BoardPlayer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/ItemActions.h"
#include "board/hud/MergerUIBoosterConfirmationPanel.h"
#include "board/items/MergePath.h"
#include "board/managers/GridManager.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/moves/BoardStatic.h"
#include "board/moves/PlayerMoveFactory.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/rules/MergeUtils.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "debug/DebugLogReport.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// These helpers look things up at each call instead of keeping them, since the board may be opened
// again between two moves.
static const IGridHandler& handler() { return *Injection::Get<IGridHandler>(); }
static const GameGrid& grid() { return *handler().grid(); }
static bool hasRoom() { return handler().gridGraph()->emptyNodes().count() > 0; }
static const IBoardManager& board() { return *Injection::Get<IBoardManager>(); }
static Contexts& contexts() { return *Injection::Get<Contexts>(); }
static CurrencyStat& currency(CurrencyId id) { return *Injection::Get<CurrencyManager>()->GetCurrency(id); }

// Stops early once a test has failed. A rich player goes up a level in every 500th move, so
// play(1000) does it twice, at i = 499 and i = 999.
void BoardPlayer::play(int moves) {
  for (int i = 0; i < moves && !testing::Test::HasFailure(); ++i) {
    if (isRich && i % 500 == 499) PlayableBoard::levelUp();
    move();
  }
  waitForTheEnd();
}

void BoardPlayer::move() {
  useBooster();
  if (!handler().isReady()) return m_game.answerPopups();  // one has led away
  if (isRich) {
    currency(CurrencyId::Energy).SetValue(100, true);
    currency(CurrencyId::Gems).SetValue(1000, true);
  }
  std::vector<Item> items = reachableItems();
  // The searches below take the first item that fits, so the shuffle is what makes the choice
  // random.
  shuffle(items);
  // What waits beside the board may be what customers want most.
  if (!isRich && placeWaiting()) return settle();
  // One number decides for both: 0.1 tries a tap first and 0.97 tries something rare. If that
  // finds nothing to do, the usual order below still follows.
  const float mood = m_random.unit();
  if ((mood < 0.3f && tap(items)) || (mood > 0.95f && tryOut(items))) return settle();
  // Curiosity comes first.
  if (feed(items) || digOut(items) || serve() || merge(items) || placeWaiting() || tap(items) ||
      makeRoom(items))
    return settle();
  // takeOut() uses the first free cell without asking, so there has to be one.
  if (!hasRoom() || !takeOut()) wander(items);
  settle();
}

// Gives at most one item for a cell, the first that can be selected. One that can't be dragged is
// in the list too, with canDrag false, because another may be merged onto it.
std::vector<BoardPlayer::Item> BoardPlayer::reachableItems() const {
  static const GameBlockerNodeFilter draggable(GameMatcher()
                                                   .AllOf<SelectableComponent, DraggableComponent>()
                                                   .NoneOf<DeadComponent, LockedComponent>());
  std::vector<Item> items;
  for (const GameGridNode* node : grid().GetNodes()) {
    GameEntity* const item = GameMatcherCache::SelectableFilter().First(*node);
    if (item) items.push_back({item, node->position, draggable.First(*node) == item});
  }
  return items;
}

// Bubbles burst, and what is in them goes.
static bool isInBubble(const GameGridNode& node) {
  return std::ranges::any_of(node.GetEntities(),
                             [](const GameEntity* item) { return item->has<BonusItemComponent>(); });
}

// An item counts 2 to the power of its level, so a merge of two equals keeps the sum: two of level
// 3 weigh 8 + 8, as much as one of level 4. merge() relies on this to notice a loss. Bubbles and
// dead items don't count.
double BoardPlayer::weightOf(const std::string& path) const {
  double weight = 0;
  for (const GameGridNode* node : grid().GetNodes()) {
    if (isInBubble(*node)) continue;
    for (const GameEntity* item : node->GetEntities()) {
      const auto* merging = item->find<MergeLevelComponent>();
      if (merging && merging->path && merging->path->id() == path && !item->has<DeadComponent>()) {
        weight += std::exp2(merging->level);
      }
    }
  }
  return weight;
}

// Serves the first order that is ready and gives it up to 60 frames to complete. True means that
// the move is used up, even when something went off and the order stayed open.
bool BoardPlayer::serve() {
  for (const Ref<GameplayOrder>& order : board().orders()->GetCurrentActiveOrders()) {
    if (!order->isOrderReady()) continue;
    const auto& pay = currency(board().orders()->dataProvider()->GetDefaultRewardCurrency());
    // Read before the order is served, to be compared with afterwards.
    const float before = pay.GetValue();
    m_game.serve(*order);
    for (int i = 0; i < 60 && !order->isCompleted(); ++i) m_game.frame();
    // Something may have gone off, and taken what was wanted.
    if (!order->isCompleted() && (thingsFire || isDisturbed)) return true;
    EXPECT_TRUE(order->isCompleted()) << order->orderId << " can't be served";
    // In the whole game some pay with other things.
    if (isRich) EXPECT_GT(pay.GetValue(), before) << order->orderId << " was not paid";
    ++m_diary["served"];
    return true;
  }
  return false;
}

// Nothing merges with a bubble.
static bool isMatchable(Vector2Int cell) {
  return GameMatcherCache::MatchableFilter().First(*grid().GetNode(cell));
}

// Not the same both ways round: a is dragged and must be free to move, while b may be stuck. Both
// must be matchable on their cells.
bool BoardPlayer::canMerge(const Item& a, const Item& b) const {
  const auto* merging = a.entity->find<MergeLevelComponent>();
  return a.canDrag && merging && merging->path && a.entity != b.entity &&
         MergeUtils::CanEntitiesNormalMerge(*a.entity, *b.entity) && isMatchable(a.cell) &&
         isMatchable(b.cell);
}

void BoardPlayer::merge(const Item& a, const Item& b) {
  // Path and name are copied now, as the item may be gone after the drag.
  const std::string path = a.entity->get<MergeLevelComponent>().path->id();
  const std::string name = a.entity->definition()->id();
  const double before = weightOf(path);
  // Weak, so that they turn empty when the items are destroyed; that ends the wait below, after 60
  // frames at the latest.
  const Weak<GameEntity> first(a.entity), second(b.entity);
  m_game.drag(a.cell, b.cell);
  for (int i = 0; i < 60 && (first || second); ++i) m_game.frame();
  // Where things fire, one of them may have been thrown away or burnt in between.
  if (!thingsFire && !isDisturbed) {
    EXPECT_TRUE(!first && !second) << name << " did not merge";
    // At least as much, not exactly: the weight is that of the whole board, where more of the path
    // may turn up in these frames.
    EXPECT_GE(weightOf(path), before) << name << " was lost in a merge";
  }
  ++m_diary["merged"];
}

bool BoardPlayer::digOut(const std::vector<Item>& items) {
  for (const Item& stuck : items) {
    if (stuck.canDrag) continue;
    // The twin is the one that is dragged, since the stuck item can't leave its cell.
    const auto twin = std::ranges::find_if(items, [&](const Item& item) { return canMerge(item, stuck); });
    if (twin == items.end()) continue;
    merge(*twin, stuck);
    return true;
  }
  return false;
}

bool BoardPlayer::merge(const std::vector<Item>& items) {
  if (thingsFire && clearTheWay(items)) return true;
  // With five free cells it merges whatever fits; with six it passes over what a customer wants in
  // about 98 of 100 cases.
  const bool isTight = handler().gridGraph()->emptyNodes().count() < 6;
  for (const Item& a : items) {
    // Mostly it keeps what a customer wants, as long as there is room.
    if (!isTight && a.entity->has<GoalTargetComponent>() && m_random.unit() < 0.98f) continue;
    const auto b = std::ranges::find_if(items, [&](const Item& other) { return canMerge(a, other); });
    if (b == items.end()) continue;
    merge(a, *b);
    return true;
  }
  return false;
}

static bool isBesideBlocker(const GameGridNode& node) {
  return std::ranges::any_of(handler().gridGraph()->GetNeighbours(node), [](const GameGridNode* neighbour) {
    return std::ranges::any_of(neighbour->GetEntities(),
                               [](const GameEntity* item) { return item->has<BlockerComponent>(); });
  });
}

// Merges where that breaks something, or brings one of the two there.
bool BoardPlayer::clearTheWay(const std::vector<Item>& items) {
  const std::vector<GameGridNode*> free = handler().gridGraph()->emptyNodes().nodes();
  // Just a free cell beside a blocker; it is needed when no pair can be merged beside one right
  // away.
  const auto place = std::ranges::find_if(free, [](const auto* node) { return isBesideBlocker(*node); });
  const Item* brought = nullptr;
  for (const Item& a : items) {
    for (const Item& b : items) {
      if (!canMerge(a, b)) continue;
      // The cell of b counts, because that is where a is dropped.
      if (isBesideBlocker(*grid().GetNode(b.cell))) {
        merge(a, b);
        return true;
      }
      // Its partner can be dragged as well, so once this one lies beside the blocker, a later move
      // can merge the partner onto it.
      if (b.canDrag) brought = &b;
    }
  }
  if (!brought || free.empty()) return false;
  if (place != free.end()) {
    m_game.drag(brought->cell, (*place)->position);
    ++m_diary["brought"];
    return true;
  }
  // Something lies in all places beside it, and has to go first.
  const auto isInTheWay = [](const Item& item) {
    return item.canDrag && isBesideBlocker(*grid().GetNode(item.cell));
  };
  const auto inTheWay = std::ranges::find_if(items, isInTheWay);
  if (inTheWay == items.end()) return false;
  // No free cell is beside a blocker here, or the branch above would have used it; so the item
  // really leaves such a place and frees it for the next move.
  m_game.drag(inTheWay->cell, free.front()->position);
  ++m_diary["moved away"];
  return true;
}

// Brings a wanted item to one that consumes it. Generators and locked items are passed over as
// consumers.
bool BoardPlayer::feed(const std::vector<Item>& items) {
  static const GameBlockerNodeFilter consumers(
      GameMatcher().AllOf<ConsumeComponent>().NoneOf<DeadComponent>());
  for (const GameGridNode* node : grid().GetNodes()) {
    const GameEntity* const hungry = consumers.First(*node);
    if (!hungry || hungry->has<GeneratorComponent>() || hungry->has<LockedComponent>()) continue;
    for (const Item& item : items) {
      for (const auto& wanted : hungry->get<ConsumeComponent>().requiredItems()) {
        if (!item.canDrag || wanted->GetGameEntityDefinition() != item.entity->definition()) continue;
        // The consumer may be among the items itself, and can't be dropped on its own cell.
        if (item.cell == node->position) continue;
        m_game.drag(item.cell, node->position);
        ++m_diary["fed"];
        return true;
      }
    }
  }
  return false;
}

// Whether it makes what a customer still waits for.
static bool isOfUse(const GameEntity& generator) {
  const auto* merging = generator.find<MergeLevelComponent>();
  // Without paths to judge by, it counts as useful, and tap() doesn't hold it back.
  if (!merging || !merging->path || merging->path->generatedPaths.empty()) return true;
  for (const Ref<GameplayOrder>& order : board().orders()->GetCurrentActiveOrders()) {
    for (const Ref<EntityGameplayOrderItem>& wanted : order->GetOrderItems()) {
      if (wanted->isOnBoard || wanted->isInStorage || !wanted->gameEntityDefinition) continue;
      for (const MergePath* path : merging->path->generatedPaths) {
        // A level of zero or more means that the wanted item is on this path, no matter how high.
        if (path->GetLevelNumber(*wanted->gameEntityDefinition) >= 0) return true;
      }
    }
  }
  return false;
}

bool BoardPlayer::tap(const std::vector<Item>& items) {
  static const GameBlockerNodeFilter usable(
      GameMatcher().AllOf<ActivationMethodComponent>().NoneOf<DeadComponent, LockedComponent>());
  for (const Item& item : items) {
    // A press goes to a cell, not to an item, so the item must be the first usable one there.
    if (usable.First(*grid().GetNode(item.cell)) != item.entity || item.entity->has<BlockerComponent>())
      continue;
    if (!item.entity->get<ActivationMethodComponent>().triggerOnTap()) continue;
    const bool isGenerator = item.entity->has<GeneratorComponent>();
    // A generator needs its inventory and a free cell for what it makes. One that no order needs
    // is passed over 95 times in 100, unless the player is rich.
    if (isGenerator && !item.entity->has<GeneratorInventoryComponent>()) continue;
    if (isGenerator && !hasRoom()) continue;
    if (isGenerator && !isRich && !isOfUse(*item.entity) && m_random.unit() < 0.95f) continue;
    ++m_diary["tapped " + item.entity->definition()->id()];
    // An item that isn't selected yet gets one press more, to select it before it is used.
    if (!item.entity->has<SelectedComponent>()) m_game.press(item.cell);
    m_game.press(item.cell);
    return true;
  }
  return false;
}

// Just writes the attempt into the contexts; the frames in settle() carry it out.
bool BoardPlayer::placeWaiting() {
  if (!board().itemQueue()->GetNextItem()) return false;
  if (!hasRoom()) return false;
  contexts().playerMove().entityFactory().CreateAction<QueuedItemPlaceAttemptAction>(nullptr);
  ++m_diary["placed"];
  return true;
}

// Or becomes one.
static bool isTool(const GameEntity& item) {
  const auto* merging = item.find<MergeLevelComponent>();
  return item.has<GeneratorComponent>() ||
         (merging && merging->path && !merging->path->generatedPaths.empty());
}

// The best tool of a path is enough: it merges with nothing, and makes all that the lesser ones do.
static bool isSpareTool(const GameEntity& item) {
  const auto* merging = item.find<MergeLevelComponent>();
  if (!isTool(item) || !merging || !merging->path) return false;
  const auto isBest = [merging](const GameEntity* other) {
    const auto* tool = other->find<MergeLevelComponent>();
    return tool && tool->path == merging->path && tool->path->IsMaxLevel(*other->definition());
  };
  const auto best = std::ranges::count_if(contexts().game().GetEntities(), isBest);
  // The item itself must not count. A lesser tool is spare beside one best (1 > 0), a best one
  // only beside another (2 > 1), so the last best tool is kept.
  return best > (isBest(&item) ? 1 : 0);
}

// No customer wants it: it waits for its other half.
static bool isKeepsake(const GameEntity& item) {
  return !isTool(item) && item.definition() && !item.has<ActivationMethodComponent>() &&
         !item.definition()->HasComponentDefinition<CustomerTargetComponent::Definition>();
}

// Does nothing while a cell is free. On a full board it returns true in any case, because it waits
// when nothing can be sold.
bool BoardPlayer::makeRoom(const std::vector<Item>& items) {
  if (hasRoom()) return false;
  const auto valueOf = [](const Item& item) {
    // The lowest is sold first: a spare tool is worth -1, an item of level 3 is worth 3, and 103
    // when a customer wants it.
    const auto* merging = item.entity->find<MergeLevelComponent>();
    if (isSpareTool(*item.entity)) return -1;
    return (merging ? merging->level : 0) + (item.entity->has<GoalTargetComponent>() ? 100 : 0);
  };
  std::vector<Item> sorted = items;
  // Stable, so that items of the same worth stay shuffled. A rich player sells in the shuffled
  // order.
  if (!isRich) std::ranges::stable_sort(sorted, {}, valueOf);
  for (const Item& item : sorted) {
    const bool isNeeded = isKeepsake(*item.entity) || (isTool(*item.entity) && !isSpareTool(*item.entity));
    if (!item.canDrag || !item.entity->has<SellableComponent>() || isNeeded) continue;
    contexts()
        .playerMove()
        .entityFactory()
        .CreateAction<SellBoardItemAction>(nullptr)
        .get<SellBoardItemAction>()
        .entity = item.entity;
    ++m_diary["sold"];
    return true;
  }
  m_game.frame(600);  // the board helps those who wait
  ++m_diary["waited"];
  return true;
}

bool BoardPlayer::tryOut(const std::vector<Item>& items) {
  // One number leads away from the board, three to the storage and one to the buyback; the others
  // take an offer.
  switch (m_random.between(0, 8)) {
    case 0:
      leaveAndComeBack();
      return true;
    case 1:
    case 2:
    case 3:
      return useStorage(items);
    case 4:
      return buyBack();
    default:
      return takeOffer(items);
  }
}

// Puts something in or takes something out, as the storage's button and popup do.
bool BoardPlayer::useStorage(const std::vector<Item>& items) {
  InventoryManager& storage = *board().inventory();
  // About half the time it tries to take something out first, if there is a free cell for it.
  if (hasRoom() && m_random.unit() < 0.5f && takeOut()) return true;
  for (const Item& item : items) {
    // Who puts the only oven away can't bake for days.
    if (!isRich && isTool(*item.entity) && !isSpareTool(*item.entity)) continue;
    if (!isRich && isKeepsake(*item.entity)) continue;
    // StoreGameEntity() is the test and the deed at once, so it has to come last in the condition.
    if (!item.canDrag || storage.StoreGameEntity(*item.entity) != InvalidStorageReason::None) continue;
    // The storage has the item now; the one on the board is marked dead, or it would be there
    // twice.
    item.entity->set<DeadComponent>();
    ++m_diary["stored"];
    return true;
  }
  // Nothing could be stored, so it tries to buy another slot. A negative cost keeps it from
  // asking.
  return storage.GetNextSlotCost(CurrencyId::Gems) >= 0 && storage.UnlockNextInventorySlot(CurrencyId::Gems);
}

bool BoardPlayer::takeOut() {
  InventoryManager& storage = *board().inventory();
  std::vector<InventorySlot*> slots = storage.GetAllInventorySlots();
  // Slots without an entity go, so that what is left can be spawned below.
  std::erase_if(slots, [](const InventorySlot* slot) { return !slot->m_storedEntity; });
  if (slots.empty()) return false;
  // Tools are missed most.
  const auto tool = std::ranges::find_if(slots, [](const InventorySlot* slot) {
    const auto* item = GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get());
    return item && item->HasComponentDefinition<GeneratorComponent::Definition>();
  });
  InventorySlot& slot = **(tool == slots.end() ? slots.begin() : tool);
  const GameGridNode* const place = handler().gridGraph()->emptyNodes().nodes().front();
  // Spawned before the slot is emptied, because the slot's own record is read here.
  EXPECT_TRUE(SpawnSolver::SpawnGameEntityDto(*slot.m_storedEntity, place->position));
  storage.RemoveStoredGameEntity(slot);
  ++m_diary["taken out"];
  return true;
}

// What the panel below the board offers for an item.
bool BoardPlayer::takeOffer(const std::vector<Item>& items) {
  for (const Item& item : items) {
    // Keeps tools, unless a timer locks them, and keepsakes unless the player is rich. This rules
    // out selling and deleting, but no other offer.
    const bool isKept = (isTool(*item.entity) && !item.entity->has<TimerLockComponent>()) ||
                        (!isRich && isKeepsake(*item.entity));
    for (const ItemOffer& offer : ItemActions::GetOffers(*item.entity)) {
      const bool takesAway = offer.action == ItemAction::Sell || offer.action == ItemAction::Delete;
      if (!offer.isPossible || (takesAway && isKept)) continue;
      ItemActions::Execute(offer.action, *item.entity);
      ++m_diary["took offer " + std::to_string(int(offer.action))];
      return true;
    }
  }
  return false;
}

// Makes an attempt without looking for a free cell or at the price, so the diary counts attempts
// here and not what came back.
bool BoardPlayer::buyBack() {
  const Ref<GameEntityDto> sold(handler().buyback()->Peek());
  if (!sold) return false;
  auto& attempt = contexts()
                      .playerMove()
                      .entityFactory()
                      .CreateAction<AttemptBuybackBoardItemAction>(nullptr)
                      .get<AttemptBuybackBoardItemAction>();
  attempt.entityDto = sold;
  attempt.entityDefinition = GameEntityDtoUtil::FindGameEntityDefinition(sold.get());
  ++m_diary["bought back"];
  return true;
}

// Returns at once while no panel is shown, so it can be called before each move and in each frame
// of a wait. Otherwise it picks a target for the waiting booster and confirms.
void BoardPlayer::useBooster() {
  const auto* const screen = GameplayScreenController::Current();
  const SceneObject* const place = screen ? screen->boosterConfirmationPanel() : nullptr;
  const auto* const panel = place ? place->find<MergerUIBoosterConfirmationPanel>() : nullptr;
  if (!panel || !panel->isVisible()) return;
  m_game.frame(30);
  for (const PlayerMoveEntity* move : contexts().playerMove().GetEntities()) {
    const auto* const split = move->find<SplitBoosterQueryComponent>();
    const auto* const clone = move->find<CloneBoosterQueryComponent>();
    if (!split && !clone) continue;
    std::vector<GameEntity*> targets = split ? split->entities.entities() : clone->entities.entities();
    // Nobody cuts up the only oven.
    std::vector<GameEntity*> goods = targets;
    std::erase_if(goods, [](const GameEntity* item) { return isTool(*item); });
    // When there are nothing but tools among the targets, they stay targets.
    if (split && !isRich && !goods.empty()) targets = goods;
    m_game.press(any(targets)->get<GridPositionComponent>().position);
    // One target is enough, and after the press the list of moves may not be the same.
    break;
  }
  m_game.frame(10);
  panel->m_confirmationButtonWrapper->find<Button>()->click();
  m_game.frame(60);
  ++m_diary["used a booster"];
}

// What lies on each cell.
static std::multiset<std::string> inventory() {
  std::multiset<std::string> all;
  for (const GameGridNode* node : grid().GetNodes()) {
    for (const GameEntity* item : node->GetEntities()) {
      // Cell and id in one text, such as "3,4 " and the id, so two boards are equal only if the
      // same things lie in the same places.
      all.insert(std::to_string(node->position.x) + "," + std::to_string(node->position.y) + " " +
                 item->definition()->id());
    }
  }
  return all;
}

void BoardPlayer::leaveAndComeBack() {
  // The board has to be at rest first: a move still under way would change it after the list is
  // made. Waiting also checks the board, and after a failure it doesn't leave.
  waitForTheEnd();
  if (testing::Test::HasFailure()) return;
  const auto before = inventory();
  m_game.reopen();
  if (!isDisturbed) EXPECT_EQ(inventory(), before) << "the board is another one";
  ++m_diary["came back"];
}

// There is nothing to do, so some time goes by; and then just to see what happens: to a free cell, onto
// another item, beside the board.
void BoardPlayer::wander(const std::vector<Item>& items) {
  ++m_diary["wandered"];
  m_game.pass(TimeSpan::fromMinutes(m_random.between(1, 60)));
  if (items.empty()) return;
  // The first of a shuffled list, so a random one; it may be one that can't be dragged.
  const Item& item = items[0];
  // On a board of 7 × 9 the cells go from 0 to 6 and from 0 to 8, so some drops end beside it on
  // either side.
  m_game.drag(item.cell, Vector2{m_random.between(-1.f, 8.f), m_random.between(-1.f, 10.f)});
}

void BoardPlayer::settle() {
  const int frames = m_random.between(1, 20);
  m_game.frame(frames);
  // A move counts four frames more than it waits: three moves of 20 frames make 72, and the third
  // brings the check.
  m_sinceCheck += frames + 4;
  if (m_sinceCheck >= 60) waitForTheEnd();
}

void BoardPlayer::waitForTheEnd() {
  m_sinceCheck = 0;
  m_game.answerPopups();
  // The longest move, the party for a board that is cleared, is shown for over three seconds. Where things
  // fire, they do so one after the other, each as soon as the board has been at rest for a frame.
  const int longest = thingsFire ? 900 : isDisturbed ? 400 : 240;
  // The frames at rest must follow one another. Three are enough from the start; a restless frame
  // sets the count back to 0 and the loop makes it 1, so two more must follow. If the time runs
  // out, check() is still made and shows what is left.
  for (int frames = 0, still = 0; frames < longest && still < 3; ++frames, ++still) {
    m_game.frame();
    if (!handler().isReady()) return m_game.answerPopups();  // one has led away
    useBooster();                                            // it asks a moment after it was tapped
    if (!Injection::Get<BoardStaticHelper>()->isStatic()) still = 0;
  }
  // What a popup asks about waits for the answer.
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  if (isDisturbed && popups && popups->HasAnyActivePopups()) return m_game.answerPopups();
  check();
}

// Holds for a board at rest. It uses expectations that go on after a failure, so one call reports
// all that is wrong.
void BoardPlayer::check() {
  EXPECT_EQ(contexts().input().count(), 0u) << "a finger that nobody has on the board";
  size_t saved = 0;
  for (const GameEntity* item : contexts().game().GetEntities()) {
    // Some entities have no definition, and need a name for the messages too.
    const std::string name = item->definition() ? item->definition()->id() : "placeholder";
    EXPECT_FALSE(item->has<LockedComponent>()) << name << " is locked for ever";
    EXPECT_FALSE(item->has<PlaceholderComponent>()) << "a cell is kept for ever";
    EXPECT_FALSE(item->has<DeadComponent>()) << name << " is dead and stays";
    const auto* place = item->find<GridPositionComponent>();
    EXPECT_TRUE(place && grid().GetNode(place->position)) << name << " stands beside the board";
    ++saved;
  }
  for (const GameGridNode* node : grid().GetNodes()) {
    int32_t items = 0;
    for (const GameEntity* item : node->GetEntities()) {
      // Followers and blockers may share a cell with an item; of what else occupies it, there is
      // one at most.
      items += item->has<GridOccupierComponent>() && !item->has<FollowComponent>() &&
               !item->has<BlockerComponent>();
    }
    EXPECT_LE(items, 1) << "items on one cell: " << node->position.x << ", " << node->position.y;
  }
  EXPECT_EQ(contexts().playerMove().count(), 0u) << "a move that never ends\n"
                                                 << DebugLogReport::CreateSection("Context");
  // Compares the numbers alone: the save must have as many entries as there are entities in the
  // game context.
  EXPECT_EQ(board().grid()->GetEntityDto().size(), saved) << "the save differs from the board";
}

}  // namespace mirrowen
