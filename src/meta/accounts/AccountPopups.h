#pragma once

#include "engine/canvas/Button.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

// What the popups that tie the account to an outside sign-in, or untie it, have in common: their buttons are
// locked while a request runs.
class IdentityPopup : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  std::vector<Weak<Button>> m_buttons;

  void EnableButtons(bool isEnabled);
  void OnDeleteAccountClicked();
};

class IdentityProviderSignInPopup final : public IdentityPopup {
 public:
  static const ComponentType Type;
  void OnSocialButtonClick();
};

// Closes by itself as soon as the account is untied.
class IdentityProviderSignOutPopup final : public IdentityPopup {
 public:
  static const ComponentType Type;
  void OnSignOutButtonClicked();

 protected:
  void DoShow() override;
  void DoHide() override;
};

// The account is tied to another person of that network: shall it belong to this one?
class CloudSaveForceSocialOverwriteConfirmationPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  // When the popup is gone.
  Event<> onConfirm, onCancel;

  void OnConfirmClick();
  void OnCancelClick();
};

// Stays until the backend has answered.
class DeleteAccountPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  Weak<Button> m_confirmButton;
  Weak<SceneObject> m_requestIndicator;
  Event<> onConfirmed;

  void SetIsWaiting(bool isWaiting);
  void OnConfirmDeleteClicked();
};

class AccountDeletedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
};

}  // namespace mirrowen
