/*
 * Gives each currency that can be a reward its own class, with the currency fixed as a template
 * argument. CurrencyReward joins RewardItem, which holds the amount, to an interface through which
 * code can ask for the currency without knowing the class. CreateCurrencyReward goes the other
 * way, from currency to class, and finds only classes that RewardItemInheritance lists.
 */
#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/rewards/RewardItem.h"

namespace mirrowen {

// The rewards that add their amount to a currency, one class for each of these.
template <CurrencyId currency, class Interface = IRewardItemCurrency>
class CurrencyReward : public RewardItem, public Interface {
 public:
  // Being final, it leaves the template argument as the only source of the answer. An Interface
  // that does not derive from IRewardItemCurrency would be passed over by findKinds.
  CurrencyId Currency() const final { return currency; }
};

class RewardItemGem : public CurrencyReward<CurrencyId::Gems> {
  // The record names RewardItem as its parent and steps over CurrencyReward, which has no record
  // of its own.
  MIRROWEN_RECORD(RewardItemGem, RewardItem)
};

// The second argument swaps the interface, so that code can tell energy from other currencies by
// type.
class RewardItemEnergy : public CurrencyReward<CurrencyId::Energy, IRewardItemEnergyCurrency> {
  MIRROWEN_RECORD(RewardItemEnergy, RewardItem)
};

class RewardItemCoin : public CurrencyReward<CurrencyId::Coins> {
  MIRROWEN_RECORD(RewardItemCoin, RewardItem)
};

class RewardItemXP : public CurrencyReward<CurrencyId::Experience> {
  MIRROWEN_RECORD(RewardItemXP, RewardItem)
};

class RewardItemStar : public CurrencyReward<CurrencyId::Stars> {
  MIRROWEN_RECORD(RewardItemStar, RewardItem)
};

class RewardItemLiveOpEventPoint : public CurrencyReward<CurrencyId::LiveOpEventPoints> {
  MIRROWEN_RECORD(RewardItemLiveOpEventPoint, RewardItem)
};

class RewardItemLiveOpToyshopPoint : public CurrencyReward<CurrencyId::LiveOpToyshopPoints> {
  MIRROWEN_RECORD(RewardItemLiveOpToyshopPoint, RewardItem)
};

class RewardItemSeasonPassPoint : public CurrencyReward<CurrencyId::SeasonPassPoint> {
  MIRROWEN_RECORD(RewardItemSeasonPassPoint, RewardItem)
};

class RewardItemLiveOpArcadePoint : public CurrencyReward<CurrencyId::LiveOpArcadePoints> {
  MIRROWEN_RECORD(RewardItemLiveOpArcadePoint, RewardItem)
};

// Stops at the most that the tip jar holds.
class RewardItemTipJarPoint : public CurrencyReward<CurrencyId::TipJarPoints> {
  // The class itself keeps no limit: m_rewardAmount may be more than the jar has room for.
  MIRROWEN_RECORD(RewardItemTipJarPoint, RewardItem)
};

class RewardItemArcadeEnergy : public CurrencyReward<CurrencyId::ArcadeEnergy, IRewardItemEnergyCurrency> {
  MIRROWEN_RECORD(RewardItemArcadeEnergy, RewardItem)
};

class RewardItemToyshopEnergy : public CurrencyReward<CurrencyId::ToyshopEnergy, IRewardItemEnergyCurrency> {
  MIRROWEN_RECORD(RewardItemToyshopEnergy, RewardItem)
};

class RewardItemHearts : public CurrencyReward<CurrencyId::Hearts> {
  MIRROWEN_RECORD(RewardItemHearts, RewardItem)
};

// Class and currency names differ here, LiveOp being only in the latter, so go by Currency() and
// not by the name.
class RewardItemPridePoint : public CurrencyReward<CurrencyId::LiveOpPridePoints> {
  MIRROWEN_RECORD(RewardItemPridePoint, RewardItem)
};

class RewardItemCustomerClashPoint : public CurrencyReward<CurrencyId::LiveOpCustomerClashPoints> {
  MIRROWEN_RECORD(RewardItemCustomerClashPoint, RewardItem)
};

class RewardItemHalloweenPoint : public CurrencyReward<CurrencyId::HalloweenPoints> {
  MIRROWEN_RECORD(RewardItemHalloweenPoint, RewardItem)
};

class RewardItemWinterPoint : public CurrencyReward<CurrencyId::WinterPoints> {
  MIRROWEN_RECORD(RewardItemWinterPoint, RewardItem)
};

// SeasonalLiveOpPoints is a separate id from HalloweenPoints and WinterPoints, and a lookup of one
// never yields the class of another.
class RewardItemSeasonalLiveOpPoint : public CurrencyReward<CurrencyId::SeasonalLiveOpPoints> {
  MIRROWEN_RECORD(RewardItemSeasonalLiveOpPoint, RewardItem)
};

class RewardItemCashDashProgress : public CurrencyReward<CurrencyId::CashDashProgress> {
  MIRROWEN_RECORD(RewardItemCashDashProgress, RewardItem)
};

class RewardItemCollectionPoints : public CurrencyReward<CurrencyId::CollectionPoints> {
  MIRROWEN_RECORD(RewardItemCollectionPoints, RewardItem)
};

// A reward of that currency, or null for one that is never given as a reward.
Ref<RewardItem> CreateCurrencyReward(CurrencyId currency, int32_t amount);

}  // namespace mirrowen
