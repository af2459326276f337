#include "liveops/ComponentTypes.h"

#include "liveops/screens/CommunityGoalPopups.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "liveops/screens/GoalScreens.h"
#include "liveops/screens/LeaderboardList.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LeaderboardPopups.h"
#include "liveops/screens/LiveOpGoalCell.h"
#include "liveops/screens/LiveOpGoalFeedbackCell.h"
#include "liveops/screens/LiveOpOfflinePopup.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/LiveOpRewardContainer.h"
#include "liveops/screens/LiveOpScoreSign.h"
#include "liveops/screens/ProfilePopups.h"
#include "liveops/screens/SeasonPassPopups.h"
#include "liveops/screens/SeasonPassQuestPopups.h"
#include "liveops/screens/StarExchangePopup.h"

namespace mirrowen {

std::span<const ComponentType* const> liveOpTypes() {
  static constexpr const ComponentType* types[] = {
      &AvatarToggle::Type,
      &CommunityGoalActionContent::Type,
      &CommunityGoalActionPopup::Type,
      &CommunityGoalFunFactPopup::Type,
      &CommunityGoalMilestonePopup::Type,
      &CommunityGoalMissionPopup::Type,
      &CommunityGoalPlayerStoryPopup::Type,
      &CommunityGoalRunningPopup::Type,
      &CommunityGoalShareStoryPopup::Type,
      &CommunityGoalStoryUnlockedPopup::Type,
      &CommunityGoalToolkitCell::Type,
      &CommunityGoalToolkitPopup::Type,
      &GenericRewardCell::Type,
      &LeaderboardCeremonyPopup::Type,
      &LeaderboardEntryCell::Type,
      &LeaderboardList::Type,
      &LeaderboardLiveOpRunningPopup::Type,
      &LeaderboardLiveOpStartingPopup::Type,
      &LeaderboardPlayer::Type,
      &LeaderboardPodiumPopup::Type,
      &LeaderboardStanding::Type,
      &LiveOpBoardRadialProgressController::Type,
      &LiveOpBoardRankCell::Type,
      &LiveOpBreadcrumb::Type,
      &LiveOpCommunityGoalProgressBar::Type,
      &LiveOpForeshadowingPopup::Type,
      &LiveOpGoalCell::Type,
      &LiveOpGoalDisplayHelper::Type,
      &LiveOpGoalFeedbackCell::Type,
      &LiveOpGoalTierIcon::Type,
      &LiveOpMissedRewardsPopup::Type,
      &LiveOpMultipleGoalsProgressBarBase::Type,
      &LiveOpOfflinePopup::Type,
      &LiveOpRewardContainer::Type,
      &LiveOpScoreSign::Type,
      &LiveOpsCompletedPopup::Type,
      &LiveOpsCompletedPopup_TierProgression::Type,
      &LiveOpsRunningPopup::Type,
      &LiveOpsRunningPopup_GiftOp::Type,
      &LiveOpsRunningPopup_MiniCookie::Type,
      &LiveOpsRunningPopup_SeasonPass::Type,
      &LiveOpsRunningPopup_TierProgression::Type,
      &LiveOpsStartPopup::Type,
      &ProfilePopup::Type,
      &SeasonPassItemConfirmationPopup::Type,
      &SeasonPassPopup_QuestController::Type,
      &SeasonPassPopup_RewardTierController::Type,
      &SeasonPassQuestCell::Type,
      &SeasonPassQuestCompletePopup::Type,
      &SeasonPassQuestRefreshCell::Type,
      &SeasonPassQuestRefreshPopup::Type,
      &SeasonPassRewardTierCell::Type,
      &SeasonPassRewardTierProgressIndicator::Type,
      &SeasonPassRewardTierUnlockedPopup::Type,
      &SelectAvatarPopup::Type,
      &StarExchangeButton::Type,
      &StarExchangePopup::Type,
  };
  return types;
}

}  // namespace mirrowen
