#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <set>

#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/story/StoryProgression.h"
#include "meta/popups/IBoardQuestions.h"
#include "support/BoardPlayer.h"
#include "support/QuickBoard.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

// Somebody who comes to the market four times a day, with a hundred energy each time, and does the story's
// tasks with what customers leave there.
//
//   scripts/build release days && DAYS=30 [SEED=2] build/release/days --gtest_filter=*MarketDaysTest*
//
// prints a line for each visit: cells that are still covered, free ones, customers (the fewest, on average,
// and served), what was uncovered, found or made for the first time, and what is still wanted in the end.
class MarketDaysTest : public QuickBoard {
 protected:
  // Presents are unpacked and forgotten.
  struct NoPopups final : IBoardQuestions {
    void ShowOutOfEnergy(CurrencyId) override {}
    bool ShowChestWarning(GameEntity&) override { return false; }
    void ShowChoiceChest(GameEntity& chest) override { chest.set<DeadComponent>(); }
  };

  void SetUp() override {
    QuickBoard::SetUp();
    Injection::Map<IBoardQuestions, NoPopups>();
    for (const StoryProgressionDataDefinition& row : *CMS::content()->m_storyProgression) {
      const auto* day = dynamic_cast<const StoryProgressionDayDefinition*>(&row);
      if (!day) continue;
      for (const Ref<DayTaskDataDefinition>& task : day->m_tasks) tasks.push_back(task.get());
    }
    player.isRich = false;
    player.isDisturbed = true;  // snacks and coins come and go
  }

  // Nobody stares at the board until something happens.
  void pass(TimeSpan time) override { QuickBoard::pass(std::min(time, TimeSpan::fromSeconds(1))); }

  struct Visit {
    int moves = 0, customers = 0, fewest = 99, served = 0, alike = 0;
  };
  Visit visit() {
    Visit visit;
    const int servedBefore = served();
    setBalance(CurrencyId::Energy, std::max(100.f, balance(CurrencyId::Energy)));
    setBalance(CurrencyId::Gems, 1000);  // asking for more would need a screen
    experience += 6;                     // for one of the day's quests
    for (int last = 20; last > 0 && !HasFailure();) {
      player.play(1);
      QuickBoard::pass(TimeSpan::fromSeconds(1.5));
      doTasks();
      if (balance(CurrencyId::Energy) < 1) --last;
      // The first minute belongs to the lessons.
      if (++visit.moves < 40 && task < 2) continue;
      const int waiting = int(board->orders()->GetCurrentActiveOrders().size());
      visit.customers += waiting;
      visit.fewest = std::min(visit.fewest, waiting);
      visit.alike = std::max(visit.alike, mostAlike());
    }
    visit.served = served() - servedBefore;
    return visit;
  }
  int served() const {
    const auto found = player.diary().find("served");
    return found == player.diary().end() ? 0 : found->second;
  }
  // The most customers who wait for one and the same thing.
  int mostAlike() const {
    int most = 0;
    for (const Ref<GameplayOrder>& order : board->orders()->GetCurrentActiveOrders()) {
      for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions())
        most = std::max(most, int(board->orders()->GetAllOrdersForItem(*item).size()));
    }
    return most;
  }
  // What each customer waits for; with a star where it lies on the board.
  std::string wishes() const {
    std::string text;
    for (const Ref<GameplayOrder>& order : board->orders()->GetCurrentActiveOrders()) {
      for (const Ref<EntityGameplayOrderItem>& item : order->GetOrderItems())
        text += " " + item->gameEntityDefinition->id() + (item->isOnBoard ? "*" : "");
      text += ",";
    }
    return text;
  }

  void doTasks() {
    while (task < tasks.size() && balance(CurrencyId::Coins) >= float(tasks[task]->coinCost())) {
      const DayTaskDataDefinition& done = *tasks[task++];
      setBalance(CurrencyId::Coins, balance(CurrencyId::Coins) - float(done.coinCost()));
      for (const Ref<RewardItem>& reward : done.rewardItems()) {
        if (dynamic_cast<const RewardItemXP*>(reward.get())) experience += reward->m_rewardAmount;
      }
      give(done.rewardItems());
      riseInLevel();
    }
    riseInLevel();
  }
  void riseInLevel() {
    const auto& levels = progression->playerLevel()->path();
    while (experience >= levels.currentNode()->experience()) {
      experience -= levels.currentNode()->experience();
      BoardGame::levelUp();
      give(levels.currentNode()->rewardItems());
    }
  }
  // Things for the board, but for boosters, which ask where to.
  void give(const Rewards& all) {
    Rewards items;
    for (const Ref<RewardItem>& reward : all) {
      const auto* thing = dynamic_cast<const RewardItemGameEntity*>(reward.get());
      const GameEntityDefinition* kind = thing ? thing->m_items[0]->GetGameEntityDefinition() : nullptr;
      if (kind && !kind->HasComponentDefinition<BoosterComponent::Definition>()) items.push_back(reward);
    }
    if (!items.empty())
      rewards->ApplyReward(ApplyRewardData(items, RewardContext::Customer(), RewardReason("story"), "", ""));
  }

  // What lies on each cell that is covered. Bubbles come and go.
  std::multiset<std::string> covers(size_t* cells = nullptr) const {
    std::multiset<std::string> covers;
    std::set<const GameGridNode*> covered;
    for (const GameEntity* item : contexts->game().GetEntities()) {
      if (!item->has<BlockerComponent>() || item->has<BonusItemComponent>()) continue;
      covers.insert(item->definition()->id());
      covered.insert(NodeOf(*item));
    }
    if (cells) *cells = covered.size();
    return covers;
  }
  // What the player has dug out or made for the first time, since this was asked last.
  std::string news() {
    std::string text;
    for (const GameplayMergePathDefinition& path : *CMS::gameplay()->m_entityMergePaths) {
      const std::vector<bool> made = gameplay->itemDiscovery().GetCreatedValuesForPath(path);
      for (size_t level = 0; level < made.size(); ++level) {
        const std::string thing = path.m_items[level].value()->id();
        if (made[level] && known.insert(thing).second) text += " " + thing;
      }
    }
    return text;
  }

  BoardPlayer player{*this, uint64_t(wish("SEED", 1))};
  std::vector<const DayTaskDataDefinition*> tasks;
  size_t task = 0;
  int32_t experience = 0;
  std::set<std::string> known;
};

