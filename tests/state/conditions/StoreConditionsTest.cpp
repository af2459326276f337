/*
 * Checks store conditions: products and offers bought or seen, an energy offer triggered by a
 * popup, and spending summed over time. A fake store hands out one report, one purchase history
 * and one stock, which tests edit between questions. Time frames narrow what counts, either by the
 * timestamps in those records or by session. The spending tests share a fixed purchase history and
 * pin each expected figure by setting both bounds of one condition to it.
 */
#include "ConditionTest.h"
#include "content/CMSService.h"
#include "content/data/conditions/StoreConditions.h"
#include "content/data/conditions/StoreHistoryFilters.h"
#include "content/data/conditions/StoreSpendOverTime.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/CurrencyManager.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/ConditionContextObject.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/models/StatValue.h"
#include "store/IStoreManager.h"
#include "store/TriggerPlacementInvocation.h"
#include "support/FakePlayer.h"

namespace mirrowen {
namespace {

class Store : public Object, public IStoreManager {
 public:
  StoreRegistryObjectReport GetProductReport(const AbstractStoreProductDefinition*) const override {
    return report;
  }
  StoreRegistryObjectReport GetOfferReport(const StoreOfferId*) const override { return report; }
  const StoreRegistryReport& GetDailyReport() const override { return purchases; }
  std::optional<StoreStock> GetOfferStock(const StoreOfferId*) const override { return stock; }

