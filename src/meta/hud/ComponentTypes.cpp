/*
 * Gathers the component types of the HUD, the currency displays and the rewards in one table, so
 * that a caller can go through them without knowing the classes.
 */
#include "meta/hud/ComponentTypes.h"

#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/CurrencyDisplayComponents.h"
#include "meta/hud/CurrencyDisplays.h"
#include "meta/hud/EndOfContentEntryPoint.h"
#include "meta/hud/EventShopFeedbackCell.h"
#include "meta/hud/LiveOpSingleGoalProgressBarBase.h"
#include "meta/hud/LiveOpsEntryPoint.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/hud/ProgressBarReward.h"
#include "meta/hud/ProgressionPathUIController.h"
#include "meta/hud/RewardContents.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/rewards/CurrencyFlyRewardItem.h"
#include "meta/rewards/GenericFlyRewardItem.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardsPopupController.h"

namespace mirrowen {

// Returns a view and not a copy. The table is static, so the span stays valid after the call, and
// each call gives the same one. A new component class of this group is missing from the span until
// it has a row here and its header is included above.
std::span<const ComponentType* const> metaHudTypes() {
  // The table holds only the addresses of the Type members, which are known at compile time, so it
  // is complete before any code runs. The Type objects themselves may be initialised later, so a
  // caller that runs during static initialisation can't count on their contents. The rows are
  // nearly alphabetical, but nothing here depends on their order.
  static constexpr const ComponentType* types[] = {
      &AbstractFeedbackCellController::Type,
      &ArcadeCurrencyDisplay::Type,
      &CafeRankUpCurrencyDisplayValueComponent::Type,
      &CoinsCurrencyDisplay::Type,
      &CollectionCurrencyDisplay::Type,
      &CountedProgressBar::Type,
      &CurrencyButtonContent::Type,
      &CurrencyDisplayColorAdjustmentComponent::Type,
      &CurrencyDisplayDynamicIconComponent::Type,
      &CurrencyDisplayTimerComponent::Type,
      &CurrencyFlyRewardItem::Type,
      &CurrencyFlyTarget::Type,
      &CustomerClashPointsCurrencyDisplay::Type,
      &EnergyCurrencyDisplay::Type,
      &EntrypointPlaceholder::Type,
      &EventShopFeedbackCell::Type,
      &EventShopFeedbackCellController::Type,
      &FallbackRewardDisplay::Type,
      &GemsCurrencyDisplay::Type,
      &GenericFlyRewardItem::Type,
      &HeartsCurrencyDisplay::Type,
      &LiveOpEventPointsCurrencyDisplay::Type,
      &LiveOpSingleGoalProgressBarBase::Type,
      &LiveOpsEntryPoint::Type,
      &EndOfContentEntryPoint::Type,
      &LiveOpsTimer::Type,
      &MergerUIRewardController::Type,
      &MetaEntrypointController::Type,
      &MetaHudAppointmentButton::Type,
      &MetaHudButton::Type,
      &MetaHudController::Type,
      &MetaHudPlayButton::Type,
      &MetaHudSettingsButton::Type,
      &MetaHudShopButton::Type,
      &MetaHudStoryCustomerButton::Type,
      &MetaHudStoryProgressButton::Type,
      &MetaHudTopBarController::Type,
      &MetaLevelGoalController::Type,
      &PlayerLevelCurrencyDisplay::Type,
      &ProgressBarReward::Type,
      &ProgressionPathUIController::Type,
      &RewardContentsButton::Type,
      &RewardImageDisplay::Type,
      &RewardPopupItemClip::Type,
      &RewardPopupItemSequenceClip::Type,
      &RewardsPanel::Type,
      &RewardsPopupItemController::Type,
      &ScreenBannerController::Type,
      &ScreenBannerItem::Type,
      &StarsCurrencyDisplay::Type,
      &StoryCustomerPlaceholderAnimator::Type,
  };
  // The span takes its length from the array, so there is no count to keep in step when rows are
  // added or removed.
  return types;
}

}  // namespace mirrowen
