#include "ui/popups/DefaultSoundsPopupBase.h"

#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(DefaultSoundsPopupBase, PopupBase, ())

void DefaultSoundsPopupBase::DoShow() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayWindowOpen();
  PopupBase::DoShow();
}

void DefaultSoundsPopupBase::DoHide() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayWindowClosed();
  PopupBase::DoHide();
}

void DefaultSoundsPopupBase::playClick() {
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->PlayButtonClick();
}

}  // namespace mirrowen
