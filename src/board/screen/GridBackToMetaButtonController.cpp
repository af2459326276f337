/*
 * Leaves the board and keeps the button's badge current. While the button is shown, each change of
 * the coins makes showBadge ask again whether a task is ready. A tap and the back button meet in
 * CloseCore, and only the second plays the click here.
 */
#include "board/screen/GridBackToMetaButtonController.h"

#include "board/grid/GridEvents.h"
#include "board/hud/CoreDeeplinkTaskItem.h"
#include "board/screen/GameplayScreenController.h"
#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(GridBackToMetaButtonController, AnimatedLayerElement, (m_badgeIndicator), (OnButtonPress))

void GridBackToMetaButtonController::DoShow() {
  AnimatedLayerElement::DoShow();
  showBadge();
  // Showing twice without hiding in between would otherwise leave two listeners on the coins.
  stopListening();
  if (CurrencyStat* stat = CurrencyManager::Coins()) {
    stat->changeCallback.add(*this, [this](StatValue&, float, float) { showBadge(); });
  }
}

void GridBackToMetaButtonController::DoHide() {
  AnimatedLayerElement::DoHide();
  stopListening();
}

void GridBackToMetaButtonController::showBadge() {
  setActive(m_badgeIndicator, CoreDeeplinkTaskItem::IsTaskReady());
}

// The device's own button sounds like this one.
void GridBackToMetaButtonController::Close() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayButtonClick();
  CloseCore();
}

// The event is dispatched before Close is called, and also when there is no current screen to
// close.
void GridBackToMetaButtonController::CloseCore() {
  Injection::Need<EventDispatcher>().Dispatch(BackToMetaButtonPressedEvent());
  if (auto* screen = GameplayScreenController::Current()) screen->Close();
}

}  // namespace mirrowen
