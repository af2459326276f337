/*
 * Passes a dim level to the animators of the current gameplay screen. A timeline clip sets its
 * level when it starts and goes back to 0 when it ends; without a screen it does nothing.
 */
#include "board/screen/GameplayBackgroundDimmingController.h"

#include "board/screen/GameplayScreenController.h"
#include "engine/ComponentType.h"

namespace mirrowen {

COMPONENT_TYPE(GameplayBackgroundDimmingController, Component, (m_animators))
COMPONENT_TYPE(DimBackgroundClip, TimelineClip, (m_level))

void GameplayBackgroundDimmingController::SetLevel(int32_t dimLevel) {
  m_dimLevel = dimLevel;
  for (const Weak<Animator>& animator : m_animators) {
    if (!animator || !animator->has("DimEnabled")) continue;
    // Switched on even for level 0, so the animator can play the way back to daylight.
    animator->object().setActive(true);
    animator->setBool("DimEnabled", dimEnabled());
    animator->setInteger("DimLevel", dimLevel);
  }
}

static GameplayBackgroundDimmingController* dimming() {
  const auto* screen = GameplayScreenController::Current();
  return screen ? screen->object().find<GameplayBackgroundDimmingController>() : nullptr;
}

void DimBackgroundClip::clipStarted() {
  if (auto* board = dimming()) board->SetLevel(m_level);
}

void DimBackgroundClip::clipEnded() {
  if (auto* board = dimming()) board->SetEnabled(false);
}

}  // namespace mirrowen
