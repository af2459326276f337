/*
 * Answers the content's conditions about live events: whether one runs or was played, how far its
 * goals or shop upgrades are, what season pass is owned, and where the present lies between its
 * dates. addLiveOpConditions hands the resolver one function per condition type, and for some of
 * them a second one that gives a date. No state is kept here. The running event is looked up anew
 * for every answer, so an answer holds only for the moment of asking. What a missing event means
 * differs by condition and is settled in each function.
 */
#include "content/data/conditions/LiveOpConditions.h"

#include <algorithm>
#include <stdexcept>

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "save/IRegistryModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "state/conditions/ConditionComparisonUtil.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/ConditionTimeUtils.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// The first feature of the running event that is a T, or null.
template <class T>
static const T* findFeature(const VeskItemReference<LiveOpEventId>& eventId) {
  // Null stands both for no running event and for an event without the feature.
  // resolveCompletionRate looks up the event itself because it has to tell the two apart.
  const ILiveOpEvent* event = RunningEvent(eventId.value());
  return event ? event->TryGetFeatureProcessor<T>() : nullptr;
}

// Without a running event there is no end to wait for, which DateTime::max() expresses. The
// optional date is ignored.
template <class Condition>
static DateTime endOfEvent(const Condition& condition, std::optional<DateTime>) {
  const ILiveOpEvent* event = RunningEvent(condition.m_eventId.value());
  return event ? event->GetEndDate() : DateTime::max();
}

// Both pass conditions share this; the member pointer picks which pass is asked about. No season
// counts as not owned, so the negated condition is true then. A season without the pass feature is
// an error in content and gives false, negated or not.
static bool resolveSeasonPass(const DataCondition& condition,
                              bool negateLogic,
                              bool (ISeasonPassLiveOpFeature::*isOwned)() const) {
  const ILiveOpEvent* event = RunningSeason();
  if (!event) return negateLogic;
  const auto* seasonPass = event->TryGetFeatureProcessor<ISeasonPassLiveOpFeature>();
  if (!seasonPass) {
    Log::Error(std::string(condition.recordType().name) + ": Could not find SeasonPassLiveOpFeature");
    return false;
  }
  // Comparing with != flips the answer only when negated: owned and negated gives false, not owned
  // and negated gives true.
  return (seasonPass->*isOwned)() != negateLogic;
}

// A null theme accepts every theme, and then even a null result counts as played. With a theme,
// the result must exist and carry the same id.
static bool wasPlayed(const LiveOpEventId& eventId, const LiveOpThemeId* theme) {
  const auto hasTheme = [theme](const Ref<AbstractLiveOpResultDto>& result) {
    return !theme || (result && result->m_themeId.Equals(theme->guid()));
  };
  if (const ILiveOpsManager* manager = Injection::Get<ILiveOpsManager>()) {
    // One matching run among all is enough. With runs in themes A and B, asking for B is true
    // here, while the registry path below looks at A alone.
    return std::ranges::any_of(manager->GetResults(eventId), hasTheme);
  }
  // Before the events are there, only the first time counts.
  const IRegistryModel* registry = Injection::Get<IRegistryModel>();
  if (!registry) return false;
  const auto results = registry->GetLiveOpEventResults(eventId);
  return !results.empty() && hasTheme(results[0]);
}

// An event id that doesn't resolve counts as not played, so the negated condition is true for it.
static bool resolvePlayed(const HasPlayedLiveOpCondition& condition) {
  const LiveOpEventId* eventId = condition.m_eventId.value();
  return (eventId && wasPlayed(*eventId, condition.m_themeId.value())) != condition.m_negateLogic;
}

static bool resolveRunning(const LiveOpRunningCondition& condition) {
  const ILiveOpEvent* event = RunningEvent(condition.m_eventId.value());
  // The two forms are not opposites: while an event is only foreshadowed, both are false, as it is
  // there but doesn't run yet.
  return condition.m_liveOpNotRunning ? !event : event && !event->isForeshadowing();
}

static bool resolveProgress(const LiveOpProgressCondition& condition) {
  const auto* goals = findFeature<ILiveOpFeatureGoalProvider>(condition.m_eventId);
  const auto goalIndex = goals ? goals->activeGoalIndex() : std::nullopt;
  // The optional is tested, not the number, so goal index 0 is compared like any other. Content's
  // number goes first and the event's second; swapping them would turn "higher" into "lower".
  return goalIndex &&
         ConditionComparisonUtil::ResolveInt(condition.m_compare, condition.m_liveOpMilestone, *goalIndex);
}

