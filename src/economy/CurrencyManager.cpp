/*
 * Keeps each currency's balance in a stat and turns its changes into a save, a fresh look at
 * conditions and an event. Initialize() comes first: it builds the stats from content, hooks them
 * to onStatChanged() and fills them from the save. Spending just subtracts from a stat and leaves
 * the saving to that callback. The price of an energy refill follows from a count and a day kept
 * in the player's model.
 */
#include "economy/CurrencyManager.h"

#include <cmath>

#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/currency/CurrencyDatabase.h"
#include "content/data/currency/DailyScheduleDatabase.h"
#include "economy/CurrencyEvents.h"
#include "economy/CurrencyName.h"
#include "engine/Math.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "save/player/PlayerModel.h"
#include "state/DailyUtil.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

static void evaluateConditions() { Injection::Need<ConditionUpdater>().EvaluateCurrencyUpdaters(); }

CurrencyModel& CurrencyManager::model() const { return Injection::Need<PlayerModel>().currency; }

void CurrencyManager::Initialize() {
  const CurrencyDatabase* content = CMS::currency();
  if (!content) return Log::Error("There are no currencies: the content is missing.");
  for (const CurrencyMapping* mapping : ExtractValues(content->m_currencyMappings)) {
    if (!mapping || !mapping->m_statConfig) continue;
    // Searching the stats built so far finds duplicates, so the first row of a currency wins.
    if (mapping->m_currencyId == CurrencyId::None || GetCurrency(mapping->m_currencyId)) {
      Log::Error("The currency " + mapping->m_Id + " is nameless or listed twice.");
      continue;
    }
    // The getter holds the row itself and reads its config anew at each call.
    const auto stat = make<CurrencyStat>(
        mapping->m_currencyId, [row = Ref(mapping)]() -> const StatConfig& { return *row->m_statConfig; });
    // The cast holds because this callback is added to currency stats alone.
    stat->changeCallback.add(*this, [this](StatValue& changed, float before, float now) {
      onStatChanged(static_cast<CurrencyStat&>(changed), before, now);
    });
    m_stats.push_back(stat);
  }

  CurrencyModel& saved = model();
  if (saved.hasLoadedCurrency()) {
    for (const Ref<CurrencyStat>& stat : m_stats) stat->LoadValue(saved.GetValue(stat->id));
    evaluateConditions();
  } else {
    for (const Ref<CurrencyStat>& stat : m_stats) stat->Reset();
  }
}

void CurrencyManager::Destroy() {
  m_stats.clear();
  m_lastShownEnergyRefillCost.reset();
}

void CurrencyManager::save() {
  CurrencyModel& saved = model();
  for (const Ref<CurrencyStat>& stat : m_stats) saved.SetValueExplicit(stat->id, stat->GetValue());
  saved.RegisterChange();
}

// The reference keeps the stat alive if a listener calls Destroy(), which empties m_stats. Saving
// goes first, so that conditions and listeners find the new balance in the model. When the offset
// was set nothing is saved, but both still hear of it.
void CurrencyManager::onStatChanged(CurrencyStat& stat, float oldValue, float newValue) {
  const Ref<CurrencyStat> kept(&stat);
  if (!stat.WasOffsetSet()) save();
  evaluateConditions();
  tellMeta(CurrencyChangedEvent{{}, stat.id, &stat, oldValue, newValue});
}

CurrencyStat* CurrencyManager::GetCurrency(CurrencyId id) const {
  if (id == CurrencyId::None) id = CurrencyId::Coins;
  for (const Ref<CurrencyStat>& stat : m_stats) {
    if (stat->id == id) return stat.get();
  }
  return nullptr;
}

CurrencyStat* CurrencyManager::Coins() {
  return Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Coins);
}

// With 30 in hand and a cost of 50, delta is -20 and the answer false; with exactly 50 in hand it
// is 0 and true. An unknown currency also gives a delta of 0, so only the result tells these
// apart.
bool CurrencyManager::CanAffordToSpendCurrency(CurrencyId id, float amount, float* delta) const {
  const CurrencyStat* stat = GetCurrency(id);
  const float rest = stat ? stat->GetValue() - amount : 0;
  if (delta) *delta = rest;
  return stat && rest >= 0;
}

