/*
 * Remembers in the player's data what each payment was meant for, with one entry per store id that
 * holds a JSON list of links. Start adds a link before the purchase, SetPaid adds the transaction
 * id, Fail marks it, and Finish removes it once the goods are there. There is no cache: each of
 * these loads the list, changes it and saves it whole. RemoveObsoleteRecords clears out what was
 * never finished, judged by the server's time.
 */
#include "store/bank/PurchaseLinks.h"

#include <algorithm>
#include <set>
#include <vector>

#include "content/data/shared/FeatureDefinition.h"
#include "engine/Json.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/IPlayerDataService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/PlayerDataKeys.h"
#include "state/TimeUtil.h"
#include "state/features/FeatureModel.h"
#include "store/bank/IAPService.h"

namespace mirrowen {

using Links = std::vector<PurchaseLink>;

static IPlayerDataService& playerData() { return *IServiceManager::Find<IPlayerDataService>(); }

// The links of one price. The names in it are a promise to the backend.
static std::string keyOf(const std::string& storeId) {
  // With a prefix of "P" and a store id of "gems.small" this is "P:gems.small". storeIdOf takes it
  // apart again and has to follow any change here.
  return std::string(PlayerDataKeys::Bank_PurchaseRecord.prefix) + ":" + storeId;
}

// An empty text is written as a default Json value and not as an empty string.
static Json asJson(const std::string& text) { return text.empty() ? Json() : Json(text); }

static Json asJson(const PurchaseLink& link) {
  Json record = Json::object();
  record.set("purchaseId", asJson(link.purchaseId));
  record.set("sessionId", asJson(link.sessionId));
  record.set("timestamp", toIsoText(link.timestamp));
  record.set("productId", asJson(link.productId));
  record.set("productGuid", asJson(link.productGuid));
  record.set("transactionId", asJson(link.transactionId));
  record.set("productPlacement", asJson(link.productPlacement));
  record.set("failed", link.failed);
  record.set("failedTimestamp", toIsoText(link.failedTimestamp));
  return record;
}

static PurchaseLink linkOf(const Json& record) {
  // Both times begin as default values and stay so if their text can't be parsed; such a record is
  // still read.
  PurchaseLink link{.purchaseId = record["purchaseId"].text(),
                    .sessionId = record["sessionId"].text(),
                    .timestamp = {},
                    .productId = record["productId"].text(),
                    .productGuid = record["productGuid"].text(),
                    .transactionId = record["transactionId"].text(),
                    .productPlacement = record["productPlacement"].text(),
                    .failed = record["failed"].boolean(),
                    .failedTimestamp = {}};
  (void)parseIsoText(record["timestamp"].text(), link.timestamp);
  (void)parseIsoText(record["failedTimestamp"].text(), link.failedTimestamp);
  return link;
}

// Returns nothing for a text that can't be read, which is not the same as an empty list:
// RemoveObsoleteRecords leaves such an entry alone, while read takes it for empty.
static std::optional<Links> tryToRead(const std::string& text) {
  Links links;
  try {
    const Json state = Json::parse(text);
    for (const Json& record : state["records"].elements()) links.push_back(linkOf(record));
  } catch (const std::exception& exception) {
    // It stays, and is read several times a second while a payment waits.
    static std::set<std::string> told;
    // Only the first failure of each distinct text is logged, as insert reports whether it was
    // new.
    if (told.insert(text).second)
      Log::Exception("StoreDynamicProductLink:FailedToDeserializeState", exception);
    return std::nullopt;
  }
  return links;
}

// What can't be read is as good as nothing.
static Links read(const std::string& text) { return tryToRead(text).value_or(Links()); }

static Links load(const std::string& storeId) {
  const std::string key = keyOf(storeId);
  for (const UserDataValue& value : playerData().TryGetRepeatedData(PlayerDataKeys::Bank_PurchaseRecord)) {
    if (value.Key == key) return read(value.Value);
  }
  return {};
}

// An empty list clears the entry instead of storing one without records. Only Start waits for the
// request and looks at its result.
static Ref<SequentialServiceRequest> save(const std::string& storeId, const Links& links) {
  if (links.empty()) return playerData().ClearPlayerDataValue(keyOf(storeId));
  Json records = Json::list();
  for (const PurchaseLink& link : links) records.add(asJson(link));
  Json state = Json::object();
  state.set("storeId", storeId);
  state.set("records", records);
  return playerData().SavePlayerDataValue(keyOf(storeId), state.write(), UserDataValuePermission::Private);
}

// The transaction id decides first and the purchase id only if no link has that transaction. With
// links (p1, t1) and (p2, none), a purchase of p2 with t1 finds the first. Empty ids match
// nothing. The iterator points into the caller's list and is good only until that changes.
static auto find(Links& links, const StorePurchase& purchase) {
  const auto byTransaction = std::ranges::find_if(links, [&](const PurchaseLink& link) {
    return !link.transactionId.empty() && link.transactionId == purchase.transactionId;
  });
  if (byTransaction != links.end()) return byTransaction;
  return std::ranges::find_if(links, [&](const PurchaseLink& link) {
    return !link.purchaseId.empty() && link.purchaseId == purchase.purchaseId;
  });
}

// What is written down has the server's time, as far as that can be known.
static Async<> refreshTime() {
  auto* clock = IServiceManager::Find<IServerTimeService>();
  // Half an hour is still fresh enough: after 30 minutes nothing is asked, after 31 the time is
  // fetched. Whether that worked is not looked at here.
  if (!clock || clock->GetTimeSinceRefresh() <= TimeSpan::fromMinutes(30)) co_return;
  co_await answerOf(clock->RefreshServerTime());
}

Async<bool> PurchaseLinks::Start(std::string storeId, PurchaseLink link) {
  co_await refreshTime();
  link.timestamp = TimeUtil::now();
  // Loaded only after the wait. From here to save nothing suspends, so no other change to the same
  // entry can slip in between and be overwritten.
  Links links = load(storeId);
  links.push_back(std::move(link));
  auto saving = save(storeId, links);
  co_return saving && (co_await answerOf(std::move(saving)))->isSuccess();
}

void PurchaseLinks::SetPaid(const StorePurchase& purchase) {
  Links links = load(purchase.storeId);
  const auto link = find(links, purchase);
  if (link == links.end())
    return Log::Error(
        "StoreDynamicProductLink:PerformPurchaseUpdate: Failed to find a matching record for a purchase of "
        "product " +
        purchase.storeId + " " + purchase.productGuid + ".");
  // The store may tell of the same purchase again; then there is nothing to save.
  if (link->transactionId == purchase.transactionId) return;
  link->transactionId = purchase.transactionId;
  save(purchase.storeId, links);
}

std::optional<PurchaseLink> PurchaseLinks::Find(const StorePurchase& purchase) {
  Links links = load(purchase.storeId);
  const auto link = find(links, purchase);
  return link == links.end() ? std::nullopt : std::optional(*link);
}

static std::vector<UserDataValue> allLinks() {
  return playerData().TryGetRepeatedData(PlayerDataKeys::Bank_PurchaseRecord);
}

// Cuts at the first colon, so a store id may contain colons itself but the prefix may not.
static std::string storeIdOf(const UserDataValue& value) { return value.Key.substr(value.Key.find(':') + 1); }

// Only the purchase id is known here, not the store id, so all entries are searched.
std::optional<PurchaseLink> PurchaseLinks::Fail(const std::string& purchaseId) {
  for (const UserDataValue& value : allLinks()) {
    Links links = read(value.Value);
    const auto link = std::ranges::find(links, purchaseId, &PurchaseLink::purchaseId);
    if (link == links.end()) continue;
    // Copied before the mark is set: the first call for a purchase returns a link with failed
    // still false, and a later one returns it as true.
    const PurchaseLink found = *link;
    // A repeated failure keeps the time of the first, from which the day until removal is counted.
    if (!std::exchange(link->failed, true)) {
      link->failedTimestamp = TimeUtil::now();
      save(storeIdOf(value), links);
    }
    return found;
  }
  return std::nullopt;
}

bool PurchaseLinks::IsAwaited(const std::string& productId) {
  return std::ranges::any_of(allLinks(), [&](const UserDataValue& value) {
    return std::ranges::any_of(read(value.Value), [&](const PurchaseLink& link) {
      // A link that was paid still counts, until Finish removes it.
      return !link.failed && link.productId == productId;
    });
  });
}

std::optional<StorePurchase> PurchaseLinks::FindAwaited() {
  for (const UserDataValue& value : allLinks()) {
    // Returns at the very first link, failed or not; the outer loop only goes on past entries
    // without links. Receipt, store and order id stay empty because links don't keep them.
    for (const PurchaseLink& link : read(value.Value))
      return StorePurchase{.transactionId = link.transactionId,
                           .storeId = storeIdOf(value),
                           .purchaseId = link.purchaseId,
                           .productGuid = link.productGuid,
                           .receipt = {},
                           .store = {},
                           .orderId = {}};
  }
  return std::nullopt;
}

void PurchaseLinks::Finish(const StorePurchase& purchase) {
  Links links = load(purchase.storeId);
  if (links.empty()) return;
  const auto done = find(links, purchase);
  if (done != links.end()) links.erase(done);
  // Of a paid, a failed and an open link for one price, finishing the paid one leaves just the
  // open one. If none is left, save clears the entry.
  std::erase_if(links, [](const PurchaseLink& link) { return link.failed; });
  save(purchase.storeId, links);
}

// A payment that comes after that can only be told by what it says itself.
static void tellRemoval(const std::string& key, const PurchaseLink& link) {
  const std::string started = toIsoText(link.timestamp);
  Log::MessageRelease("IAPDynamicPricePointService: removed record " + key + "\ntimestamp: " + started +
                      ", failed: " + (link.failed ? "True" : "False") + ", failedTimestamp: " +
                      toIsoText(link.failedTimestamp) + ".\nProductLinkRecord (purchase: " + link.purchaseId +
                      ", session: " + link.sessionId + ", ts: " + started + ", product: " + link.productId +
                      ", productGuid: " + link.productGuid + ", transaction: " + link.transactionId +
                      ", placement: " + link.productPlacement + ")");
}

Async<> PurchaseLinks::RemoveObsoleteRecords(std::vector<StorePurchase> waiting) {
  const GameFeature* cleanup = FeatureModel::GetFeature(GameFeature::Store_DynamicPricePointsCleanup);
  if (!cleanup || !cleanup->IsActive()) co_return;
  const TimeSpan kept = cleanup->definition()->GetKeyValue("CleanupTime", TimeSpan::fromDays(10));
  co_await refreshTime();
  const auto* clock = IServiceManager::Find<IServerTimeService>();
  const auto now = clock ? clock->GetServerTime() : std::nullopt;
  // Without a server time nothing is removed, as the device's own clock could be wrong by days.
  if (!now) co_return;
  const DateTime cutoff = *now - kept;
  Log::Message("IAPDynamicPricePointService: Attempting removal of obsolete records, cutoff time: " +
               toIsoText(cutoff));
  const auto isWaiting = [&](const PurchaseLink& link) {
    return std::ranges::any_of(waiting, [&](const StorePurchase& purchase) {
      // Either id is enough to keep a link, since it may have been saved before its transaction
      // was known.
      return link.purchaseId == purchase.purchaseId || link.transactionId == purchase.transactionId;
    });
  };
  // With ten days kept and now on day 20, a link started on day 9 goes and one of day 11 stays. If
  // the latter failed on day 18 it goes too, being more than a day past its failure.
  const auto isObsolete = [&](const PurchaseLink& link) {
    return !isWaiting(link) &&
           (link.timestamp < cutoff || (link.failed && link.failedTimestamp < *now - TimeSpan::fromDays(1)));
  };
  for (const UserDataValue& value : allLinks()) {
    auto links = tryToRead(value.Value);
    if (!links) continue;  // another version of the game may know what it is
    for (const PurchaseLink& link : *links) {
      if (isObsolete(link)) tellRemoval(value.Key, link);
    }
    // Saved only if something was removed or the entry holds no links at all, in which case save
    // clears it.
    if (std::erase_if(*links, isObsolete) > 0 || links->empty()) save(storeIdOf(value), *links);
  }
}

}  // namespace mirrowen
