#include "liveops/ComponentTypes.h"

#include "liveops/screens/LiveOpGoalCell.h"
#include "liveops/screens/LiveOpGoalFeedbackCell.h"
#include "liveops/screens/LiveOpPhasePopups.h"

namespace mirrowen {

std::span<const ComponentType* const> liveOpTypes() {
  static constexpr const ComponentType* types[] = {
      &LiveOpForeshadowingPopup::Type,
      &LiveOpGoalCell::Type,
      &LiveOpGoalFeedbackCell::Type,
      &LiveOpMissedRewardsPopup::Type,
      &LiveOpsCompletedPopup::Type,
      &LiveOpsRunningPopup::Type,
      &LiveOpsStartPopup::Type,
  };
  return types;
}

}  // namespace mirrowen
