/*
 * Defines two small families that narrow the player's store history: time frames, which pick a
 * period, and filter rules, which pick purchases by offer or placement. Each has a base with a
 * protected constructor, so content uses the subclasses, and a union that lists the base with its
 * subclasses. Conditions hold them by their base type: AbstractStoreCondition takes a time frame,
 * StoreSpendOverTime a time frame and a list of rules.
 */
#pragma once

#include "content/data/conditions/DurationConditionComparison.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskUnion.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class StoreOfferId;

enum class GameSessionTimeFrameLogic : int32_t {
  CurrentSession = 0,
  PastSessions = 1,
};

enum class FilterRuleType : int32_t {
  Include = 0,
  Exclude = 1,
};

// The part of the player's history in the store that a condition looks at.
class AbstractStoreConditionTimeFrame : public VeskItem {
  MIRROWEN_RECORD(AbstractStoreConditionTimeFrame, VeskItem)

 protected:
  AbstractStoreConditionTimeFrame() = default;
};

// Relative to now, so the period moves on as time passes, unlike DateRangeTimeFrame with its fixed
// ends.
class TimeOffsetTimeFrame : public AbstractStoreConditionTimeFrame {
 public:
  TimeSpan m_timeOffset;  // back from now
  DurationConditionComparison m_compare = DurationConditionComparison::AfterTimeSpan;
  MIRROWEN_RECORD(TimeOffsetTimeFrame, AbstractStoreConditionTimeFrame)
};

class DateRangeTimeFrame : public AbstractStoreConditionTimeFrame {
 public:
  DateTime m_startDate;
  DateTime m_endDate;
  MIRROWEN_RECORD(DateRangeTimeFrame, AbstractStoreConditionTimeFrame)
};

class GameSessionTimeFrame : public AbstractStoreConditionTimeFrame {
 public:
  GameSessionTimeFrameLogic m_logic = GameSessionTimeFrameLogic::CurrentSession;
  MIRROWEN_RECORD(GameSessionTimeFrame, AbstractStoreConditionTimeFrame)
};

extern const IVeskUnion AbstractStoreConditionTimeFrameInheritance;

// Which purchases count. Where there are rules to include, one of them must match; one that excludes always
// wins.
class AbstractFilterRule : public VeskItem {
 public:
  // With one rule to include offer A and one to exclude placement B, A bought at B doesn't count,
  // while A bought elsewhere does.
  FilterRuleType m_rule = FilterRuleType::Include;
  MIRROWEN_RECORD(AbstractFilterRule, VeskItem)

 protected:
  AbstractFilterRule() = default;
};

class OfferIdFilterRule : public AbstractFilterRule {
 public:
  VeskItemReference<StoreOfferId> m_offerId;
  MIRROWEN_RECORD(OfferIdFilterRule, AbstractFilterRule)
};

class PlacementFilterRule : public AbstractFilterRule {
 public:
  VeskItemReference<AbstractStorePlacementDefinition> m_placement;
  MIRROWEN_RECORD(PlacementFilterRule, AbstractFilterRule)
};

extern const IVeskUnion AbstractFilterRuleInheritance;

}  // namespace mirrowen
