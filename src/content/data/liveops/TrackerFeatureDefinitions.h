#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/SkinReferences.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class RewardDefinition;

// What earns points in the event. The goal list, leaderboard or milestone pool with the same feature id
// counts them.
class TrackerLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  bool m_trackFinalGoalIndefinitely = false;  // the last goal takes points beyond its target
  MIRROWEN_RECORD(TrackerLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

// Pays the event's points into a currency too.
class IncrementCurrencyLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  CurrencyId m_rewardCurrency = CurrencyId::None;
  MIRROWEN_RECORD(IncrementCurrencyLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

// Shows the player a cell when a goal makes progress.
class FeedbackCellLiveOpFeatureDefiniiton : public AbstractLiveOpFeatureDefinition {
 public:
  SkinAssetReference m_skinNotificationCellIconPrefab;
  SkinAssetReference m_skinNotificationCellIconCorePrefab;       // while the board is in front
  SkinAssetReference m_skinNotificationCellCompletedIconPrefab;  // read by nothing
  float m_feedbackShowTime = 2;                                  // seconds
  float m_feedbackShowTimeOnComplete = 10;                       // read by nothing
  bool m_doNotShowInCore = false;
  MIRROWEN_RECORD(FeedbackCellLiveOpFeatureDefiniiton, AbstractLiveOpFeatureDefinition)
};

// Rewards the player for answering a survey on the web.
class SurveyLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  std::string m_surveyURL;
  SkinAssetReference m_surveyPopup;
  Ref<RewardDefinition> m_rewards;
  std::string m_trackingName;  // in analytics
  MIRROWEN_RECORD(SurveyLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

}  // namespace mirrowen
