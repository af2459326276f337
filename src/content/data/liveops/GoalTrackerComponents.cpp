/*
 * Numbers the fields of the components that describe how goal progress is tracked and shown. The
 * numbers need not follow the order of the members: the tooltip component lists 5 and 6 between 2
 * and 3.
 */
#include "content/data/liveops/GoalTrackerComponents.h"

#include "content/data/quests/AbstractTrackerDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The default of m_format is FROM_SLASH_TO, so adding this component untouched changes an event
// that wrote 12/10 without it.
MIRROWEN_FIELDS(GoalStringFormatLiveOpComponent, FIELD(1, m_format), FIELD(2, m_goalDoneTextForCountdown))

MIRROWEN_FIELDS(GoalTrackerLiveOpComponent,
                FIELD(1, m_trackers).of(AbstractTrackerDefinitionInheritance),
                FIELD(3, m_trackFinalGoalIndefinitely))

MIRROWEN_FIELDS(GoalTrackerProgressFlyItemIndicatorComponent, FIELD(1, m_rewardItemToShow))

MIRROWEN_FIELDS(GoalTrackerProgressQuestTooltipIndicatorComponent,
                FIELD(1, m_notificationCellIconTemplate),
                FIELD(2, m_notificationCellCompletedIconTemplate),
                FIELD(5, m_skinNotificationCellIconTemplate),
                FIELD(6, m_skinNotificationCellCompletedIconTemplate),
                FIELD(3, m_feedbackShowTime),
                FIELD(4, m_feedbackShowTimeOnComplete))

}  // namespace mirrowen
