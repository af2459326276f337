#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Async.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

struct StorePurchase;

// What a payment is for, as the player saw it when he set out to pay.
struct PurchaseLink {
  std::string purchaseId;  // that the game gave it
  std::string sessionId;
  DateTime timestamp;
  std::string productId, productGuid;
  std::string transactionId;     // once the platform's store has told it
  std::string productPlacement;  // empty without one
  bool failed = false;
  DateTime failedTimestamp;
};

// One price is that of many offers, and a payment may arrive days later, when offers and prices are others.
// These links are kept with the player's data from before the store is asked until the goods are there.
struct PurchaseLinks {
  // Before the platform's store is asked. False: it can't be kept, and nothing may be bought.
  static Async<bool> Start(std::string storeId, PurchaseLink link);
  static void SetPaid(const StorePurchase& purchase);
  // Only by what identifies it: no payment is ever taken for another one.
  static std::optional<PurchaseLink> Find(const StorePurchase& purchase);
  // Returns what it was for.
  static std::optional<PurchaseLink> Fail(const std::string& purchaseId);
  // A payment for that product may still come.
  static bool IsAwaited(const std::string& productId);
  // What the store would tell of the first payment that has a link; none without any.
  static std::optional<StorePurchase> FindAwaited();
  // The player has the goods. Links that have failed go with it.
  static void Finish(const StorePurchase& purchase);
  // After ten days or as long as content wants, and one day after they failed. Those of payments that still
  // wait for their goods stay.
  static Async<> RemoveObsoleteRecords(std::vector<StorePurchase> waiting);
};

}  // namespace mirrowen
