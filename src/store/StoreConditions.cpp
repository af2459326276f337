/*
 * Decides whether the store conditions of content hold, from the reports that the store keeps on
 * products and offers. The resolvers for products and offers fetch a report and a stock limit and
 * share resolveHistory, which picks the span of time and leaves purchases to resolvePurchased. The
 * other two read the reports directly. All of them answer false where there is no store, and
 * addStoreConditions makes them known to the resolver.
 */
#include "content/data/conditions/StoreConditions.h"

#include "content/data/conditions/StoreHistoryFilters.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "save/IPlayerModel.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionContextObject.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/models/StatValue.h"
#include "store/IStoreManager.h"
#include "store/TriggerPlacementInvocation.h"

namespace mirrowen {

namespace {

using Seen = StorePreviousOfferConditionSeenLogic;
using Purchased = StorePreviousOfferConditionPurchasedLogic;
using Active = StorePreviousOfferConditionActiveLogic;

// Null outside a context that has a store, so every resolver tests it before asking for a report.
IStoreManager* findStore() { return Injection::Get<IStoreManager>(); }

// Only the last purchase is ever tested, as the reports keep no earlier dates.
bool isWithin(const AbstractStoreConditionTimeFrame& frame, DateTime purchase) {
  if (const auto* range = dynamic_cast<const DateRangeTimeFrame*>(&frame)) {
    // Both ends are exclusive: a purchase at the very start or end of the range is outside it.
    return purchase > range->m_startDate && purchase < range->m_endDate;
  }
  const auto* offset = dynamic_cast<const TimeOffsetTimeFrame*>(&frame);
  if (!offset) return true;  // the report's part for the session has nothing else
  const DateTime now = TimeUtil::now();
  // With an offset of 24 hours, AfterTimeSpan accepts a purchase from 3 hours ago and
  // BeforeTimeSpan one from 30 hours ago. One exactly 24 hours old satisfies both.
  switch (offset->m_compare) {
    case DurationConditionComparison::AfterTimeSpan:
      return purchase >= now - offset->m_timeOffset;
    case DurationConditionComparison::BeforeTimeSpan:
      return purchase <= now - offset->m_timeOffset;
  }
  return false;
}

// Without a time frame, what can be bought several times counts as purchased when nothing is left of it.
bool resolvePurchased(const AbstractStoreCondition& condition,
                      const StoreRegistryObjectReportPart& part,
                      int32_t maxPurchaseTimes) {
  // The condition doesn't ask about purchases, so it must not fail because of them.
  if (condition.m_purchasedComparison == Purchased::NotApplicable) return true;
  const bool asksForPurchase = condition.m_purchasedComparison == Purchased::HasBeenPurchased;
  if (!condition.m_timeFrame) {
    // The limit is raised to at least 1, as 0 stands for no stock limit and would make everything
    // count as purchased. With a limit of 3, two purchases still count as not purchased; with 0, a
    // single one is enough.
    return (part.purchaseTimes >= std::max(maxPurchaseTimes, 1)) == asksForPurchase;
  }
  // Here the date plays no part: one purchase in the chosen part of the report is enough to fail.
  if (!asksForPurchase) return part.purchaseTimes == 0;
  return part.purchaseTimes > 0 && isWithin(*condition.m_timeFrame, part.lastPurchaseTimestamp);
}

// The seen, purchased and active requirements must all hold, and NotApplicable waives its own. A
// session time frame selects the part of the report here; other frames, or none, work on the
// totals.
bool resolveHistory(const AbstractStoreCondition& condition,
                    const StoreRegistryObjectReport& report,
                    int32_t maxPurchaseTimes) {
  const StoreRegistryObjectReportPart* part = &report.totals;
  if (const auto* session = dynamic_cast<const GameSessionTimeFrame*>(condition.m_timeFrame.get())) {
    switch (session->m_logic) {
      case GameSessionTimeFrameLogic::CurrentSession:
        part = &report.currentSession;
        break;
      case GameSessionTimeFrameLogic::PastSessions:
        part = &report.pastSessions;
        break;
      default:
        Log::Error(std::string(condition.recordType().name) + " uses GameSessionTimeFrame with logic " +
                   std::to_string(int32_t(session->m_logic)) + " which wasn't implemented in the resolver.");
        return false;
    }
  }
  // Being active is a matter of now, so it comes from the report itself and not from the chosen
  // part.
  return (condition.m_activeComparison == Active::NotApplicable ||
          report.isActive == (condition.m_activeComparison == Active::IsActive)) &&
         (condition.m_seenComparison == Seen::NotApplicable ||
          (part->seenTimes > 0) == (condition.m_seenComparison == Seen::HasBeenSeen)) &&
         resolvePurchased(condition, *part, maxPurchaseTimes);
}

bool resolveProduct(const StoreProductCondition& condition) {
  const AbstractStoreProductDefinition* product = condition.m_storeProduct.value();
  // Tested before the store is asked, because a report on no product is an error there.
  if (!product) {
    Log::Error("StoreProductCondition is missing a store product reference.");
    return false;
  }
  const IStoreManager* store = findStore();
  if (!store) return false;
  // Stays 0 for a product without a stock feature, which resolvePurchased treats like a limit of
  // 1.
  int32_t maxStock = 0;
  for (const auto& feature : product->GetFeatures()) {
    if (const auto* stock = dynamic_cast<const StockStoreProductFeatureDefinition*>(feature.get())) {
      maxStock = stock->m_maxStock;
      // The first stock feature decides; later ones are ignored.
      break;
    }
  }
  return resolveHistory(condition, store->GetProductReport(product), maxStock);
}

bool resolveOffer(const StoreOfferCondition& condition) {
  const StoreOfferId* offer = condition.m_offerId.value();
  if (!offer) {
    Log::Error("StoreOfferCondition is missing a Offer Id reference.");
    return false;
  }
  const IStoreManager* store = findStore();
  if (!store) return false;
  const auto stock = store->GetOfferStock(offer);
  // An offer without a limit, or one that no product carries, passes 0, just as a product without
  // stock does.
  return resolveHistory(condition, store->GetOfferReport(offer), stock ? stock->maxStock : 0);
}

// Judges by the totals alone, without time frame or stock: one purchase makes it purchased,
// whatever the limit.
bool resolvePreviousOffer(const StorePreviousOfferCondition& condition) {
  const IStoreManager* store = findStore();
  if (!store) return false;
  // Of no product, nothing is known.
  const AbstractStoreProductDefinition* product = condition.m_storeProduct.value();
  // The empty report reads as unseen, unpurchased and inactive, so a condition that asks for just
  // that holds without a product.
  const auto report = product ? store->GetProductReport(product) : StoreRegistryObjectReport();
  const bool isSeen = report.totals.seenTimes > 0, isPurchased = report.totals.purchaseTimes > 0;
  return (condition.m_seenRequirement == Seen::NotApplicable ||
          condition.m_seenRequirement == (isSeen ? Seen::HasBeenSeen : Seen::HasNOTBeenSeen)) &&
         (condition.m_purchasedRequirement == Purchased::NotApplicable ||
          condition.m_purchasedRequirement ==
              (isPurchased ? Purchased::HasBeenPurchased : Purchased::HasNotBeenPurchased)) &&
         (condition.m_canStillBeVisible || !report.isActive);
}

// Holds only while a trigger placement is being invoked with data, since the invocation is read
// from the condition context. After that the currency must be used up, and the offer neither shown
// too often nor sold out.
bool resolveEnergyChaser(const EnergyChaserTriggerCondition& condition) {
  const auto* invocation = ConditionContextObject<TriggerPlacementInvocation>::Get();
  if (!invocation || !invocation->data) return false;
  const auto* popup = dynamic_cast<const OutOfEnergyPopupResult*>(invocation->data);
  // Only the result of a popup that was left without buying energy is held to the condition's
  // currency; other data goes on to the checks below.
  if (popup && !popup->purchasedEnergy && popup->energyType != condition.m_currencyId) return false;

  const StatValue* energy = Injection::Need<CurrencyManager>().GetCurrency(condition.m_currencyId);
  const IStoreManager* store = findStore();
  if (!energy || energy->GetValue() > 0 || !store) return false;

  const StoreOfferId* offer = condition.m_offerId.value();
  // Three sightings in this session are the limit: after two the offer may come again, after the
  // third it may not.
  if (store->GetOfferReport(offer).currentSession.seenTimes > 2) return false;
  const auto stock = store->GetOfferStock(offer);
  // No stock means no limit, so the offer can still be bought.
  return !stock || stock->hasStock;
}

}  // namespace

// A resolver is found by the class of the condition, so a new store condition needs its own line
// here.
void addStoreConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<StoreProductCondition>(resolveProduct);
  resolver.AddResolver<StoreOfferCondition>(resolveOffer);
  resolver.AddResolver<StorePreviousOfferCondition>(resolvePreviousOffer);
  resolver.AddResolver<EnergyChaserTriggerCondition>(resolveEnergyChaser);
}

}  // namespace mirrowen
