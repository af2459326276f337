/*
 * Binds a bundle's reward list to the union that numbers the kinds of reward, and answers which
 * kinds customer support may send. The union is shared: the list of support gifts names it too, so
 * one number means the same kind in both. The support check works on a kind's record, first
 * against a fixed list and then by building an instance to see whether it is a currency.
 */
#include "content/data/rewards/RewardDefinition.h"

#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

// The elements differ in class, so the list names the union below, where each class has its own
// number. Since rewards also stand in saves, a number has to stay with its class, and a new kind
// needs one that is not listed. The numbers have gaps: 4, 7 to 14 and 16 to 18 have no entry, and
// one kind sits far outside the run at 1049. Bases such as RewardItem (0) have entries as well.
MIRROWEN_FIELDS(RewardDefinition, FIELD(1, m_rewardItems).of(RewardItemInheritance))

MIRROWEN_UNION(RewardItemInheritance,
               {&RewardItem::Record, 0},
               {&RewardItemGem::Record, 1},
               {&RewardItemEnergy::Record, 2},
               {&RewardItemFood::Record, 3},
               {&RewardItemTimer::Record, 5},
               {&RewardMapArea::Record, 6},
               {&RewardItemCoin::Record, 15},
               {&RewardItemShopItem::Record, 19},
               {&RewardItemCutscene::Record, 20},
               {&RewardItemXP::Record, 21},
               {&RewardItemGameEntity::Record, 22},
               {&RewardItemSupportGameEntity::Record, 23},
               {&RewardItemStar::Record, 24},
               {&RewardItemLiveOpEventPoint::Record, 25},
               {&RewardItemSupportProgressionAdjustment::Record, 26},
               {&RewardItemLiveOpToyshopPoint::Record, 27},
               {&RewardItemSeasonPassPoint::Record, 28},
               {&RewardItemSeasonPremiumPass::Record, 29},
               {&RewardItemLiveOpArcadePoint::Record, 30},
               {&RewardItemTipJar::Record, 31},
               {&RewardItemTipJarPoint::Record, 32},
               {&RewardItemSupportCurrencySpentAdjustment::Record, 33},
               {&RewardItemSupportTipJarInProgress::Record, 34},
               {&RewardItemArcadeEnergy::Record, 35},
               {&RewardItemSupportShopItem::Record, 36},
               {&RewardItemToyshopEnergy::Record, 37},
               {&RewardItemLiveOpPoints::Record, 38},
               {&RewardItemHearts::Record, 39},
               {&RewardItemStorage::Record, 40},
               {&RewardItemGenericAsset::Record, 41},
               {&RewardItemStoryCustomerItem::Record, 42},
               {&RewardItemPridePoint::Record, 43},
               {&RewardItemCustomerClashPoint::Record, 44},
               {&RewardItemSeasonPremiumPassPlus::Record, 45},
               {&RewardItemHalloweenPoint::Record, 46},
               {&RewardItemWinterPoint::Record, 47},
               {&RewardItemSeasonalLiveOpPoint::Record, 48},
               {&RewardItemSeasonExtraStorage::Record, 49},
               {&RewardItemCollectionCard::Record, 50},
               {&RewardItemCollectionPoints::Record, 51},
               {&RewardItemCollectionPack::Record, 52},
               {&RewardItemCollectionPrestige::Record, 53},
               {&RewardItemSupportCollectionPack::Record, 54},
               {&RewardItemSupportCollectionCustomCardList::Record, 55},
               {&RewardItemSupportCollectionPrestige::Record, 56},
               {&AbstractRewardItemCollectionPack::Record, 57},
               {&AbstractGoodCauseRewardItem::Record, 58},
               {&RewardItemGoodCausePlayerStory::Record, 59},
               {&RewardItemGoodCauseMarqueeStory::Record, 60},
               {&RewardItemGoodCauseActionToolKitItem::Record, 61},
               // Once shared 49 with the season's extra storage, which kept it.
               {&RewardItemCashDashProgress::Record, 1049})

bool IsSupportGift(const RecordType& kind) {
  // Kinds to be accepted without the currency test below, which a premium pass, for instance,
  // would not pass. The entries are addresses of records, so a match means exactly that class; a
  // class derived from one of them needs its own entry.
  static constexpr const RecordType* others[] = {&RewardItemSeasonPremiumPass::Record,
                                                 &RewardItemSeasonPremiumPassPlus::Record,
                                                 &RewardItemSeasonExtraStorage::Record,
                                                 &RewardItemLiveOpPoints::Record,
                                                 &RewardItemSupportGameEntity::Record,
                                                 &RewardItemSupportShopItem::Record,
                                                 &RewardItemSupportProgressionAdjustment::Record,
                                                 &RewardItemSupportCurrencySpentAdjustment::Record,
                                                 &RewardItemSupportTipJarInProgress::Record,
                                                 &RewardItemSupportCollectionPack::Record,
                                                 &RewardItemSupportCollectionCustomCardList::Record,
                                                 &RewardItemSupportCollectionPrestige::Record};
  // Asked first, so a listed kind is accepted without building an instance.
  if (contains(others, &kind)) return true;
  // Being a currency is a matter of the C++ interface, which takes an object to ask, so one is
  // built, cast and dropped within this expression. The order matters: isA keeps records that are
  // no rewards from being built, and a kind without a create function ends as false instead of
  // being called. RewardItemTimer, for example, is not listed and does not implement the
  // interface, so it yields false.
  return kind.isA(RewardItem::Record) && kind.create &&
         dynamic_cast<const IRewardItemCurrency*>(kind.create().get());
}

}  // namespace mirrowen
