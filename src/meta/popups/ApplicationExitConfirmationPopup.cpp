#include "meta/popups/ApplicationExitConfirmationPopup.h"

#include "engine/ComponentType.h"
#include "engine/Device.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

SCREEN_TYPE(ApplicationExitConfirmationPopup, DefaultSoundsPopupBase, (), (OnConfirm))

void ApplicationExitConfirmationPopup::OnConfirm() {
  Device::keepAwake(true);  // it isn't the time to go dark while something is being saved
  // Every scene is closed first. They are gone by the end of this frame, which is the game's last.
  if (FeatureModel::IsFeatureActive(GameFeature::Settings_UseDelayedQuitMethod))
    Injection::Need<World>().quit();
  Injection::Need<Stage>().isClosing = true;
}

}  // namespace mirrowen
