#include "liveops/ComponentTypes.h"

#include "liveops/screens/LeaderboardList.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LeaderboardPopups.h"
#include "liveops/screens/LiveOpGoalCell.h"
#include "liveops/screens/LiveOpGoalFeedbackCell.h"
#include "liveops/screens/LiveOpOfflinePopup.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/LiveOpRewardContainer.h"
#include "liveops/screens/ProfilePopups.h"

namespace mirrowen {

std::span<const ComponentType* const> liveOpTypes() {
  static constexpr const ComponentType* types[] = {
      &AvatarToggle::Type,
      &LeaderboardCeremonyPopup::Type,
      &LeaderboardEntryCell::Type,
      &LeaderboardList::Type,
      &LeaderboardLiveOpRunningPopup::Type,
      &LeaderboardLiveOpStartingPopup::Type,
      &LeaderboardPlayer::Type,
      &LeaderboardPodiumPopup::Type,
      &LeaderboardStanding::Type,
      &LiveOpForeshadowingPopup::Type,
      &LiveOpGoalCell::Type,
      &LiveOpGoalFeedbackCell::Type,
      &LiveOpMissedRewardsPopup::Type,
      &LiveOpOfflinePopup::Type,
      &LiveOpRewardContainer::Type,
      &LiveOpsCompletedPopup::Type,
      &LiveOpsRunningPopup::Type,
      &LiveOpsStartPopup::Type,
      &ProfilePopup::Type,
      &SelectAvatarPopup::Type,
  };
  return types;
}

}  // namespace mirrowen
