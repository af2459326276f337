/*
 * Checks the schedule of timed customers: when they come, how long they stay, how long the pause
 * lasts, and what they want and bring. The fixture makes the board ready for them and listens for
 * the timeout event. Most tests move through after(), which lets time pass, evaluates the timed
 * manager and returns the customer now present, or null. A timeout is only announced by the event,
 * and the order stays until TimeoutOrder() is called.
 */
#include <gtest/gtest.h>

#include "board/GameEntityDtoUtil.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/LegacyOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardModifierManager.h"
#include "save/records/board/OrderSaveRecords.h"
#include "support/BoardGame.h"
#include "support/ConsoleRecorder.h"
#include "support/OngoingLesson.h"

namespace mirrowen {
namespace {

using Schedule = TimedProceduralOrderScheduleMappingItem;

class TimedOrdersTest : public BoardGame {
 protected:
  void SetUp() override {
    BoardGame::SetUp();
    put("bucket", {3, 3});
    put("potted-plant", {4, 3});
    gameplay->itemDiscovery().SetItemCreated(
        *Injection::Get<GameMergeModel>()->GetPath(*definition("herb"))->definition, 3);
    frame();
    levelUp(2);
    metaBus->Add<OrderTimedOutEvent>(*clock, [this](const OrderTimedOutEvent& event) { late = event.order; });
  }

  // So much later.
  TimedProceduralGameplayOrder* after(TimeSpan time) {
    // Cleared at each step, so late tells only of a timeout within the latest call.
    late = nullptr;
    pass(time);
    board->orders()->timedOrderManager()->OnEvaluate();
    return order();
  }
  TimedProceduralGameplayOrder* order() const {
    const GameplayOrderSlot* slot = board->orders()->timedOrderManager()->timedSlot();
    return slot && slot->hasOpenOrder() ? dynamic_cast<TimedProceduralGameplayOrder*>(slot->order())
                                        : nullptr;
  }
  std::string slotId() const { return board->orders()->timedOrderManager()->timedSlot()->id(); }

