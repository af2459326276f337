/*
 * Drives the timers through a simulated game: a test spends energy, lets time go by with pass or
 * restart, then compares the balance or the state of a timer. The tests share the fixture's
 * managers and two sources of time, the device's clock and the server's time, which some tests
 * move apart on purpose. Expected balances follow from one unit per two whole minutes, so the
 * order of spending, waiting and restarting decides each number.
 */
#include <gtest/gtest.h>

#include "content/data/conditions/VariableModifiers.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/TipJarTimerDefinition.h"
#include "economy/CurrencyEvents.h"
#include "meta/IdentifiedVariablesManager.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// A unit of energy takes two minutes, up to 100.
class TimersManagerTest : public MetaGame {
 protected:
  template <class T>
  T& row(const std::string& id) {
    // The cast to a reference throws std::bad_cast if the row has another type than the test asks
    // for.
    return dynamic_cast<T&>(*CMS::settings()->m_timerDefinitions->GetById(id));
  }
  void makeManagers() override {
    MetaGame::makeManagers();
    add<IdentifiedVariablesManager>();
  }
  void spendEnergy(float amount) { currencies->SpendCurrency(CurrencyId::Energy, amount, false, {}); }
  float energy() const { return balance(CurrencyId::Energy); }
  static TimeSpan minutes(double count) { return TimeSpan::fromMinutes(count); }
};

TEST_F(TimersManagerTest, RefillsEnergyByWholePeriods) {
  pass(minutes(1));
  EXPECT_FALSE(timers->GetPriorityTimerForCurrency(CurrencyId::Energy)->isRunning);
  spendEnergy(9);
  pass(minutes(1));
  spendEnergy(1);  // by then, half of the next one is there
  // Spending again doesn't restart the running period: 1 + 4.8 minutes hold two whole periods, 90
  // to 92, and the last 0.2 minutes complete the third.
  pass(minutes(4.8));
  EXPECT_EQ(energy(), 92);
  pass(minutes(0.2));
  EXPECT_EQ(energy(), 93);
  // While the game is closed as well, and not beyond the maximum.
  restart(minutes(6.5));
  pass(TimeSpan::fromSeconds(1));
  pass(TimeSpan::fromSeconds(1));
  // The 6.5 minutes away hold three whole periods, 93 to 96; the two seconds after the start don't
  // complete another.
  EXPECT_EQ(energy(), 96);
  pass(minutes(60));
  EXPECT_EQ(energy(), 100);
  EXPECT_FALSE(timers->GetPriorityTimerForCurrency(CurrencyId::Energy)->isRunning);
  spendEnergy(1);
  // The period starts with the spending, not during the time at the maximum, so 1.9 minutes bring
  // nothing yet.
  pass(minutes(1.9));
  EXPECT_EQ(energy(), 99);
}

// An ad may last as long as its player likes, and some are owed something from the day before.
TEST_F(TimersManagerTest, RefillsForTheTimeAwayBeforeAnythingIsGiven) {
  spendEnergy(10);
  restart(minutes(10));
  const auto gift = make<RewardItemEnergy>();
  gift->m_rewardAmount = 20;
  rewards->ApplyReward(ApplyRewardData({gift}));
  // Ten minutes away are settled first, 90 to 95, and the gift then goes past the maximum to 115.
  // In the other order the gift would make 110, leave no room for a refill and stay there.
  EXPECT_EQ(energy(), 115);
}

// Who hears of the energy may give something himself.
TEST_F(TimersManagerTest, RefillsOnceThoughSomebodyGivesMoreMeanwhile) {
  spendEnergy(50);
  metaBus->Add<CurrencyChangedEvent>(*clock, [this, isGiven = false](const CurrencyChangedEvent&) mutable {
    const auto gift = make<RewardItemGem>();
    gift->m_rewardAmount = 1;
    // The flag is exchanged before the reward is applied, so a gift that raises the event again
    // doesn't lead to another gift.
    if (!std::exchange(isGiven, true)) rewards->ApplyReward(ApplyRewardData({gift}));
  });
  pass(minutes(10));
  // Ten minutes are five units, 50 to 55; a refill repeated because of the nested reward would
  // give more.
  EXPECT_EQ(energy(), 55);
}

TEST_F(TimersManagerTest, TheDevicesClockGivesNothingWhileTheServersIsKnown) {
  spendEnergy(10);
  clock->advance(TimeSpan::fromDays(1));
  pass(minutes(2));
  // Just the two minutes of server time count, 90 to 91, though the device's clock is a day ahead.
  // Setting that clock back to 2020 doesn't disturb the next unit either.
  EXPECT_EQ(energy(), 91);
  clock->utc = DateTime(2020, 1, 1);
  pass(minutes(2));
  EXPECT_EQ(energy(), 92);

  // On its own it counts, and one that was set back counts from there.
  services->serverTime.reset();
  clock->utc = DateTime(2020, 1, 1);
  pass(minutes(1));
  // One minute is half a period; with the next two, three minutes by the device's clock make one
  // unit.
  EXPECT_EQ(energy(), 92);
  pass(minutes(2));
  EXPECT_EQ(energy(), 93);

  // Also for those who leave soon after.
  clock->utc = DateTime(2019, 1, 1);
  pass(TimeSpan::fromSeconds(2));
  restart(minutes(10));
  pass(TimeSpan::fromSeconds(1));
  pass(TimeSpan::fromSeconds(1));
  // The ten minutes away bring five units, 93 to 98, although the date was set back a year only
  // two seconds before the restart.
  EXPECT_EQ(energy(), 98);
}

