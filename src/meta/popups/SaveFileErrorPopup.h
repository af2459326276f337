#pragma once

#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

class StorageServiceSaveResponse;

// Asks the player to make room on the device, where progress could not be written.
class SaveFileErrorPopup final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  Event<SaveFileErrorPopup&> onTryAgain;

  Weak<Label> m_requiredSpaceField;

  void Setup(const StorageServiceSaveResponse& response);
  // The button.
  void OnTryAgain() { onTryAgain.raise(*this); }
};

}  // namespace mirrowen
