/*
 * Gives numbers to the popup and cell fields of the extra asset sets and gathers the sets in one
 * union, with no logic of its own. A phase definition names that union for its extra assets, so a
 * field declared with the abstract class can hold any of the listed sets. The two forms of a
 * leaderboard set are separate entries: fixed assets have 1, 2 and 3, skinned ones 6, 7 and 8.
 */
#include "content/data/liveops/LiveOpPhaseAssetSets.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The base has no fields, yet it gets a table and entry 0 in the union. Paired leaderboard sets
// use equal numbers for equal field names, such as 4 for m_entrypoint in both start sets, but the
// values differ in type: a Ref to an asset wrapper in one, a SkinAssetReference in the other.
// Numbers need not start at 1 or follow the order of the lines, as the season pass set runs from 7
// to 18.
MIRROWEN_FIELDS(AbstractLiveOpExtraAssets)

MIRROWEN_FIELDS(LeaderboardStartPhaseAssets,
                FIELD(1, m_profilePopup),
                FIELD(2, m_selectAvatarPopup),
                FIELD(3, m_foreshadowingPopup),
                FIELD(4, m_entrypoint),
                FIELD(5, m_deeplink),
                FIELD(6, m_eventUnavailablePopup))

MIRROWEN_FIELDS(LeaderboardStartPhaseSkinnedAssets,
                FIELD(1, m_profilePopup),
                FIELD(2, m_selectAvatarPopup),
                FIELD(3, m_foreshadowingPopup),
                FIELD(4, m_entrypoint),
                FIELD(5, m_deeplink),
                FIELD(6, m_eventUnavailablePopup))

MIRROWEN_FIELDS(LeaderboardRunningPhaseAssets, FIELD(1, m_infoPopup))

MIRROWEN_FIELDS(LeaderboardRunningPhaseSkinnedAssets, FIELD(1, m_infoPopup))

MIRROWEN_FIELDS(LeaderboardCompletedPhaseAssets,
                FIELD(4, m_showPodiumOnlyIfPlayer),
                FIELD(1, m_podiumPopup),
                FIELD(2, m_leaderboardPopup),
                FIELD(3, m_infoPopup))

MIRROWEN_FIELDS(LeaderboardCompletedPhaseSkinnedAssets,
                FIELD(4, m_showPodiumOnlyIfPlayer),
                FIELD(1, m_podiumPopup),
                FIELD(2, m_leaderboardPopup),
                FIELD(3, m_infoPopup))

MIRROWEN_FIELDS(BoardRunningPhaseAssets, FIELD(1, m_infoPopup))

MIRROWEN_FIELDS(SeasonPassRunningPhaseAssets,
                FIELD(7, m_skinQuestCompletedPopup),
                FIELD(8, m_skinQuestRefreshPopup),
                FIELD(9, m_skinRewardTierUnlockedPopup),
                FIELD(10, m_skinMetaItemConfirmationPopup),
                FIELD(11, m_skinMetaItemConfirmationPremiumPopup),
                FIELD(12, m_skinMetaItemPreviewPopup),
                FIELD(13, m_seasonalQuestCellPopup),
                FIELD(14, m_seasonalPremiumQuestCellPopup),
                FIELD(15, m_dailyQuestCellPopup),
                FIELD(16, m_dailyPremiumQuestCellPopup),
                FIELD(17, m_refreshQuestCellWrapperPopup),
                FIELD(18, m_refreshPremiumQuestCellWrapperPopup))

MIRROWEN_FIELDS(GoodCauseRunningPhaseAssets,
                FIELD(1, m_playerStoryPopup),
                FIELD(2, m_rewardFlowPopup),
                FIELD(3, m_storyUnlockedPopup))

MIRROWEN_UNION(AbstractLiveOpExtraAssetsInheritance,
               {&AbstractLiveOpExtraAssets::Record, 0},
               {&LeaderboardStartPhaseAssets::Record, 1},
               {&LeaderboardRunningPhaseAssets::Record, 2},
               {&LeaderboardCompletedPhaseAssets::Record, 3},
               {&BoardRunningPhaseAssets::Record, 4},
               {&SeasonPassRunningPhaseAssets::Record, 5},
               {&LeaderboardStartPhaseSkinnedAssets::Record, 6},
               {&LeaderboardRunningPhaseSkinnedAssets::Record, 7},
               {&LeaderboardCompletedPhaseSkinnedAssets::Record, 8},
               {&GoodCauseRunningPhaseAssets::Record, 9})

}  // namespace mirrowen
