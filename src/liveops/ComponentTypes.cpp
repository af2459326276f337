/*
 * Gathers the type descriptors of the live event screens into one fixed table and hands it out as
 * a read-only view. Nothing is built or registered here: a caller walks the span and reads the
 * descriptors through its pointers. Type is a static member of each listed class, and the table
 * holds just its address. A class that isn't listed is missing from what callers get through this
 * function.
 */
#include "liveops/ComponentTypes.h"

#include "liveops/screens/CommunityGoalPopups.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "liveops/screens/DummySeasonPassQuestDisplay.h"
#include "liveops/screens/EndOfContentForeshadowingPopup.h"
#include "liveops/screens/GoalScreens.h"
#include "liveops/screens/LeaderboardList.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LeaderboardPopups.h"
#include "liveops/screens/LiveOpBoardButtons.h"
#include "liveops/screens/LiveOpGoalFeedbackCell.h"
#include "liveops/screens/LiveOpMapAreas.h"
#include "liveops/screens/LiveOpOfflinePopup.h"
#include "liveops/screens/LiveOpOfflineSign.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/LiveOpPopupCharacterController.h"
#include "liveops/screens/LiveOpRewardContainer.h"
#include "liveops/screens/LiveOpScoreSign.h"
#include "liveops/screens/LiveOpsInjectedInterfaceElement.h"
#include "liveops/screens/ProfilePopups.h"
#include "liveops/screens/SeasonPassPopups.h"
#include "liveops/screens/SeasonPassQuestPopups.h"
#include "liveops/screens/StarExchangePopup.h"

namespace mirrowen {

// The span is a pointer and a length, so returning it copies no descriptors and leaves the caller
// nothing to free. Both the pointers and what they point to are const. Calling it again yields a
// view of the same array.
std::span<const ComponentType* const> liveOpTypes() {
  // Static keeps the returned view valid: a plain local array would be gone once the function
  // returns. Constexpr has the addresses filled in at compile time, so the table itself needs no
  // setup at startup. The rows are in alphabetical order, capitals before lower case, which makes
  // a duplicate easy to spot; nothing here checks for one.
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
      &DummySeasonPassQuestDisplay::Type,
      &EndOfContentForeshadowingPopup::Type,
      &GenericRewardCell::Type,
      &GoodCauseMilestoneTrack::Type,
      &GoodCauseRewardCell::Type,
      &LeaderboardCeremonyPopup::Type,
      &LeaderboardEntryCell::Type,
      &LeaderboardList::Type,
      &LeaderboardLiveOpRunningPopup::Type,
      &LeaderboardLiveOpStartingPopup::Type,
      &LeaderboardPlayer::Type,
      &LeaderboardPodiumPopup::Type,
      &LeaderboardStanding::Type,
      &LiveOpBoardBankButton::Type,
      &LiveOpBoardRadialProgressController::Type,
      &LiveOpBoardRankCell::Type,
      &LiveOpBoardTriggerInfoPopupButton::Type,
      &LiveOpBreadcrumb::Type,
      &LiveOpCommunityGoalProgressBar::Type,
      &LiveOpEoCMapAreaClickResponder::Type,
      &LiveOpFarewellsPopup::Type,
      &LiveOpForeshadowingPopup::Type,
      &LiveOpGoalDisplayHelper::Type,
      &LiveOpGoalFeedbackCell::Type,
      &LiveOpGoalTierIcon::Type,
      &LiveOpMapAreaClickResponder::Type,
      &LiveOpMissedRewardsPopup::Type,
      &LiveOpMultipleGoalsProgressBarBase::Type,
      &LiveOpOfflinePopup::Type,
      &LiveOpOfflineSign::Type,
      &LiveOpPopupCharacterController::Type,
      &LiveOpRewardContainer::Type,
      &LiveOpScoreSign::Type,
      &LiveOpVisibilityController::Type,
      &LiveOpsCompletedPopup::Type,
      &LiveOpsCompletedPopup_TierProgression::Type,
      &LiveOpsInjectedInterfaceElement::Type,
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
  // The length comes from the array's own size, so a new row needs no count to be adjusted.
  return types;
}

}  // namespace mirrowen
