#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <set>

#include "board/BoardRewards.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/frame/BoardSaveSystem.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/ItemActions.h"
#include "board/items/MergePath.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/moves/BoardStatic.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/Random.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

const auto number = [](const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
};

// How many more there are of each item and currency.
using Change = std::map<std::string, int>;

Change operator+(Change a, const Change& b) {
  for (const auto& [what, count] : b) {
    if ((a[what] += count) == 0) a.erase(what);
  }
  return a;
}
Change operator-(Change a, const Change& b) {
  for (const auto& [what, count] : b) {
    if ((a[what] -= count) == 0) a.erase(what);
  }
  return a;
}
std::string print(const Change& change) {
  std::string text;
  for (const auto& [what, count] : change)
    text += " " + std::string(count > 0 ? "+" : "") + std::to_string(count) + " " + what;
  return text.empty() ? " nothing" : text;
}

// One of these comes of what the player does, all at once, or nothing.
struct Deed {
  std::string name;
  std::vector<Change> outcomes;
};

struct Save {
  std::vector<uint8_t> player, gameplay;
  DateTime time;
};

// From a start of the game to its end.
class Session final : public OpenBoard {
 public:
  explicit Session(const Save* save) : m_save(save) {
    if (save) clock->utc = save->time, services->serverTime = save->time;
    SetUp();
  }
  void TestBody() override {}

  Save save() {
    Injection::Need<EventDispatcher>().Dispatch(SaveBoardNowEvent{});
    return {VeskDataVersion::Wrap(player->SaveToDto())->ToBuffer(),
            VeskDataVersion::Wrap(gameplay->SaveToDto())->ToBuffer(),
            clock->utc};
  }

  static bool isInBubble(const GameEntity& item) {
    const auto* place = item.find<GridPositionComponent>();
    const GameGridNode* node = place ? handler()->grid()->GetNode(place->position) : nullptr;
    return node && std::ranges::any_of(node->GetEntities(), [](const GameEntity* other) {
             return other->has<BonusItemComponent>() && !other->has<DeadComponent>();
           });
  }
  // All that the player has. What is in a bubble must be bought first.
  Change possessions() const {
    Change all;
    for (const GameEntity* item : contexts().game().GetEntities()) {
      const bool isThere =
          item->definition() && !item->has<DeadComponent>() && !item->has<BlockerComponent>();
      if (!isThere || item->has<PlaceholderComponent>() || isInBubble(*item)) continue;
      ++all[item->definition()->id()];
    }
    const auto add = [&all](const GameEntityDto* item) {
      if (item) ++all[GameEntityDtoUtil::FindGameEntityDefinition(item)->id()];
    };
    for (const InventorySlot* slot : board().inventory()->GetAllInventorySlots())
      add(slot->m_storedEntity.get());
    for (const auto* waiting : board().itemQueue()->GetPlaceableItems()) {
      for (const Ref<GameEntityDto>& item : waiting->gameEntityDto()) add(item.get());
    }
    for (const CurrencyId id :
         {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy, CurrencyId::Experience}) {
      if (const int amount = int(balance(id))) all[nameOf(id)] = amount;
    }
    return all;
  }
  static std::string nameOf(CurrencyId id) { return "currency " + std::to_string(int(id)); }

  using OpenBoard::balance;
  using OpenBoard::currencies;
  using OpenBoard::rewards;
  using OpenBoard::setBalance;
  using OpenBoard::stage;
  using OpenBoard::tasks;

 private:
  void makeManagers() override {
    if (m_save) {
      player->Reset();
      player->LoadFromDto(*VeskDataVersion::Unwrap(m_save->player, PlayerModelDto::Record));
      gameplay->Reset();
      gameplay->LoadFromDto(*VeskDataVersion::Unwrap(m_save->gameplay, GameplayModelDto::Record));
    }
    OpenBoard::makeManagers();
    addBoardRewards(*rewards);
  }
  const Save* m_save;
};

