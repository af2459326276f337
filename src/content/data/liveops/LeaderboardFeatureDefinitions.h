#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LeaderboardRewardSetting;
class LocalLeaderboardDefinition;


class AbstractLeaderboardLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  SkinAssetReference m_offlinePopup;
  SkinAssetReference m_profilePopup;
  SkinAssetReference m_avatarPopup;
  bool m_isEndOfContent = false;
  MIRROWEN_RECORD(AbstractLeaderboardLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)
};

class LocalLeaderboardLiveOpFeatureDefinition : public AbstractLeaderboardLiveOpFeatureDefinition {
 public:
  VeskItemReference<LocalLeaderboardDefinition> m_leaderboardDefinition;
  MIRROWEN_RECORD(LocalLeaderboardLiveOpFeatureDefinition, AbstractLeaderboardLiveOpFeatureDefinition)
};

class RankedRewardsLiveOpFeatureDefinition : public AbstractConditionalIdentifiedLiveOpFeatureDefinition {
 public:
  std::vector<Ref<LeaderboardRewardSetting>> m_rewardSettings;
  MIRROWEN_RECORD(RankedRewardsLiveOpFeatureDefinition, AbstractConditionalIdentifiedLiveOpFeatureDefinition)
};

}  // namespace mirrowen
