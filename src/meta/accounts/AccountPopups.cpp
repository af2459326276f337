#include "meta/accounts/AccountPopups.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/AccountEvents.h"
#include "meta/accounts/CloudSaveManager.h"

namespace mirrowen {

COMPONENT_TYPE(IdentityPopup, DefaultSoundsPopupBase, (m_buttons), (OnDeleteAccountClicked))
COMPONENT_TYPE(IdentityProviderSignInPopup, IdentityPopup, (), (OnSocialButtonClick))
COMPONENT_TYPE(IdentityProviderSignOutPopup, IdentityPopup, (), (OnSignOutButtonClicked))
COMPONENT_TYPE(CloudSaveForceSocialOverwriteConfirmationPopup,
               DefaultSoundsPopupBase,
               (),
               (OnConfirmClick, OnCancelClick))
COMPONENT_TYPE(DeleteAccountPopup,
               DefaultSoundsPopupBase,
               (m_confirmButton, m_requestIndicator),
               (OnConfirmDeleteClicked))
COMPONENT_TYPE(AccountDeletedPopup, DefaultSoundsPopupBase, ())

void IdentityPopup::EnableButtons(bool isEnabled) {
  for (const Weak<Button>& button : m_buttons) {
    if (button) button->m_interactable = isEnabled;
  }
}

void IdentityPopup::OnDeleteAccountClicked() {
  playClick();
  Close();
  ConfirmAccountDeletion();
}

void IdentityProviderSignInPopup::OnSocialButtonClick() {
  playClick();
  Injection::Need<CloudSaveManager>().SocialSignIn(true);
}

void IdentityProviderSignOutPopup::OnSignOutButtonClicked() {
  Injection::Need<CloudSaveManager>().UnlinkIdentity();
}

void IdentityProviderSignOutPopup::DoShow() {
  Injection::Need<EventDispatcher>(InjectionContext::Shell)
      .Add<IdentityLinkageChangedEvent>(*this, [this](const IdentityLinkageChangedEvent&) { Close(); });
  IdentityPopup::DoShow();
}

void IdentityProviderSignOutPopup::DoHide() {
  Injection::Need<EventDispatcher>(InjectionContext::Shell).Remove<IdentityLinkageChangedEvent>(*this);
  IdentityPopup::DoHide();
}

void CloudSaveForceSocialOverwriteConfirmationPopup::OnConfirmClick() {
  playClick();
  Close();
  onConfirm.raise();
}

void CloudSaveForceSocialOverwriteConfirmationPopup::OnCancelClick() {
  playClick();
  Close();
  onCancel.raise();
}

void DeleteAccountPopup::SetIsWaiting(bool isWaiting) {
  m_confirmButton->m_interactable = !isWaiting;
  m_requestIndicator->setActive(isWaiting);
}

void DeleteAccountPopup::OnConfirmDeleteClicked() {
  SetIsWaiting(true);
  onConfirmed.raise();
}

}  // namespace mirrowen
