#pragma once

#include "economy/RewardContext.h"
#include "foundation/IManager.h"
#include "store/bank/IAPService.h"
#include "store/bank/StoreConnection.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {

class AbstractStorePlacement;
class MergerRewardUISequenceQueue;

// Something that the player wants to have.
struct PurchaseAttemptData {
  Ref<StoreProduct> Product;
  Weak<AbstractStorePlacement> Placement;  // where it was tapped; may be null
  // All that is told of the purchase carries the first, from the tap to the goods. The others are known once
  // money was paid.
  std::string PurchaseId, TransactionId, Store, OrderId;
  bool IsResumed = false;  // it was paid for before, or elsewhere
};

// Where everything of the store is bought, whatever it costs: it takes the price, grants the goods, and tells
// the store. Screens hear how it went.
//
// What costs money is paid in the platform's store. The goods are granted once for each payment, after the
// store has vouched for it, and are on the disk before the payment is confirmed. A payment that the game
// never confirmed is found again at the next start.
class BankController final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Whatever it costs, and whatever comes of it.
  Event<const PurchaseAttemptData&> onPurchaseAttempted;
  // Of one that was paid for before.
  Event<const PurchaseAttemptData&> onPurchaseResumed;
  // The platform's store has the screen now.
  Event<const PurchaseAttemptData&> onPurchaseInProgress;
  Event<const PurchaseAttemptData&, int32_t> onPurchaseFailedNotEnoughGems;  // with what is missing
  // Of what was paid for and can't be given now: "existing purchase pending".
  Event<const PurchaseAttemptData&, PurchaseFailureReason> onPurchaseFailed;
  Event<const PurchaseAttemptData&> onDeferredPurchase;
  // Something was paid for that can't be given now. The payment stays with the platform's store.
  Event<> onPurchaseInterrupted;
  // The queue shows the goods on their way, once somebody plays it; null when there is nothing to see.
  Event<const PurchaseAttemptData&, const Ref<MergerRewardUISequenceQueue>&> onPurchaseSuccess;
  // The player has looked at what he bought.
  Event<> onPurchaseSuccessEnded;

  void Initialize() override;

  void PurchaseProduct(StoreProduct& product, AbstractStorePlacement* placement);
  // Whether anything can be bought for money.
  bool IsStoreAvailable() const;
  // Nothing may interrupt it.
  bool HasPurchaseInProgress() const { return !m_inProgress.empty(); }

  bool IsPurchasePending(const AbstractStoreProduct& product) const;

  // Paid for, and never given to the player: before the last start, or without a click.
  bool HasPendingPurchase() const { return !m_pending.empty() && !HasPurchaseInProgress(); }
  void CompleteNextPendingPurchase();

 private:
  Async<> buyForMoney(PurchaseAttemptData attempt);
  void buyForCurrency(const PurchaseAttemptData& attempt);
  void buyForAd(const PurchaseAttemptData& attempt);
  void giveAway(const PurchaseAttemptData& attempt, const RewardContext& context);
  // False, and nothing given, when the rewards can't be granted now.
  bool grant(const PurchaseAttemptData& attempt,
             const RewardContext& context,
             const std::string& transactionId,
             Ref<MergerRewardUISequenceQueue>& queue);
  void tellSuccess(const PurchaseAttemptData& attempt, const Ref<MergerRewardUISequenceQueue>& queue);
  void OnStorePurchaseFailed(const std::string& purchaseId, PurchaseFailureReason reason);
  void OnStorePurchaseSuccess(const StorePurchase& purchase);
  std::optional<PurchaseAttemptData> takeInProgress(const std::string& purchaseId);
  Async<> complete(StorePurchase purchase, PurchaseAttemptData attempt);
  Async<bool> isGenuine(StorePurchase purchase, PurchaseAttemptData attempt);
  Async<> confirm(StorePurchase purchase);
  void start();
  void updatePrices();

  std::vector<PurchaseAttemptData> m_inProgress;  // with its transaction once it is paid for
  std::vector<PurchaseAttemptData> m_deferred;    // that are still to be paid
  std::vector<StorePurchase> m_pending;
  Ref<StoreConnection> m_connection;
};

}  // namespace mirrowen
