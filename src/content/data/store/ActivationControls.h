#pragma once

#include "content/data/store/IStoreDurationContext.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class DataCondition;
class LiveOpEventId;
class LiveOpThemeId;
class StoreOfferId;
class StorePresentationRuleTrigger;

enum class DateTimeEventRelativeTo : int32_t { StartOfEvent = 0, EndOfEvent = 1 };

enum class DateTimeEventRelativeComparison : int32_t { Before = 0, After = 1 };

// A moment some time before or after an event's start or end.
class DateTimeRelative : public VeskItem {
 public:
  DateTime GetDate(const IStoreDurationContext& context) const;
  // For authors and testers, as everywhere below.
  std::string GetDescriptiveString() const;

  TimeSpan m_offset;
  DateTimeEventRelativeComparison m_comparison = DateTimeEventRelativeComparison::Before;
  DateTimeEventRelativeTo m_relativeTo = DateTimeEventRelativeTo::StartOfEvent;
  MIRROWEN_RECORD(DateTimeRelative, VeskItem)
};

// When something may be active: from its first instant up to, but not including, its last.
class AbstractActivationControlDateRange : public VeskItem {
 public:
  // What is relative to an event is never valid without one.
  virtual bool IsDateValid(const IStoreDurationContext* context, DateTime now) const = 0;
  // The minimum date without an event that is needed.
  virtual DateTime GetEndDate(const IStoreDurationContext* context) const = 0;
  virtual std::string GetDescriptiveString() const = 0;

  MIRROWEN_RECORD(AbstractActivationControlDateRange, VeskItem)

 protected:
  AbstractActivationControlDateRange() = default;
};

class ActivationControlAbsoluteDateRange : public AbstractActivationControlDateRange {
 public:
  bool IsDateValid(const IStoreDurationContext*, DateTime now) const override {
    return m_startDate <= now && now < m_endDate;
  }
  DateTime GetEndDate(const IStoreDurationContext*) const override { return m_endDate; }
  std::string GetDescriptiveString() const override;

  DateTime m_startDate;
  DateTime m_endDate;
  MIRROWEN_RECORD(ActivationControlAbsoluteDateRange, AbstractActivationControlDateRange)
};

class ActivationControlRelativeDateRange : public AbstractActivationControlDateRange {
 public:
  bool IsDateValid(const IStoreDurationContext* context, DateTime now) const override;
  DateTime GetEndDate(const IStoreDurationContext* context) const override;
  std::string GetDescriptiveString() const override;

  Ref<DateTimeRelative> m_startDate;
  Ref<DateTimeRelative> m_endDate;
  MIRROWEN_RECORD(ActivationControlRelativeDateRange, AbstractActivationControlDateRange)
};

// Follows the last run of an event, whoever owns the control.
class ActivationControlRelativeLiveOpDateRange : public ActivationControlRelativeDateRange {
 public:
  VeskItemReference<LiveOpEventId> m_LiveOpId;
  VeskItemReference<LiveOpThemeId> m_ThemeId;
  MIRROWEN_RECORD(ActivationControlRelativeLiveOpDateRange, ActivationControlRelativeDateRange)
};

// Decides when a placement, a rule or a product is active.
class AbstractStoreActivationControlDefinition : public VeskItem {
 public:
  // The kind's name, where there is nothing to add.
  virtual std::string GetDescriptiveString() const;

  MIRROWEN_RECORD(AbstractStoreActivationControlDefinition, VeskItem)

 protected:
  AbstractStoreActivationControlDefinition() = default;
};

class TriggerActivationControlDefinition : public AbstractStoreActivationControlDefinition {
 public:
  std::string GetDescriptiveString() const override;

  Ref<AbstractActivationControlDateRange> m_DateRange;
  std::vector<Ref<DataCondition>> m_disqualifyConditions;
  std::vector<Ref<StorePresentationRuleTrigger>> m_activateTriggers;
  std::vector<Ref<StorePresentationRuleTrigger>> m_deactivateTriggers;
  MIRROWEN_RECORD(TriggerActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

class ConditionalActivationControlDefinition : public AbstractStoreActivationControlDefinition {
 public:
  std::string GetDescriptiveString() const override;

  Ref<AbstractActivationControlDateRange> m_DateRange;
  std::vector<Ref<DataCondition>> m_disqualifyConditions;
  std::vector<Ref<DataCondition>> m_conditions;
  MIRROWEN_RECORD(ConditionalActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

// Always.
class StaticActivationControlDefinition : public AbstractStoreActivationControlDefinition {
  MIRROWEN_RECORD(StaticActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

// Once for each player.
class UniqueOfferActivationControlDefinition : public AbstractStoreActivationControlDefinition {
 public:
  std::string GetDescriptiveString() const override;

  Ref<AbstractActivationControlDateRange> m_DateRange;
  VeskItemReference<StoreOfferId> m_offerId;
  std::vector<Ref<StorePresentationRuleTrigger>> m_activateTriggers;
  MIRROWEN_RECORD(UniqueOfferActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

// Only while its owner says so.
class ScriptedActivationControlDefinition : public AbstractStoreActivationControlDefinition {
  MIRROWEN_RECORD(ScriptedActivationControlDefinition, AbstractStoreActivationControlDefinition)
};

extern const IVeskUnion AbstractActivationControlDateRangeInheritance;

extern const IVeskUnion AbstractStoreActivationControlDefinitionInheritance;

}  // namespace mirrowen
