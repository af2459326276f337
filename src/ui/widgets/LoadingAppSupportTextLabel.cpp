/*
 * Writes the version, a row of dots and the support code into a label, and opens the help page
 * after enough quick taps. The code comes from the player's id in the backend's storage, which
 * update looks up in each frame. Taps and a new id both redraw the label through showText.
 */
#include "ui/widgets/LoadingAppSupportTextLabel.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/ShortStringObfuscation.h"
#include "services/backend/ProviderBackend.h"
#include "ui/popups/WebPages.h"

namespace mirrowen {

COMPONENT_TYPE(LoadingAppSupportTextLabel, Component, (Label, Button))

static constexpr double tapInterval = 2;
static constexpr int32_t tapsForHelp = 5;

void LoadingAppSupportTextLabel::onCreated() {
  showText();
  if (Button) Button->clicked.add(*this, [this] { OnHelpButton(); });
}

void LoadingAppSupportTextLabel::update() {
  const auto* services = Injection::Get<ServiceManager>();
  const auto* backend = services ? services->GetProvider<ProviderBackend>() : nullptr;
  const std::string id = backend ? backend->storage().GetString(StorageKeys::BackendMasterId) : "";
  // The id may turn up late or change, so the code is worked out only for one not seen yet.
  if (id.empty() || id == m_playerId) return;
  m_playerId = id;
  m_supportCode = ShortStringObfuscation::EncodeDecodeBackendIdSupportCode(id);
  showText();
}

void LoadingAppSupportTextLabel::OnHelpButton() {
  const double now = world().time.now;
  // Each tap is measured from the one before: taps at 10, 11.5 and 13 seconds count 1, 2, 3, and
  // one at 16 starts again at 1.
  m_clickCount = now - m_lastTap > tapInterval ? 1 : m_clickCount + 1;
  m_lastTap = now;
  showText();
  if (m_clickCount >= tapsForHelp) WebPages::openHelp();
}

void LoadingAppSupportTextLabel::showText() {
  if (!Label) return;
  // One dot for each tap in the row, five at most, though the count itself goes on.
  const std::string dots(size_t(std::min(m_clickCount, tapsForHelp)), '.');
  Label->m_text = "v. " MIRROWEN_VERSION " " + dots + " " + m_supportCode;
}

}  // namespace mirrowen