  StoreRegistryObjectReport report;
  StoreRegistryReport purchases;
  std::optional<StoreStock> stock;
};

class StoreConditionsTest : public ConditionTest {
 protected:
  Store& store = put<IStoreManager>(InjectionContext::Meta, make<Store>());
  FakePlayer& player = put<IPlayerModel>(InjectionContext::Shell, make<FakePlayer>());
};

TEST_F(StoreConditionsTest, SoldOutIsPurchased) {
  using enum StorePreviousOfferConditionPurchasedLogic;
  const auto product = make<StoreProductDefinition>();
  StoreProductCondition bought, notBought;
  bought.m_storeProduct.setValue(product.get());
  notBought.m_storeProduct.setValue(product.get());
  bought.m_purchasedComparison = HasBeenPurchased;
  notBought.m_purchasedComparison = HasNotBeenPurchased;
  // Asks both conditions, since without a time frame they must be exact opposites.
  const auto expectBought = [&](int32_t times, bool isBought) {
    store.report.totals.purchaseTimes = times;
    EXPECT_EQ(holds(bought), isBought) << times;
    EXPECT_EQ(holds(notBought), !isBought) << times;
  };
  expectBought(0, false);
  expectBought(1, true);  // there is no end to it
  const auto stock = make<StockStoreProductFeatureDefinition>();
  stock->m_maxStock = 2;
  product->UpdateFeatures({stock});
  // One of two in stock is sold: with a limit, purchased means the whole stock is gone.
  expectBought(1, false);
  expectBought(2, true);
}

TEST_F(StoreConditionsTest, ATimeFrameLimitsThePurchase) {
  using enum StorePreviousOfferConditionPurchasedLogic;
  const auto offer = make<StoreOfferId>();
  StoreOfferCondition condition;
  condition.m_offerId.setValue(offer.get());
  condition.m_purchasedComparison = HasBeenPurchased;
  store.report.totals.purchaseTimes = 1;
  store.report.totals.lastPurchaseTimestamp = clock->utc - TimeSpan::fromHours(23);

  const auto day = make<TimeOffsetTimeFrame>();
  day->m_timeOffset = TimeSpan::fromDays(1);
  condition.m_timeFrame = day;
  // Bought 23 h ago, inside a frame of one day; two hours later it is 25 h and outside.
  EXPECT_TRUE(holds(condition));
  clock->advance(TimeSpan::fromHours(2));
  EXPECT_FALSE(holds(condition));
  day->m_compare = DurationConditionComparison::BeforeTimeSpan;
  EXPECT_TRUE(holds(condition));

  const auto range = make<DateRangeTimeFrame>();
  // The purchase sits exactly on the start, which does not count; moving the start one unit back
  // takes it in.
  range->m_startDate = store.report.totals.lastPurchaseTimestamp;
  range->m_endDate = clock->utc;
  condition.m_timeFrame = range;
  EXPECT_FALSE(holds(condition)) << "neither end belongs to it";
  range->m_startDate = range->m_startDate - TimeSpan(1);
  EXPECT_TRUE(holds(condition));

  const auto session = make<GameSessionTimeFrame>();
  // report.pastSessions has no purchases, and the single one in totals does not help.
  session->m_logic = GameSessionTimeFrameLogic::PastSessions;
  condition.m_timeFrame = session;
  EXPECT_FALSE(holds(condition));
  condition.m_purchasedComparison = NotApplicable;
  condition.m_seenComparison = StorePreviousOfferConditionSeenLogic::HasNOTBeenSeen;
  store.report.currentSession.seenTimes = 1;
  EXPECT_TRUE(holds(condition));
  store.report.pastSessions.seenTimes = 1;
  EXPECT_FALSE(holds(condition));
}

TEST_F(StoreConditionsTest, EnergyIsOfferedToWhoHasRunOut) {
  CMSService::Initialize().Load();
  put<PlayerModel>(InjectionContext::Shell, make<PlayerModel>());
  put<ConditionUpdater>(InjectionContext::Meta, make<ConditionUpdater>());
  CurrencyManager& currencies = put<CurrencyManager>(InjectionContext::Meta, make<CurrencyManager>());
  currencies.Initialize();
  StatValue& energy = *currencies.GetCurrency(CurrencyId::Energy);
  energy.SetValue(0, false);
  const auto offer = make<StoreOfferId>();
  EnergyChaserTriggerCondition condition;
  condition.m_offerId.setValue(offer.get());
  condition.m_currencyId = CurrencyId::Energy;
  EXPECT_FALSE(holds(condition)) << "nothing was triggered";

  OutOfEnergyPopupResult popup;
  popup.energyType = CurrencyId::Energy;
  // Points at popup, so the changes made to it below are seen by the next question.
  TriggerPlacementInvocation invocation{&popup};
  const ConditionContextObject<TriggerPlacementInvocation> context(invocation);
  store.report.currentSession.seenTimes = 2;
  EXPECT_TRUE(holds(condition));

  popup.energyType = CurrencyId::Coins;
  EXPECT_FALSE(holds(condition));
  // Bought energy makes up for the currency that does not match.
  popup.purchasedEnergy = true;
  EXPECT_TRUE(holds(condition));
  store.stock = StoreStock{1, false};
  EXPECT_FALSE(holds(condition));
  store.stock->hasStock = true;
  EXPECT_TRUE(holds(condition));
  store.report.currentSession.seenTimes = 3;
  EXPECT_FALSE(holds(condition));
  // Undoes the limit just tested, so that the one unit of energy left is what makes the condition
  // false.
  store.report.currentSession.seenTimes = 0;
  energy.SetValue(1, false);
  EXPECT_FALSE(holds(condition));
  CMSService::Dispose();
}

class StoreSpendOverTimeTest : public StoreConditionsTest {
 protected:
  // The base fixture is built first, so store, player and clock are ready. Both record lists tell
  // the same story: twice 499 on January 1 and once 999 on January 3.
  StoreSpendOverTimeTest() {
    shop.bytes[0] = 1;
    sale.bytes[0] = 2;
    player.installTime = DateTime(2026, 1, 1, 12);
    clock->utc = DateTime(2026, 1, 5);
    const DateTime first(2026, 1, 1, 18), second(2026, 1, 3, 9);
    store.purchases.recordsPurchase = {
        {first, 499, 1, shop, sale}, {first, 499, 1, shop, {}}, {second, 999, 1, {}, {}}};
    store.purchases.recordsDaily = {{first.date(), 998, 2, {}, {}}, {second.date(), 999, 1, {}, {}}};
  }

  void expectFigure(int32_t figure) {
    // Equal bounds let only this exact figure through, so holds reveals the computed value.
    condition.m_minValue = condition.m_maxValue = figure;
    EXPECT_TRUE(holds(condition)) << figure;
  }

