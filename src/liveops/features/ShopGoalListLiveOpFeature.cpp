/*
 * Turns the slots of an event's shop into offers: each slot shows its upgrade, or its replacement
 * once the upgrade is gone. GetProducts works the offers out anew from content and ownership at
 * each call, GetBuyableProduct picks one of them, and completion follows from that pick together
 * with the goals. On a shop track, OnEventStarted has to note first what was owned already, as the
 * offers compare with that list. The list is saved with the goals.
 */
#include "liveops/features/ShopGoalListLiveOpFeature.h"

#include <algorithm>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/StoreProductDefinition.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "meta/story/ItemShopManager.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"

namespace mirrowen {

const ShopGoalListLiveOpFeatureDefinition& ShopGoalListLiveOpFeature::content() const {
  return static_cast<const ShopGoalListLiveOpFeatureDefinition&>(definition());
}

void ShopGoalListLiveOpFeature::Activate() {
  CollectionGoalListLiveOpFeature::Activate();
  auto* bank = Injection::Get<IBank>();
  if (!bank) return;
  // A purchase can leave nothing more to buy without any goal moving, so the end is checked here
  // as well.
  bank->onPurchaseSuccess.add(m_whileActive, [this](IStoreProduct&, MergerRewardUISequenceQueue*) {
    RegisterChange();  // screens show another choice
    if (IsLogicComplete()) onFeatureLogicFinished.raise(*this);
  });
}

// This can turn false again: with all goals done and a product at 50, it holds while the player
// has 40 and no longer at 60.
bool ShopGoalListLiveOpFeature::IsLogicComplete() const {
  return CollectionGoalListLiveOpFeature::IsLogicComplete() && !CanBuyProducts();
}

// ---- What it sells

static IStoreProduct* productOf(const VeskItemReference<AbstractStoreProductDefinition>& reference) {
  const auto* bank = Injection::Get<IBank>();
  const AbstractStoreProductDefinition* row = reference.value();
  return bank && row ? bank->GetProduct(*row) : nullptr;
}

// What it brings to the town; null for other products.
static const ShopItemDefinition* upgradeOf(const IStoreProduct& product) {
  // The first reward that is a shop item decides, even if its reference is empty; the product then
  // counts as one without an upgrade.
  for (const RewardItem* item : product.GetRewardItems()) {
    if (const auto* look = dynamic_cast<const RewardItemShopItem*>(item)) return look->m_shopItem.value();
  }
  return nullptr;
}

bool ShopGoalListLiveOpFeature::IsUpgradeOwned(const IStoreProduct& product) {
  const ShopItemDefinition* upgrade = upgradeOf(product);
  const auto* owned = Injection::Get<ItemShopManager>();
  return upgrade && owned && owned->IsItemPurchased(*upgrade);
}

// Lists owned upgrades too, in slot order. Callers may use upgradeOf() on these without a null
// check.
std::vector<IStoreProduct*> ShopGoalListLiveOpFeature::upgrades() const {
  std::vector<IStoreProduct*> products;
  for (const Ref<ShopSlotDefinition>& slot : content().m_shopSlots) {
    IStoreProduct* product = slot ? productOf(slot->m_upgradeProduct) : nullptr;
    if (product && upgradeOf(*product)) products.push_back(product);
  }
  return products;
}

bool ShopGoalListLiveOpFeature::HasShopTrack() const { return content().m_hasShopTrack; }

void ShopGoalListLiveOpFeature::OnEventStarted() {
  if (!HasShopTrack()) return;
  // The ids of an earlier start would hide upgrades that should be on offer now.
  m_previouslyOwnedUpgradesIds.clear();
  for (const IStoreProduct* product : upgrades()) {
    if (IsUpgradeOwned(*product)) m_previouslyOwnedUpgradesIds.push_back(upgradeOf(*product)->id());
  }
  RegisterChange();
}

std::vector<ShopGoalListLiveOpFeature::ShopProduct> ShopGoalListLiveOpFeature::GetProducts() const {
  // On a track, only what was owned at the start is gone: who had A and buys B during the event
  // sees A's replacement, but still B. Without a track both are replaced. An upgrade product that
  // brings no shop item always gives way.
  const auto isGone = [this](const IStoreProduct& product) {
    const ShopItemDefinition* upgrade = upgradeOf(product);
    if (!upgrade) return true;
    return HasShopTrack() ? contains(m_previouslyOwnedUpgradesIds, upgrade->id()) : IsUpgradeOwned(product);
  };
  std::vector<ShopProduct> products;
  for (const Ref<ShopSlotDefinition>& slot : content().m_shopSlots) {
    if (!slot) continue;
    IStoreProduct* upgrade = productOf(slot->m_upgradeProduct);
    const bool isReplaced = !upgrade || isGone(*upgrade);
    IStoreProduct* product = isReplaced ? productOf(slot->m_replacementProduct) : upgrade;
    if (product) products.push_back({product, isReplaced});
  }
  // Lowest priority value first; equal ones keep the order of their slots.
  std::ranges::stable_sort(
      products, {}, [](const ShopProduct& offered) { return offered.product->SortPriority(); });
  return products;
}

bool ShopGoalListLiveOpFeature::IsInOrder() const { return HasShopTrack() || AreAllUpgradeRewardsOwned(); }

// An upgrade is bought when it is owned, a replacement when its stock has run out. A replacement
// without a stock can be bought again and again.
bool ShopGoalListLiveOpFeature::IsBought(const ShopProduct& offered) {
  if (!offered.isReplacement) return IsUpgradeOwned(*offered.product);
  const std::optional<StoreStock> stock = offered.product->stock();
  return stock && !stock->hasStock;
}

// In order, the first offer not yet bought decides alone: with 20 to spend and prices of 30 and
// 10, there is nothing to buy. Out of order, the search goes on to the second, if that is an
// upgrade.
IStoreProduct* ShopGoalListLiveOpFeature::GetBuyableProduct() const {
  const bool isInOrder = IsInOrder();
  for (const ShopProduct& offered : GetProducts()) {
    if (IsBought(offered) || (offered.isReplacement && !isInOrder)) continue;
    if (offered.product->CanAfford()) return offered.product;
    if (isInOrder) return nullptr;
  }
  return nullptr;
}

// Also true for a shop without upgrades, whose replacements are therefore sold in order from the
// beginning.
bool ShopGoalListLiveOpFeature::AreAllUpgradeRewardsOwned() const {
  return std::ranges::all_of(upgrades(),
                             [](const IStoreProduct* product) { return IsUpgradeOwned(*product); });
}

// Of the looks that it sells, how many the player has. A shop without any goes by its goals.
float ShopGoalListLiveOpFeature::GetTotalProgress() const {
  const auto all = upgrades();
  if (all.empty()) return CollectionGoalListLiveOpFeature::GetTotalProgress();
  const auto owned =
      std::ranges::count_if(all, [](const IStoreProduct* product) { return IsUpgradeOwned(*product); });
  return float(owned) / float(all.size());
}

// ---- Saving

Ref<AbstractLiveOpFeatureDto> ShopGoalListLiveOpFeature::ToDto() const {
  const auto record = make<ShopGoalListLiveOpFeatureDto>();
  SaveGoals(m_goals, record->m_goalRecords);
  record->m_ownedUpgradesIds = m_previouslyOwnedUpgradesIds;
  return record;
}

// Compares the address of the record type. FromDto casts without a check and relies on this
// answer.
bool ShopGoalListLiveOpFeature::IsSavedAs(const AbstractLiveOpFeatureDto& record) const {
  return &record.recordType() == &ShopGoalListLiveOpFeatureDto::Record;
}

void ShopGoalListLiveOpFeature::FromDto(const AbstractLiveOpFeatureDto& record) {
  const auto& saved = static_cast<const ShopGoalListLiveOpFeatureDto&>(record);
  LoadGoals(m_goals, saved.m_goalRecords);
  m_previouslyOwnedUpgradesIds = saved.m_ownedUpgradesIds;
}

}  // namespace mirrowen