// Somebody plays fast, with two fingers, on a slow device, leaves and comes back, and the game is killed in
// the middle of it. Whatever they have comes from what they did, and nothing of it is lost.
//
//   SEED=7 STEPS=1000 ./test --gtest_filter='BoardLedgerTest.*'
class BoardLedgerTest : public testing::Test {
 protected:
  void start(const Save* save) {
    game.reset();
    game = std::make_unique<Session>(save);
  }
  int any(size_t count) { return chance.between(0, int32_t(count)); }

  void note(Deed deed) {
    diary += "\n  " + deed.name;
    ++counts[deed.name.substr(0, deed.name.find(' '))];
    pending.push_back(std::move(deed));
  }

  static bool explains(const std::vector<Deed>& deeds, size_t from, const Change& change) {
    if (change.empty()) return true;
    if (from == deeds.size()) return false;
    if (explains(deeds, from + 1, change)) return true;
    return std::ranges::any_of(deeds[from].outcomes, [&](const Change& outcome) {
      return explains(deeds, from + 1, change - outcome);
    });
  }
  void look(const char* when) {
    const Change now = game->possessions();
    if (now == seen) return;
    seen = now;
    EXPECT_TRUE(explains(pending, 0, now - before)) << when << ":" << print(now - before) << diary;
  }
  void frame(double seconds = 1 / 60.0) {
    game->pass(TimeSpan::fromSeconds(seconds));
    game->tasks.Update();
    look("in a frame");
    if (Session::contexts().playerMove().count() > 0 || !Injection::Get<BoardStaticHelper>()->isStatic())
      return;
    if (++quiet < 3) return;
    settle();
  }
  void settle() {
    quiet = 0;
    pending.clear();
    before = seen = game->possessions();
    checkOrders();
  }

