/*
 * Numbers the fields of activation controls and their date ranges, lists the kinds of both in
 * unions, works out dates relative to an event, and puts ranges and controls into words. A
 * relative range passes its context to its two DateTimeRelative points, and each takes the start
 * or end of the event and shifts it by an offset. The event's dates are read from the context at
 * each call and nothing is kept in between. The descriptions are built along the same path, with
 * the range asking its points for their text.
 */
#include "content/data/store/ActivationControls.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreOfferId.h"
#include "content/framework/Fields.h"
#include "engine/EnumNames.h"
#include "engine/TimeText.h"

namespace mirrowen {

MIRROWEN_FIELDS(DateTimeRelative, FIELD(2, m_offset), FIELD(1, m_comparison), FIELD(0, m_relativeTo))

MIRROWEN_FIELDS(AbstractActivationControlDateRange)

MIRROWEN_FIELDS(ActivationControlAbsoluteDateRange, FIELD(1, m_startDate), FIELD(2, m_endDate))

MIRROWEN_FIELDS(ActivationControlRelativeDateRange, FIELD(1, m_startDate), FIELD(2, m_endDate))

MIRROWEN_FIELDS(ActivationControlRelativeLiveOpDateRange, FIELD(1, m_LiveOpId), FIELD(2, m_ThemeId))

MIRROWEN_FIELDS(AbstractStoreActivationControlDefinition)

MIRROWEN_FIELDS(TriggerActivationControlDefinition,
                FIELD(7, m_DateRange).of(AbstractActivationControlDateRangeInheritance),
                FIELD(1, m_disqualifyConditions).of(DataConditionInheritance),
                FIELD(3, m_activateTriggers).of(StorePresentationRuleTriggerInheritance),
                FIELD(5, m_deactivateTriggers).of(StorePresentationRuleTriggerInheritance))

MIRROWEN_FIELDS(ConditionalActivationControlDefinition,
                FIELD(5, m_DateRange).of(AbstractActivationControlDateRangeInheritance),
                FIELD(1, m_disqualifyConditions).of(DataConditionInheritance),
                FIELD(3, m_conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(StaticActivationControlDefinition)

MIRROWEN_FIELDS(UniqueOfferActivationControlDefinition,
                FIELD(4, m_DateRange).of(AbstractActivationControlDateRangeInheritance),
                FIELD(1, m_offerId),
                FIELD(2, m_activateTriggers).of(StorePresentationRuleTriggerInheritance))

MIRROWEN_FIELDS(ScriptedActivationControlDefinition)

MIRROWEN_UNION(AbstractActivationControlDateRangeInheritance,
               {&AbstractActivationControlDateRange::Record, 0},
               {&ActivationControlAbsoluteDateRange::Record, 1},
               {&ActivationControlRelativeDateRange::Record, 2},
               {&ActivationControlRelativeLiveOpDateRange::Record, 3})

MIRROWEN_UNION(AbstractStoreActivationControlDefinitionInheritance,
               {&AbstractStoreActivationControlDefinition::Record, 0},
               {&TriggerActivationControlDefinition::Record, 1},
               {&ConditionalActivationControlDefinition::Record, 2},
               {&StaticActivationControlDefinition::Record, 3},
               {&UniqueOfferActivationControlDefinition::Record, 4},
               {&ScriptedActivationControlDefinition::Record, 5})

DateTime DateTimeRelative::GetDate(const IStoreDurationContext& context) const {
  // Any value other than EndOfEvent counts from the start of the event.
  const DateTime date =
      m_relativeTo == DateTimeEventRelativeTo::EndOfEvent ? context.GetEndDate() : context.GetStartDate();
  // The direction comes from m_comparison, not from the offset. For an event that starts at 12:00
  // and an offset of two hours, Before gives 10:00 and After gives 14:00.
  switch (m_comparison) {
    case DateTimeEventRelativeComparison::Before:
      return date - m_offset;
    case DateTimeEventRelativeComparison::After:
      return date + m_offset;
  }
  // Reached only when m_comparison holds a number outside the two named values; the event's date
  // is then returned without a shift.
  return date;
}

bool ActivationControlRelativeDateRange::IsDateValid(const IStoreDurationContext* context,
                                                     DateTime now) const {
  // The null checks come first because the context and both points are dereferenced after them.
  // The start is included and the end is not: in a range from 10:00 to 14:00, 10:00 is valid and
  // 14:00 is not. If the end works out at or before the start, no moment is valid.
  return context && m_startDate && m_endDate && m_startDate->GetDate(*context) <= now &&
         now < m_endDate->GetDate(*context);
}

DateTime ActivationControlRelativeDateRange::GetEndDate(const IStoreDurationContext* context) const {
  // Without a context or an end point the result is a default DateTime. The start point plays no
  // part, so a range that lacks one still reports its end although IsDateValid is false for it.
  return context && m_endDate ? m_endDate->GetDate(*context) : DateTime();
}

// ---- In words

std::string DateTimeRelative::GetDescriptiveString() const {
  // Gives the offset first, then the direction, then the point it counts from. The enum names are
  // looked up by number, hence the casts.
  return toClockText(m_offset) + " " +
         std::string(enumName<DateTimeEventRelativeComparison>(int32_t(m_comparison))) + " " +
         std::string(enumName<DateTimeEventRelativeTo>(int32_t(m_relativeTo)));
}

std::string ActivationControlAbsoluteDateRange::GetDescriptiveString() const {
  // The second date is the first instant at which the range is no longer valid.
  return "from " + toIsoText(m_startDate) + " to " + toIsoText(m_endDate);
}

std::string ActivationControlRelativeDateRange::GetDescriptiveString() const {
  // A missing point becomes an empty text, so a range without a start still reads "from", two
  // spaces, "to" and its end.
  const auto tell = [](const Ref<DateTimeRelative>& point) {
    return point ? point->GetDescriptiveString() : std::string();
  };
  return "from " + tell(m_startDate) + " to " + tell(m_endDate);
}

std::string AbstractStoreActivationControlDefinition::GetDescriptiveString() const {
  // The static and scripted kinds have no wording of their own and use this one.
  return std::string(recordType().name);
}

std::string TriggerActivationControlDefinition::GetDescriptiveString() const {
  // Tells only the sizes of the trigger lists and leaves out the date range and the disqualifying
  // conditions. Two triggers to activate and one to deactivate give "Trigger Activation 2 Activate
  // Triggers, 1 Deactivate Triggers".
  return "Trigger Activation " + std::to_string(m_activateTriggers.size()) + " Activate Triggers, " +
         std::to_string(m_deactivateTriggers.size()) + " Deactivate Triggers";
}

std::string ConditionalActivationControlDefinition::GetDescriptiveString() const {
  // Counts m_conditions alone; the disqualifying conditions are not in the number.
  return "Conditional Activation " + std::to_string(m_conditions.size()) + " Conditions";
}

std::string UniqueOfferActivationControlDefinition::GetDescriptiveString() const {
  // The offer can be null, and the brackets then stay empty: "Unique Offer #cms[].". The
  // parentheses around the choice below are needed because + binds tighter than ?:.
  const StoreOfferId* offer = m_offerId.value();
  return "Unique Offer #cms[" + (offer ? offer->guid().toString() : "") + "].";
}

}  // namespace mirrowen
