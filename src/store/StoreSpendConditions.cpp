/*
 * Decides whether a player's real-money spending meets a StoreSpendOverTime condition.
 * resolveSpend turns the condition's time frame into a window, has the report records of that
 * window reduced to one figure, and holds the figure against a minimum and a maximum. The report
 * comes as purchase records and as daily records, and the parameter and the logic of the condition
 * choose between them. addStoreSpendOverTime is the only way in from outside: it registers
 * resolveSpend with the resolver.
 */
#include <algorithm>
#include <cmath>
#include <map>

#include "content/data/conditions/StoreHistoryFilters.h"
#include "content/data/conditions/StoreSpendOverTime.h"
#include "engine/Math.h"
#include "foundation/Injection.h"
#include "save/IPlayerModel.h"
#include "services/SessionTracker.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"
#include "store/IStoreManager.h"

namespace mirrowen {

namespace {

using Records = std::vector<StoreRegistryReportRecord>;

enum class AggregationOperation { Add, Max, Last, Mode, Count };
enum class AggregationValue { PurchaseCount, RealValue };

// Both ends belong to it.
struct Window {
  DateTime start, end;
};

Window resolveWindow(const StoreSpendOverTime& condition, const IPlayerModel& player) {
  const DateTime now = TimeUtil::now();
  const DateTime install = player.InstallTime();
  const AbstractStoreConditionTimeFrame* frame = condition.m_timeFrame.get();
  if (const auto* session = dynamic_cast<const GameSessionTimeFrame*>(frame)) {
    const SessionTracker* tracker = Injection::Get<SessionTracker>();
    // Without a tracker the session starts now, so the current session shrinks to one instant and
    // the other logic covers everything since install.
    const DateTime sessionStart = tracker ? tracker->sessionStartTime() : now;
    return session->m_logic == GameSessionTimeFrameLogic::CurrentSession ? Window{sessionStart, now}
                                                                         : Window{install, sessionStart};
  }
  if (const auto* range = dynamic_cast<const DateRangeTimeFrame*>(frame)) {
    return {range->m_startDate, range->m_endDate};
  }
  if (const auto* offset = dynamic_cast<const TimeOffsetTimeFrame*>(frame)) {
    // With now at day 30, install at day 0 and an offset of 7 days, AfterTimeSpan gives days 23 to
    // 30 and BeforeTimeSpan days 0 to 23. An offset longer than the time since install puts the
    // limit before the install; BeforeTimeSpan then yields a reversed window, which resolveSpend
    // turns down.
    const DateTime limit = now - offset->m_timeOffset;
    if (offset->m_compare == DurationConditionComparison::AfterTimeSpan) return {limit, now};
    if (offset->m_compare == DurationConditionComparison::BeforeTimeSpan) return {install, limit};
  }
  // No frame, or one of another kind, means the whole time since install.
  return {install, now};
}

// A rule of any other kind, or one without a reference, matches no record.
bool matches(const AbstractFilterRule& rule, const StoreRegistryReportRecord& record) {
  if (const auto* offer = dynamic_cast<const OfferIdFilterRule*>(&rule)) {
    return offer->m_offerId.hasReference() && offer->m_offerId.guid() == record.offerId;
  }
  const auto* placement = dynamic_cast<const PlacementFilterRule*>(&rule);
  return placement && placement->m_placement.hasReference() &&
         placement->m_placement.guid() == record.placement;
}

bool counts(const StoreSpendOverTime& condition, const StoreRegistryReportRecord& record) {
  if (record.realMoneyValueInCents < 1) return false;
  if (condition.m_placement.hasReference() && condition.m_placement.guid() != record.placement) return false;
  bool mustBeIncluded = false, isIncluded = false;
  // One matching Exclude rejects the record wherever it stands in the list, while one match is
  // enough among the other rules. With offers A and B included and placement P excluded, a sale of
  // A at P is out, a sale of A elsewhere counts, and a sale of offer C doesn't.
  for (const auto& rule : condition.m_filters) {
    if (!rule) continue;
    const bool isMatch = matches(*rule, record);
    if (rule->m_rule == FilterRuleType::Exclude) {
      if (isMatch) return false;
    } else {
      mustBeIncluded = true;
      isIncluded |= isMatch;
    }
  }
  return isIncluded || !mustBeIncluded;
}

// One figure over the records of the window that count; 0 when there are none.
int64_t GetPurchaseRecordsValue(const StoreSpendOverTime& condition,
                                const Records& records,
                                Window window,
                                AggregationOperation operation,
                                AggregationValue valueType) {
  int64_t result = 0;
  DateTime last;
  std::map<int32_t, int32_t> occurrences;
  for (const StoreRegistryReportRecord& record : records) {
    if (record.recordDate < window.start || record.recordDate > window.end || !counts(condition, record)) {
      continue;
    }
    const int32_t value =
        valueType == AggregationValue::RealValue ? record.realMoneyValueInCents : record.totalPurchaseCount;
    switch (operation) {
      case AggregationOperation::Add:
        result += value;
        break;
      case AggregationOperation::Max:
        result = std::max<int64_t>(result, value);
        break;
      case AggregationOperation::Last:
        // The records needn't be sorted; of several with the same date the one further down the
        // list wins.
        if (record.recordDate >= last) result = value;
        last = std::max(last, record.recordDate);
        break;
      case AggregationOperation::Mode:
        ++occurrences[value];
        break;
      case AggregationOperation::Count:
        ++result;
        break;
    }
  }
  int32_t most = 0;
  // The map runs from small to large values, so a tie goes to the later one: 99, 99, 499, 499, 999
  // gives 499. For the other operations the map is empty and the result stays as it is.
  for (const auto& [value, count] : occurrences) {
    if (count < most) continue;  // of equally frequent values the largest
    most = count;
    result = value;
  }
  return result;
}

// Nothing spent on nothing is 0.
int64_t average(int64_t sum, float divisor) {
  return divisor == 0 ? 0 : roundToInt(double(float(sum) / divisor));
}

int64_t resolveValue(const StoreSpendOverTime& condition, const StoreRegistryReport& report, Window window) {
  using enum AggregationOperation;
  using enum AggregationValue;
  const bool isValue = condition.m_parameter == StoreTimeSpendParameter::ValueInUsdCents;
  if (!isValue && condition.m_parameter != StoreTimeSpendParameter::RealPurchaseCount) return 0;
  const auto figure = [&](const Records& records, AggregationOperation operation, AggregationValue type) {
    return GetPurchaseRecordsValue(condition, records, window, operation, type);
  };
  const AggregationValue type = isValue ? RealValue : PurchaseCount;
  // A purchase is always one: how many there are at most is a question about days.
  const Records& records = isValue ? report.recordsPurchase : report.recordsDaily;
  // The total comes from the purchase records for both parameters; the averages below divide it.
  const int64_t total = figure(report.recordsPurchase, Add, type);
  switch (condition.m_logic) {
    case StoreTimeSpendLogic::Max:
      return figure(records, Max, type);
    case StoreTimeSpendLogic::Last:
      return figure(records, Last, type);
    case StoreTimeSpendLogic::Mode:
      return figure(records, Mode, type);
    case StoreTimeSpendLogic::Total:
      return total;
    case StoreTimeSpendLogic::AveragePerDay:
      // Days are rounded up: 900 cents in a window of 2.5 days are 300 a day. A window without
      // length gives 0.
      return average(total, std::ceil(float((window.end - window.start).totalDays())));
    case StoreTimeSpendLogic::AveragePerPurchase:
      // Divides by the purchases summed up, not by the number of records.
      return average(total, float(figure(report.recordsPurchase, Add, PurchaseCount)));
    case StoreTimeSpendLogic::AveragePerNonZeroDay:
      // Only daily records that pass the filters are counted, so 600 cents over three such records
      // make 200, however long the window is.
      return average(total, float(figure(report.recordsDaily, Count, PurchaseCount)));
  }
  return 0;
}

bool resolveSpend(const StoreSpendOverTime& condition) {
  const IPlayerModel* player = Injection::Get<IPlayerModel>();
  const IStoreManager* store = Injection::Get<IStoreManager>();
  if (!player || !store) return false;
  const Window window = resolveWindow(condition, *player);
  // Without this a reversed window would come out as 0 and could still meet a condition that has
  // only a maximum.
  if (window.end < window.start) return false;
  const int64_t value = resolveValue(condition, store->GetDailyReport(), window);
  // A negative limit is open, and both limits are inclusive: 500 and -1 hold from 500 upwards, 0
  // and 0 only for a figure of 0.
  return (condition.m_minValue < 0 || value >= condition.m_minValue) &&
         (condition.m_maxValue < 0 || value <= condition.m_maxValue);
}

}  // namespace

void addStoreSpendOverTime(DataConditionalResolver& resolver) {
  resolver.AddResolver<StoreSpendOverTime>(resolveSpend);
}

}  // namespace mirrowen
