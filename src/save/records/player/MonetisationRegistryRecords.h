#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class MonetisationObjectRecordDto;
class MonetisationRegistryActivationRecordDto;
class MonetisationRegistryObjectDto;

enum class SeenType : int32_t {
  Unknown = 0,
  Popup = 1,
  BankCell = 2,
  Trigger = 3,
};

class MonetisationRegistryDto : public VeskItem {
 public:
  std::vector<Ref<MonetisationRegistryObjectDto>> m_presentationRules;
  std::vector<Ref<MonetisationRegistryObjectDto>> m_products;
  std::vector<Ref<MonetisationRegistryObjectDto>> m_offers;
  MIRROWEN_RECORD(MonetisationRegistryDto, VeskItem)
};

class MonetisationRegistryObjectDto : public VeskItem {
 public:
  CmsId m_cmsDefinitionId;
  std::vector<Ref<MonetisationObjectRecordDto>> m_records;
  int32_t m_valueInCents = 0;
  MIRROWEN_RECORD(MonetisationRegistryObjectDto, VeskItem)
};

class MonetisationObjectRecordDto : public VeskItem {
 public:
  CmsId m_structureId;
  std::string m_sessionId;
  MIRROWEN_RECORD(MonetisationObjectRecordDto, VeskItem)
};

class MonetisationObjectActivationRecordDto : public VeskTableItem {
 public:
  DateTime m_dateActivated;  // DRAFT absent: minimum date-time
  DateTime m_dateDeactivated;  // DRAFT absent: minimum date-time
  DateTime m_dateSeen;  // DRAFT absent: minimum date-time
  MIRROWEN_RECORD(MonetisationObjectActivationRecordDto, VeskTableItem)
};

class MonetisationObjectSeenRecordDto : public VeskTableItem {
 public:
  DateTime m_timestamp;  // DRAFT absent: minimum date-time
  SeenType m_type = {};
  MIRROWEN_RECORD(MonetisationObjectSeenRecordDto, VeskTableItem)
};

class MonetisationObjectPurchasedRecordDto : public VeskTableItem {
 public:
  DateTime m_timestamp;  // DRAFT absent: minimum date-time
  int32_t m_valueInCents = 0;
  MIRROWEN_RECORD(MonetisationObjectPurchasedRecordDto, VeskTableItem)
};

class MonetisationObjectDailyRecordDto : public VeskTableItem {
 public:
  DateTime m_date;  // DRAFT absent: minimum date-time
  int32_t m_seenTimes = 0;
  int32_t m_purchaseTimes = 0;
  int32_t m_valueInCents = 0;
  MIRROWEN_RECORD(MonetisationObjectDailyRecordDto, VeskTableItem)
};

class MonetisationRegistryPresentationRuleDto : public VeskItem {
 public:
  CmsId m_presentationRuleDefinitionId;
  std::vector<Ref<MonetisationRegistryActivationRecordDto>> m_activationRecords;
  int32_t m_pastActivations = 0;
  MIRROWEN_RECORD(MonetisationRegistryPresentationRuleDto, VeskItem)
};

class MonetisationRegistryActivationRecordDto : public VeskItem {
 public:
  CmsId m_structureId;
  DateTime m_dateActivated;  // DRAFT absent: minimum date-time
  DateTime m_dateDeactivated;  // DRAFT absent: minimum date-time
  DateTime m_dateSeen;  // DRAFT absent: minimum date-time
  MIRROWEN_RECORD(MonetisationRegistryActivationRecordDto, VeskItem)
};

class MonetisationRegistryPurchaseRecordDto : public VeskItem {
 public:
  CmsId m_structureId;
  std::vector<DateTime> m_purchaseDates;
  int32_t m_pastPurchases = 0;
  MIRROWEN_RECORD(MonetisationRegistryPurchaseRecordDto, VeskItem)
};

extern const IVeskUnion MonetisationObjectRecordDtoInheritance;

}  // namespace mirrowen
