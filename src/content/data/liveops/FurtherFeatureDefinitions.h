/*
 * Declares five kinds of table item that configure extra features of a live event: store offers,
 * reward timing, feedback cells, action popups and coin donation. They hold data and defaults
 * only, and none of them refers to another. Each class ends in a MIRROWEN_RECORD that names the
 * class and its base, and its members are numbered in the .cpp.
 */
#pragma once

#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

// Names are enough here, as the members only refer to these types; the .cpp includes the store and
// donation headers.
class AbstractStorePlacementDefinition;
class AbstractStorePresentationRuleDefinition;
class CoinDonationSettings;


class LiveOpMonetisationFeatureDefinition : public VeskTableItem {
 public:
  std::vector<VeskItemReference<AbstractStorePresentationRuleDefinition>> m_presentationRules;
  std::vector<VeskItemReference<AbstractStorePlacementDefinition>> m_placements;
  bool m_forceEvaluateOnActivate = false;
  MIRROWEN_RECORD(LiveOpMonetisationFeatureDefinition, VeskTableItem)
};

class RewardBehaviourLiveOpFeatureDefinition : public VeskTableItem {
 public:
  // Left at the defaults, 0, 0, 0 stands for a reward at each goal, collected on completion, with
  // the end set by the timer.
  int32_t m_rewardBehaviour = 0;  // DRAFT RewardBehaviour: EachGoal 0, HighestGoal 1
  int32_t m_collectionBehaviour = 0;  // DRAFT CollectionBehaviour: OnGoalComplete 0, OnEventEnd 1
  int32_t m_liveOpEndBehaviour = 0;  // DRAFT LiveOpEndBehaviour: OnTimerExpire 0, OnAllGoalsCollected 1
  MIRROWEN_RECORD(RewardBehaviourLiveOpFeatureDefinition, VeskTableItem)
};

// The class name is spelled the same way in its MIRROWEN_RECORD and in the .cpp, so all of them
// change together.
class FeedbackCellLiveOpFeatureDefiniiton : public VeskTableItem {
 public:
  SkinAssetReference m_skinNotificationCellIconPrefab;
  SkinAssetReference m_skinNotificationCellCompletedIconPrefab;
  float m_feedbackShowTime = 2.0f;
  float m_feedbackShowTimeOnComplete = 10.0f;
  bool m_doNotShowInCore = false;
  SkinAssetReference m_skinNotificationCellIconCorePrefab;
  MIRROWEN_RECORD(FeedbackCellLiveOpFeatureDefiniiton, VeskTableItem)
};

class ActionToolkitLiveOpFeatureDefinition : public VeskTableItem {
 public:
  SkinAssetReference m_actionToolkitPopup;
  SkinAssetReference m_actionPopup;
  MIRROWEN_RECORD(ActionToolkitLiveOpFeatureDefinition, VeskTableItem)
};

class CoinDonationLiveOpFeatureDefinition : public VeskTableItem {
 public:
  Ref<CoinDonationSettings> m_coinDonationSettings;
  SkinAssetReference m_exchangePopup;
  MIRROWEN_RECORD(CoinDonationLiveOpFeatureDefinition, VeskTableItem)
};

}  // namespace mirrowen
