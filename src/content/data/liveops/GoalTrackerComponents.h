#pragma once

#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class RewardItemGenericAsset;


enum class LiveOpGoalStringFormat : int32_t {};  // DRAFT

class GoalTrackerLiveOpComponent : public VeskTableItem {
 public:
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  bool m_trackFinalGoalIndefinitely = false;
  MIRROWEN_RECORD(GoalTrackerLiveOpComponent, VeskTableItem)
};

class GoalTrackerProgressFlyItemIndicatorComponent : public VeskTableItem {
 public:
  Ref<RewardItemGenericAsset> m_rewardItemToShow;
  MIRROWEN_RECORD(GoalTrackerProgressFlyItemIndicatorComponent, VeskTableItem)
};

class GoalTrackerProgressQuestTooltipIndicatorComponent : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_notificationCellIconTemplate;
  Ref<VeskAssetReferenceWrapper> m_notificationCellCompletedIconTemplate;
  float m_feedbackShowTime = 2.0f;
  float m_feedbackShowTimeOnComplete = 10.0f;
  SkinAssetReference m_skinNotificationCellIconTemplate;
  SkinAssetReference m_skinNotificationCellCompletedIconTemplate;
  MIRROWEN_RECORD(GoalTrackerProgressQuestTooltipIndicatorComponent, VeskTableItem)
};

class GoalStringFormatLiveOpComponent : public VeskTableItem {
 public:
  LiveOpGoalStringFormat m_format = {};
  LocString m_goalDoneTextForCountdown;
  MIRROWEN_RECORD(GoalStringFormatLiveOpComponent, VeskTableItem)
};

}  // namespace mirrowen
