/*
 * Both ways to set a stat, SetValue() and LoadValue(), go through store(), which applies the
 * bounds, then the rounding, then hands the old value to onValueSet(). Only SetValue() reports a
 * difference to listeners. With a locked stat the shown value is GetValue() + m_lockOffset, and
 * the offset moves against each change, so the sum stands still until an owner sets another offset
 * or lets go.
 */
#include "state/models/StatValue.h"

#include <algorithm>
#include <cmath>

#include "content/data/conditions/StatConfig.h"
#include "engine/Math.h"

namespace mirrowen {

static float roundValue(float value, StatRounding rounding) {
  switch (rounding) {
    case StatRounding::None:
      return value;
    case StatRounding::Floor:
      return std::floor(value);
    case StatRounding::Ceil:
      return std::ceil(value);
    case StatRounding::Round:
      return std::nearbyint(value);  // halves to even
  }
  return value;
}

// Beyond a bound a value may only move away from it when that is allowed and asked for; back towards it,
// always.
static float keepWithinBounds(float value, float previous, const StatConfig& config, bool overflow) {
  const float max = config.m_maxValue.GetInContext(), min = config.m_minValue.GetInContext();
  if (config.m_hasMax.GetInContext() && value > max) {
    if (!config.m_canOverflow.GetInContext()) return max;
    if (overflow) return std::max(previous, value);
    // With a maximum of 100 and no wish to overflow: from 90, 130 stops at 100; from 120, 130
    // stays at 120, while 110 is taken.
    return value <= previous ? value : std::max(previous, max);
  }
  if (config.m_hasMin.GetInContext() && value < min) {
    if (!config.m_canUnderflow.GetInContext()) return min;
    if (overflow) return std::min(previous, value);
    return value >= previous ? value : std::min(previous, min);
  }
  return value;
}

void StatValue::store(float value, bool overflow) {
  const float previous = m_value;
  m_value = roundValue(keepWithinBounds(value, previous, config(), overflow), config().m_rounding);
  onValueSet(previous);
}

void StatValue::SetValue(float value, bool overflow) {
  const float previous = m_value;
  store(value, overflow);
  if (!approximately(previous, m_value)) changeCallback.raise(*this, previous, m_value);
}

void StatValue::LoadValue(float value) {
  // What is not a number, out of a damaged save, would never become one again.
  store(std::isnan(value) ? config().m_defaultValue : value, true);
}

void StatValue::Reset() { SetValue(config().m_defaultValue, config().m_canOverflow.GetInContext()); }

StatValueWithOffset::StatValueWithOffset(ConfigGetter config) : StatValue(std::move(config)) {
  // When the counter reports a lost owner and nobody else holds the stat, the rest is shown as
  // after Unlock().
  m_lockRefCounter.onLostOwner.add(*this, [this](Entity&) {
    if (!IsLocked()) showAll();
  });
}

void StatValueWithOffset::Lock(Object& owner) {
  if (!IsLocked()) m_lockOffset = 0;  // a flight that ended early may have left some
  m_lockRefCounter.Retain(owner);
}

void StatValueWithOffset::onValueSet(float previousValue) {
  // Locked at 100 with offset 0, a rise to 150 makes the offset -50, so 100 stays on show.
  if (IsLocked()) m_lockOffset -= GetValue() - previousValue;
}

void StatValueWithOffset::LoadValue(float value) {
  // Let go before storing, or onValueSet() would count the loaded difference as not yet shown.
  m_lockRefCounter.ReleaseAll();
  m_lockOffset = 0;
  StatValue::LoadValue(value);
}

void StatValueWithOffset::showAll() {
  // The exchange clears the offset, so a second call finds nothing left to tell.
  const float shown = GetValue() + std::exchange(m_lockOffset, 0.f);
  if (!approximately(shown, GetValue())) changeCallback.raise(*this, shown, GetValue());
}

void StatValueWithOffset::Unlock(Object& owner) {
  m_lockRefCounter.Release(owner);
  if (!IsLocked()) showAll();
}

void StatValueWithOffset::UnlockAll() {
  m_lockRefCounter.ReleaseAll();
  showAll();
}

// With 150 held by two owners at offset -50, releasing one with amount 20 reports 100 to 120 and
// leaves -30. The last owner out shows everything, whatever its amount.
void StatValueWithOffset::Unlock(float amount, Object& owner) {
  if (!m_lockRefCounter.IsRetainedBy(owner)) return;
  const float shown = GetValue() + m_lockOffset;
  m_lockRefCounter.Release(owner);
  m_lockOffset = IsLocked() ? m_lockOffset + amount : 0;
  changeCallback.raise(*this, shown, GetValue() + m_lockOffset);
}

void StatValueWithOffset::SetOffset(float offset, Object& owner) {
  const bool wasLocked = IsLocked();
  m_lockOffset = offset;
  if (approximately(offset, 0)) {
    m_lockRefCounter.ReleaseAll();
  } else {
    m_lockRefCounter.Retain(owner);
  }
  // Going from locked to free is told even at offset zero, or displays would keep the smaller
  // number.
  if (wasLocked == IsLocked() && approximately(GetValue(), GetValue() + offset)) return;
  m_offsetApplied = true;
  changeCallback.tell(*this, GetValue(), GetValue() + offset);
  m_offsetApplied = false;
}

}  // namespace mirrowen