  Guid shop, sale;
  StoreSpendOverTime condition;
};

TEST_F(StoreSpendOverTimeTest, MakesOneFigureOfAllPurchases) {
  using enum StoreTimeSpendLogic;
  struct Case {
    StoreTimeSpendLogic logic;
    int32_t cents, purchases;
  };
  // Totals are 499 + 499 + 999 = 1997 and 3 purchases. Per purchase, 1997 / 3 = 665.7 rounds to
  // 666. Per day, both are divided by 4, and 499.25 and 0.75 round to 499 and 1. The day of the
  // installation is left out of the non-zero days, so there 1997 and 3 are divided by 1.
  for (const Case& c : {Case{Total, 1997, 3},
                        Case{Max, 999, 1},  // the first day began before the player installed the game
                        Case{Last, 999, 1},
                        Case{Mode, 499, 1},
                        Case{AveragePerPurchase, 666, 1},
                        Case{AveragePerNonZeroDay, 1997, 3},
                        Case{AveragePerDay, 499, 1}}) {
    SCOPED_TRACE(int(c.logic));
    condition.m_logic = c.logic;
    condition.m_parameter = StoreTimeSpendParameter::ValueInUsdCents;
    expectFigure(c.cents);
    condition.m_parameter = StoreTimeSpendParameter::RealPurchaseCount;
    expectFigure(c.purchases);
  }
  // The last case left a figure of 1, which is below this minimum.
  condition.m_minValue = 2;
  condition.m_maxValue = -1;
  EXPECT_FALSE(holds(condition));
}

TEST_F(StoreSpendOverTimeTest, LooksAtATimeFrame) {
  condition.m_logic = StoreTimeSpendLogic::Total;
  const auto range = make<DateRangeTimeFrame>();
  condition.m_timeFrame = range;
  // Both bounds match a purchase exactly. StoreOfferCondition leaves such ends out, this condition
  // includes them.
  range->m_startDate = DateTime(2026, 1, 1, 18);
  range->m_endDate = DateTime(2026, 1, 3, 9);
  expectFigure(1997);  // both ends count
  range->m_startDate = range->m_startDate + TimeSpan(1);
  expectFigure(999);
  // A start after the end fails outright, unlike the empty window further down, which gives 0.
  range->m_startDate = range->m_endDate + TimeSpan(1);
  condition.m_minValue = condition.m_maxValue = -1;
  EXPECT_FALSE(holds(condition));

  const auto offset = make<TimeOffsetTimeFrame>();
  condition.m_timeFrame = offset;
  // Two days back from January 5 is midnight of January 3, so the purchase at nine is inside.
  offset->m_timeOffset = TimeSpan::fromDays(2);
  expectFigure(999);
  offset->m_compare = DurationConditionComparison::BeforeTimeSpan;
  expectFigure(998);

  condition.m_timeFrame = make<GameSessionTimeFrame>();
  expectFigure(0);  // no session has begun, and an empty window is no error
  condition.m_logic = StoreTimeSpendLogic::AveragePerDay;
  expectFigure(0);
}

TEST_F(StoreSpendOverTimeTest, ARuleThatExcludesWins) {
  condition.m_logic = StoreTimeSpendLogic::Total;
  const auto inShop = make<PlacementFilterRule>();
  inShop->m_placement.setGuid(shop);
  const auto noSale = make<OfferIdFilterRule>();
  noSale->m_offerId.setGuid(sale);
  noSale->m_rule = FilterRuleType::Exclude;
  // A null rule is skipped; including shop keeps both purchases of 499.
  condition.m_filters = {inShop, nullptr};
  expectFigure(998);
  condition.m_filters.push_back(noSale);
  expectFigure(499);
  // Without an including rule everything passes at first: 1997 - 499 = 1498.
  condition.m_filters = {noSale};
  expectFigure(1498);
  // Works together with the filters: shop leaves 998, and noSale takes 499 of it away.
  condition.m_placement.setGuid(shop);
  expectFigure(499);
}

}  // namespace
}  // namespace mirrowen
