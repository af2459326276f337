#pragma once

#include <filesystem>
#include <functional>
#include <optional>

#include "store/bank/IAPService.h"

namespace mirrowen {

// The store of machines that have none: it takes no money, and says so. Otherwise it is as strict as a real
// one. What was bought stays in its ledger, a file of its own, until the game has confirmed it, and only what
// stands there is worth anything.
class MockIAPService final : public IIAPService {
 public:
  explicit MockIAPService(std::filesystem::path ledger);

  // As it is at a start.
  void ReadLedger();

  // Asks the player, and calls with the answer. Without anybody to ask, everything is bought.
  using Answer = std::function<void(bool isBought)>;
  std::function<void(const Product& product, Answer answer)> ask;
  // A closed one can't be reached.
  void SetOpen(bool isOpen);
  // So many attempts to reach it will fail; -1 for all.
  int32_t failures = 0;
  // The same for one that is there already: it goes, and tries at once.
  void FailAgain(int32_t times);
  // The next purchases are paid for later.
  bool useDeferredPurchases = false;
  // How the next purchase ends, whatever else was chosen, and what happens right before and after the game
  // hears of it.
  enum class Outcome : int32_t { Paid, Deferred, Cancelled };
  struct Rehearsal {
    Outcome outcome;
    std::function<void()> before, after;
  };
  std::optional<Rehearsal> nextPurchase;

  void Initialise(const std::vector<Product>& products) override;
  bool IsInitialized() const override { return m_isInitialized && m_isOpen; }
  std::vector<Product> GetProductList() const override { return m_products; }
  std::vector<StorePurchase> GetPendingPurchases() const override { return m_ledger; }
  void PurchaseItem(const std::string& storeId,
                    const std::string& purchaseId,
                    const std::string& productGuid) override;
  Async<bool> VerifyReceipt(StorePurchase purchase) override;
  void ConfirmPendingPurchase(const std::string& transactionId) override;

 private:
  void pay(const StorePurchase& purchase);
  void end(const StorePurchase& purchase, Outcome outcome);
  bool writeLedger(const std::vector<StorePurchase>& purchases);

  const std::filesystem::path m_ledgerFile;
  std::vector<Product> m_products;
  std::vector<StorePurchase> m_ledger;  // paid and not confirmed
  bool m_isInitialized = false;
  bool m_isOpen = true;
};

}  // namespace mirrowen