// The pass of a season begins only after the timers, at each start.
TEST_F(TimersManagerTest, RefillsWhatThereIsNewRoomFor) {
  const auto more = make<IdentifiedVariableModifiersList>();
  more->m_variableIdentifier.setValue(CMS::settings()->m_variableIdentifiers->GetById("energyMaximum"));
  const auto add = make<AddVariableModifier>();
  // Lifts the maximum from 100 to 120 while the modifier is registered.
  add->m_addValue = 20;
  more->m_modifiers = {add};
  const auto beginSeason = [&] {
    IdentifiedVariablesContext::GlobalContext()->RegisterModifiers(std::vector{more});
  };
  pass(minutes(1));
  beginSeason();
  pass(TimeSpan::fromSeconds(1));
  pass(minutes(20));
  EXPECT_EQ(energy(), 110);
  restart(minutes(10));
  beginSeason();
  pass(TimeSpan::fromSeconds(1));
  // Ten minutes away add five units to 110. Had they been settled at the start against the plain
  // maximum of 100, there would have been no room and the time would be lost.
  EXPECT_EQ(energy(), 115);
  IdentifiedVariablesContext::GlobalContext()->RemoveModifiers(std::vector{more});
  pass(minutes(10));
  // With the maximum back at 100, the surplus stays but nothing is added.
  EXPECT_EQ(energy(), 115);
}

TEST_F(TimersManagerTest, UnlimitedEnergyGrowsAndOutlivesTheGame) {
  auto& definition = row<UnlimitedEnergyTimerDefinition>("pictureOfHealth");
  spendEnergy(1);
  const TimerState& timer = *timers->StartTimer(definition);
  EXPECT_TRUE(timers->IsUnlimited(CurrencyId::Energy)) << "though some is refilled as well";
  const Guid instance = timer.instanceId;
  pass(minutes(10));
  EXPECT_EQ(timers->StartTimer(definition), &timer);
  // Starting a running timer extends the same state: 20 of 30 minutes are left after ten, and 30
  // more make 50.
  EXPECT_EQ(timer.GetRemainingTime(), minutes(50));
  EXPECT_EQ(timers->GetPriorityTimerForCurrency(CurrencyId::Energy), &timer);

  restart(minutes(5));
  const TimerState& loaded = *timers->GetTimer<EnergyUnlimitedTimerState>();
  EXPECT_EQ(loaded.instanceId, instance);
  EXPECT_EQ(loaded.GetRemainingTime(), minutes(45));

  int ended = 0;
  timers->onTimerStop.add(*clock, [&](TimerState&) { ++ended; });
  // Bought in the very moment when the last one has run out: nothing of it is lost.
  clock->advance(minutes(100));
  *services->serverTime = *services->serverTime + minutes(100);
  // The time was moved without pass, so the old timer is long over but not yet stopped. The new
  // start counts its 30 minutes from now, not from the old end, and the stop is raised once for
  // both.
  EXPECT_EQ(timers->StartTimer(definition)->GetRemainingTime(), minutes(30));
  pass(minutes(31));
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(timers->GetTimer<EnergyUnlimitedTimerState>());

  timers->StartTimer(definition);
  services->serverTime = *services->serverTime - TimeSpan::fromDays(30);
  restart(minutes(1));
  // The saved end now lies 30 days ahead, so the remaining time is cut to one full length of 30
  // minutes.
  EXPECT_EQ(timers->GetTimer<EnergyUnlimitedTimerState>()->GetRemainingTime(), minutes(30))
      << "the clock had run ahead; it doesn't last until then";
  restart(minutes(31));
  EXPECT_FALSE(timers->GetTimer<EnergyUnlimitedTimerState>());
}

TEST_F(TimersManagerTest, AnOverwritingTimerKeepsTheLongerTime) {
  auto& definition = row<TipJarTimerDefinition>("tipJar");
  TimerState& timer = *timers->StartTimer(definition);
  // The id is copied because a later start rewrites the same state object, which the reference
  // keeps showing.
  const Guid instance = timer.instanceId;
  timers->StartTimer(definition);
  EXPECT_EQ(timer.instanceId, instance);
  pass(TimeSpan::fromDays(2));
  EXPECT_TRUE(timer.isRunning);
  timers->StartTimer(definition);
  EXPECT_NE(timer.instanceId, instance);
  EXPECT_EQ(timer.GetRemainingTime(), TimeSpan::fromDays(1));
}

TEST_F(TimersManagerTest, TicksOnceASecondAfterEverythingElse) {
  spendEnergy(10);
  std::vector<float> seen;
  timers->onTick.add(*clock, [&] { seen.push_back(energy()); });
  for (int i = 0; i < 25; ++i) pass(TimeSpan::fromSeconds(0.1));
  EXPECT_EQ(seen.size(), 2u);
  pass(minutes(4));
  // 25 steps of 0.1 seconds give two ticks. Four minutes in one pass give just one more, and it
  // already sees the two refilled units.
  EXPECT_EQ(seen, (std::vector<float>{90, 90, 92}));
}

}  // namespace
}  // namespace mirrowen
