#pragma once

#include "ui/popups/BootstrapPopupBase.h"

namespace mirrowen {

// The very first question: whether the player agrees to the terms. Nothing else begins before that.
class TermsAndConditionsPopup final : public BootstrapPopupBase {
 public:
  static const ComponentType Type;

  void Initialise(std::function<void()> confirmAction) { m_confirmAction = std::move(confirmAction); }

  // The buttons.
  void TermsAndConditionsButton();
  void PrivacyPolicyButton();
  void OnConfirmButton();

 private:
  std::function<void()> m_confirmAction;
};

}  // namespace mirrowen
