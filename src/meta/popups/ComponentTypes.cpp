/*
 * Gathers the component types of the popups, and of the parts and helpers that go with them, into
 * one fixed list. The list is kept by hand: a new type needs its header above and its own line in
 * the array.
 */
#include "meta/popups/ComponentTypes.h"

#include "meta/popups/ApplicationExitConfirmationPopup.h"
#include "meta/popups/AttPrePromptPopup.h"
#include "meta/popups/ChestPopups.h"
#include "meta/popups/ChestWarningPopup.h"
#include "meta/popups/ConfirmationPopup.h"
#include "meta/popups/EGPEffectPopup.h"
#include "meta/popups/ForceUpdatePopupController.h"
#include "meta/popups/MetaSettingsPopup.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/popups/NotificationPermissionsPopupHandler.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/popups/ProgressionIssuePopup.h"
#include "meta/popups/RateUsPopup.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "meta/popups/StoryReminders.h"
#include "meta/popups/TermsAndConditionsPopup.h"
#include "meta/popups/TimerNotEnoughGemsContext.h"
#include "meta/rewards/GodRayRewardPopup.h"
#include "meta/rewards/RewardsPopupController.h"

namespace mirrowen {

std::span<const ComponentType* const> metaPopupTypes() {
  // The array must be static, since the caller gets a view of it and not a copy; a local one would
  // be gone on return. Only addresses are stored, and these are known at compile time, so the list
  // is ready even if the Type objects are set up later.
  static constexpr const ComponentType* types[] = {
      &ApplicationExitConfirmationPopup::Type,
      &AttPrePromptPopup::Type,
      &ChestWarningPopup::Type,
      &ChoiceChestDetailsPopup::Type,
      &ConfirmationPopup::Type,
      &EGPEffectPopup::Type,
      &ForceUpdatePopupController::Type,
      &GodRayRewardPopup::Type,
      &ItemDropRatePopup::Type,
      &ItemDropRatePopupItem::Type,
      &LiveOpRewardsPopupController::Type,
      &MetaSettingsPopup::Type,
      &NotEnoughCoinsPopup::Type,
      &NotEnoughGemsPopup::Type,
      &NotEnoughGemsPopupOld::Type,
      &NotificationPermissionsPopupHandler::Type,
      &OutOfEnergyPopup::Type,
      &ProgressionIssuePopup::Type,
      &RateUsPopup::Type,
      &RewardsPopupController::Type,
      &SaveFileErrorPopup::Type,
      &ServerConnectionRequiredPopup::Type,
      &TermsAndConditionsPopup::Type,
      &TimerNotEnoughGemsContext::Type,
      &PlayerSuppliedText::Type,
      &TaskReminderPopUp::Type,
  };
  // The span takes its length from the array, so there is no count to keep in step when a type is
  // added or removed.
  return types;
}

}  // namespace mirrowen
