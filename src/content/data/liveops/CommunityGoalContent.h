#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskAnimationCurve.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractLiveOpGoalDefinition;
class AbstractTrackerDefinition;

class CommunityGoalTrackDefinition;

// DRAFT
class AbstractCommunityGoalTrackDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractCommunityGoalTrackDefinition, VeskTableItem)
};

class CommunityGoalTrackDefinition : public AbstractCommunityGoalTrackDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_goals;
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  MIRROWEN_RECORD(CommunityGoalTrackDefinition, AbstractCommunityGoalTrackDefinition)
};

class CommunityGoalTrackLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  VeskItemReference<CommunityGoalTrackDefinition> m_communityGoalTrack;
  SkinAssetReference m_communityGoalMilestoneAchievedPopup;
  Ref<VeskAnimationCurve> m_simulationEaseCurve;
  SkinAssetReference m_communityGoalFunFactPopup;
  std::string m_donationUrl;
  SkinAssetReference m_communityGoalMissionStatementPopup;
  bool m_waitsForEndOfScheduleToComplete = false;
  SkinAssetReference m_communityGoalActionToolkitRewardPopup;
  MIRROWEN_RECORD(CommunityGoalTrackLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

class GoodCauseCommunityGoalDefinition : public CollectionGoalDefinition {
 public:
  LocString m_funFact;
  MIRROWEN_RECORD(GoodCauseCommunityGoalDefinition, CollectionGoalDefinition)
};

extern const IVeskUnion AbstractCommunityGoalTrackDefinitionInheritance;

}  // namespace mirrowen
