#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"

namespace mirrowen {

class AbstractTrackerDefinition;
class VeskAnimationCurve;

class AbstractCommunityGoalTrackDefinition : public VeskTableItem {
  MIRROWEN_RECORD(AbstractCommunityGoalTrackDefinition, VeskTableItem)

 protected:
  AbstractCommunityGoalTrackDefinition() = default;
};

// Milestones that all players reach together: what the trackers award goes into one total that the backend
// keeps. A goal's target is what it adds to those before it.
class CommunityGoalTrackDefinition : public AbstractCommunityGoalTrackDefinition {
 public:
  std::vector<Ref<AbstractLiveOpGoalDefinition>> m_goals;
  std::vector<Ref<AbstractTrackerDefinition>> m_trackers;
  MIRROWEN_RECORD(CommunityGoalTrackDefinition, AbstractCommunityGoalTrackDefinition)
};

extern const IVeskUnion AbstractCommunityGoalTrackDefinitionInheritance;

class GoodCauseCommunityGoalDefinition : public CollectionGoalDefinition {
 public:
  LocString m_funFact;
  MIRROWEN_RECORD(GoodCauseCommunityGoalDefinition, CollectionGoalDefinition)
};

// Runs a track in an event.
class CommunityGoalTrackLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  SkinAssetReference m_communityGoalMilestoneAchievedPopup;
  SkinAssetReference m_communityGoalFunFactPopup;  // follows the one above
  SkinAssetReference m_communityGoalMissionStatementPopup;
  SkinAssetReference m_communityGoalActionToolkitRewardPopup;
  VeskItemReference<CommunityGoalTrackDefinition> m_communityGoalTrack;
  bool m_waitsForEndOfScheduleToComplete = false;  // also with all milestones reached
  Ref<VeskAnimationCurve>
      m_simulationEaseCurve;  // how the total grows from the start of the event to its end
  std::string m_donationUrl;
  MIRROWEN_RECORD(CommunityGoalTrackLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

}  // namespace mirrowen
