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
    animator->object().setActive(true);
    animator->setBool("DimEnabled", dimEnabled());
    animator->setInteger("DimLevel", dimLevel);
  }
}

void DimBackgroundClip::dim(int32_t level) {
  const auto* screen = GameplayScreenController::Current();
  auto* dimming = screen ? screen->object().find<GameplayBackgroundDimmingController>() : nullptr;
  if (dimming) dimming->SetLevel(level);
}

}  // namespace mirrowen