  void checkOrders() {
    std::map<const GameEntityDefinition*, int> there;
    for (const GameGridNode* node : Session::handler()->grid()->GetNodes()) {
      const auto items = node->GetEntities();
      const bool isCovered =
          std::ranges::any_of(items, [](auto* item) { return item->template has<BlockerComponent>(); });
      for (const GameEntity* item : items) {
        if (!isCovered && item->has<CollectableComponent>()) ++there[item->definition()];
      }
    }
    for (const InventorySlot* slot : Session::board().inventory()->GetStandardSlots()) {
      if (slot->m_storedEntity)
        ++there[GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get())];
    }
    for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
      if (order->isCompleted()) continue;
      auto left = there;
      bool isReady = true;
      std::string wanted;
      for (const auto& item : order->GetOrderItems()) {
        isReady &= left[item->gameEntityDefinition.get()]-- > 0;
        wanted += " " + item->gameEntityDefinition->id();
      }
      EXPECT_EQ(order->isOrderReady(), isReady) << order->orderId << " wants" << wanted << diary;
    }
  }

  // ---- Deeds

  std::vector<GameEntity*> reachable() {
    std::vector<GameEntity*> items;
    for (const GameGridNode* node : Session::handler()->grid()->GetNodes()) {
      if (GameEntity* item = GameMatcherCache::SelectableFilter().First(*node)) items.push_back(item);
    }
    for (size_t i = items.size(); i > 1; --i) std::swap(items[i - 1], items[size_t(any(i))]);
    return items;
  }
  static Vector2Int cellOf(const GameEntity& item) { return item.get<GridPositionComponent>().position; }

  static Deed drag(const GameEntity& item) {
    const std::string name = item.definition()->id();
    Deed deed{"drags " + name, {}};
    const auto* merging = item.find<MergeLevelComponent>();
    const GameEntityDefinition* next = merging ? merging->GetNextLevel() : nullptr;
    if (!next) return deed;
    const Change merged = Change{{name, -2}} + Change{{next->id(), 1}};
    const Change coin{{CMS::gameplay()->m_gameplaySettings->m_extraCoinDefinition.value()->id(), 1}};
    deed.outcomes = {merged, merged + coin};
    return deed;
  }
  static void add(Change& change, const Rewards& rewards) {
    for (const Ref<RewardItem>& reward : rewards) {
      if (const auto* money = dynamic_cast<const IRewardItemCurrency*>(reward.get())) {
        change = change + Change{{Session::nameOf(money->Currency()), reward->m_rewardAmount}};
      } else if (const auto* items = dynamic_cast<const RewardItemGameEntity*>(reward.get())) {
        for (const auto& item : items->m_items)
          change = change + Change{{item->GetGameEntityDefinition()->id(), reward->m_rewardAmount}};
      }
    }
  }
  static std::optional<Deed> tap(const GameEntity& item) {
    const std::string name = item.definition()->id();
    Deed deed{"taps " + name, {}};
    if (const auto* reward = item.find<RewardComponent>()) {
      Change change{{name, -1}};
      add(change, reward->rewardDefinition()->m_rewardItems);
      deed.outcomes = {change};
      return deed;
    }
    const auto* generator = item.find<GeneratorComponent>();
    if (!generator) return std::nullopt;
    const SpawnDefinition* spawn = nullptr;
    if (const auto* own = item.find<GeneratorSpawnList>()) spawn = own->generatorSpawn();
    if (const auto* shared = item.find<GeneratorGlobalSpawnList>())
      spawn = shared->spawnListReference()->m_generatorSpawn.get();
    const Change cost{{Session::nameOf(CurrencyId::Energy), -generator->energyCost()}};
    std::vector<Ref<SpawnDefinitionItem>> groups;
    if (spawn) groups = spawn->m_items;
    if (const auto* queue = item.find<QueueComponent>()) {
      for (const auto& group : queue->spawnQueueReference()->m_queueSpawn->m_items) groups.push_back(group);
    }
    for (const auto& group : groups) {
      Change change = Change{} + cost;
      for (const auto& made : group->m_items)
        change = change + Change{{made->GetGameEntityDefinition()->id(), 1}};
      deed.outcomes.push_back(change);
      if (!item.has<GeneratorTemporary>()) continue;
      change = change + Change{{name, -1}};
      deed.outcomes.push_back(change);
      const auto* left = item.find<SpawnOnDeathComponent>();
      if (left) deed.outcomes.push_back(change + Change{{left->itemToSpawn()->id(), 1}});
    }
    return deed;
  }

  // Another finger may touch the board meanwhile.
  void move(Vector2Int from, Vector2Int to) {
    Stage& stage = *game->stage;
    stage.layOut();
    const Vector2 elsewhere = Session::place({any(7), any(9)});
    const bool isTouched = any(4) == 0;
    stage.pointerDown(0, Session::place(from));
    if (any(2)) frame();
    if (isTouched) stage.pointerDown(1, elsewhere);
    stage.pointerMove(0, Session::place(to));
    if (any(2)) frame();
    stage.pointerUp(0, Session::place(to));
    if (isTouched) stage.pointerUp(1, elsewhere);
  }

  void step() {
    if (pending.size() > 3) return frame();
    const std::vector<GameEntity*> items = reachable();
    if (items.empty()) return frame();
    GameEntity& item = *items[0];
    auto& moves = Session::contexts().playerMove().entityFactory();
    InventoryManager& storage = *Session::board().inventory();
    const std::vector<GameGridNode*> free = Session::handler()->gridGraph()->emptyNodes().nodes();
    switch (any(17)) {
      case 0:
      case 1:
      case 2:
      case 3: {
        for (GameEntity* a : items) {
          for (GameEntity* b : items) {
            if (a == b || a->definition() != b->definition() || !a->has<DraggableComponent>()) continue;
            note(drag(*a));
            return move(cellOf(*a), cellOf(*b));
          }
        }
        return;
      }
      case 4: {
        note(drag(item));
        return move(cellOf(item), {any(7), any(9)});
      }
      case 5:
        if (any(2)) return give();
        note({"waits", {}});
        return game->pass(TimeSpan::fromMinutes(any(60)));
      case 6:
      case 7:
      case 8: {
        for (GameEntity* tapped : items) {
          auto deed = tap(*tapped);
          if (!deed) continue;
          note(*deed);
          const Vector2Int cell = cellOf(*tapped);
          if (!tapped->has<SelectedComponent>()) game->press(cell);
          return game->press(cell);
        }
        return;
      }
      case 9: {
        // Who has none left to make things is given one.
        if (!item.has<SellableComponent>() || item.has<GeneratorComponent>()) return;
        if (Session::isInBubble(item)) return;
        const int cost = item.get<SellableComponent>().cost();
        note({"sells " + item.definition()->id(),
              {Change{{item.definition()->id(), -1}} + Change{{Session::nameOf(CurrencyId::Coins), cost}}}});
        return ItemActions::Execute(cost > 0 ? ItemAction::Sell : ItemAction::Delete, item);
      }
      case 16: {
        for (GameEntity* offered : items) {
          for (const ItemOffer& offer : ItemActions::GetOffers(*offered)) {
            const bool isPaid =
                offer.action == ItemAction::Speedup || offer.action == ItemAction::BurstBubble;
            if (!offer.isPossible || (!isPaid && offer.action != ItemAction::OpenChest)) continue;
            Change change = Change{} + Change{{Session::nameOf(offer.currency), -offer.price}};
            if (offer.action == ItemAction::BurstBubble)
              change = change + Change{{offered->definition()->id(), 1}};
            note({"pays for " + offered->definition()->id(), {change}});
            return ItemActions::Execute(offer.action, *offered);
          }
        }
        return;
      }
      case 10: {
        const GridBuyback& buyback = *Session::handler()->buyback();
        const Ref<GameEntityDto> sold(buyback.Peek());
        if (!sold) return;
        auto* definition = GameEntityDtoUtil::FindGameEntityDefinition(sold.get());
        note({"buys back " + definition->id(),
              {Change{{definition->id(), 1}} +
               Change{{Session::nameOf(CurrencyId::Coins), -buyback.paid()->m_amount}}}});
        auto& attempt =
            moves.CreateAction<AttemptBuybackBoardItemAction>(nullptr).get<AttemptBuybackBoardItemAction>();
        attempt.entityDto = sold;
        attempt.entityDefinition = definition;
        return;
      }
      case 11: {
        if (!item.has<DraggableComponent>() || item.has<DeadComponent>()) return;
        if (storage.StoreGameEntity(item) != InvalidStorageReason::None) return;
        item.set<DeadComponent>();
        return note({"stores " + item.definition()->id(), {}});
      }
      case 12: {
        for (InventorySlot* slot : storage.GetAllInventorySlots()) {
          if (!slot->m_storedEntity || free.empty()) continue;
          const Ref<GameEntityDto> stored = slot->m_storedEntity;
          storage.RemoveStoredGameEntity(*slot);
          SpawnSolver::SpawnGameEntityDto(*stored, free[size_t(any(free.size()))]->position);
          return note({"takes out", {}});
        }
        return;
      }
      case 13: {
        if (!Session::board().itemQueue()->GetNextItem()) return;
        moves.CreateAction<QueuedItemPlaceAttemptAction>(nullptr);
        return note({"places what waits", {}});
      }
      case 14: {
        for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
          if (!order->isOrderReady() || order->isCompleted()) continue;
          Change change;
          add(change, order->GetPlayerRewardItems());
          std::string wanted;
          for (const auto& wish : order->GetOrderItems()) {
            change = change + Change{{wish->gameEntityDefinition->id(), -1}};
            wanted += " " + wish->gameEntityDefinition->id();
          }
          note({"serves" + wanted, {change}});
          return game->serve(*order);
        }
        return;
      }
      default:
        return any(2) ? leave() : kill();
    }
  }

  void leave() {
    diary += "\n  leaves and comes back";
    ++counts["leaves"];
    game->reopen();
    look("after coming back");
  }
  void kill() {
    diary += "\n  is killed";
    ++counts["killed"];
    const Save save = game->save();
    look("when saving");
    const Change owned = game->possessions();
    const std::multiset<std::string> there = picture();
    start(&save);
    EXPECT_TRUE(game->possessions() == owned) << print(game->possessions() - owned) << diary;
    // New customers may have come.
    const std::multiset<std::string> now = picture();
    std::vector<std::string> gone;
    std::ranges::set_difference(there, now, std::back_inserter(gone));
    EXPECT_TRUE(gone.empty()) << gone[0] << " has gone" << diary;
    settle();
  }
  // What stands where, and who wants what.
  static std::multiset<std::string> picture() {
    std::multiset<std::string> parts;
    for (const GameEntity* item : Session::contexts().game().GetEntities()) {
      if (!item->definition() || item->has<DeadComponent>() || item->has<PlaceholderComponent>()) continue;
      const auto* follow = item->find<FollowComponent>();
      if (follow && follow->entity && follow->entity->has<DeadComponent>()) continue;
      const Vector2Int cell = cellOf(*item);
      parts.insert(std::to_string(cell.x) + "," + std::to_string(cell.y) + " " + item->definition()->id());
    }
    for (const Ref<GameplayOrder>& order : Session::board().orders()->GetCurrentActiveOrders()) {
      if (order->isCompleted()) continue;
      std::string wanted = "order";
      for (const auto& item : order->GetOrderItems()) wanted += " " + item->gameEntityDefinition->id();
      parts.insert(wanted);
    }
    return parts;
  }

  // Several things at once.
  void give() {
    const std::vector<GameEntityDefinition*> gifts = goods();
    const auto reward = make<RewardItemGameEntity>();
    reward->m_rewardAmount = 1;
    Change change;
    for (int i = any(4); i >= 0; --i) {
      GameEntityDefinition* item = gifts[size_t(any(gifts.size()))];
      reward->m_items.push_back(make<GameEntityLevelLayoutItem>());
      dynamic_cast<GameEntityLevelLayoutItem&>(*reward->m_items.back()).m_entity.setValue(item);
      change = change + Change{{item->id(), 1}};
    }
    note({"gets" + print(change), {change}});
    game->rewards->ApplyReward(
        ApplyRewardData({reward}, RewardContext::Customer(), RewardReason("gift"), "gift"));
  }

  // Whatever may lie on the market.
  static std::vector<GameEntityDefinition*> goods() {
    std::vector<GameEntityDefinition*> all;
    for (GameEntityDefinition& item : *CMS::gameplay()->m_gameEntities) {
      const bool isGood = Session::board().definition()->AcceptsItem(item.id()) &&
                          item.HasComponentDefinition<SellableComponent::Definition>() &&
                          !item.HasComponentDefinition<BlockerComponent::Definition>();
      if (isGood) all.push_back(&item);
    }
    return all;
  }

  std::unique_ptr<Session> game;
  std::vector<Deed> pending;
  Change before, seen;
  int quiet = 0;
  std::string diary;
  std::map<std::string, int> counts;
  Random chance{uint64_t(number("SEED", 1))};
};

