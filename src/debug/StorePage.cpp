/*
 * Fills the debug page about the store: payments, rewarded ads, the tip jar and the token shop.
 * The controls for purchases need the mock store and are left out when another service is in its
 * place. Most callbacks look up their manager again when they run, while a few keep references to
 * parts of the player model. Rows and headings show values from the moment when the page was
 * built, so a change made by an action appears in them only once the page is built again.
 */
#include "content/data/ads/AdsDatabase.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "debug/DebugOptions.h"
#include "economy/AdsManager.h"
#include "engine/EnumNames.h"
#include "engine/Random.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpUtil.h"
#include "meta/tipjar/TipJarManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/AdsSaveRecords.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "services/IServiceManager.h"
#include "services/PlayerTraitKeys.h"
#include "state/DailyUtil.h"
#include "state/conditions/ConditionUpdater.h"
#include "store/bank/BankController.h"
#include "store/bank/MockIAPService.h"
#include "store/bank/PurchaseLinks.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {
namespace {

// Money that was never spent.
void forgetPayments() {
  PlayerTraits& traits = Injection::Need<PlayerModel>().segmentation.traits;
  // Amount, count and days have to go together, or conditions would see a player who paid on some
  // day but spent nothing.
  for (const char* key : {PlayerTraitKeys::RealMoneySpendAmountUSD,
                          PlayerTraitKeys::RealMoneySpendCount,
                          PlayerTraitKeys::DaysSinceSpendingRealMoney,
                          PlayerTraitKeys::DayOfFirstSpendingRealMoney,
                          PlayerTraitKeys::DayOfLastSpendingRealMoney}) {
    traits.SetInt(key, 0, true);
  }
  // Comes after the loop, so that the conditions on purchases are worked out from the cleared
  // traits.
  Injection::Need<ConditionUpdater>().EvaluatePurchaseUpdaters();
}

// ---- The platform's store, where a stand-in takes its place

MockIAPService* mockStore() { return dynamic_cast<MockIAPService*>(Injection::Get<IIAPService>()); }

void checkActivePurchases() {
  const auto& bank = Injection::Need<BankController>();
  const std::vector<std::string> purchases = bank.DebugGetPayments();
  // Read separately from the list, because a purchase in progress need not be among the payments
  // that are listed.
  const bool isBuying = bank.HasPurchaseInProgress();
  Log::MessageRelease("CheckActivePurchases:Found " + std::to_string(purchases.size()) +
                      " active purchases. Purchase in progress : " + (isBuying ? "True" : "False"));
  for (const std::string& purchase : purchases) Log::MessageRelease("Active Session " + purchase);
}

// Some gems are paid for, and nobody here has asked for them.
void resumePurchase() {
  constexpr const char* gems[] = {"handfulOfGems", "jarOfGems", "bathtubOfGems"};
  // Draws an index into the three names above, with the length of the array as the upper bound.
  const char* any = gems[Random::unpredictable().between(0, int32_t(std::size(gems)))];
  // The price stays null if the product isn't known, isn't a StoreProduct or has no price point,
  // and nothing is bought then.
  const auto* product = dynamic_cast<StoreProduct*>(Injection::Need<StoreManager>().Products.GetProduct(any));
  const StorePricePoint* price = product ? product->PricePoint() : nullptr;
  if (!price) return Log::Error("Not a real cost product.Exiting");
  MockIAPService& store = *mockStore();
  // The store's question to the user is taken out for this one call and put back after it, so that
  // the payment arrives without a dialog.
  const auto ask = std::exchange(store.ask, nullptr);
  store.PurchaseItem(price->StoreId(), Guid::unique().toString(), product->Definition().guid().toString());
  store.ask = ask;
}

// Paid for in an earlier session, as the player's data on the backend tells.
void resumeKnownPurchase() {
  // Uses the purchase id that was noted at the time, unlike resumePurchase, which makes up a new
  // one. Without an awaited purchase nothing happens.
  if (const auto awaited = PurchaseLinks::FindAwaited())
    mockStore()->PurchaseItem(awaited->storeId, awaited->purchaseId, awaited->productGuid);
}

// The game is built anew around the end of the next purchase.
void writeReloads(DebugPage& page) {
  using Outcome = MockIAPService::Outcome;
  // Two actions for each of three outcomes. The labels name the end of the purchase, the values
  // what the mock store is to answer.
  for (const auto& [end, outcome] : {std::pair{"OnFail", Outcome::Cancelled},
                                     std::pair{"ProcessPurchase", Outcome::Paid},
                                     std::pair{"PendingPurchase", Outcome::Deferred}}) {
    page.action(std::string("TriggerMetaReloadBefore") + end, [outcome = outcome] {
      // The fields are the outcome, what runs before it and what runs after it. Here the reload
      // stands in the second place, and in the action below in the third. Pressing another of
      // these actions replaces the plan.
      mockStore()->nextPurchase = {outcome, ReloadMeta, {}};
    });
    page.action(std::string("TriggerMetaReloadAfter") + end, [outcome = outcome] {
      mockStore()->nextPurchase = {outcome, {}, ReloadMeta};
    });
  }
  // Drops a plan that hasn't been used yet.
  page.action("WipeMockPurchaseAction", [] { mockStore()->nextPurchase.reset(); });
}

void writeBank(DebugPage& page) {
  page.heading("Bank");
  page.action("ResetRealMoneySpendStatistic", forgetPayments);
  MockIAPService* store = mockStore();
  // Everything below acts on the mock store and dereferences it without another test.
  if (!store) return;
  page.flag("Store", store->IsInitialized(), [](bool isOpen) { mockStore()->SetOpen(isOpen); });
  page.flag("Bank_ForceDeferredPurchases", store->useDeferredPurchases, [](bool isLater) {
    mockStore()->useDeferredPurchases = isLater;
  });
  page.number("StoreInitialisationFails", store->failures, [](int64_t times) {
    mockStore()->FailAgain(int32_t(times));
  });
  page.action("CheckActivePurchases", checkActivePurchases);
  page.action("TriggerResumedPurchase", resumePurchase);
  page.action("TriggerBackendResumedPurchase", resumeKnownPurchase);
  writeReloads(page);
}

// When it was watched today, what content allows, and both forgotten.
void writeAd(DebugPage& page, RewardedAdType type) {
  const auto& ads = Injection::Need<AdsManager>();
  AdsModel& records = Injection::Need<PlayerModel>().adsModel;
  const std::string name(enumName<RewardedAdType>(int32_t(type)));
  const auto* config = ads.GetAdPlacementConfig(type);
  const AdPlacementDefinition* placement = config ? config->m_placement.value() : nullptr;
  // Null for an ad without a record; the rows below then show zero.
  const AdRecordDto* record = records.GetRecord(type);
  // An ad that content has no placement for gets this single row and no controls.
  if (!placement) return page.show(name, "not offered");
  page.show(name, placement->id() + (ads.CanShowAd(type) ? ", can be watched" : ", none now"));
  const DailyScheduleDefinition* schedule = placement->m_refreshSchedule.value();
  // Counted in cycles like the current day below, so the two can be compared: 12 here and 13 there
  // means that the ad hasn't been watched in the present cycle.
  page.heading("Most Recent Day Seen: " + std::to_string(record ? record->m_cyclesSinceOrigin : 0));
  page.heading("Current Day: " + std::to_string(DailyUtil::CalculateCyclesSinceOrigin(schedule)));
  page.heading("Number of times watched in most recent day: " +
               std::to_string(record ? record->m_watchTimesThisCycle.size() : 0));
  // back() needs at least one entry, so the row is left out when nothing was watched in the
  // recorded cycle.
  if (record && !record->m_watchTimesThisCycle.empty())
    page.heading("Most recent watch time: " + toIsoText(record->m_watchTimesThisCycle.back()));
  page.heading("Max ads per cycle: " + std::to_string(placement->m_maxAdsPerCycle));
  // A placement may have no schedule, and a schedule no refresh setting. Either way the two rows
  // on the cycle are left out.
  if (const auto* cycle = schedule ? schedule->m_dailyScheduleRefreshSetting.get() : nullptr) {
    page.heading("Cycle duration: " + toClockText(cycle->m_cycleTime));
    page.heading("Cycle reset time: " + toClockText(cycle->m_offsetTime));
  }
  // Works like a pair of buttons: the current value is empty because neither entry is a state that
  // the record could be in.
  page.choice(name + "Record", "", {"new day", "skip cooldown"}, [&records, type](const std::string& what) {
    auto changed = make<AdRecordDto>();
    // "new day" keeps the blank record, so the views are gone. "skip cooldown" starts from a copy
    // of the old one: after two views it still has two entries, so they go on counting towards the
    // maximum, but their times are set back to the default DateTime below.
    if (const AdRecordDto* before = records.GetRecord(type); before && what != "new day") *changed = *before;
    for (DateTime& time : changed->m_watchTimesThisCycle) time = DateTime();
    records.SetRecord(type, changed);
  });
}

void writeAds(DebugPage& page) {
  page.heading("Ads");
  page.action("ShowAdDebugger", [] {
    // The advertising service is optional, and without it the action does nothing.
    if (auto* service = IServiceManager::Find<IAdvertisingService>()) service->DisplayDebugger();
  });
  page.action("ResetAllAdPlacementAvailability", [] { Injection::Need<AdsManager>().DebugResetAllAds(); });
  const TestStateDto* test = Injection::Need<PlayerModel>().abTest.GetTestState("Ads1");
  page.show("AdsABTestCohort", test ? test->m_variantId : "none");
  // Goes through the enum by number up to Count, so a new ad type placed before Count gets its
  // rows without a change here.
  for (int32_t i = 0; i < int32_t(RewardedAdType::Count); ++i) writeAd(page, RewardedAdType(i));
}

TipJarManager& jar() { return Injection::Need<TipJarManager>(); }

void writeTipJar(DebugPage& page) {
  page.heading("Tip jar");
  // Status and amount are read while the page is built, but the callbacks below fetch the jar
  // again when they run.
  page.show("TipJarStatus", std::string(enumName<TipJarStatus>(int32_t(jar().status()))));
  page.number(
      "CurrencyTipJar",
      jar().GetCurrentTipJarRewardAmount(),
      [](int64_t amount) { jar().DebugSetTips(int32_t(amount)); },
      10);
  page.action("SkipTipJarCooldown", [] { jar().DebugSkipWaiting(); });
  page.action("EnterHibernationState", [] { jar().DebugForceHibernation(); });
}

void writeTokenShop(DebugPage& page) {
  page.heading("Token shop");
  TokenShopModel& shop = Injection::Need<PlayerModel>().tokenShop;
  // Moves the refresh time to the present by the clock of live ops, not by that of the device. The
  // shop is held by reference, so the player model has to outlive the action.
  page.action("RefreshDailySet", [&shop] { shop.SetDailyRefreshTime(LiveOpUtil::now()); });
  page.action("RefreshWeeklySet", [&shop] { shop.SetWeeklyRefreshTime(LiveOpUtil::now()); });
}

}  // namespace

void storePage(DebugPage& page) {
  // Tested once for the whole page, because the parts below ask for their managers with Need.
  if (!Injection::Get<StoreManager>()) return;
  writeBank(page);
  writeAds(page);
  writeTipJar(page);
  writeTokenShop(page);
}

}  // namespace mirrowen
