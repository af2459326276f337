#include <gtest/gtest.h>

#include "board/BoardEvents.h"
#include "board/frame/MetaGameplayTask.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "engine/assets/Assets.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryEvents.h"
#include "support/FakeLiveOps.h"
#include "support/MetaGame.h"
#include "support/TemporaryFolder.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// It takes until a test ends it.
struct Flight final : AbstractQueueItem {
  void Execute() override {}
};

// The story as it goes on behind the screen.
class ProgressionHandlingTest : public MetaGame {
 protected:
  void makeManagers() override {
    progression = add<ProgressionManager>();
    MetaGame::makeManagers();
    add<EndOfContentManager>();
  }
  void SetUp() override {
    MetaGame::SetUp();
    enter();
    shellBus->Add<GameEvents::RewardsClaimed>(*clock, [this](const GameEvents::RewardsClaimed& event) {
      if (event.context == RewardContext::Progression()) granted.push_back(event.rewardId);
    });
    shellBus->Add<CoinsSpentEvent>(*clock, [this](const CoinsSpentEvent& event) { spent += event.cost; });
  }
  void enter() {
    task = make<ProgressionHandlingTask>();
    task->Initialise();
    task->SecondaryConstruct();
  }

  AbstractStoryProgressionNode& node() const {
    return *progression->storyProgressionPath()->path().currentNode();
  }
  std::string at() const { return node().address().ToString(); }
  int32_t level() const { return player->CurrentPlayerLevel(); }
  void wish() { metaBus->Dispatch(StartStoryProgressionNodeEvent{}); }
  void update() {
    for (int i = 0; i < 3; ++i) task->Update();
  }

  ProgressionManager* progression = nullptr;
  Ref<ProgressionHandlingTask> task;
  std::vector<std::string> granted;
  int32_t spent = 0;
};

TEST_F(ProgressionHandlingTest, ATaskIsPaidAndGrantedOnce) {
  wish();
  update();
  ASSERT_EQ(at(), "1.1");
  const int32_t cost = node().coinCost();
  setBalance(CurrencyId::Coins, float(cost - 1));
  wish();
  update();
  EXPECT_EQ(at(), "1.1");

  // Two taps, and coins for more than one task.
  setBalance(CurrencyId::Coins, 1000);
  wish();
  wish();
  update();
  EXPECT_EQ(at(), "1.2");
  EXPECT_EQ(spent, cost);
  EXPECT_EQ(balance(CurrencyId::Coins), float(1000 - cost));
  EXPECT_EQ(granted.at(0), "1_0");
  granted.clear();
  restart();
  enter();
  update();
  EXPECT_EQ(at(), "1.2");
  EXPECT_TRUE(granted.empty());
}

// Else the day's news would come up over a scene that was left, and goes on now.
TEST_F(ProgressionHandlingTest, TheTownIsBusyFromTheStart) {
  EXPECT_FALSE(Injection::Need<ProgressionHandlingQueue>().empty());
  update();
  EXPECT_TRUE(Injection::Need<ProgressionHandlingQueue>().empty());
}

// While rewards still fly, the task seems not to begin, and the player taps on.
TEST_F(ProgressionHandlingTest, ATaskBeginsOnceHoweverOftenItIsAskedFor) {
  wish();
  update();
  setBalance(CurrencyId::Coins, 1000);
  const auto flight = make<Flight>();
  Injection::Get<ProgressionHandlingQueue>()->Add(flight);
  update();
  const int32_t cost = node().coinCost();
  for (int i = 0; i < 3; ++i) wish();
  flight->End();
  update();
  EXPECT_EQ(at(), "1.2");
  EXPECT_EQ(spent, cost);
}

// As when the game is built anew while opened packs are looked at, and a scene waits behind them.
TEST_F(ProgressionHandlingTest, NothingBeginsOnceTheTownIsLeft) {
  wish();
  update();
  setBalance(CurrencyId::Coins, 1000);
  const auto packs = make<Flight>(), scene = make<Flight>();
  Injection::Get<ProgressionHandlingQueue>()->Add(packs);
  Injection::Get<ProgressionHandlingQueue>()->Add(scene);
  update();
  wish();
  task->Exit();
  packs->End();
  EXPECT_EQ(scene->state(), ExecutionQueueState::Stopped);
  EXPECT_EQ(spent, 0);
}