  // Held weakly, so remembering who was late does not keep the order alive.
  Weak<GameplayOrder> late;
};

TEST_F(TimedOrdersTest, TheyComeWaitAndLeaveAndTheNextOneComesAfterAPause) {
  const Weak<TimedProceduralGameplayOrder> morning = after({});
  ASSERT_TRUE(morning);
  EXPECT_EQ(slotId(), "morningFerry");
  EXPECT_FALSE(morning->GetOrderItems().empty());
  // The minutes add up: at 150 there is time enough, at 165 it is running low, and at 240 the
  // customer is late but still present.
  EXPECT_EQ(after(TimeSpan::fromMinutes(150)), morning);
  EXPECT_FALSE(morning->lowOnTime());
  EXPECT_EQ(after(TimeSpan::fromMinutes(15)), morning);
  EXPECT_TRUE(morning->lowOnTime());
  EXPECT_FALSE(late);
  EXPECT_EQ(after(TimeSpan::fromMinutes(75)), morning);
  EXPECT_EQ(late, morning);
  // The pause counts from when the time was up, an hour ago.
  board->orders()->timedOrderManager()->TimeoutOrder(*morning);
  // Time was up at minute 180 and the pause takes 300, so the next customer is due at 480. The
  // checks at 479 and 481 lie on either side.
  EXPECT_FALSE(after(TimeSpan::fromMinutes(239)));
  ASSERT_TRUE(after(TimeSpan::fromMinutes(2)));
  EXPECT_EQ(slotId(), "eveningFerry");

  EXPECT_TRUE(board->orders()->CompleteOrder(*order()));
  // The evening customer leaves a longer pause: nobody comes after nine hours, but after eleven
  // the schedule begins again with the morning.
  EXPECT_FALSE(after(TimeSpan::fromHours(9)));
  EXPECT_FALSE(late);
  EXPECT_TRUE(after(TimeSpan::fromHours(2)));
  EXPECT_EQ(slotId(), "morningFerry");
}

TEST_F(TimedOrdersTest, TheyWishForWhatCanBeMade) {
  ASSERT_TRUE(after({}));
  // The highest herb made so far is level 3, and an order may ask for one step more.
  for (const GameEntityDefinition* item : order()->GetCollectedGameEntityDefinitions())
    EXPECT_LE(Injection::Get<GameMergeModel>()->GetPath(*item)->GetLevelNumber(*item), 4);
}

TEST_F(TimedOrdersTest, TheyBringAllThatTheyPromise) {
  const auto modifiers = make<RewardModifierManager>(Injection::Need<RandomNumberGenerators>().gameplay);
  Injection::Map<RewardModifierManager>(modifiers);
  TimedProceduralGameplayOrder* const guest = after({});
  ASSERT_TRUE(guest);
  modifiers->RegisterRewardModifierProvider(*board->orders());
  modifiers->Activate();
  guest->rewardPoolItem = make<GameEntityRewardDto>();
  guest->rewardPoolItem->m_gameEntity = GameEntityDtoUtil::CreateGameEntityDto(*definition("purse"));
  // The count of the promised item has to come out as the amount of the reward.
  guest->rewardPoolItem->m_count = 2;
  ASSERT_TRUE(guest->GetRewardPoolItem());
  EXPECT_EQ(guest->GetRewardPoolItem()->m_rewardAmount, 2);
}

TEST_F(TimedOrdersTest, NobodyComesWhereNoOrdersAreMadeUp) {
  board->orders()->settings()->m_enableProceduralOrders = false;
  EXPECT_FALSE(after({}));
  board->orders()->settings()->m_enableProceduralOrders = true;
  EXPECT_TRUE(after({}));
}

TEST_F(TimedOrdersTest, WhoIsThereLeavesInTimeAlsoWhenNobodyElseIsToCome) {
  const Weak<TimedProceduralGameplayOrder> guest = after({});
  ASSERT_TRUE(guest);
  // Switching the feature off stops new customers, but the one already present must still time
  // out. A running lesson only delays that until it ends.
  FeatureModel::GetFeature(GameFeature::TimedCustomers_Feature)->SetActive(false);
  const auto lesson = make<OngoingLesson>();
  Injection::Map<ITutorialManager>(lesson);
  after(TimeSpan::fromHours(5));
  EXPECT_FALSE(late) << "it may be about them";
  lesson->isOn = false;
  after({});
  EXPECT_EQ(late, guest);
  board->orders()->timedOrderManager()->TimeoutOrder(*guest);
  EXPECT_FALSE(after(TimeSpan::fromHours(24)));
}

TEST_F(TimedOrdersTest, ASchedulePlayedToItsEndGivesWayToTheNext) {
  const auto& settings = dynamic_cast<const DefaultOrderSettings&>(*board->orders()->settings());
  const Ref<Schedule> first = settings.m_timedSlotSchedules[0];
  // Copied before the changes below, so the second schedule still has both slots. The first then
  // keeps only the morning and the second only the evening.
  const Schedule before = *first;
  first->m_timedSlotDefinitions.pop_back();
  first->m_scheduleIterations = 2;
  first->m_scheduleCooldown = make<OrderCooldownSettings>();
  first->m_scheduleCooldown->m_cooldown = TimeSpan::fromHours(20);
  const auto second = make<Schedule>(before);
  second->m_scheduleId = "second";
  second->m_timedSlotDefinitions.erase(second->m_timedSlotDefinitions.begin());
  const_cast<DefaultOrderSettings&>(settings).m_timedSlotSchedules.push_back(second);

  // One minute more than the morning pause. The evening pause is longer, which is why the last
  // round stays empty.
  const TimeSpan pause = TimeSpan::fromMinutes(5 * 60 + 1);
  std::string came;
  for (int i = 0; i < 8; ++i) {
    if (TimedProceduralGameplayOrder* order = after(i == 0 ? TimeSpan() : pause)) {
      board->orders()->CompleteOrder(*order);
      // The first letter of the slot id tells who came: m for morning, e for evening.
      came += slotId()[0];
    } else {
      came += '-';
    }
  }
  // During the long pause the last customer keeps coming.
  EXPECT_EQ(came, "mmmmmme-");
  EXPECT_TRUE(player->timedCustomerSchedulesModel.HasScheduleBeenCompleted("dayTrippers"));
}

TEST_F(TimedOrdersTest, TestersNeedNotWaitAndSayWhatIsAskedFor) {
  ITimedOrderManager& timed = *board->orders()->timedOrderManager();
  const auto& paths = *Injection::Get<GameMergeModel>();
  put("fishing-rod", {5, 3});
  gameplay->itemDiscovery().SetItemCreated(*paths.GetPath(*definition("shell"))->definition, 4);
  // The paths alternate, so a customer who ignored the override could not pass by repeating the
  // last wish.
  for (const char* item : {"herb", "shell", "herb", "shell"}) {
    MergePath* const wanted = paths.GetPath(*definition(item));
    timed.timedCustomerMergePathOverride = wanted;
    const Weak<TimedProceduralGameplayOrder> order = after({});
    ASSERT_TRUE(order);
    for (const GameEntityDefinition* asked : order->GetCollectedGameEntityDefinitions())
      EXPECT_EQ(paths.GetPath(*asked), wanted);
    board->orders()->CompleteOrder(*order);
    EXPECT_FALSE(after({}));
    // No time passes in this loop. Without the reset the pause would still hold, as the line above
    // shows, and the next round would find nobody.
    timed.ResetTimedCustomerSlotCooldown();
  }
}

}  // namespace
}  // namespace mirrowen
