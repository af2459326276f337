/*
 * Plays a platform store that takes no money: it offers the products it was given, lets a purchase
 * end as paid, deferred or cancelled, and keeps unconfirmed ones in a JSON file. PurchaseItem
 * makes the purchase, asks the player if there is somebody to ask, and hands it to pay, which
 * picks the outcome for end. There the ledger is written before the game hears of a payment, so
 * handlers already find it among the pending ones. ConfirmPendingPurchase takes it out again.
 */
#include "store/bank/MockIAPService.h"

#include <algorithm>
#include <utility>

#include "engine/Files.h"
#include "engine/Guid.h"
#include "engine/Json.h"
#include "foundation/Log.h"

namespace mirrowen {

static Json write(const StorePurchase& purchase) {
  Json entry = Json::object();
  entry.set("transactionId", purchase.transactionId);
  entry.set("storeId", purchase.storeId);
  entry.set("purchaseId", purchase.purchaseId);
  entry.set("productGuid", purchase.productGuid);
  entry.set("receipt", purchase.receipt);
  entry.set("store", purchase.store);
  entry.set("orderId", purchase.orderId);
  return entry;
}

// The keys must stay the same as in write, or what was saved can't be found again at the next
// start.
static StorePurchase read(const Json& entry) {
  return {.transactionId = entry["transactionId"].text(),
          .storeId = entry["storeId"].text(),
          .purchaseId = entry["purchaseId"].text(),
          .productGuid = entry["productGuid"].text(),
          .receipt = entry["receipt"].text(),
          .store = entry["store"].text(),
          .orderId = entry["orderId"].text()};
}

MockIAPService::MockIAPService(std::filesystem::path ledger) : m_ledgerFile(std::move(ledger)) {
  ReadLedger();
}

void MockIAPService::ReadLedger() {
  m_ledger.clear();
  try {
    // When readFile yields nothing, the ledger is simply empty and nothing is logged.
    const Json saved = Json::parse(engine::readFile(m_ledgerFile).value_or("[]"));
    for (const Json& entry : saved.elements()) m_ledger.push_back(read(entry));
  } catch (const std::exception& exception) {
    Log::Exception("The ledger of the stand-in store can't be read: ", exception);
  }
}

bool MockIAPService::writeLedger(const std::vector<StorePurchase>& purchases) {
  Json entries = Json::list();
  for (const StorePurchase& purchase : purchases) entries.add(write(purchase));
  try {
    engine::replaceFile(m_ledgerFile, entries.write());
  } catch (const std::exception& exception) {
    Log::Exception("The ledger of the stand-in store can't be written: ", exception);
    return false;
  }
  // Memory follows only after the file was replaced, so a failed write leaves m_ledger as it was.
  m_ledger = purchases;
  return true;
}

void MockIAPService::Initialise(const std::vector<Product>& products) {
  if (m_isInitialized) return;
  if (failures != 0) {
    // From 2 it goes to 1 and then to 0, so two attempts fail and the third succeeds. From -1 it
    // would go to -2 and is held at -1, so every attempt fails.
    failures = std::max(failures - 1, -1);
    onInitializationFailed.raise("Purchasing unavailable -- more details: the stand-in was told to fail");
    return;
  }
  m_products = products;
  m_isInitialized = true;
  onInitialized.raise();
}

void MockIAPService::FailAgain(int32_t times) {
  failures = times;
  m_isInitialized = false;
  Initialise(std::vector(m_products));
}

void MockIAPService::SetOpen(bool isOpen) {
  m_isOpen = isOpen;
  if (IsInitialized()) onInitialized.raise();
}

void MockIAPService::PurchaseItem(const std::string& storeId,
                                  const std::string& purchaseId,
                                  const std::string& productGuid) {
  const auto product = std::ranges::find(m_products, storeId, &Product::storeId);
  if (product == m_products.end()) {
    onPurchaseFailed.raise(purchaseId, PurchaseFailureReason::ProductUnavailable);
    return;
  }
  const StorePurchase purchase{.transactionId = Guid::unique().toString(),
                               .storeId = storeId,
                               .purchaseId = purchaseId,
                               .productGuid = productGuid,
                               .receipt = Guid::unique().toString(),
                               .store = "StandIn",
                               .orderId = "CAT-" + Guid::unique().toString().substr(0, 8)};
  if (!ask) return pay(purchase);
  // The answer may come long after this call, so it holds its own copy of the purchase and only a
  // weak reference to the service, and does nothing once that is gone.
  ask(*product, [weak = Weak<MockIAPService>(this), purchase](bool isBought) {
    if (!weak) return;
    if (isBought) {
      weak->pay(purchase);
    } else {
      weak->onPurchaseFailed.raise(purchase.purchaseId, PurchaseFailureReason::UserCancelled);
    }
  });
}

void MockIAPService::pay(const StorePurchase& purchase) {
  // Taken out before anything else runs, so it counts for one purchase only, and its callbacks can
  // already set up the next.
  const auto rehearsal = std::exchange(nextPurchase, std::nullopt);
  if (!rehearsal) return end(purchase, useDeferredPurchases ? Outcome::Deferred : Outcome::Paid);
  if (rehearsal->before) rehearsal->before();
  end(purchase, rehearsal->outcome);
  if (rehearsal->after) rehearsal->after();
}

void MockIAPService::end(const StorePurchase& purchase, Outcome outcome) {
  if (outcome == Outcome::Cancelled)
    return onPurchaseFailed.raise(purchase.purchaseId, PurchaseFailureReason::UserCancelled);
  // A deferred purchase goes into the ledger as well and is pending from then on; a cancelled one
  // never gets there.
  std::vector<StorePurchase> ledger = m_ledger;
  ledger.push_back(purchase);
  if (!writeLedger(ledger)) {
    onPurchaseFailed.raise(purchase.purchaseId, PurchaseFailureReason::PurchasingUnavailable);
  } else if (outcome == Outcome::Deferred) {
    onPurchaseDeferred.raise(purchase.purchaseId);
  } else {
    onPurchased.raise(purchase);
  }
}

Async<bool> MockIAPService::VerifyReceipt(StorePurchase purchase) {
  // A confirmed purchase has left the ledger and no longer verifies. The purchase id is not
  // compared.
  co_return std::ranges::any_of(m_ledger, [&](const StorePurchase& paid) {
    return paid.transactionId == purchase.transactionId && paid.storeId == purchase.storeId &&
           paid.productGuid == purchase.productGuid && paid.receipt == purchase.receipt;
  });
}

void MockIAPService::ConfirmPendingPurchase(const std::string& transactionId) {
  // Works on a copy: if the file can't be written, the purchase stays pending.
  std::vector<StorePurchase> ledger = m_ledger;
  std::erase_if(ledger, [&](const StorePurchase& paid) { return paid.transactionId == transactionId; });
  writeLedger(ledger);
}

}  // namespace mirrowen
