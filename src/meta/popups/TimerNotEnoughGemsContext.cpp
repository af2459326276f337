/*
 * Sets a progress bar to the share of a recharge that has passed, from the generator's charge
 * timer or else from that of its buffer.
 */
#include "meta/popups/TimerNotEnoughGemsContext.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "engine/ComponentType.h"
#include "engine/canvas/ProgressBar.h"

namespace mirrowen {

SCREEN_TYPE(TimerNotEnoughGemsContext, Component, (m_timerImage))

void TimerNotEnoughGemsContext::SetContext(const GameEntity& target) {
  if (!m_timerImage) return;
  const auto fill = [&](TimeSpan elapsed, TimeSpan period) {
    // 30 of 120 seconds give 0.25. A period of zero counts as over and avoids the division.
    const double part = period > TimeSpan() ? elapsed.totalSeconds() / period.totalSeconds() : 1;
    m_timerImage->m_value = float(std::clamp(part, 0.0, 1.0));
  };
  const auto* generator = target.find<GeneratorComponent>();
  const auto* buffer = target.find<GeneratorBuffer>();
  // A timer counts only beside the component that knows its period; without either pair the bar
  // gets a fixed value.
  if (const auto* timer = target.find<ChargeTimerComponent>(); timer && generator) {
    fill(timer->timeSinceStart, generator->rechargeTime());
  } else if (const auto* bufferTimer = target.find<BufferChargeTimerComponent>(); bufferTimer && buffer) {
    fill(bufferTimer->timeSinceStart, buffer->rechargeTime());
  } else {
    m_timerImage->m_value = 0.3f;
  }
}

}  // namespace mirrowen
