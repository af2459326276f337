#include "shell/StartScreens.h"

#include <algorithm>

#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Injection.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/settings/SelectLanguagePopup.h"

namespace mirrowen {

COMPONENT_TYPE(StartLoadingScreen, LoadingScreen, (m_bar, m_speed))
COMPONENT_TYPE(WelcomePopup, PopupBase, (), (OnSelectLanguageButton))

void StartLoadingScreen::update() {
  m_bar->m_value = std::min(m_progress, m_bar->m_value + m_speed * float(world().time.unscaledDelta));
}

bool StartLoadingScreen::isFull() const { return m_bar->m_value >= 1; }

static MoravelUIPopupController& popups() { return *Injection::Get<MoravelUIPopupController>(); }

void WelcomePopup::OnSelectLanguageButton() {
  popups().ShowPopup<SelectLanguagePopup>(guidOfPath("templates/SelectLanguagePopup"));
}

}  // namespace mirrowen
