#pragma once

#include <optional>
#include <vector>

#include "engine/Guid.h"
#include "engine/Time.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class AbstractStoreProductDefinition;
class StoreOfferId;

// What happened to an object of the store over some time.
struct StoreRegistryObjectReportPart {
  int32_t seenTimes = 0;
  int32_t activeTimes = 0;
  int32_t purchaseTimes = 0;
  int32_t valueInUsdCents = 0;
  DateTime lastPurchaseTimestamp;
  DateTime lastSeenTimestamp;
};

struct StoreRegistryReportParts {
  StoreRegistryObjectReportPart currentSession;
  StoreRegistryObjectReportPart pastSessions;
  StoreRegistryObjectReportPart currentDay;  // the last 24 hours
  StoreRegistryObjectReportPart pastDays;
  StoreRegistryObjectReportPart totals;
};

struct StoreRegistryObjectReport : StoreRegistryReportParts {
  bool isActive = false;  // now
};

struct StoreRegistryReportRecord {
  DateTime recordDate;
  int32_t realMoneyValueInCents = 0;
  int32_t totalPurchaseCount = 1;
  // The content rows of the place where the product was bought and of the offer that it was; empty for a day.
  Guid placement;
  Guid offerId;
};

// The purchases for real money. Its parts are as of the first look since the last purchase.
struct StoreRegistryReport : StoreRegistryReportParts {
  std::vector<StoreRegistryReportRecord> recordsPurchase;  // one a purchase
  std::vector<StoreRegistryReportRecord> recordsDaily;     // one a day that had any, dated at its start
};

// How often a product can be bought, and whether it still can.
struct StoreStock {
  int32_t maxStock = 0;
  bool hasStock = false;
};

// In the meta game's context.
class IStoreManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Of an object without any record, all is zero; of none, that is an error too.
  virtual StoreRegistryObjectReport GetProductReport(const AbstractStoreProductDefinition* product) const = 0;
  virtual StoreRegistryObjectReport GetOfferReport(const StoreOfferId* offer) const = 0;
  virtual const StoreRegistryReport& GetDailyReport() const = 0;
  // Of the product that carries the offer; none when no product does, or when its stock has no limit.
  virtual std::optional<StoreStock> GetOfferStock(const StoreOfferId* offer) const = 0;

 protected:
  ~IStoreManager() = default;
};

}  // namespace mirrowen
