#include "meta/popups/ApplicationExitConfirmationPopup.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(ApplicationExitConfirmationPopup, DefaultSoundsPopupBase, (), (OnConfirm))

void ApplicationExitConfirmationPopup::OnConfirm() { Injection::Need<Stage>().isClosing = true; }

}  // namespace mirrowen
