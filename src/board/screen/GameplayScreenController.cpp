#include "board/screen/GameplayScreenController.h"

#include "board/managers/IBoardManager.h"
#include "board/screen/InventoryButtonController.h"
#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(GameplayScreenController, AnimatedLayerElement, (m_inventoryButtonController))

void GameplayScreenController::SetBoardManager(IBoardManager& boardManager) {
  m_boardManager = &boardManager;
}

IBoardManager* GameplayScreenController::boardManager() const { return m_boardManager.get(); }

InventoryButtonController* GameplayScreenController::inventoryButtonController() const {
  return m_inventoryButtonController.get();
}

void GameplayScreenController::DoShow() {
  for (const Weak<BaseLayerElement>& element : std::vector(children())) {
    if (element) element->Show();
  }
  AnimatedLayerElement::DoShow();
}

void GameplayScreenController::DoHide() {
  AnimatedLayerElement::DoHide();
  for (const Weak<BaseLayerElement>& element : std::vector(children())) {
    if (element) element->Hide();
  }
}

}  // namespace mirrowen
