/*
 * Takes the HUD parts, and the board's screen if it is up, off the screen between Enable and
 * Disable. One object serves as interceptor for all parts, and its CanShow refuses until Disable
 * unregisters it. The parts are looked up anew on each call, and those that don't exist are passed
 * over.
 */
#include "meta/hud/HudVisibilityInterceptor.h"

#include "board/grid/GameplayGridController.h"
#include "board/grid/IGridHandler.h"
#include "board/screen/GameplayScreenController.h"
#include "foundation/Injection.h"
#include "foundation/Module.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"

namespace mirrowen {

HudVisibilityInterceptor::HudVisibilityInterceptor(std::string blockerName) : m_name(std::move(blockerName)) {
  // m_popupBlocker stays null then, which Enable and Disable check for.
  if (m_name.empty()) return;
  m_popupBlocker =
      make<PopupBlocker>(Injection::Need<MoravelUIPopupController>(), PopupIntentFlags::Cutscene);
}

static std::vector<BaseLayerElement*> hud() {
  std::vector<BaseLayerElement*> parts;
  if (auto* controller = Injection::Get<MetaHudController>()) parts.push_back(controller);
  if (auto* topBar = Injection::Get<MetaHudTopBarController>()) parts.push_back(topBar);
  if (auto* bubbles = Injection::Get<WorldBubblesController>()) parts.push_back(bubbles);
  return parts;
}

void HudVisibilityInterceptor::Enable() {
  if (m_popupBlocker) m_popupBlocker->Enable();
  for (BaseLayerElement* part : hud()) {
    // Registered before the Hide, so that a Show asked for meanwhile is refused already.
    part->RegisterInterceptor(*this);
    if (part->isShown()) part->Hide();
  }
  // The board comes back when the player wants it.
  const auto* board = Injection::Get<IGridHandler>();
  auto* screen = board && board->gridController()
                     ? board->gridController()->object().findAbove<GameplayScreenController>()
                     : nullptr;
  if (screen && screen->isShown()) screen->Hide();
}

void HudVisibilityInterceptor::Disable() {
  if (m_popupBlocker) m_popupBlocker->Disable();
  // All of it goes with its module.
  const auto* modules = Injection::Get<ModuleManager>();
  // With another module about to take over, the parts stay hidden and keep this interceptor.
  if (modules && modules->nextModule()) return;
  for (BaseLayerElement* part : hud()) {
    // This has to come before the Show, which would be refused otherwise.
    part->UnregisterInterceptor(*this);
    if (!part->isShown()) part->Show();
  }
}

}  // namespace mirrowen
