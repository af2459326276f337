/*
 * Reports what the player gains in chosen currencies, filtered by the source of each reward. The
 * factory picks a tracker for a definition; once activated, it hears rewards being applied and
 * undone on the meta bus and raises a signed amount for each that passes.
 */
#include "liveops/features/GameplayTracker.h"

#include <algorithm>

#include "content/data/quests/GameplayTrackerDefinitions.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "economy/RewardEvents.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"

namespace mirrowen {
namespace {

EventDispatcher* bus() { return metaBus(); }

bool names(const std::vector<Ref<RewardSourceData>>& sources, RewardSource source) {
  return std::ranges::any_of(sources, [source](const Ref<RewardSourceData>& data) {
    // AllRewards in the content stands for any source. An empty list names none, so a currency
    // without valid sources isn't counted.
    return data && (data->m_rewardSource == RewardSource::AllRewards || data->m_rewardSource == source);
  });
}

// What the player is given of some currencies, by where it comes from.
class CurrencyGameplayTracker final : public IGameplayTracker {
 public:
  // Copies the list of references, so the tracker doesn't need the definition after this.
  explicit CurrencyGameplayTracker(const CurrencyTrackerDefinition& definition)
      : m_currencies(definition.m_currencies) {}

  void Activate() override {
    if (!bus()) return;
    bus()->Add<RewardAppliedEvent>(
        *this, [this](const RewardAppliedEvent& event) { count(*event.reward, event.source, 1); });
    bus()->Add<RewardUndoneEvent>(*this, [this](const RewardUndoneEvent& event) {
      count(*event.reward, RewardSource::AllRewards, -1);
    });
  }
  void Deactivate() override {
    if (!bus()) return;
    bus()->Remove<RewardAppliedEvent>(*this);
    bus()->Remove<RewardUndoneEvent>(*this);
  }

 private:
  void count(const RewardItem& reward, RewardSource source, int32_t sign) {
    const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward);
    if (!currency) return;
    bool isValid = false;
    for (const Ref<CurrencyTrackerData>& data : m_currencies) {
      if (!data || data->m_id != currency->Currency()) continue;
      // An exclusion ends the search at once and so beats a valid source in any other entry for
      // the same currency, whatever their order.
      if (names(data->m_excludedSources, source)) return;
      isValid |= names(data->m_validSources, source);
    }
    // Raised once after the loop, even if several entries allow the source. A reward of 5 reports
    // 5, or -5 when it is taken back.
    if (isValid) onTrackerUpdate.raise(sign * reward.m_rewardAmount);
  }

  const std::vector<Ref<CurrencyTrackerData>> m_currencies;
};

}  // namespace

Ref<IGameplayTracker> BuildTrackerFromDefinition(const AbstractTrackerDefinition& definition) {
  if (const auto* currency = dynamic_cast<const CurrencyTrackerDefinition*>(&definition)) {
    return make<CurrencyGameplayTracker>(*currency);
  }
  Log::Error("Could not find tracker for definition " + std::string(definition.recordType().name) + "!");
  return nullptr;
}

}  // namespace mirrowen
