#include "meta/popups/ComponentTypes.h"

#include "meta/popups/ApplicationExitConfirmationPopup.h"
#include "meta/popups/ForceUpdatePopupController.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "meta/popups/TermsAndConditionsPopup.h"

namespace mirrowen {

std::span<const ComponentType* const> metaPopupTypes() {
  static constexpr const ComponentType* types[] = {
      &ApplicationExitConfirmationPopup::Type,
      &ForceUpdatePopupController::Type,
      &SaveFileErrorPopup::Type,
      &ServerConnectionRequiredPopup::Type,
      &TermsAndConditionsPopup::Type,
  };
  return types;
}

}  // namespace mirrowen