bool CurrencyManager::CanAffordToSpendCurrency(const CurrencyAmount& cost, float* delta) const {
  return CanAffordToSpendCurrency(cost.m_currency, float(cost.m_amount), delta);
}

void CurrencyManager::SpendCurrency(CurrencyId id,
                                    float amount,
                                    bool trackSpend,
                                    const std::string& context) {
  const Ref<CurrencyStat> stat(GetCurrency(id));
  if (!stat)
    return Log::Error("Nothing can be bought for " + CurrencyName::InCode(id) +
                      ": the player has no such currency.");
  const float oldValue = stat->GetValue();
  stat->AddToValue(-amount, false);
  // Uses the stat's own id, because an id of None was read as coins.
  tellMeta(GameCurrencySpentEvent{
      {}, stat->id, stat.get(), amount, oldValue, stat->GetValue(), trackSpend, context});
}

// The price grows until it would pass its maximum. How often that is, the first energy asked for says for all
// of them.
int32_t CurrencyManager::refillsWithGrowingPrice(const EnergyRefillCostSettings& settings) {
  // -1 means not worked out yet. With a base of 10, a maximum of 100 and a multiplier of 2, log 10
  // / log 2 is about 3.3, cut to 3: counts 0, 1 and 2 cost 10, 20 and 40, and from count 3 on the
  // price is 100.
  if (m_maxRefillMultiplier == -1) {
    const float steps = float(settings.m_maxCostAmount) / float(settings.m_baseCost->m_amount);
    // A multiplier of 1 has a logarithm of 0, so the quotient is infinite or not a number. Both
    // fail the test below and give INT32_MIN, and no count is less than that.
    const double refills = std::trunc(std::log(double(steps)) / std::log(double(settings.m_multiplier)));
    // A price that can't grow is the highest from the start.
    m_maxRefillMultiplier = std::abs(refills) < INT32_MAX ? int32_t(refills) : INT32_MIN;
  }
  return m_maxRefillMultiplier;
}

Ref<CurrencyAmount> CurrencyManager::GetEnergyRefillCost(CurrencyId energy) {
  const CurrencyDatabase* content = CMS::currency();
  const auto* settings = content ? content->GetEnergyRefillCostSettings(energy) : nullptr;
  if (!settings || !settings->m_baseCost) {
    Log::Error("Cost settings not found for energy type " + CurrencyName::InCode(energy) + "!");
    return m_lastShownEnergyRefillCost;
  }

  EnergyRefillCostDto& refills = model().GetEnergyCostRefill(energy);
  const int32_t day = DailyUtil::CalculateCyclesForPrices(settings->m_resetSchedule.value());
  // The count starts over here, when a price is asked for, and is saved at once with its new day.
  if (DailyUtil::HasBegunSince(refills.m_cyclesSinceOriginForLastReset, day)) {
    refills.m_cyclesSinceOriginForLastReset = day;
    refills.m_refillsSinceLastReset = 0;
    save();
  }

  const int32_t count = refills.m_refillsSinceLastReset;
  const auto cost = make<CurrencyAmount>();
  cost->m_currency = settings->m_baseCost->m_currency;
  cost->m_amount = settings->m_maxCostAmount;
  if (count < refillsWithGrowingPrice(*settings)) {
    // The power is cut to a whole number before it is multiplied: were the multiplier 1.5, counts
    // 0 to 3 would give factors of 1, 1, 2 and 3.
    cost->m_amount = roundToInt(settings->m_baseCost->m_amount *
                                std::trunc(std::pow(double(settings->m_multiplier), count)));
  }
  // Kept as the answer for a later call that finds no settings.
  m_lastShownEnergyRefillCost = cost;
  return cost;
}

// Reads the stored count as it is; the reset for a new day belongs to GetEnergyRefillCost().
int32_t CurrencyManager::GetEnergyRefillCount(CurrencyId energy) const {
  return model().GetEnergyCostRefill(energy).m_refillsSinceLastReset;
}

// Raises the next price too, since GetEnergyRefillCost() uses this count as its exponent.
void CurrencyManager::IncrementEnergyRefillCount(CurrencyId energy) {
  ++model().GetEnergyCostRefill(energy).m_refillsSinceLastReset;
}

}  // namespace mirrowen
