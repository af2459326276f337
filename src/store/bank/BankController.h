#pragma once

#include <optional>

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
  // Something was paid for that is no product of the store: there is none in the attempt. The payment stays
  // with the platform's store.
  Event<const PurchaseAttemptData&> onPurchaseInterrupted;
  // The queue shows the goods on their way, once somebody plays it; null when there is nothing to see.
  Event<const PurchaseAttemptData&, const Ref<MergerRewardUISequenceQueue>&> onPurchaseSuccess;
  // The player has looked at what he bought.
  Event<> onPurchaseSuccessEnded;

  void Initialize() override;

  void PurchaseProduct(StoreProduct& product, AbstractStorePlacement* placement);
  // Whether anything can be bought for money.
  bool IsStoreAvailable() const;
  // Nothing may interrupt it.
  bool HasPurchaseInProgress() const {
    return isAny(Payment::Stage::Asked) || isAny(Payment::Stage::Checked);
  }

  // Who has paid for it, or may have, needn't pay again.
  bool IsPurchasePending(const AbstractStoreProduct& product) const;

  // Paid for, and never given to the player: before the last start, or without a click.
  bool HasPendingPurchase() const { return isAny(Payment::Stage::Found) && !HasPurchaseInProgress(); }
  void CompleteNextPendingPurchase();
  // For testers: the payments that aren't through, each with its product and how far it is.
  std::vector<std::string> DebugGetPayments() const;

 private:
  // From the tap, or from when the store tells of it, until the goods are there.
  struct Payment final : Object {
    enum class Stage : uint8_t {
      Asked,    // the platform's store has the screen
      Late,     // it will be paid later, if at all
      Found,    // it is paid, and the goods come when all is quiet
      Checked,  // the store is asked to vouch for it
      Waiting,  // its goods can't be given now: the next start tries again
    };
    Payment(PurchaseAttemptData attempt, Stage stage) : attempt(std::move(attempt)), stage(stage) {}

    PurchaseAttemptData attempt;
    StorePurchase purchase;  // once it is paid
    Stage stage;
  };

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
  void OnStorePurchaseDeferred(const std::string& purchaseId);
  void OnStorePurchaseSuccess(const StorePurchase& purchase);
  bool isAny(Payment::Stage stage) const;
  // That isn't paid yet, as far as anybody knows; null without one.
  Ref<Payment> findUnpaid(const std::string& purchaseId) const;
  void noteFound(const StorePurchase& purchase);
  Async<> complete(Ref<Payment> payment);
  // That nothing comes of a payment, or not yet; once for each.
  void tellOnce(const PurchaseAttemptData& attempt, PurchaseFailureReason reason);
  bool give(const PurchaseAttemptData& attempt);
  Async<std::optional<bool>> isGenuine(StorePurchase purchase, PurchaseAttemptData attempt);
  Async<> confirm(StorePurchase purchase);
  void start();
  void updatePrices();

  std::vector<Ref<Payment>> m_payments;
  Ref<StoreConnection> m_connection;
};

}  // namespace mirrowen
