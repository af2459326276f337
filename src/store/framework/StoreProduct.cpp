/*
 * Turns a content row into an offer with a checked cost and its own list of rewards, both fixed at
 * construction. Prices in real money are looked up in the StoreManager on each call, so a price
 * point may be missing at one time and found at another. Currency prices are checked against the
 * CurrencyManager instead.
 */
#include "store/framework/StoreProduct.h"

#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/store/PricePointDefinitions.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardItemExtensions.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

// A price without an amount is none: nobody can pay it.
static Ref<AbstarctStoreCostDefinition> costOf(const StoreProductDefinition& definition) {
  // Any currency cost that is let through has an amount, which is why CanAfford may dereference
  // it.
  const auto* price = dynamic_cast<const CurrencyCostDefinition*>(definition.m_cost.get());
  if (!price || price->m_cost) return definition.m_cost;
  Log::Error("No amount defined in cost: " + definition.id());
  return nullptr;
}

// Things for the board may be named by their ids, as in letters.
static Rewards rewardsOf(const StoreProductDefinition& definition) {
  // A copy, so that exchanging entries leaves the content row as it was.
  Rewards rewards = definition.m_rewards;
  for (Ref<RewardItem>& reward : rewards) {
    if (const auto* things = dynamic_cast<const RewardItemSupportGameEntity*>(reward.get()))
      reward = RewardItemExtensions::ConvertSupportGameEntity(*things);
  }
  return rewards;
}

StoreProduct::StoreProduct(StoreProductDefinition& definition, IStoreActiveItem* parent)
    : AbstractStoreProduct(definition, parent), m_cost(costOf(definition)), m_rewards(rewardsOf(definition)) {
  const auto* cost = Cost<RealCostDefinition>();
  // This is logged only: the cost stays, unlike a currency price without an amount.
  if (cost && !cost->m_pricePoint.hasReference()) Log::Error("No price point defined in cost: " + id());
}

StorePricePoint* StoreProduct::PricePoint() const {
  const auto* cost = Cost<RealCostDefinition>();
  const auto& store = Injection::Need<StoreManager>();
  return cost ? store.PricePoints.GetPricePoint(cost->m_pricePoint.value()) : nullptr;
}

Rewards StoreProduct::GetRewardsToShow() const {
  Rewards shown = m_rewards;
  std::erase_if(shown, [](const auto& reward) { return dynamic_cast<RewardItemCutscene*>(reward.get()); });
  return shown;
}

std::vector<RewardItem*> StoreProduct::GetRewardItems() const {
  std::vector<RewardItem*> items;
  // The pointers are borrowed and last as long as the product, whose reward list is const.
  for (const Ref<RewardItem>& reward : m_rewards) items.push_back(reward.get());
  return items;
}

bool StoreProduct::CanAfford() const {
  const auto* price = Cost<CurrencyCostDefinition>();
  const auto* currencies = Injection::Get<CurrencyManager>();
  // Only a currency price is held against the balance. Real money passes, and so does everything
  // while there is no CurrencyManager.
  return !price || !currencies || currencies->CanAffordToSpendCurrency(*price->m_cost);
}

int32_t StoreProduct::ValueInCents() const {
  // This is the content's value in US cents, not the localized price, and 0 without a price point.
  const StorePricePoint* pricePoint = PricePoint();
  return pricePoint ? pricePoint->ValueInCents() : 0;
}

}  // namespace mirrowen