TEST_F(ProgressionHandlingTest, LevelUpsFollowEachOtherAndKeepTheRemainder) {
  const auto needed = [this](int32_t index) {
    return float(static_cast<ExperienceProgressionNode*>(progression->playerLevel()->nodeIndex.GetNode(index))
                     ->experience());
  };
  // Almost enough looks like enough, and is none: the next bit of experience counts all the same.
  setBalance(CurrencyId::Experience, needed(0) - 0.4f);
  update();
  EXPECT_EQ(level(), 1);
  std::vector<int32_t> celebrated;
  shellBus->Add<GameEvents::LevelUp>(
      *clock, [&](const GameEvents::LevelUp& event) { celebrated.push_back(event.newLevel); });
  setBalance(CurrencyId::Experience, needed(0) + needed(1) + 3);
  update();
  EXPECT_EQ(level(), 3);
  EXPECT_EQ(balance(CurrencyId::Experience), 3);
  EXPECT_EQ(celebrated, (std::vector<int32_t>{2, 3}));
  EXPECT_EQ(granted, (std::vector<std::string>{"2", "3"}));
}

TEST_F(ProgressionHandlingTest, ALevelWaitsForStarsThatStillFly) {
  CurrencyStat& stars = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Experience);
  stars.Lock(*clock);
  stars.SetValue(10, true);
  enter();
  update();
  EXPECT_EQ(level(), 1);
  stars.Unlock(*clock);
  update();
  EXPECT_EQ(level(), 2);
}

TEST_F(ProgressionHandlingTest, ALevelMayBringExperience) {
  auto* next = progression->playerLevel()->nodeIndex.GetNode(1);
  dynamic_cast<PlayerLevelDefinition&>(*next->definition).m_rewardItems = {
      CreateCurrencyReward(CurrencyId::Experience, 7)};
  setBalance(CurrencyId::Experience, 10);
  update();
  EXPECT_EQ(level(), 2);
  EXPECT_EQ(balance(CurrencyId::Experience), 7);
  EXPECT_EQ(granted, std::vector<std::string>{"2"});
}

TEST_F(ProgressionHandlingTest, ALevelComesAlsoWhereItsPopupCantBeLoaded) {
  const TemporaryFolder nothing;
  Injection::Map<Assets>(make<Assets>(*world, nothing.path));
  Injection::Map<MoravelUIPopupController>(
      Ref(&world->root().createChild("popups").add<MoravelUIPopupController>()));
  setBalance(CurrencyId::Experience, 10);
  for (int i = 0; i < 5; ++i) {
    update();
    pass(TimeSpan::fromSeconds(1));
  }
  EXPECT_EQ(level(), 2);
}

// From the first morning to the last evening, as fast as coins can buy it.
TEST_F(ProgressionHandlingTest, TheWholeStoryCanBePlayed) {
  int tasks = 0;
  while (!EndOfContentManager::IsAtEndOfContent() && tasks < 1000) {
    setBalance(CurrencyId::Coins, float(node().coinCost()));
    const std::string before = at();
    wish();
    update();
    ASSERT_NE(at(), before);
    EXPECT_EQ(balance(CurrencyId::Coins), 0) << before;
    ++tasks;
  }
  EXPECT_GT(tasks, 50);
  EXPECT_GT(level(), 10);
  wish();
  update();

  // Then an event waits: who goes to the board hears of it first, and may play the next time.
  const auto liveOps = make<FakeLiveOps>();
  Injection::Map<ILiveOpsManager>(liveOps);
  liveOps->event->isAtEndOfContent = true;
  const auto boards = make<MetaGameplayTask>();
  boards->Enter();
  for (const auto& [phase, popups] : {std::pair{LiveOpPhaseId::Running, 0},
                                      {LiveOpPhaseId::Foreshadowing, 1},
                                      {LiveOpPhaseId::Foreshadowing, 1}}) {
    liveOps->event->phase->id = phase;
    metaBus->Dispatch(GameEvents::RequestPlayCore(BoardId::Default));
    EXPECT_EQ(liveOps->event->phase->popupsShown, popups);
  }
}

}  // namespace
}  // namespace mirrowen