static bool resolveCompletionRate(const LiveOpCompletionRateCondition& condition) {
  const ILiveOpEvent* event = RunningEvent(condition.m_eventId.value());
  if (!event) return false;
  const auto* goals = event->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  // An event without goals has nothing left to complete, so it passes whatever the comparison
  // says. Only a missing event fails.
  return !goals || ConditionComparisonUtil::ResolveDouble(
                       condition.m_compare, condition.m_completionRate, goals->GetTotalProgress());
}

// Gives the date on which the answer turns. For an event from the 1st to the 10th and a span of
// two days, that is the 3rd when counted from the start and the 8th when counted back from the
// end. Before and After share the date; resolveDuration chooses the side.
static DateTime durationDate(const LiveOpDurationCondition& condition, std::optional<DateTime>) {
  const ILiveOpEvent* event = RunningEvent(condition.m_eventId.value());
  if (!event) return DateTime::max();
  switch (condition.m_liveOpComparison) {
    case LiveOpDurationConditionComparison::FromStartDate_After:
    case LiveOpDurationConditionComparison::FromStartDate_Before:
      return event->GetStartDate() + condition.m_timeSpan;
    case LiveOpDurationConditionComparison::FromEndDate_After:
    case LiveOpDurationConditionComparison::FromEndDate_Before:
      return event->GetEndDate() - condition.m_timeSpan;
  }
  throw std::out_of_range("LiveOpDurationCondition: no such comparison");
}

static bool resolveDuration(const LiveOpDurationCondition& condition) {
  DateTime now;
  // The event has to be checked here as well: durationDate gives DateTime::max() without one, and
  // every "before" would then be true. Without a trusted time the answer is false for both sides.
  if (!RunningEvent(condition.m_eventId.value()) || !ConditionTimeUtils::GetTrustedTime(now)) return false;
  const DateTime date = durationDate(condition, std::nullopt);
  const bool after = condition.m_liveOpComparison == LiveOpDurationConditionComparison::FromStartDate_After ||
                     condition.m_liveOpComparison == LiveOpDurationConditionComparison::FromEndDate_After;
  // Both sides include the date itself, so at that exact moment "before" and "after" are both
  // true.
  return after ? now >= date : now <= date;
}

void addLiveOpConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<LiveOpRunningCondition>(resolveRunning);
  resolver.AddEndTime<LiveOpRunningCondition>(endOfEvent<LiveOpRunningCondition>);

  resolver.AddResolver<HasSeasonPassPremiumCondition>([](const HasSeasonPassPremiumCondition& condition) {
    return resolveSeasonPass(condition, condition.m_negateLogic, &ISeasonPassLiveOpFeature::hasPremiumPass);
  });
  resolver.AddResolver<HasSeasonPassPlusPremiumCondition>(
      [](const HasSeasonPassPlusPremiumCondition& condition) {
        return resolveSeasonPass(
            condition, condition.m_negateLogic, &ISeasonPassLiveOpFeature::hasPremiumPassPlus);
      });

  resolver.AddResolver<HasPlayedLiveOpCondition>(resolvePlayed);

  resolver.AddResolver<LiveOpProgressCondition>(resolveProgress);
  resolver.AddEndTime<LiveOpProgressCondition>(endOfEvent<LiveOpProgressCondition>);
  resolver.AddResolver<LiveOpCompletionRateCondition>(resolveCompletionRate);

  resolver.AddResolver<LiveOpAllShopUpgradesPurchasedCondition>(
      [](const LiveOpAllShopUpgradesPurchasedCondition& condition) {
        const auto* shop = findFeature<IShopGoalListLiveOpFeature>(condition.m_eventId);
        // The comparison binds tighter than &&, so without a shop the answer is false even when
        // negated.
        return shop && shop->AreAllUpgradeRewardsOwned() != condition.m_negateLogic;
      });

  resolver.AddResolver<LiveOpDurationCondition>(resolveDuration);
  resolver.AddEndTime<LiveOpDurationCondition>(durationDate);
}

}  // namespace mirrowen
