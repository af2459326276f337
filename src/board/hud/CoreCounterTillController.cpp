#include "board/hud/CoreCounterTillController.h"

#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"

namespace mirrowen {

COMPONENT_TYPE(CoreCounterTillController, Component, (m_coinAmountLabel, m_tillAnimator))

void CoreCounterTillController::ShowCoins(int32_t value) {
  if (value == m_shownCoins) return;
  m_shownCoins = value;
  if (m_coinAmountLabel) m_coinAmountLabel->m_text = std::to_string(value);
}

}  // namespace mirrowen
