/*
 * Opens the two legal pages without closing the popup; confirming runs the action from Initialise,
 * if one was set, and then closes it.
 */
#include "meta/popups/TermsAndConditionsPopup.h"

#include "engine/ComponentType.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

SCREEN_TYPE(TermsAndConditionsPopup,
            BootstrapPopupBase,
            (),
            (TermsAndConditionsButton, PrivacyPolicyButton, OnConfirmButton))

void TermsAndConditionsPopup::TermsAndConditionsButton() { WebPages::openTerms(); }
void TermsAndConditionsPopup::PrivacyPolicyButton() { WebPages::openPrivacyPolicy(); }

void TermsAndConditionsPopup::OnConfirmButton() {
  if (m_confirmAction) m_confirmAction();
  Close();
}

}  // namespace mirrowen
