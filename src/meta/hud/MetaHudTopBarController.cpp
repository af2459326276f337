/*
 * Once placed, leaves the showing and hiding of this element to a hider that watches the popup
 * layers.
 */
#include "meta/hud/MetaHudTopBarController.h"

#include "engine/ComponentType.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MetaHudTopBarController, BaseLayerElement, ())

void MetaHudTopBarController::DoPlace() {
  HudElement::DoPlace();
  m_uiHider = make<TopBarPopupHudHider>(*this);
}

}  // namespace mirrowen
