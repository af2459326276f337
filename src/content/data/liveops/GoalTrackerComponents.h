#pragma once

#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class RewardItemGenericAsset;

// How the progress of a goal is written.
enum class LiveOpGoalStringFormat : int32_t {
  FROM_SLASH_TO = 0,            // 3/10
  FROM_SLASH_TO_OVERCOUNT = 1,  // 12/10: what was collected beyond the goal counts too
  COUNTDOWN = 2,                // 7, and a text of its own when nothing is left
};

// An event without this component writes its goals FROM_SLASH_TO_OVERCOUNT.
class GoalStringFormatLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  LiveOpGoalStringFormat m_format = LiveOpGoalStringFormat::FROM_SLASH_TO;
  LocString m_goalDoneTextForCountdown;
  MIRROWEN_RECORD(GoalStringFormatLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

// The three components from here on are kept with the content, but nothing reads them: events track their
// goals through their tracker feature.
class GoalTrackerLiveOpComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  bool m_trackFinalGoalIndefinitely = false;
  MIRROWEN_RECORD(GoalTrackerLiveOpComponent, AbstractLiveOpDataComponentDefinition)
};

class GoalTrackerProgressFlyItemIndicatorComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<RewardItemGenericAsset> m_rewardItemToShow;
  MIRROWEN_RECORD(GoalTrackerProgressFlyItemIndicatorComponent, AbstractLiveOpDataComponentDefinition)
};

class GoalTrackerProgressQuestTooltipIndicatorComponent : public AbstractLiveOpDataComponentDefinition {
 public:
  Ref<VeskAssetReferenceWrapper> m_notificationCellIconTemplate;
  Ref<VeskAssetReferenceWrapper> m_notificationCellCompletedIconTemplate;
  SkinAssetReference m_skinNotificationCellIconTemplate;
  SkinAssetReference m_skinNotificationCellCompletedIconTemplate;
  float m_feedbackShowTime = 2;  // seconds
  float m_feedbackShowTimeOnComplete = 10;
  MIRROWEN_RECORD(GoalTrackerProgressQuestTooltipIndicatorComponent, AbstractLiveOpDataComponentDefinition)
};

}  // namespace mirrowen
