/*
 * Collects the type descriptions of the board's components in one constant table and hands out a
 * view of it. Each entry points to the static `Type` of a class, so the table refers to the
 * descriptions and copies none of them. A new component needs its header included above and its
 * line in the table.
 */
#include "board/ComponentTypes.h"

#include "board/grid/GameplayGridController.h"
#include "board/grid/GridInputHandler.h"
#include "board/grid/GridLayoutController.h"
#include "board/hud/BoosterInfoUI.h"
#include "board/hud/CallACustomerDeeplink.h"
#include "board/hud/CallACustomerPopup.h"
#include "board/hud/CelebrationController.h"
#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/CoreCounterTillController.h"
#include "board/hud/CoreCustomerController.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/CoreDeeplinkRewardQueueItem.h"
#include "board/hud/CoreDeeplinkStoryCustomerItem.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/hud/EndOfContentDeeplinkItem.h"
#include "board/hud/InventoryPopup.h"
#include "board/hud/InventoryQuestions.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/hud/LiveOpCustomerDeeplinkItem.h"
#include "board/hud/LiveOpDeeplinks.h"
#include "board/hud/LiveOpPopupDeeplinkItem.h"
#include "board/hud/MergerUIBoosterConfirmationPanel.h"
#include "board/hud/MergerUIBuybackPanel.h"
#include "board/hud/MergerUIGoalTargetItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/hud/MergerUIGoalsRewardItem.h"
#include "board/screen/CustomerRowLayout.h"
#include "board/screen/GameplayBackgroundDimmingController.h"
#include "board/screen/GameplayScreenController.h"
#include "board/screen/GridBackToMetaButtonController.h"
#include "board/screen/GridGround.h"
#include "board/screen/InventoryButtonController.h"
#include "board/screen/ShortcutLayout.h"
#include "board/screen/StallLayout.h"

namespace mirrowen {

// The span owns nothing and can be copied freely. Its elements are constant pointers to constant
// types, so a caller can't change the list.
std::span<const ComponentType* const> boardTypes() {
  // The table must be static, because the returned span points into it; a plain local array would
  // be gone when the function returns. As it is constexpr, the addresses are fixed before the
  // program runs, and repeated calls return the same table. Nothing checks the entries: a class
  // that is left out still compiles, and one listed twice appears twice. Some classes, such as
  // TillClip or ItemDetailImage, have no header of their own among the includes and come with
  // another one.
  static constexpr const ComponentType* types[] = {
      &BoosterInfoUI::Type,
      &CallACustomerDeeplink::Type,
      &CallACustomerPopup::Type,
      &CelebrationClip::Type,
      &CelebrationController::Type,
      &CelebrationElement::Type,
      &ChoiceChestOpenedPopup::Type,
      &ChoiceChestOptionCell::Type,
      &CoreCounterTillController::Type,
      &TillClip::Type,
      &CoreCustomerController::Type,
      &CoreDeeplinkController::Type,
      &CoreDeeplinkRewardQueueItem::Type,
      &CoreDeeplinkStoryCustomerItem::Type,
      &CoreDeeplinkTaskItem::Type,
      &CoreInfoPanel::Type,
      &DeeplinkPlaceholder::Type,
      &EndOfContentDeeplinkItem::Type,
      &GameplayGridController::Type,
      &GameplayScreenController::Type,
      &GridBackToMetaButtonController::Type,
      &GridGround::Type,
      &GridInputHandler::Type,
      &GridLayoutController::Type,
      &GameplayBackgroundDimmingController::Type,
      &DimBackgroundClip::Type,
      &InventoryButtonController::Type,
      &InventoryOrderConfirmPopup::Type,
      &InventoryPopup::Type,
      &InventoryPopupExtraStorage::Type,
      &InventoryPopupItemController::Type,
      &InventoryReturnItemsPopup::Type,
      &InventorySlotUnlockPopup::Type,
      &ItemDetailImage::Type,
      &ItemDetailsPopup::Type,
      &LiveOpCoreCustomerController::Type,
      &BackToMainBoardDeeplinkItem::Type,
      &LiveOpDeeplinkItem::Type,
      &LiveOpCustomerDeeplinkItem::Type,
      &LiveOpPopupDeeplinkItem::Type,
      &MergerUIBoosterConfirmationPanel::Type,
      &MergerUIBuybackPanel::Type,
      &MergerUIGoalTargetItem::Type,
      &MergerUIGoalsController::Type,
      &MergerUIGoalsCustomerItem::Type,
      &MergerUIGoalsRewardItem::Type,
      &CustomerRowLayout::Type,
      &ShortcutLayout::Type,
      &StallLayout::Type,
      &TimedCustomerController::Type,
  };
  // The span takes its length from the array, whose size follows from the entries, so there is no
  // count to keep in step when a line is added or removed.
  return types;
}

}  // namespace mirrowen
