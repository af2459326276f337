#pragma once

#include <string>
#include <vector>

#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "store/framework/StorePricePoint.h"

namespace mirrowen {

enum class PurchaseFailureReason : int32_t {
  PurchasingUnavailable = 0,
  ExistingPurchasePending = 1,
  ProductUnavailable = 2,
  SignatureInvalid = 3,
  UserCancelled = 4,
  PaymentDeclined = 5,
  DuplicateTransaction = 6,
  Unknown = 7,
};

// Something that was bought in the platform's store. What it says is only worth something once the receipt
// was verified.
struct StorePurchase {
  std::string transactionId;
  std::string storeId;      // what was paid for
  std::string purchaseId;   // that the game gave it
  std::string productGuid;  // the row of the product that was on offer
  std::string receipt;
  std::string store;    // whose it is
  std::string orderId;  // by which that store's people find it
};

// The platform's store, which takes the money. In the shell's context; missing where there is none.
//
// It keeps every purchase that was paid for until the game has confirmed it: a game that ends between the
// payment and the goods loses nothing.
class IIAPService : public Object {
 public:
  struct Product {
    std::string storeId;
    StoreProductMetadata metadata;
  };

  Event<> onInitialized;
  Event<const std::string&> onInitializationFailed;  // with the reason
  Event<const StorePurchase&> onPurchased;
  Event<const std::string&, PurchaseFailureReason> onPurchaseFailed;  // of that purchase id
  // It will be paid later, if at all, and is then among those that wait.
  Event<const std::string&> onPurchaseDeferred;

  // With all that can be bought there. Does nothing for one that is ready.
  virtual void Initialise(const std::vector<Product>& products) = 0;
  virtual bool IsInitialized() const = 0;
  virtual std::vector<Product> GetProductList() const = 0;
  // Paid for, and not confirmed.
  virtual std::vector<StorePurchase> GetPendingPurchases() const = 0;

  virtual void PurchaseItem(const std::string& storeId,
                            const std::string& purchaseId,
                            const std::string& productGuid) = 0;
  // Whether the store stands by it. Throws when it can't be asked.
  virtual Async<bool> VerifyReceipt(StorePurchase purchase) = 0;
  // The player has the goods. A store that can't be told now tells of the purchase again.
  virtual void ConfirmPendingPurchase(const std::string& transactionId) = 0;
};

}  // namespace mirrowen
