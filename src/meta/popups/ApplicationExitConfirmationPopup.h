#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// Asks whether the player wants to leave, when the back key finds nothing to close.
class ApplicationExitConfirmationPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // The button.
  void OnConfirm();
};

}  // namespace mirrowen
