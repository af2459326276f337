#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class RewardDefinition;


class TrackerLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  bool m_trackFinalGoalIndefinitely = false;
  MIRROWEN_RECORD(TrackerLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

class SurveyLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
 public:
  std::string m_surveyURL;
  SkinAssetReference m_surveyPopup;
  Ref<RewardDefinition> m_rewards;
  std::string m_trackingName;
  MIRROWEN_RECORD(SurveyLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

}  // namespace mirrowen
