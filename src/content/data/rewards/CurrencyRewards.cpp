/*
 * Builds a reward from a currency id by asking one sample of each reward kind which currency it
 * stands for.
 */
#include "content/data/rewards/CurrencyRewards.h"

#include <map>

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// These lists are empty because the amount belongs to RewardItem and the currency to the type.
MIRROWEN_FIELDS(RewardItemGem)
MIRROWEN_FIELDS(RewardItemEnergy)
MIRROWEN_FIELDS(RewardItemCoin)
MIRROWEN_FIELDS(RewardItemXP)
MIRROWEN_FIELDS(RewardItemStar)
MIRROWEN_FIELDS(RewardItemLiveOpEventPoint)
MIRROWEN_FIELDS(RewardItemLiveOpToyshopPoint)
MIRROWEN_FIELDS(RewardItemSeasonPassPoint)
MIRROWEN_FIELDS(RewardItemLiveOpArcadePoint)
MIRROWEN_FIELDS(RewardItemTipJarPoint)
MIRROWEN_FIELDS(RewardItemArcadeEnergy)
MIRROWEN_FIELDS(RewardItemToyshopEnergy)
MIRROWEN_FIELDS(RewardItemHearts)
MIRROWEN_FIELDS(RewardItemPridePoint)
MIRROWEN_FIELDS(RewardItemCustomerClashPoint)
MIRROWEN_FIELDS(RewardItemHalloweenPoint)
MIRROWEN_FIELDS(RewardItemWinterPoint)
MIRROWEN_FIELDS(RewardItemSeasonalLiveOpPoint)
MIRROWEN_FIELDS(RewardItemCashDashProgress)
MIRROWEN_FIELDS(RewardItemCollectionPoints)

// Every currency reward knows its currency, so the family of rewards tells which kind stands for which.
static std::map<CurrencyId, const RecordType*> findKinds() {
  std::map<CurrencyId, const RecordType*> kinds;
  for (const IVeskUnion::Member& member : RewardItemInheritance.members) {
    // Kinds without a create function cannot be sampled, and calling it would fail.
    if (!member.type->create) continue;
    const Ref<VeskItem> reward = member.type->create();
    const auto* ofCurrency = dynamic_cast<const IRewardItemCurrency*>(reward.get());
    // emplace keeps the first entry, so of two kinds with the same currency the earlier one in the
    // union wins.
    if (ofCurrency) kinds.emplace(ofCurrency->Currency(), member.type);
  }
  return kinds;
}

Ref<RewardItem> CreateCurrencyReward(CurrencyId currency, int32_t amount) {
  // Filled on the first call and kept, so the union is not read during static initialisation.
  static const std::map<CurrencyId, const RecordType*> kinds = findKinds();
  const auto kind = kinds.find(currency);
  if (kind == kinds.end()) return nullptr;
  const Ref<VeskItem> made = kind->second->create();
  // The cast relies on the union holding only RewardItem kinds. The first ref keeps the object
  // alive until this one shares it.
  Ref<RewardItem> reward(static_cast<RewardItem*>(made.get()));
  // The amount is stored as given, zero and negative values included.
  reward->m_rewardAmount = amount;
  return reward;
}

}  // namespace mirrowen
