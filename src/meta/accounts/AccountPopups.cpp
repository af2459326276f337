/*
 * Handles the clicks in the account popups and fills in their texts. The popups decide nothing
 * themselves: a choice goes to ConfirmAccountDeletion, to CloudSaveManager, or through an event to
 * whoever opened the popup. Confirmation popups close before they raise their event, while
 * DeleteAccountPopup locks itself and is closed by the code that waits for the answer.
 */
#include "meta/accounts/AccountPopups.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/accounts/AccountDeletion.h"
#include "meta/accounts/CloudSaveManager.h"
#include "state/TimeUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(IdentityPopup, DefaultSoundsPopupBase, (m_buttons), (OnDeleteAccountClicked))
COMPONENT_TYPE(IdentityProviderSignInPopup, IdentityPopup, (), (OnSocialButtonClick))
COMPONENT_TYPE(IdentityProviderSignOutPopup, IdentityPopup, (), (OnSignOutButtonClicked))
COMPONENT_TYPE(AccountConfirmationPopup, DefaultSoundsPopupBase, (), (OnConfirmClick, OnCancelClick))
COMPONENT_TYPE(CloudSaveForceSocialOverwriteConfirmationPopup, AccountConfirmationPopup, ())
COMPONENT_TYPE(CloudSaveForceLinkConfirmationPopup, AccountConfirmationPopup, ())
COMPONENT_TYPE(
    CloudSaveConflictResolutionConfirmationPopup,
    AccountConfirmationPopup,
    (m_titleText1, m_titleText2, m_localLevelText, m_localCoinsText, m_localGemsText, m_localDateText))
COMPONENT_TYPE(DeleteAccountPopup,
               DefaultSoundsPopupBase,
               (m_confirmButton, m_cancelButton, m_requestIndicator),
               (OnConfirmDeleteClicked, OnCancel))
COMPONENT_TYPE(AccountDeletedPopup, DefaultSoundsPopupBase, ())

void IdentityPopup::EnableButtons(bool isEnabled) {
  for (const Weak<Button>& button : m_buttons) {
    // The buttons are held weakly, so entries without a living button are passed over.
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
  (void)Injection::Need<CloudSaveManager>().SocialSignIn(true);
}

void IdentityProviderSignOutPopup::OnSignOutButtonClicked() {
  (void)Injection::Need<CloudSaveManager>().UnlinkIdentity();
}

void AccountConfirmationPopup::OnConfirmClick() {
  playClick();
  Close();
  onConfirm.raise();
}

void AccountConfirmationPopup::OnCancelClick() {
  playClick();
  Close();
  onCancel.raise();
}

// Gems come before coins here, and all three numbers are int32_t, so swapped arguments compile
// without a word.
void CloudSaveConflictResolutionConfirmationPopup::Init(IdentityProviderType foundAt,
                                                        int32_t level,
                                                        int32_t gems,
                                                        int32_t coins) {
  const bool isSocial = foundAt == IdentityProviderType::SocialNetwork;
  // Two providers are named in the question, and any other value, None included, gets the general
  // one. For SignInWithPhonePlatform isSocial is false, so PLATFORM is replaced by the text of
  // "ui-account-phone-platform".
  const std::string question =
      isSocial || foundAt == IdentityProviderType::SignInWithPhonePlatform
          ? Loc::TranslateWithReplacement(
                "ui-cloud-save-conflict-platform-data-found",
                "PLATFORM",
                Loc::GetTranslationById(isSocial ? "ui-account-social-network" : "ui-account-phone-platform"))
          : Loc::GetTranslationById("ui-cloud-save-conflict-use-found-data");
  m_titleText1->m_text = m_titleText2->m_text = question;
  m_localLevelText->m_text = std::to_string(level);
  m_localGemsText->m_text = std::to_string(gems);
  m_localCoinsText->m_text = std::to_string(coins);
  // The game on this device is dated with the present moment, not with its last save; the offset
  // turns it into local time.
  m_localDateText->m_text = Loc::GetDate(TimeUtil::now() + TimeUtil::localOffset());
}

void DeleteAccountPopup::SetIsWaiting(bool isWaiting) {
  m_confirmButton->m_interactable = m_cancelButton->m_interactable = !isWaiting;
  m_requestIndicator->setActive(isWaiting);
}

void DeleteAccountPopup::OnCancel() {
  // The back key doesn't pass through the button, so the lock is checked here too; otherwise the
  // popup could be dismissed while the request runs.
  if (m_cancelButton->m_interactable) Close();
}

void DeleteAccountPopup::OnConfirmDeleteClicked() {
  // Locked before the event starts the request, so a second click can't start another.
  // ConfirmAccountDeletion unlocks the popup when it is shown again.
  SetIsWaiting(true);
  onConfirmed.raise();
}

}  // namespace mirrowen
