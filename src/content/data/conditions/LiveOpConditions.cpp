/*
 * Numbers the members of the live event rules. The header only declares the event and theme id
 * classes by name, so their definitions come in through LiveOpIdentifiers.h.
 */
#include "content/data/conditions/LiveOpConditions.h"

#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers belong to one record and mean nothing across records: m_compare is 4 in
// NumberOfTimesPlayedLopOpCondition, 3 in LiveOpProgressCondition and 2 in
// LiveOpCompletionRateCondition. Copying a line from one record to the next can therefore give a
// member the wrong number.
MIRROWEN_FIELDS(LiveOpRunningCondition, FIELD(1, m_eventId), FIELD(2, m_liveOpNotRunning))

MIRROWEN_FIELDS(HasSeasonPassPremiumCondition, FIELD(1, m_negateLogic))

MIRROWEN_FIELDS(HasSeasonPassPlusPremiumCondition, FIELD(1, m_negateLogic))

MIRROWEN_FIELDS(HasPlayedLiveOpCondition, FIELD(1, m_eventId), FIELD(3, m_themeId), FIELD(2, m_negateLogic))

MIRROWEN_FIELDS(NumberOfTimesPlayedLopOpCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_themeId),
                FIELD(3, m_numberOfTimesPlayed),
                FIELD(4, m_compare))

MIRROWEN_FIELDS(LiveOpProgressCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_liveOpMilestone),
                FIELD(3, m_compare))

MIRROWEN_FIELDS(LiveOpCompletionRateCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_compare),
                FIELD(3, m_completionRate))

MIRROWEN_FIELDS(LiveOpAllShopUpgradesPurchasedCondition, FIELD(1, m_eventId), FIELD(2, m_negateLogic))

MIRROWEN_FIELDS(LiveOpDurationCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_timeSpan),
                FIELD(3, m_liveOpComparison))

}  // namespace mirrowen
