/*
 * Tests spending, balances that are still on their way to a counter, and the rising price of
 * energy refills. Listeners on both buses write down changes and spending in the order they are
 * told. Restarts and days that pass show what is saved and what begins anew.
 */
#include <gtest/gtest.h>

#include "economy/CurrencyEvents.h"
#include "support/ConsoleRecorder.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

class CurrencyManagerTest : public MetaGame {
 protected:
  // The price is read before the count goes up, so this returns what the refill itself costs, not
  // the one after it. Nothing is paid.
  int32_t refill() {
    const int32_t price = currencies->GetEnergyRefillCost(CurrencyId::Energy)->m_amount;
    currencies->IncrementEnergyRefillCount(CurrencyId::Energy);
    return price;
  }
};

TEST_F(CurrencyManagerTest, SpendsWhatThereIsAndTellsWhatWasAsked) {
  std::vector<std::string> heard;
  metaBus->Add<CurrencyChangedEvent>(*this->clock, [&](const CurrencyChangedEvent& event) {
    heard.push_back("changed to " + std::to_string(int(event.newValue)));
  });
  shellBus->Add<GameCurrencySpentEvent>(*this->clock, [&](const GameCurrencySpentEvent& event) {
    heard.push_back("spent " + std::to_string(int(event.amount)) + " on " + event.context);
    EXPECT_EQ(event.currencyId, CurrencyId::Coins);
  });
  setBalance(CurrencyId::Coins, 10);
  float missing = 0;
  // CurrencyId::None stands for coins, here and in the spending below.
  EXPECT_TRUE(currencies->CanAffordToSpendCurrency(CurrencyId::None, 10));
  EXPECT_FALSE(currencies->CanAffordToSpendCurrency(CurrencyId::Coins, 12, &missing));
  // What is missing is told as balance minus price, 10 - 12 = -2.
  EXPECT_EQ(missing, -2);
  player->RegisterObserver(ModelChangeObserverKeys::LocalStorage);
  // Takes note of the changes so far, so that HasChanges below speaks for the spending alone.
  player->HandleChanges(ModelChangeObserverKeys::LocalStorage);
  // Spending 12 of 10 coins stops at 0 rather than going to -2, but the event still tells the full
  // 12 that were asked for.
  currencies->SpendCurrency(CurrencyId::None, 12, true, "lunch");
  EXPECT_TRUE(player->HasChanges(ModelChangeObserverKeys::LocalStorage));
  EXPECT_EQ(heard, (std::vector<std::string>{"changed to 10", "changed to 0", "spent 12 on lunch"}));

  ConsoleRecorder console;
  // There is no balance for this currency. Spending it logs one error, and not even an amount of 0
  // counts as affordable.
  currencies->SpendCurrency(CurrencyId::HalloweenPoints, 1, true, "nothing");
  EXPECT_EQ(console.errors.size(), 1u);
  EXPECT_FALSE(currencies->CanAffordToSpendCurrency(CurrencyId::HalloweenPoints, 0, &missing));
}

TEST_F(CurrencyManagerTest, CountsWhatStillFliesToItsCounter) {
  const Ref<Object> flight = make<Object>();
  CurrencyStat& gems = *currencies->GetCurrency(CurrencyId::Gems);
  // While the flight holds its lock, value and offset add up to the old 30, which is what the
  // counter shows. The 20 new gems already count for spending and are saved, so a restart in
  // mid-flight loses nothing.
  gems.Lock(*flight);
  gems.AddToValue(20, false);
  EXPECT_EQ(gems.GetValue() + gems.GetOffsetValue(), 30);
  EXPECT_TRUE(currencies->CanAffordToSpendCurrency(CurrencyId::Gems, 50));
  restart();
  EXPECT_EQ(balance(CurrencyId::Gems), 50);
}

// 15 gems at first and never more than 100.
TEST_F(CurrencyManagerTest, RefillsCostMoreUntilTheNextDay) {
  EXPECT_EQ(refill(), 15);
  EXPECT_EQ(refill(), 15);
  EXPECT_EQ(refill(), 30);
  // The count of refills is saved. The day's fourth refill costs 45 after the restart as well, not
  // 15 again.
  restart();
  EXPECT_EQ(refill(), 45);
  EXPECT_EQ(refill(), 100);
  EXPECT_EQ(refill(), 100);

  // Another day on the device alone is none.
  clock->advance(TimeSpan::fromDays(1));
  EXPECT_EQ(refill(), 100);
  pass(TimeSpan::fromDays(1));
  EXPECT_EQ(refill(), 15);

  ConsoleRecorder console;
  // Gems have no refill settings, so the price falls back to 15 and an error is logged.
  EXPECT_EQ(currencies->GetEnergyRefillCost(CurrencyId::Gems)->m_amount, 15);
  EXPECT_EQ(console.errors, std::vector<std::string>{"Cost settings not found for energy type Gems!"});

  // The day's second refill. The next is the third and costs 30, although the last refresh is by
  // then five hours ago, and the new day after that still starts again at 15.
  refill();
  services->sinceRefresh = TimeSpan::fromHours(5);
  EXPECT_EQ(refill(), 30);
  pass(TimeSpan::fromDays(1));
  for (const int32_t price : {15, 15, 30}) EXPECT_EQ(refill(), price) << "without a connection";
}

}  // namespace
}  // namespace mirrowen