TEST_F(MarketDaysTest, ThereIsSomethingToFindForWeeks) {
  const char* const said = std::getenv("DAYS");
  const int visits = said ? 4 * std::atoi(said) : 4;
  std::multiset<std::string> before = covers();
  size_t covered = 0;
  for (int i = 0; i < visits && !HasFailure(); ++i) {
    const Visit last = visit();
    EXPECT_GE(last.fewest, 3) << "customers at the emptiest moment of visit " << i + 1;
    EXPECT_LE(last.alike, 2) << "customers who want the same in visit " << i + 1;
    std::multiset<std::string> now = covers(&covered), gone;
    std::ranges::set_difference(before, now, std::inserter(gone, gone.end()));
    before = std::move(now);
    if (said) {
      std::printf(
          "%d.%d | level %d, task %zu | %zu covered | %zu free | %d to %.1f wait, %d alike, %d served in %d "
          "moves |",
          i / 4 + 1,
          i % 4 + 1,
          progression->playerLevel()->path().currentNode()->playerLevel(),
          task,
          covered,
          handler->gridGraph()->emptyNodes().count(),
          last.fewest,
          double(last.customers) / last.moves,
          last.alike,
          last.served,
          last.moves);
      for (auto kind = gone.begin(); kind != gone.end(); kind = gone.upper_bound(*kind))
        std::printf(" %zu %s", gone.count(*kind), kind->c_str());
      std::printf(" |%s |%s\n", news().c_str(), wishes().c_str());
      std::fflush(stdout);
    }
    QuickBoard::pass(TimeSpan::fromHours(4));
  }
  if (!said) EXPECT_GT(covered, 18u) << "cells are left for the weeks after the first day";
}

}  // namespace
}  // namespace mirrowen
