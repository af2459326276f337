/*
 * Exercises the cards that events put among the board's shortcuts, on an open board with fake
 * events. The fixture gives one event a goal feature, adds its deeplink and lets frames pass until
 * the card stands. Tests then write to the fakes, raise their signals by hand and read either the
 * card's objects or the action and popup count left in the event's phase. Writing a field tells
 * nobody, so a change counts only after its raise. A tap merely leaves an action in the phase, and
 * the reward is given when that action is started.
 */
#include <gtest/gtest.h>

#include "board/BoardEvents.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/LiveOpCustomerDeeplinkItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "meta/hud/LiveOpSingleGoalProgressBarBase.h"
#include "support/FakeLiveOps.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

// One goal, whose reward is granted or not.
struct StubbornGoals final : FakeGoals, IRewardBehaviourLiveOpFeature {
  const std::vector<ILiveOpFeatureGoalProvider*>& GoalProviders() const override { return all; }
  ILiveOpFeatureGoalProvider* CurrentGoalProvider() const override { return all[0]; }
  ILiveOpGoal* GetActiveGoal() const override { return goal.get(); }
  // Needs a goal, which is why SetUp fills it in before any card is added.
  std::string GetActiveGoalProgressString() const override { return std::to_string(goal->completed); }
  // With grants off the base is never asked, so a refused goal stays uncollected and can be tried
  // again.
  bool AwardCompleteGoal() override { return grants && FakeGoals::AwardCompleteGoal(); }

  // The feature is its own only provider, so index 0 is valid as long as the object lives.
  std::vector<ILiveOpFeatureGoalProvider*> all{this};
  bool grants = false;
};

class EventCustomerTest : public OpenBoard {
 protected:
  // Goal, reward, features and end are filled in before the deeplink is added, because the
  // callback hands the event to the card, which reads them from there.
  void SetUp() override {
    OpenBoard::SetUp();
    goals->goal = make<FakeGoal>();
    goals->goal->content.m_targetAmount = 10;
    goals->goal->content.m_reward = make<RewardDefinition>();
    goals->goal->content.m_reward->m_rewardItems = {CreateCurrencyReward(CurrencyId::Coins, 5)};
    event->itsFeatures = {goals};
    // One day ahead of the test's clock, so the event doesn't run out while frames pass.
    event->end = clock->utc + TimeSpan::fromDays(1);
    // The event itself is the target, and by it GetGoalItemForObject finds the card later.
    shortcuts().AddDeeplink(
        *event, *CMS::content()->m_deeplinks->GetById("event"), [this](AbstractCoreDeeplinkItem& item) {
          item.Place(screen.get());
          // The cast to a reference throws if the template holds another kind of item, so a wrong
          // template ends the test here.
          dynamic_cast<ILiveOpDeeplink&>(item).SetLiveOp(*event);
        });
    frame(60);
  }
  CoreDeeplinkController& shortcuts() { return *screen->goalsController()->deeplinkController(); }
  // Sets the total and doesn't add to it: reach(450) after reach(9) leaves 450. Both signals
  // follow the write, so listeners of the goal and of the event see the new amount.
  void reach(int64_t amount) {
    goals->goal->completed = amount;
    goals->onGoalProgress.raise(goals->goal.get());
    event->onChange.raise(*event);
  }

  const Ref<FakeEvent> event = make<FakeEvent>();
  const Ref<StubbornGoals> goals = make<StubbornGoals>();
};

TEST_F(EventCustomerTest, HandsOverTheRewardOfAReachedGoalOnce) {
  auto* customer = shortcuts().GetDeepLinkItem<LiveOpCustomerDeeplinkItem>();
  ASSERT_TRUE(customer);
  EXPECT_TRUE(customer->isShown());
  EXPECT_EQ(screen->goalsController()->GetGoalItemForObject(event.get()), customer);
  // One short of the target of 10: nothing is ready, and collecting leaves no action in the phase.
  reach(9);
  EXPECT_FALSE(customer->m_orderReadyContainer->activeSelf());
  customer->OnCollectReward();
  EXPECT_FALSE(event->phase->action);
  reach(450);
  EXPECT_TRUE(customer->m_orderReadyContainer->activeSelf());
  // Nobody has to wonder at "450/10".
  const auto* bar = customer->object().findBelow<LiveOpSingleGoalProgressBarBase>();
  EXPECT_FALSE(bar->m_progressText1->object().activeSelf());
  EXPECT_TRUE(bar->m_reached->activeSelf());

  // What can't be granted is not shown either, and can be had later.
  const auto collect = [&] {
    // Cleared first, so that the action read below surely comes from this tap. The second tap
    // finds it still there and must not replace it. Only Start tries to give the reward, and its
    // result tells whether that worked.
    event->phase->action = nullptr;
    customer->OnCollectReward();
    const Ref<AbstractQueueItem> action = event->phase->action;
    customer->OnCollectReward();  // while the event shows something
    EXPECT_EQ(event->phase->action, action);
    action->Start();
    return action->result();
  };
  // Grants are still off, so the action fails and the goal stays open. Once they are on, a fresh
  // action collects the same goal.
  EXPECT_EQ(collect(), ExecutionQueueResult::Fail);
  EXPECT_FALSE(goals->goal->collected);
  goals->grants = true;
  collect();
  EXPECT_TRUE(goals->goal->collected);

  // At once it is about the next one.
  const Ref<FakeGoal> taken = std::exchange(goals->goal, make<FakeGoal>(1));
  goals->goal->content.m_targetAmount = 10;
  // The old goal raises the signal when the feature already names the new one, and the local
  // reference keeps it alive meanwhile. The new goal has not reached its 10, so the ready mark
  // goes out.
  taken->onRewardCollected.raise(*taken);
  EXPECT_FALSE(customer->m_orderReadyContainer->activeSelf());

  // One that asks for nothing is reached.
  goals->goal->content.m_targetAmount = 0;
  reach(0);
  // With a target of 0 the share would be 0 / 0, so the bar is expected to be simply full.
  EXPECT_EQ(customer->object().findBelow<ProgressBar>()->m_value, 1);

  event->phase->id = LiveOpPhaseId::Complete;
  event->onPhaseChange.raise(*event->phase);
  frame(30);
  EXPECT_FALSE(customer->isShown());
}

