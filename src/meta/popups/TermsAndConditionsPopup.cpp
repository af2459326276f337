#include "meta/popups/TermsAndConditionsPopup.h"

#include "engine/ComponentType.h"
#include "engine/Links.h"
#include "foundation/MoravelSettings.h"

namespace mirrowen {

COMPONENT_TYPE(TermsAndConditionsPopup,
               BootstrapPopupBase,
               (),
               (TermsAndConditionsButton, PrivacyPolicyButton, OnConfirmButton))

static void openPage(const std::string& path) {
  const auto* settings = Injection::Get<MoravelSettings>();
  const std::string standard = "https://www.mirrowen.invalid";
  Links::open((settings ? settings->GetText("web.address", standard) : standard) + path);
}

void TermsAndConditionsPopup::TermsAndConditionsButton() { openPage("/terms-of-service"); }
void TermsAndConditionsPopup::PrivacyPolicyButton() { openPage("/privacy-policy"); }

void TermsAndConditionsPopup::OnConfirmButton() {
  if (m_confirmAction) m_confirmAction();
  Close();
}

}  // namespace mirrowen
