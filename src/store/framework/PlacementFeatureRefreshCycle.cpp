/*
 * Works out when a placement is due for new goods and has the store evaluate it again. Update does
 * so by the clock: it finds the latest hour of the cycle, stores it as the last refresh and calls
 * refresh only when a new cycle has really begun. Paying or watching an ad leads to refreshEarly,
 * which leaves the stored time alone. Listeners learn of each change through the placement's
 * onChange.
 */
#include "store/framework/PlacementFeatureRefreshCycle.h"

#include <algorithm>
#include <cmath>

#include "board/GameEvents.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "save/records/player/StorePlacementStateRecords.h"
#include "state/TimeUtil.h"
#include "store/framework/BoardItemsListProduct.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StorePlacement.h"

namespace mirrowen {

// At an offset of two hours, 06:00 local becomes 04:00 UTC.
static DateTime asUtc(DateTime local) {
  return (local - TimeUtil::localOffset()).withKind(DateTimeKind::Utc);
}

PlacementFeatureRefreshCycle::PlacementFeatureRefreshCycle(
    const RefreshCyclePlacementFeatureDefinition& definition, AbstractStorePlacement& placement)
    : m_definition(&definition),
      m_placement(placement),
      m_refreshCycleStart(asUtc(definition.m_refreshCycleStart)),
      m_state(make<RefreshCyclePlacementFeatureDefinitionStateDTO>()) {
  // A placement without a saved state counts its cycles from the configured start.
  m_state->m_lastCycleRefreshTime = m_refreshCycleStart;
}

DateTime PlacementFeatureRefreshCycle::LastCycleRefreshDate() const {
  return m_state->m_lastCycleRefreshTime;
}

DateTime PlacementFeatureRefreshCycle::NextCycleRefreshDate() const {
  return LastCycleRefreshDate() + m_definition->m_refreshTime;
}

TimeSpan PlacementFeatureRefreshCycle::RemainingCycleTime() const {
  return std::max(NextCycleRefreshDate() - TimeUtil::now(), TimeSpan());
}

// True as soon as one product is not from a board list, or its list has other goods. The product
// may be the list itself or one of its children, hence the look at the parent. An empty placement
// gives false.
bool PlacementFeatureRefreshCycle::BringsNewGoods() const {
  return std::ranges::any_of(m_placement.GetProducts(), [](const Ref<AbstractStoreProduct>& product) {
    const auto* list = dynamic_cast<const BoardItemsListProduct*>(product.get());
    if (!list) list = dynamic_cast<const BoardItemsListProduct*>(product->Parent());
    return !list || list->HasOtherGoods();
  });
}

void PlacementFeatureRefreshCycle::load(const Ref<RefreshCyclePlacementFeatureDefinitionStateDTO>& state) {
  m_state = state ? state : make<RefreshCyclePlacementFeatureDefinitionStateDTO>();
  // A saved time before the configured start is raised to it, for instance when content has moved
  // the start to a later date.
  m_state->m_lastCycleRefreshTime = std::max(m_state->m_lastCycleRefreshTime, m_refreshCycleStart);
}

void PlacementFeatureRefreshCycle::setLastRefresh(DateTime time) {
  m_state->m_lastCycleRefreshTime = time;
  m_placement.onChange.raise();
}

void PlacementFeatureRefreshCycle::Update() {
  const int64_t length = m_definition->m_refreshTime.ticks();
  // A cycle without length turns the refresh off, and must not reach the division below.
  if (length <= 0) return;
  const DateTime now = TimeUtil::now();
  // Without this its owner would wait for days.
  if (isOfFastClock(LastCycleRefreshDate())) setLastRefresh(m_refreshCycleStart);
  if ((now - LastCycleRefreshDate()).ticks() <= length) return;

  // The latest hour of the cycle counts, not the one at which somebody looked.
  const DateTime anchor = asUtc(now.date() + m_refreshCycleStart.timeOfDay());
  // Rounds down below zero too. Two hours before the anchor in a cycle of 24 hours, -2/24 becomes
  // -1, which gives yesterday's hour; cutting off the fraction would give one still to come.
  const double cycles = std::floor(double((now - anchor).ticks()) / double(length));
  const DateTime latest = anchor + TimeSpan(int64_t(cycles) * length);
  // That hour comes later for who travels west, or sets the device's time zone back: the goods stay until
  // then.
  const bool isNewCycle = (latest - LastCycleRefreshDate()).ticks() > length / 2;
  // The time moves even when the goods stay. Say the last refresh was at 06:00 yesterday, the hour
  // has shifted to 09:00, and it is now 08:00: the latest hour is 09:00 yesterday, only 3 hours
  // after the last and less than half of 24, so the goods stay until 09:00 today.
  setLastRefresh(latest);
  if (isNewCycle) refresh();
}

void PlacementFeatureRefreshCycle::refresh() {
  if (m_definition->m_refreshPlacementProducts)
    Injection::Need<StoreManager>().Evaluator.Evaluate(m_placement, {.IsRefresh = true});
}

void PlacementFeatureRefreshCycle::InvokeCurrencyRefresh() {
  const CurrencyAmount* cost = RefreshCycleCost();
  if (!cost)
    return Log::Error(
        "Attempting to invoke currency cost placement refresh when no currency cost was defined.");
  float left = 0;
  auto& currencies = Injection::Need<CurrencyManager>();
  // Checked before anything is spent: who can't pay sees the popup and keeps both gems and goods.
  if (!currencies.CanAffordToSpendCurrency(*cost, &left)) {
    NotEnoughGemsPopup::ShowPopup(int32_t(left), int32_t(cost->m_amount), NotEnoughGemsContext::BankRefresh);
    return;
  }
  currencies.SpendCurrency(cost->m_currency, float(cost->m_amount), false, {});
  tellMeta(GameEvents::GemsSpent{{}, "srfh", cost->m_amount});
  refreshEarly();
}

void PlacementFeatureRefreshCycle::refreshEarly() {
  // setLastRefresh isn't called, so onChange has to be raised here.
  refresh();
  m_placement.onChange.raise();
}

void PlacementFeatureRefreshCycle::InvokeAdRefresh() {
  auto& ads = Injection::Need<AdsManager>();
  if (!OffersRefreshForAd() || !ads.CanShowAd(RefreshAdType())) return;
  ads.ShowAd(RefreshAdType(),
             [self = Ref(this)](RewardedAdEndState end) {
               self->m_adFailed = end != RewardedAdEndState::RewardGiven;
               if (self->m_adFailed) return self->m_placement.onChange.raise();
               self->refreshEarly();
             },
             {.source = "bankRefresh"});
}

}  // namespace mirrowen