// Once the player's own part is done.
TEST_F(EventCustomerTest, TellsOfACommonGoalHowFarEverybodyIs) {
  const Ref<FakeEvent> together = make<FakeEvent>();
  together->itsFeatures = {goals};
  together->end = event->end;
  LiveOpCustomerDeeplinkItem* fenna = nullptr;
  // The card is caught in the callback, because the fixture's own card has the same class and a
  // search by type could return that one.
  shortcuts().AddDeeplink(
      *together, *CMS::content()->m_deeplinks->GetById("lanternNight"), [&](AbstractCoreDeeplinkItem& item) {
        fenna = dynamic_cast<LiveOpCustomerDeeplinkItem*>(&item);
        item.Place(screen.get());
        fenna->SetLiveOp(*together);
      });
  frame(60);
  ASSERT_TRUE(fenna);
  EXPECT_FALSE(fenna->m_communityGoalBubbleWrapper->activeSelf());
  // Written before reach, whose signals make the card look at it. With 10 of 10 the player's part
  // is done, and the bubble of the common goal takes over from the milestone one.
  goals->progress = 1;
  reach(10);
  EXPECT_TRUE(fenna->m_communityGoalBubbleWrapper->activeSelf());
  EXPECT_FALSE(fenna->m_milestoneTrackBubbleWrapper->activeSelf());
}

// Gives the event a shop in which something is still to be had.
struct Stall final : Object, IShopGoalListLiveOpFeature {
  bool AreAllUpgradeRewardsOwned() const override { return false; }
};

TEST_F(EventCustomerTest, APrizeBesideAShopIsTakenWhereTheShopIsEntered) {
  event->itsFeatures.push_back(make<Stall>());
  goals->grants = true;
  Button* stall = nullptr;
  // The goals are the target here, since the event already has the fixture's card and a target
  // gets only one place.
  shortcuts().AddDeeplink(
      *goals, *CMS::content()->m_deeplinks->GetById("eventShop"), [&](AbstractCoreDeeplinkItem& item) {
        item.Place(screen.get());
        dynamic_cast<ILiveOpDeeplink&>(item).SetLiveOp(*event);
        stall = item.object().findBelow<Button>(Inactive::Include);
      });
  frame(60);
  ASSERT_TRUE(stall);
  reach(10);
  // The first tap takes the waiting reward and opens no popup. After it is collected, the same
  // button leads into the shop.
  stall->click();
  EXPECT_EQ(event->phase->popupsShown, 0);
  ASSERT_TRUE(event->phase->action);
  event->phase->action->Start();
  EXPECT_TRUE(goals->goal->collected);
  stall->click();
  EXPECT_EQ(event->phase->popupsShown, 1) << "there is nothing else to take";
}

// Its ranking stands there. From elsewhere, such a card leads to the board.
TEST_F(EventCustomerTest, OnItsOwnBoardAnEventTellsOfItself) {
  const auto liveOps = make<FakeLiveOps>();
  // This card gets no SetLiveOp. It has to find its event through the mapped manager, so the
  // mapping comes before the card.
  Injection::Map<ILiveOpsManager>(liveOps);
  liveOps->event->end = event->end;
  // The event belongs to the board that is open now, so a tap shows its popup and asks for no
  // journey to the board.
  liveOps->event->itsBoard = Injection::Get<DefaultBoardOwner>();
  int journeys = 0;
  metaBus->Add<GameEvents::RequestPlayCore>(*world, [&](const auto&) { ++journeys; });
  Button* ranking = nullptr;
  shortcuts().AddDeeplink(
      *liveOps, *CMS::content()->m_deeplinks->GetById("rank"), [&](AbstractCoreDeeplinkItem& item) {
        item.Place(screen.get());
        ranking = item.object().findBelow<Button>(Inactive::Include);
      });
  frame(60);
  ASSERT_TRUE(ranking);
  ranking->click();
  EXPECT_EQ(liveOps->event->phase->popupsShown, 1);
  EXPECT_EQ(journeys, 0);
}

}  // namespace
}  // namespace mirrowen
