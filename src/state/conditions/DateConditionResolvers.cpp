/*
 * Answers conditions about dates and elapsed time and gives an end time for some of them.
 * addDateConditions hands these functions to the resolver, which calls them anew at every
 * question, so nothing is remembered here. Dates and lengths come from the condition's record. The
 * start or the last occurrence comes from whatever stands in the ConditionContextObject at that
 * moment; without one, those conditions don't hold.
 */
#include "content/data/conditions/DateConditions.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionContextObject.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/ConditionTimeUtils.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/conditions/IDurationSourceTarget.h"

namespace mirrowen {

static bool resolveDate(const CurrentDateCondition& condition) {
  DateTime now;
  // Without a time neither comparison holds, so AfterDate and BeforeDate are opposites only once
  // the time is known. The exact date belongs to AfterDate.
  if (!ConditionTimeUtils::GetTrustedTime(now)) return false;
  switch (condition.m_compare) {
    case DateConditionComparison::AfterDate:
      return now >= condition.m_date;
    case DateConditionComparison::BeforeDate:
      return now < condition.m_date;
  }
  return false;
}

static bool resolveDuration(const DurationCondition& condition) {
  const auto* source = ConditionContextObject<IDurationSourceTarget>::Get();
  DateTime now;
  if (!source || !source->HasDurationSinceDate() || !ConditionTimeUtils::GetTrustedTime(now)) return false;
  const TimeSpan elapsed = now - source->GetDurationSinceDate();
  // A start that still lies ahead gives a negative span. Without this line BeforeTimeSpan would
  // hold before the thing has begun.
  if (elapsed < TimeSpan()) return false;
  switch (condition.m_compare) {
    case DurationConditionComparison::AfterTimeSpan:
      return elapsed >= condition.m_timeSpan;
    case DurationConditionComparison::BeforeTimeSpan:
      return elapsed < condition.m_timeSpan;
  }
  return false;
}

static bool resolveRepeating(const RepeatingTimeSpanCondition& condition) {
  const auto* source = ConditionContextObject<IRepeatingTimeSpanSourceTarget>::Get();
  // With a maximum of 3, counts 0 to 2 pass and a count of 3 doesn't.
  if (!source || source->GetOccurrenceCount() >= condition.m_maxOccurrences) return false;
  // The device noted when it last came up, so its clock counts, unless the server's is asked for.
  DateTime now = TimeUtil::deviceTime();
  // OptionalServerTime stays with the device's clock. Under RequireServerTime the call puts the
  // server's time into now, and there is no falling back when it fails.
  if (DataConditionalResolver::Instance().CurrentResolveOptions() == ResolveOptions::RequireServerTime &&
      !ConditionTimeUtils::ResolveWithServerTime(now)) {
    return false;
  }
  // Exactly the span is not enough here, unlike AfterTimeSpan above.
  return now - source->GetLastOccurrenceDate() > condition.m_timeSpan;
}

static DateTime currentTime() {
  DateTime now;
  ConditionTimeUtils::ResolveWithServerTime(now);
  return now;
}

void addDateConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<CurrentDateCondition>(resolveDate);
  resolver.AddEndTime<CurrentDateCondition>(
      [](const CurrentDateCondition& condition, std::optional<DateTime>) {
        return condition.m_compare == DateConditionComparison::AfterDate ? condition.m_date : currentTime();
      });

  resolver.AddResolver<CurrentDateRangeCondition>([](const CurrentDateRangeCondition& condition) {
    DateTime now;
    // The start belongs to the range and the end doesn't, so two ranges that meet at one date
    // never hold together.
    return ConditionTimeUtils::GetTrustedTime(now) && now >= condition.m_startDate &&
           now < condition.m_endDate;
  });
  resolver.AddEndTime<CurrentDateRangeCondition>([](const CurrentDateRangeCondition& condition,
                                                    std::optional<DateTime>) { return condition.m_endDate; });

  resolver.AddResolver<DurationCondition>(resolveDuration);
  resolver.AddEndTime<DurationCondition>(
      [](const DurationCondition& condition, std::optional<DateTime> startTime) {
        // The moment at which the elapsed time reaches the span: a start at 10:00 and two hours
        // give 12:00. Without a start the span counts from now, so the answer moves along with
        // each question.
        return (startTime ? *startTime : currentTime()) + condition.m_timeSpan;
      });

  resolver.AddResolver<RepeatingTimeSpanCondition>(resolveRepeating);
}

}  // namespace mirrowen
