/*
 * Plays a sound when a popup opens or closes, logs its name when it is shown and when it is
 * destroyed, and then lets PopupBase do the real work. A popup that derives from it and overrides
 * one of these methods has to call it from there to keep the sound and the log line.
 */
#include "ui/popups/DefaultSoundsPopupBase.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(DefaultSoundsPopupBase, PopupBase, ())

// Where a player misses the letters of a popup, support looks for these lines.
static void logPopup(const char* what, const SceneObject& popup) {
  Log::MessageRelease(std::string("FontMaterialBug::DefaultSoundsPopupBase:") + what + " " + popup.name);
}

void DefaultSoundsPopupBase::DoShow() {
  logPopup("DoShow", object());
  // Without a SoundPlayer the popup opens silently.
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayWindowOpen();
  PopupBase::DoShow();
}

void DefaultSoundsPopupBase::DoHide() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayWindowClosed();
  PopupBase::DoHide();
}

void DefaultSoundsPopupBase::onDestroyed() {
  logPopup("OnDestroy", object());
  PopupBase::onDestroyed();
}

void DefaultSoundsPopupBase::playClick() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayButtonClick();
}

}  // namespace mirrowen
