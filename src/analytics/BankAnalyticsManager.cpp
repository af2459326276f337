/*
 * Turns what the bank and the event bus report about purchases into analytics events and player
 * traits. Initialize subscribes to both, and tellOf builds the shared part of the payment events
 * from the attempt. The state kept between messages is m_lastGrant: a reward claimed in the IAP
 * context fills it, and the next success of a money purchase empties it into its event. Goods and
 * spending traits take another path, from StoreItemPurchased on the bus.
 */
#include "analytics/BankAnalyticsManager.h"

#include "analytics/PlayerSegmentsManager.h"
#include "board/GameEvents.h"
#include "board/items/GameMergeModel.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyName.h"
#include "economy/RewardEvents.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/MomentScope.h"
#include "services/PlayerTraitKeys.h"
#include "store/bank/BankController.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StorePricePoint.h"

namespace mirrowen {
namespace {

// An empty string means no offer, both when the product lacks the feature and when the feature
// names none.
std::string offerOf(const StoreProduct& product) {
  const auto* feature = product.GetFeature<ProductFeatureOfferId>();
  return feature && feature->OfferId() ? feature->OfferId()->id() : "";
}

// What the platform's store calls it, or else the game.
std::string itemOf(const StoreProduct& product) {
  return product.PricePoint() ? product.PricePoint()->StoreId() : product.id();
}

void trackScreen(const char* action, const StoreProduct& product, const std::string& item) {
  track(BankUiScreenEvent{.productId = product.Definition().id(),
                          .offerId = offerOf(product),
                          .structureId = product.id(),
                          .area = "bank",
                          .action = action,
                          .itemId = item});
}

// The part that start, failure, interruption and success events have in common. An attempt without
// a product gives just the outcome and the transaction fields; a product without a price point
// leaves currency and price at their defaults.
IAPEvent tellOf(const PurchaseAttemptData& attempt, const char* outcome) {
  IAPEvent event{.outcome = outcome,
                 .transactionStore = attempt.Store,
                 .transactionId = attempt.TransactionId,
                 .orderId = attempt.OrderId,
                 .purchaseId = attempt.PurchaseId};
  if (!attempt.Product) return event;
  const StoreProduct& product = *attempt.Product;
  event.itemId = itemOf(product);
  event.productId = product.Definition().id();
  event.offerId = offerOf(product);
  event.structureId = product.id();
  if (const StorePricePoint* price = product.PricePoint()) {
    event.currencyCode = price->Metadata().isoCurrencyCode;
    event.localizedPrice = price->Metadata().localizedPrice;
  }
  // Of what was bought and is gone, nobody can say.
  if (const auto* duration = product.GetFeature<ProductFeatureDuration>(); duration && product.IsActive())
    event.offerTimeRemaining = int32_t(duration->GetRemainingTime().totalSeconds());
  return event;
}

// Start and success events pass through here to get the player's segments; failures and
// interruptions go out without them.
IAPEvent withSegments(IAPEvent event) {
  event.segmentsId = Injection::Need<PlayerSegmentsManager>().AssignedSegmentIds();
  return event;
}

// The attempt must have a product here, unlike in tellOf, which copes without one.
bool costsMoney(const PurchaseAttemptData& attempt) { return attempt.Product->Cost<RealCostDefinition>(); }

void trackFailure(const PurchaseAttemptData& attempt, PurchaseFailureReason reason) {
  // Lives until the function returns, so the event below is tracked within this moment.
  const MomentScope moment("IAPFail", attempt.Product->id());
  const bool isCancelled = reason == PurchaseFailureReason::UserCancelled;
  // It is paid, and the goods have to wait.
  const bool isInterrupted =
      reason == PurchaseFailureReason::ExistingPurchasePending && !attempt.TransactionId.empty();
  // The first match wins. A pending earlier purchase counts as interrupted only with a transaction
  // id; without one it ends as "failed".
  IAPEvent event = tellOf(attempt,
                          isCancelled                                              ? "userCancelled"
                          : isInterrupted                                          ? "interrupted"
                          : reason == PurchaseFailureReason::PurchasingUnavailable ? "purchasingUnavailable"
                                                                                   : "failed");
  // An interrupted purchase carries no failure reason, because the payment itself went through.
  if (!isInterrupted) event.purchaseFailureReason = int32_t(reason);
  isCancelled ? track(IapFailCancel{event}) : track(IapFailEvent{event});
}

// What the shop gave, item by item.
void trackGoods(const GameEvents::StoreItemPurchased& bought, const StoreProduct& product) {
  // Every item is told with the price of the whole purchase, not with a share of it: three items
  // bought together for 50 give three events with cost 50 each. A purchase without a cost is told
  // as 0 and "None".
  const int32_t cost = bought.cost ? bought.cost->m_amount : 0;
  const std::string currency = bought.cost ? CurrencyName::FromEnum(bought.cost->m_currency) : "None";
  const auto tell = [&](const std::string& path, int32_t level, const std::string& type) {
    track(StoreItemPurchasedEvent{path, level, cost, bought.context, type, currency});
  };
  const auto* paths = Injection::Get<GameMergeModel>();
  PlayerTraits& traits = Injection::Need<PlayerModel>().segmentation.traits;
  for (const Ref<RewardItem>& reward : product.GetRewards()) {
    if (const auto* items = dynamic_cast<const RewardItemGameEntity*>(reward.get())) {
      for (const Ref<LevelLayoutItem>& entry : items->m_items) {
        const GameEntityDefinition* item = entry ? entry->GetGameEntityDefinition() : nullptr;
        if (!item) continue;
        const MergePath* path = paths ? paths->GetPath(*item) : nullptr;
        // An item on a merge path is told by the path and its level counted from 1, so level
        // number 0 goes out as 1. Without a path, or without the merge model, its own id goes out
        // and level 0 marks that there is none.
        tell(path ? path->id() : item->id(),
             path ? path->GetLevelNumber(*item) + 1 : 0,
             GetItemTypeForEntity(*item));
        // Goes up once for each board item told, whatever the price was.
        if (bought.cost && bought.cost->m_currency == CurrencyId::Gems)
          traits.IncrementInt(PlayerTraitKeys::GemsSpentOnStoreItems);
      }
    } else if (const auto* decoration = dynamic_cast<const RewardItemShopItem*>(reward.get())) {
      if (decoration->m_shopItem.value()) tell(decoration->m_shopItem.value()->id(), 0, "mapItem");
    } else if (const auto* cards = dynamic_cast<const RewardItemCollectionPack*>(reward.get())) {
      if (cards->m_pack.value()) tell(cards->m_pack.value()->id(), 0, "cardPack");
    }
  }
}

// Brings the spending traits up to date for one payment. A first payment of 499 on day 3 sets both
// the first and the last day to 3, the count to 1 and the highest amount to 499, and adds 499 to
// the sum.
void countPayment(int32_t cents) {
  // A product without a value in money must not count as a payment, or it would fix the day of the
  // first one.
  if (cents <= 0) return;
  PlayerTraits& traits = Injection::Need<PlayerModel>().segmentation.traits;
  const int32_t today = traits.GetInt(PlayerTraitKeys::DaysSinceInstall);
  traits.SetInt(PlayerTraitKeys::DayOfLastSpendingRealMoney, today, true);
  // Has to be asked before the count goes up below, as zero is what marks the first payment.
  if (traits.GetInt(PlayerTraitKeys::RealMoneySpendCount) == 0)
    traits.SetInt(PlayerTraitKeys::DayOfFirstSpendingRealMoney, today, true);
  traits.IncrementInt(PlayerTraitKeys::RealMoneySpendCount);
  traits.AddInt(PlayerTraitKeys::RealMoneySpendAmountUSD, cents);
  if (traits.GetInt(PlayerTraitKeys::HighestIAPAmount) < cents)
    traits.SetInt(PlayerTraitKeys::HighestIAPAmount, cents, true);
  traits.SetInt(PlayerTraitKeys::VisitsToBankSinceLastPurchaseCount, 0, true);
  // Comes last, so that the segments are worked out from the new traits.
  PlayerSegmentsManager::UpdateSegmentation();
}

}  // namespace

void BankAnalyticsManager::Initialize() {
  auto& bank = Injection::Need<BankController>();
  // A click tells the product's own id as the item; the resumed and deferred purchases below
  // prefer the store's id.
  bank.onPurchaseAttempted.add(*this, [](const PurchaseAttemptData& attempt) {
    trackScreen("click", *attempt.Product, attempt.Product->id());
  });
  bank.onPurchaseResumed.add(*this, [](const PurchaseAttemptData& attempt) {
    trackScreen("resumePurchase", *attempt.Product, itemOf(*attempt.Product));
  });
  bank.onDeferredPurchase.add(*this, [](const PurchaseAttemptData& attempt) {
    trackScreen("deferredPurchase", *attempt.Product, itemOf(*attempt.Product));
  });
  bank.onPurchaseInProgress.add(*this, [](const PurchaseAttemptData& attempt) {
    const MomentScope moment("IAPStart", attempt.Product->id());
    track(IapStartEvent{withSegments(tellOf(attempt, "start"))});
  });
  bank.onPurchaseFailed.add(*this, [](const PurchaseAttemptData& attempt, PurchaseFailureReason reason) {
    if (costsMoney(attempt)) trackFailure(attempt, reason);
  });
  bank.onPurchaseInterrupted.add(
      *this, [](const PurchaseAttemptData& attempt) { track(IapFailEvent{tellOf(attempt, "interrupted")}); });
  EventDispatcher& bus = Injection::Need<EventDispatcher>();
  bus.Add<GameEvents::RewardsClaimed>(*this, [this](const auto& claimed) {
    // Other rewards are passed over, so that what the player earns in play is not taken for the
    // goods of a payment.
    if (claimed.context == RewardContext::IAP()) m_lastGrant = claimed.wallet;
  });
  bank.onPurchaseSuccess.add(*this, [this](const PurchaseAttemptData& attempt, const auto&) {
    const MomentScope moment(costsMoney(attempt) ? "IAPSuccess" : "InGamePurchaseSuccess",
                             attempt.Product->id());
    // The moment above covers purchases with in-game currency too, but the success event is for
    // money alone.
    if (!costsMoney(attempt)) return;
    IAPEvent event = withSegments(tellOf(attempt, "completed"));
    // Taking the grant out leaves an empty one behind, so a later success cannot report the same
    // goods again. The reward has to be claimed before the success is told, or the event goes out
    // with an empty difference.
    event.walletDiff = std::exchange(m_lastGrant, {});
    track(IapSuccessEvent{std::move(event)});
  });
  // Told before conditions look at purchases, and once for each payment.
  bus.Add<GameEvents::StoreItemPurchased>(*this, [](const auto& bought) {
    // Other kinds of product can come over the bus as well; they are neither told nor counted
    // here.
    const auto* product = dynamic_cast<const StoreProduct*>(bought.product);
    if (!product) return;
    trackGoods(bought, *product);
    if (product->template Cost<RealCostDefinition>()) countPayment(product->ValueInCents());
  });
}

}  // namespace mirrowen
