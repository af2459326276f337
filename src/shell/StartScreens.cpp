#include "shell/StartScreens.h"

#include <algorithm>

#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ProgressBar.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/settings/SelectLanguagePopup.h"

namespace mirrowen {

COMPONENT_TYPE(StartLoadingScreen, LoadingScreen, (m_bar, m_speed))
COMPONENT_TYPE(StartErrorPopup, BootstrapPopupBase, (m_reason), (OnTryAgain))
COMPONENT_TYPE(WelcomePopup, PopupBase, (), (OnSelectLanguageButton))

void StartLoadingScreen::update() {
  m_bar->m_value = std::min(m_progress, m_bar->m_value + m_speed * float(world().time.unscaledDelta));
}

bool StartLoadingScreen::isFull() const { return m_bar->m_value >= 1; }

void StartLoadingScreen::Restart() { m_progress = m_bar->m_value = 0; }

void StartErrorPopup::Initialise(const std::string& reason, std::function<void()> retry) {
  m_reason->m_text = reason;
  onClosed.add(*this, [retry = std::move(retry)](BaseLayerElement&) { retry(); });
}

static MoravelUIPopupController& popups() { return Injection::Need<MoravelUIPopupController>(); }

void WelcomePopup::OnSelectLanguageButton() {
  popups().ShowPopup<SelectLanguagePopup>(guidOfPath("templates/SelectLanguagePopup"));
}

void WelcomeTask::Enter() {
  if (Injection::Need<PlayerModel>().behaviour.properties().m_playerSeenCore) return;
  popups().ShowPopup<WelcomePopup>(guidOfPath("templates/WelcomePopup"));
}

}  // namespace mirrowen
