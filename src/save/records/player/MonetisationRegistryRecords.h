/*
 * Remembers what happened to the presentation rules, products and offers of the store. The
 * registry holds three lists of entries, and each entry holds its records in one list typed by
 * their base. Code that reads such a list can ask any record for its date, its money value and its
 * count through the base, whether it stands for one event or for a whole day.
 */
#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class MonetisationRegistryActivationRecordDto;
class MonetisationRegistryObjectDto;
class StoreOfferId;

// Zero is the default of a new seen record, so a record whose type was not set reads as Unknown.
enum class SeenType : int32_t {
  Unknown = 0,
  Popup = 1,
  BankCell = 2,
  Trigger = 3,
};

// What happened to an object of the store: one record an event. The records live in lists that are searched
// by date.
class MonetisationObjectRecordDto : public VeskItem {
 public:
  CmsId m_structureId;
  std::string m_sessionId;

  // The date under which a record is found. Each subclass picks which of its own dates that is.
  virtual DateTime recordDate() const = 0;
  // Zero unless overridden, so a sum over a mixed list needs no check for records without money.
  virtual int32_t realMoneyValueInCents() const { return 0; }
  // One record counts as one, also for views and activations, which do not override this. A
  // purchase and a daily record with 3 purchases add up to 4.
  virtual int32_t totalPurchaseCount() const { return 1; }
  MIRROWEN_RECORD(MonetisationObjectRecordDto, VeskItem)
};

// An activation that has ended.
class MonetisationObjectActivationRecordDto : public MonetisationObjectRecordDto {
 public:
  DateTime m_dateActivated;
  DateTime m_dateDeactivated;
  DateTime m_dateSeen;

  // Filed under its end: an activation that ran from day 1 to day 5 has the date of day 5.
  DateTime recordDate() const override { return m_dateDeactivated; }
  MIRROWEN_RECORD(MonetisationObjectActivationRecordDto, MonetisationObjectRecordDto)
};

class MonetisationObjectSeenRecordDto : public MonetisationObjectRecordDto {
 public:
  DateTime m_timestamp;
  SeenType m_type = SeenType::Unknown;

  DateTime recordDate() const override { return m_timestamp; }
  MIRROWEN_RECORD(MonetisationObjectSeenRecordDto, MonetisationObjectRecordDto)
};

class MonetisationObjectPurchasedRecordDto : public MonetisationObjectRecordDto {
 public:
  DateTime m_timestamp;
  // Whole cents, so sums stay exact: a price of 4.99 is kept as 499.
  int32_t m_valueInCents = 0;

  DateTime recordDate() const override { return m_timestamp; }
  int32_t realMoneyValueInCents() const override { return m_valueInCents; }
  // Finds, once, where the product of this record's entry was sold and under which offer.
  void UpdateCMSReferences(const MonetisationRegistryObjectDto& entry);
  // Has a placement to return only after UpdateCMSReferences has found one; the same goes for the
  // offer id below.
  AbstractStorePlacementDefinition* PlacementReference() const { return m_placement.get(); }
  StoreOfferId* OfferId() const { return m_offerId.get(); }
  MIRROWEN_RECORD(MonetisationObjectPurchasedRecordDto, MonetisationObjectRecordDto)

 private:
  // Not saved, so it is false again on a freshly loaded record and the first call looks the
  // product up anew.
  bool m_referencesAreKnown = false;
  // Weak, because the content belongs to others; the record does not keep it alive.
  Weak<AbstractStorePlacementDefinition> m_placement;
  Weak<StoreOfferId> m_offerId;
};

// One day of an object, summed up for reports.
class MonetisationObjectDailyRecordDto : public MonetisationObjectRecordDto {
 public:
  DateTime m_date;
  int32_t m_seenTimes = 0;
  int32_t m_purchaseTimes = 0;
  int32_t m_valueInCents = 0;

  DateTime recordDate() const override { return m_date; }
  int32_t realMoneyValueInCents() const override { return m_valueInCents; }
  // The one override of the count: a day with views but no purchases gives 0.
  int32_t totalPurchaseCount() const override { return m_purchaseTimes; }
  MIRROWEN_RECORD(MonetisationObjectDailyRecordDto, MonetisationObjectRecordDto)
};

// Holds the tags 0 to 4 of the record types. A new subclass needs an entry there before m_records
// can carry it through a save.
extern const IVeskUnion MonetisationObjectRecordDtoInheritance;

// All that is remembered of one presentation rule, product or unique offer.
class MonetisationRegistryObjectDto : public VeskItem {
 public:
  CmsId m_cmsDefinitionId;
  std::vector<Ref<MonetisationObjectRecordDto>> m_records;
  // Saved in its own slot; nothing here derives it from the values of the records.
  int32_t m_valueInCents = 0;
  MIRROWEN_RECORD(MonetisationRegistryObjectDto, VeskItem)
};

// The three lists share one entry type, so it is the list, not the entry, that tells a rule from a
// product or an offer.
class MonetisationRegistryDto : public VeskItem {
 public:
  std::vector<Ref<MonetisationRegistryObjectDto>> m_presentationRules;
  std::vector<Ref<MonetisationRegistryObjectDto>> m_products;
  std::vector<Ref<MonetisationRegistryObjectDto>> m_offers;
  MIRROWEN_RECORD(MonetisationRegistryDto, VeskItem)
};

// The records below are of former versions; nothing holds one any more.
class MonetisationRegistryPresentationRuleDto : public VeskItem {
 public:
  CmsId m_presentationRuleDefinitionId;
  std::vector<Ref<MonetisationRegistryActivationRecordDto>> m_activationRecords;
  int32_t m_pastActivations = 0;
  MIRROWEN_RECORD(MonetisationRegistryPresentationRuleDto, VeskItem)
};

// Carries the same fields as MonetisationObjectActivationRecordDto with its base, less the session
// id.
class MonetisationRegistryActivationRecordDto : public VeskItem {
 public:
  CmsId m_structureId;
  DateTime m_dateActivated;
  DateTime m_dateDeactivated;
  DateTime m_dateSeen;
  MIRROWEN_RECORD(MonetisationRegistryActivationRecordDto, VeskItem)
};

class MonetisationRegistryPurchaseRecordDto : public VeskItem {
 public:
  CmsId m_structureId;
  // One record gathers many purchases here, where MonetisationObjectPurchasedRecordDto stands for
  // a single one.
  std::vector<DateTime> m_purchaseDates;
  int32_t m_pastPurchases = 0;
  MIRROWEN_RECORD(MonetisationRegistryPurchaseRecordDto, VeskItem)
};

}  // namespace mirrowen
