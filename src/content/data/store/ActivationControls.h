#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventId;
class LiveOpThemeId;
class StorePresentationRuleTrigger;

class AbstractActivationControlDateRange;
class DateTimeRelative;
class StoreOfferId;

enum class DateTimeEventRelativeTo : int32_t {
  StartOfEvent = 0,
  EndOfEvent = 1,
};

enum class DateTimeEventRelativeComparison : int32_t {
  Before = 0,
  After = 1,
};

// DRAFT
class AbstractActivationControlDateRange : public VeskItem {
  MIRROWEN_RECORD(AbstractActivationControlDateRange, VeskItem)
};

// DRAFT
class AbstractStoreActivationControlDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractStoreActivationControlDefinition, VeskItem)
};

// DRAFT
class StoreOfferId : public VeskTableItem {
  MIRROWEN_RECORD(StoreOfferId, VeskTableItem)
};

class TriggerActivationControlDefinition : public AbstractStoreActivationControlDefinition {
 public:
  std::vector<Ref<DataCondition>> m_disqualifyConditions;
  std::vector<Ref<StorePresentationRuleTrigger>> m_activateTriggers;
  std::vector<Ref<StorePresentationRuleTrigger>> m_deactivateTriggers;
  Ref<AbstractActivationControlDateRange> m_DateRange;
  MIRROWEN_RECORD(TriggerActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

class ConditionalActivationControlDefinition : public AbstractStoreActivationControlDefinition {
 public:
  std::vector<Ref<DataCondition>> m_disqualifyConditions;
  std::vector<Ref<DataCondition>> m_conditions;
  Ref<AbstractActivationControlDateRange> m_DateRange;
  MIRROWEN_RECORD(ConditionalActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

class UniqueOfferActivationControlDefinition : public AbstractStoreActivationControlDefinition {
 public:
  VeskItemReference<StoreOfferId> m_offerId;
  std::vector<Ref<StorePresentationRuleTrigger>> m_activateTriggers;
  Ref<AbstractActivationControlDateRange> m_DateRange;
  MIRROWEN_RECORD(UniqueOfferActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

class ActivationControlAbsoluteDateRange : public AbstractActivationControlDateRange {
 public:
  DateTime m_startDate;  // DRAFT absent: minimum date-time
  DateTime m_endDate;  // DRAFT absent: minimum date-time
  MIRROWEN_RECORD(ActivationControlAbsoluteDateRange, AbstractActivationControlDateRange)
};

class ActivationControlRelativeDateRange : public AbstractActivationControlDateRange {
 public:
  Ref<DateTimeRelative> m_startDate;
  Ref<DateTimeRelative> m_endDate;
  MIRROWEN_RECORD(ActivationControlRelativeDateRange, AbstractActivationControlDateRange)
};

class ActivationControlRelativeLiveOpDateRange : public ActivationControlRelativeDateRange {
 public:
  VeskItemReference<LiveOpEventId> m_LiveOpId;
  VeskItemReference<LiveOpThemeId> m_ThemeId;
  MIRROWEN_RECORD(ActivationControlRelativeLiveOpDateRange, ActivationControlRelativeDateRange)
};

class DateTimeRelative : public VeskItem {
 public:
  DateTimeEventRelativeTo m_relativeTo = {};
  DateTimeEventRelativeComparison m_comparison = {};
  TimeSpan m_offset;
  MIRROWEN_RECORD(DateTimeRelative, VeskItem)
};

extern const IVeskUnion AbstractStoreActivationControlDefinitionInheritance;

extern const IVeskUnion AbstractActivationControlDateRangeInheritance;

}  // namespace mirrowen
