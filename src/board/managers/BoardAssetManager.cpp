/*
 * Remembers the board's screen weakly and, when the board is destroyed, destroys the scene object
 * that carries it, unless the screen has gone before.
 */
#include "board/managers/BoardAssetManager.h"

#include "board/screen/GameplayScreenController.h"
#include "engine/SceneObject.h"

namespace mirrowen {

GameplayScreenController* BoardAssetManager::gameplayScreenController() const {
  return m_gameplayScreenController.get();
}

void BoardAssetManager::SetGameplayScreenController(GameplayScreenController& screen) {
  m_gameplayScreenController = &screen;
}

void BoardAssetManager::OnDestroy() {
  if (m_gameplayScreenController) m_gameplayScreenController->object().destroy();
}

}  // namespace mirrowen
