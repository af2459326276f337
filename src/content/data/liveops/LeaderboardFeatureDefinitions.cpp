/*
 * Numbers the fields of the leaderboard features; the popups shared by leaderboards are listed
 * once, with their abstract base.
 */
#include "content/data/liveops/LeaderboardFeatureDefinitions.h"

#include "content/data/leaderboards/LeaderboardDefinitions.h"
#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// LocalLeaderboardLiveOpFeatureDefinition derives from this class and still starts at 1 for its
// own field.
MIRROWEN_FIELDS(AbstractLeaderboardLiveOpFeatureDefinition,
                FIELD(1, m_offlinePopup),
                FIELD(2, m_profilePopup),
                FIELD(3, m_avatarPopup),
                FIELD(4, m_isEndOfContent))

MIRROWEN_FIELDS(LocalLeaderboardLiveOpFeatureDefinition, FIELD(1, m_leaderboardDefinition))

MIRROWEN_FIELDS(RankedRewardsLiveOpFeatureDefinition, FIELD(1, m_rewardSettings))

MIRROWEN_FIELDS(MetaRewardForWinnerLiveOpFeatureDefinition)

}  // namespace mirrowen
