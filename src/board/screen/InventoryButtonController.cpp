/*
 * Drives the storage button's animation from three sides: callers that hover or hint, the popup it
 * opens, and the event of an item put away. A tap holds the hover state until the popup closes.
 */
#include "board/screen/InventoryButtonController.h"

#include "board/hud/InventoryPopup.h"
#include "board/rules/DropSystems.h"
#include "engine/ComponentType.h"
#include "foundation/MetaBus.h"
#include "ui/popups/PopupInstance.h"

namespace mirrowen {

COMPONENT_TYPE(InventoryButtonController, AnimatedLayerElement, (m_animator), (ShowInventory))

void InventoryButtonController::onCreated() {
  AnimatedLayerElement::onCreated();
  hearMeta<InventoryPutEvent>(*this, [this](const auto&) { OnInventoryPut(); });
  SetHover(false);
}

// While the animator is not running the value is dropped, not kept for later.
void InventoryButtonController::set(std::string_view parameter, bool value) {
  if (m_animator && m_animator->running()) m_animator->setBool(parameter, value);
}

void InventoryButtonController::ShowInventory() {
  const Ref<PopupInstance> shown =
      InventoryPopup::ShowPopup([this, button = Weak(this)](InventoryPopup& popup) {
        // The popup's setup may come after the button is gone, so the weak reference is checked
        // before this is used.
        if (!button) return;
        popup.onClosed.add(*this, [this](BaseLayerElement&) { SetHover(false); });
      });
  if (shown) SetHover(true);
}

void InventoryButtonController::OnInventoryPut() {
  if (m_animator && m_animator->running()) m_animator->setTrigger("Add");
  SetHover(false);
}

}  // namespace mirrowen