TEST_F(BoardLedgerTest, WhatWasPaidForComesThoughThePlayerLeavesAtOnce) {
  start(nullptr);
  const auto bucket = [] {
    for (GameEntity* item : Session::contexts().game().GetEntities()) {
      if (item->definition() && item->definition()->id() == "bucket") return item;
    }
    return static_cast<GameEntity*>(nullptr);
  };
  game->setBalance(CurrencyId::Gems, 1000);
  bucket()->remove<GeneratorInventoryComponent>();
  game->frame(3);
  ItemActions::Execute(ItemAction::Speedup, *bucket());
  EXPECT_LT(game->balance(CurrencyId::Gems), 1000);
  game->reopen();
  EXPECT_TRUE(bucket()->has<GeneratorInventoryComponent>());
}

TEST_F(BoardLedgerTest, NothingIsLostOrDoubled) {
  start(nullptr);
  for (int i = 0; i < 10; ++i) PlayableBoard::levelUp();
  game->setBalance(CurrencyId::Energy, 1000);
  game->setBalance(CurrencyId::Gems, 1000);
  settle();
  for (int i = number("STEPS", 100); i > 0 && !HasFailure(); --i) {
    step();
    for (int frames = any(any(2) ? 3 : 30); frames > 0 && !HasFailure(); --frames)
      frame(any(10) ? 1 / 60.0 : 0.4);
  }
  if (std::getenv("STEPS"))
    for (const auto& [what, count] : counts) std::printf("%s %d  ", what.c_str(), count);
}

}  // namespace
}  // namespace mirrowen
