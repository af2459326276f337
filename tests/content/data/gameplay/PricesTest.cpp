/*
 * Checks two kinds of prices: what skipping a timer costs, worked out from points of time and
 * cost, and what an inventory asks in a currency at a given index.
 */
#include <gtest/gtest.h>

#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/TimerCosts.h"

namespace mirrowen {
namespace {

TimerCostDefinition timerCosts(std::initializer_list<std::pair<int, int>> points) {
  TimerCostDefinition costs;
  for (const auto& [seconds, cost] : points) {
    const auto point = make<TimerCostDefinitionItem>();
    point->m_time = TimeSpan::fromSeconds(seconds);
    point->m_cost = cost;
    costs.m_timeCost.push_back(point);
  }
  return costs;
}

// Players compare these prices: a gem too many for a second less is a fault.
TEST(TimerCosts, GrowBetweenAndBeyondTheirPoints) {
  const TimerCostDefinition two = timerCosts({{60, 10}, {600, 50}}), one = timerCosts({{300, 6}});
  // Prices run in a straight line between points and are rounded up: 61 seconds give 10 + 40/540,
  // so 11. Before the first point they rise from zero, and past the last they grow in proportion
  // to it, so 1200 seconds cost 50 * 1200/600 = 100.
  const struct {
    const TimerCostDefinition& costs;
    int seconds, price;
  } cases[] = {{two, -5, 0},
               {two, 0, 0},
               {two, 30, 5},
               {two, 60, 10},
               {two, 61, 11},
               {two, 600, 50},
               {two, 601, 51},
               {two, 1200, 100},
               {one, 100, 2},
               {one, 450, 9}};
  for (const auto& [costs, seconds, price] : cases) {
    EXPECT_EQ(costs.GetCost(TimeSpan::fromSeconds(seconds)), price) << seconds;
  }
}

TEST(TimerCosts, OfferNoSkipWhenTheyAreBroken) {
  // A result below 1 means that there is no price. Without points, or with a single one at zero
  // seconds, there is nothing to scale from.
  EXPECT_LT(timerCosts({}).GetCost(TimeSpan::fromSeconds(5)), 1);
  EXPECT_LT(timerCosts({{0, 10}}).GetCost(TimeSpan::fromSeconds(5)), 1);
  TimerCostDefinition withHole = timerCosts({{60, 10}});
  // A null in front of a good point spoils the whole list: the result is -1, not a price from the
  // point that is left.
  withHole.m_timeCost.insert(withHole.m_timeCost.begin(), nullptr);
  EXPECT_EQ(withHole.GetCost(TimeSpan::fromSeconds(5)), -1);
}

TEST(Inventory, ALongerPriceListTakesOverFromAShorterOne) {
  const auto shorter = make<InventoryCost>(), longer = make<InventoryCost>();
  shorter->m_currency = longer->m_currency = CurrencyId::Gems;
  shorter->m_values = {10, 20};
  longer->m_values = {10, 20, 30};
  InventoryDefinition inventory;
  // The empty reference between the lists must be passed over. Indices start at 0, so only the
  // longer list has a price at index 2, and index 3 is past the end of both.
  inventory.m_inventoryCosts = {VeskItemReference<InventoryCost>(shorter.get()),
                                VeskItemReference<InventoryCost>(),
                                VeskItemReference<InventoryCost>(longer.get())};
  EXPECT_EQ(inventory.GetCostForCurrency(CurrencyId::Gems, 1), 20);
  EXPECT_EQ(inventory.GetCostForCurrency(CurrencyId::Gems, 2), 30);
  EXPECT_EQ(inventory.GetCostForCurrency(CurrencyId::Gems, 3), -1);
  EXPECT_EQ(inventory.GetCostForCurrency(CurrencyId::Coins, 0), -1);
}

}  // namespace
}  // namespace mirrowen
