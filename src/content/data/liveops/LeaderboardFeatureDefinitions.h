/*
 * Declares the features that give a live event a leaderboard and rewards by rank. The popups sit
 * in an abstract base, and the local leaderboard adds the definition to run. Ranked rewards are a
 * separate feature with another base, so they name no leaderboard themselves.
 */
#pragma once

#include "content/data/liveops/LiveOpFeatureDefinitions.h"
#include "content/framework/SkinReferences.h"

namespace mirrowen {

class LeaderboardRewardSetting;
class LocalLeaderboardDefinition;

class AbstractLeaderboardLiveOpFeatureDefinition : public AbstractIdentifiedLiveOpFeatureDefinition {
 public:
  SkinAssetReference m_offlinePopup;  // the leaderboard could not be loaded
  SkinAssetReference m_profilePopup;
  SkinAssetReference m_avatarPopup;
  bool m_isEndOfContent = false;
  MIRROWEN_RECORD(AbstractLeaderboardLiveOpFeatureDefinition, AbstractIdentifiedLiveOpFeatureDefinition)

 protected:
  // Protected, so that only derived features can be created.
  AbstractLeaderboardLiveOpFeatureDefinition() = default;
};

class LocalLeaderboardLiveOpFeatureDefinition : public AbstractLeaderboardLiveOpFeatureDefinition {
 public:
  // A LeaderboardDataComponent on the event takes precedence over this.
  VeskItemReference<LocalLeaderboardDefinition> m_leaderboardDefinition;
  MIRROWEN_RECORD(LocalLeaderboardLiveOpFeatureDefinition, AbstractLeaderboardLiveOpFeatureDefinition)
};

class RankedRewardsLiveOpFeatureDefinition : public AbstractConditionalIdentifiedLiveOpFeatureDefinition {
 public:
  // The order matters, as each setting reaches down to the next: with settings at ranks 1, 2 and
  // 4, rank 3 earns the second.
  std::vector<Ref<LeaderboardRewardSetting>> m_rewardSettings;  // from the best rank down
  MIRROWEN_RECORD(RankedRewardsLiveOpFeatureDefinition, AbstractConditionalIdentifiedLiveOpFeatureDefinition)
};

// Marks the winner's reward in the screens that end a leaderboard.
class MetaRewardForWinnerLiveOpFeatureDefinition : public AbstractLiveOpFeatureDefinition {
  MIRROWEN_RECORD(MetaRewardForWinnerLiveOpFeatureDefinition, AbstractLiveOpFeatureDefinition)
};

}  // namespace mirrowen
