/*
 * Keeps a history of what happened to each product row and each offer, and sums it up in reports.
 * The Register methods build a record and pass it to add(), which files it under the product and,
 * if there is one, its offer, then tells the store of the change. Product and offer reports are
 * counted afresh on each call. The daily report is cached instead, until a purchase or a Load
 * drops it. Loading also thins out the history, so a report may show fewer views after it than
 * before.
 */
#include "store/framework/StoreRegistry.h"

#include <algorithm>
#include <limits>

#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StorePlacements.h"
#include "content/framework/VeskItemUtil.h"
#include "foundation/Injection.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/registry/MonetisationRegistryModel.h"
#include "services/SessionTracker.h"
#include "state/TimeUtil.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"

namespace mirrowen {

using Record = MonetisationObjectRecordDto;
using ObjectRecord = MonetisationRegistryObjectDto;

static std::string currentSession() {
  const auto* tracker = Injection::Get<SessionTracker>();
  return tracker ? tracker->sessionId() : "";
}

// Rebuilds the list newest first and keeps one seen and one activation record, while other kinds
// all stay. Seen at 10:00, bought for 499 at 11:00 and seen at 12:00 becomes the 12:00 view and
// the purchase, with a value of 499.
static void cleanUp(ObjectRecord& object) {
  std::vector<Ref<Record>> records = object.m_records;
  std::erase(records, nullptr);
  // The order decides which view and activation survive: the first one met is kept, so it has to
  // be the latest.
  std::ranges::stable_sort(records, std::ranges::greater(), &Record::recordDate);
  object.m_records.clear();
  object.m_valueInCents = 0;
  bool hasSeen = false, hasActivation = false;
  for (const Ref<Record>& record : records) {
    if (dynamic_cast<MonetisationObjectSeenRecordDto*>(record.get())) {
      if (std::exchange(hasSeen, true)) continue;
    } else if (dynamic_cast<MonetisationObjectActivationRecordDto*>(record.get())) {
      if (std::exchange(hasActivation, true)) continue;
    }
    // Negative values count as 0, and the sum is made in 64 bits before it is capped. Two records
    // of 1500000000 give 2147483647 instead of overflowing.
    const int64_t value = int64_t(object.m_valueInCents) + std::max(record->realMoneyValueInCents(), 0);
    object.m_valueInCents = int32_t(std::min<int64_t>(value, std::numeric_limits<int32_t>::max()));
    object.m_records.push_back(record);
  }
}

static std::vector<Ref<ObjectRecord>> loadRecords(const std::vector<Ref<ObjectRecord>>& saved) {
  std::vector<Ref<ObjectRecord>> records;
  for (const auto& object : saved) {
    const auto isSame = [&](const auto& known) {
      return known->m_cmsDefinitionId.m_Guid == object->m_cmsDefinitionId.m_Guid;
    };
    // The null check has to stay first, as isSame dereferences the object. Of several objects with
    // the same guid the first is kept and the others are dropped, not merged.
    if (!object || !object->m_cmsDefinitionId.IsValid() || object->m_records.empty() ||
        std::ranges::any_of(records, isSame)) {
      continue;
    }
    cleanUp(*object);
    records.push_back(object);
  }
  return records;
}

void StoreManagerRegistry::Load(const MonetisationRegistryModel& saved) {
  // The cached report was counted from the records that are about to be replaced.
  m_dailyReport.reset();
  m_products = loadRecords(saved.GetRegistryProductRecords());
  m_offers = loadRecords(saved.GetRegistryOfferRecords());
  m_presentationRules = saved.GetRegistryPresentationRuleRecords();
}

void StoreManagerRegistry::Save(MonetisationRegistryModel& model) const {
  model.SetRegistry(m_products, m_presentationRules, m_offers);
}

// The objects live on the heap, so the returned reference holds when the list grows later.
static ObjectRecord& findOrAdd(std::vector<Ref<ObjectRecord>>& objects, const VeskIdentifiedItem& item) {
  const auto found = std::ranges::find_if(
      objects, [&](const auto& object) { return object->m_cmsDefinitionId.m_Guid == item.guid(); });
  if (found != objects.end()) return **found;
  objects.push_back(make<ObjectRecord>());
  objects.back()->m_cmsDefinitionId = CmsId(item);
  return *objects.back();
}

// What happens to a product happens to its offer too. That has no place in the store, and what was paid
// counts once.
void StoreManagerRegistry::add(const AbstractStoreProduct& product, const Ref<Record>& record) {
  record->m_sessionId = currentSession();
  record->m_structureId = CmsId(product.id(), product.guid());
  // Filed under the content row, so products made from the same row share one history; the record
  // itself names the single product.
  ObjectRecord& object = findOrAdd(m_products, product.Definition());
  object.m_records.push_back(record);
  object.m_valueInCents += record->realMoneyValueInCents();
  const auto* feature = product.GetFeature<ProductFeatureOfferId>();
  if (const StoreOfferId* offer = feature ? feature->OfferId() : nullptr) {
    // The offer needs a record of its own, because clearing fields in a shared one would change
    // the product's too. A purchase of 499 thus stands as 499 under the product and as 0 under the
    // offer.
    const Ref<Record> same = VeskItemUtil::Duplicate(*record);
    same->m_structureId = {};
    if (auto* purchase = dynamic_cast<MonetisationObjectPurchasedRecordDto*>(same.get()))
      purchase->m_valueInCents = 0;
    findOrAdd(m_offers, *offer).m_records.push_back(same);
  }
  m_store.RegisterChange();
}

void StoreManagerRegistry::RegisterSeen(const AbstractStoreProduct& product, SeenType type) {
  auto record = make<MonetisationObjectSeenRecordDto>();
  record->m_timestamp = TimeUtil::now();
  record->m_type = type;
  add(product, record);
}

void StoreManagerRegistry::RegisterDeactivate(const AbstractStoreProduct& product) {
  // The deactivation date must be set before this is called. A product that was active for no time
  // at all, say from 10:00 to 10:00, leaves no record.
  if (product.DateActivated() >= product.DateDeactivated()) return;
  auto record = make<MonetisationObjectActivationRecordDto>();
  record->m_dateActivated = product.DateActivated();
  record->m_dateDeactivated = product.DateDeactivated();
  add(product, record);
}

void StoreManagerRegistry::RegisterPurchase(const AbstractStoreProduct& product) {
  auto record = make<MonetisationObjectPurchasedRecordDto>();
  record->m_timestamp = TimeUtil::now();
  const auto* plain = dynamic_cast<const StoreProduct*>(&product);
  // Other kinds of product are recorded as bought with a value of 0.
  record->m_valueInCents = plain ? plain->ValueInCents() : 0;
  add(product, record);
  // Views and activations leave the cached report alone, since it counts purchases only.
  m_dailyReport.reset();
}

static void count(StoreRegistryObjectReportPart& part, const Record& record) {
  const DateTime date = record.recordDate();
  if (dynamic_cast<const MonetisationObjectSeenRecordDto*>(&record)) {
    ++part.seenTimes;
    part.lastSeenTimestamp = std::max(part.lastSeenTimestamp, date);
  } else if (dynamic_cast<const MonetisationObjectActivationRecordDto*>(&record)) {
    ++part.activeTimes;
  } else if (dynamic_cast<const MonetisationObjectPurchasedRecordDto*>(&record)) {
    ++part.purchaseTimes;
    part.valueInUsdCents += record.realMoneyValueInCents();
    part.lastPurchaseTimestamp = std::max(part.lastPurchaseTimestamp, date);
  } else if (const auto* day = dynamic_cast<const MonetisationObjectDailyRecordDto*>(&record)) {
    // A day record carries sums, so they are added whole: two single views and a day with 3 make
    // 5.
    part.seenTimes += day->m_seenTimes;
    part.purchaseTimes += day->m_purchaseTimes;
    part.lastSeenTimestamp = std::max(part.lastSeenTimestamp, date);
    part.lastPurchaseTimestamp = std::max(part.lastPurchaseTimestamp, date);
  }
}

// A day as a whole belongs to no session.
static void count(StoreRegistryReportParts& parts, const Record& record, DateTime now) {
  count(parts.totals, record);
  const bool isOfDay = dynamic_cast<const MonetisationObjectDailyRecordDto*>(&record) != nullptr;
  // This means the last 24 hours, not the calendar day: a record from 23:00 is still current at
  // 22:59 the next day and past at 23:00.
  const bool isToday = !isOfDay && now - record.recordDate() < TimeSpan::fromDays(1);
  count(isToday ? parts.currentDay : parts.pastDays, record);
  // A day record ends up in the totals and the past days. Any other record is also counted in one
  // of the session parts.
  if (isOfDay) return;
  count(record.m_sessionId == currentSession() ? parts.currentSession : parts.pastSessions, record);
}

static StoreRegistryObjectReport reportOf(const std::vector<Ref<ObjectRecord>>& objects, const Guid& guid) {
  StoreRegistryObjectReport report;
  const auto object =
      std::ranges::find_if(objects, [&](const auto& o) { return o->m_cmsDefinitionId.m_Guid == guid; });
  // Something without history gets an empty report rather than an error.
  if (object == objects.end()) return report;
  // Read once, so all records are split at the same moment.
  const DateTime now = TimeUtil::now();
  for (const Ref<Record>& record : (*object)->m_records) count(report, *record, now);
  return report;
}

StoreRegistryObjectReport StoreManagerRegistry::GetProductReport(const Guid& definition) const {
  return reportOf(m_products, definition);
}

StoreRegistryObjectReport StoreManagerRegistry::GetOfferReport(const Guid& offer) const {
  return reportOf(m_offers, offer);
}

// The reference is good until the next RegisterPurchase or Load, both of which drop the report.
const StoreRegistryReport& StoreManagerRegistry::GetDailyReport() const {
  if (m_dailyReport) return *m_dailyReport;
  m_dailyReport.emplace();
  const DateTime now = TimeUtil::now();
  auto& purchases = m_dailyReport->recordsPurchase;
  // Offers are left out because their purchases are copies of these and would be counted twice.
  for (const auto& object : m_products) {
    // Rows that have brought in no money are skipped whole, but a purchase worth 0 still counts in
    // a row that has.
    if (object->m_valueInCents <= 0) continue;
    for (const Ref<Record>& record : object->m_records) {
      auto* purchase = dynamic_cast<MonetisationObjectPurchasedRecordDto*>(record.get());
      if (!purchase) continue;
      count(*m_dailyReport, *purchase, now);
      // Done before the placement and the offer are read. Either may be null, which puts an empty
      // guid in the report.
      purchase->UpdateCMSReferences(*object);
      const auto* placement = purchase->PlacementReference();
      const auto* offer = purchase->OfferId();
      purchases.push_back({.recordDate = purchase->m_timestamp,
                           .realMoneyValueInCents = purchase->m_valueInCents,
                           .placement = placement ? placement->guid() : Guid(),
                           .offerId = offer ? offer->guid() : Guid()});
    }
  }
  // Oldest first, as the loop below compares each purchase with the last day alone; unsorted, one
  // day could appear twice.
  std::ranges::stable_sort(purchases, {}, &StoreRegistryReportRecord::recordDate);
  auto& days = m_dailyReport->recordsDaily;
  for (const StoreRegistryReportRecord& purchase : purchases) {
    // Two purchases on 1 May and one on 3 May give two entries, with counts 2 and 1. A day without
    // purchases has no entry.
    if (days.empty() || days.back().recordDate != purchase.recordDate.date()) {
      days.emplace_back();
      days.back().recordDate = purchase.recordDate.date();
      days.back().totalPurchaseCount = 0;
    }
    ++days.back().totalPurchaseCount;
    days.back().realMoneyValueInCents += purchase.realMoneyValueInCents;
  }
  return *m_dailyReport;
}

}  // namespace mirrowen
