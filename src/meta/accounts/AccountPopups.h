#pragma once

#include "engine/canvas/Button.h"
#include "services/IAuthenticationService.h"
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

// Closes by itself as soon as the account is untied, on whatever device.
class IdentityProviderSignOutPopup final : public IdentityPopup {
 public:
  static const ComponentType Type;
  void OnSignOutButtonClicked();
};

// A question that is answered with yes or no.
class AccountConfirmationPopup : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  // When the popup is gone.
  Event<> onConfirm, onCancel;

  void OnConfirmClick();
  void OnCancelClick();
};

// The account is tied to another person of that network: shall it belong to this one?
class CloudSaveForceSocialOverwriteConfirmationPopup final : public AccountConfirmationPopup {
 public:
  static const ComponentType Type;
};

// The device belongs to another account: shall it belong to this one?
class CloudSaveForceLinkConfirmationPopup final : public AccountConfirmationPopup {
 public:
  static const ComponentType Type;
};

// Another game was found: shall it go, and the one on this device stay?
class CloudSaveConflictResolutionConfirmationPopup final : public AccountConfirmationPopup {
 public:
  static const ComponentType Type;
  Weak<Label> m_titleText1, m_titleText2;
  Weak<Label> m_localLevelText, m_localCoinsText, m_localGemsText, m_localDateText;

  void Init(IdentityProviderType foundAt, int32_t level, int32_t gems, int32_t coins);
};

// Stays until the backend has answered.
class DeleteAccountPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  Weak<Button> m_confirmButton, m_cancelButton;
  Weak<SceneObject> m_requestIndicator;
  Event<> onConfirmed;

  void SetIsWaiting(bool isWaiting);
  void OnConfirmDeleteClicked();
  // Also by the back key.
  void OnCancel();
};

class AccountDeletedPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
};

}  // namespace mirrowen
