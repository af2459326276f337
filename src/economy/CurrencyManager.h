#pragma once

#include <string>
#include <vector>

#include "economy/CurrencyStat.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class CurrencyAmount;
class CurrencyModel;
class EnergyRefillCostSettings;

// What the player owns. There is one stat for each currency that content lists; every change of one is saved,
// told as a CurrencyChangedEvent, and lets conditions about currencies look again.
//
// Nobody adds to a stat: gifts, prizes and purchases go through the RewardsManager. Whoever sells something
// asks CanAffordToSpendCurrency() and then calls SpendCurrency().
class CurrencyManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  // None reads as coins; null for a currency that content doesn't list.
  CurrencyStat* GetCurrency(CurrencyId id) const;
  // What the town is paid with.
  static CurrencyStat* Coins();
  // In the order of content.
  const std::vector<Ref<CurrencyStat>>& GetCurrencies() const { return m_stats; }

  // `delta` is what would be left, or what is missing as a negative number.
  bool CanAffordToSpendCurrency(CurrencyId id, float amount, float* delta = nullptr) const;
  bool CanAffordToSpendCurrency(const CurrencyAmount& cost, float* delta = nullptr) const;
  // Takes the amount without asking whether it is there.
  void SpendCurrency(CurrencyId id, float amount, bool trackSpend, const std::string& context);

  // What it costs to refill that energy now: more each time, until the next day. Where content has no price,
  // the last one asked for, which may be null: then nothing is sold.
  Ref<CurrencyAmount> GetEnergyRefillCost(CurrencyId energy);
  // Since the day began. Whoever counts one more grants the refill with it, which saves both.
  int32_t GetEnergyRefillCount(CurrencyId energy) const;
  void IncrementEnergyRefillCount(CurrencyId energy);

 private:
  CurrencyModel& model() const;
  void onStatChanged(CurrencyStat& stat, float oldValue, float newValue);
  void save();
  int32_t refillsWithGrowingPrice(const EnergyRefillCostSettings& settings);

  std::vector<Ref<CurrencyStat>> m_stats;
  Ref<CurrencyAmount> m_lastShownEnergyRefillCost;
  int32_t m_maxRefillMultiplier = -1;
};

}  // namespace mirrowen
