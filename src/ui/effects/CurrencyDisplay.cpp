/*
 * A display holds one stat and drives the components on its own object: showing it activates and
 * executes them, and the end of hiding deactivates them. While active, the value component listens
 * to the stat, and a change goes back through DispatchChange to the display, which executes all
 * its components. They find display and stat through their object rather than keeping them.
 */
#include "ui/effects/CurrencyDisplay.h"

#include <cmath>
#include <utility>

#include "content/data/conditions/StatConfig.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/MoravelStringUtil.h"
#include "state/models/StatValue.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractCurrencyDisplay, AnimatedLayerElement, ())
COMPONENT_TYPE(AbstractCurrencyDisplayComponent, Component, ())
COMPONENT_TYPE(CurrencyDisplayValueComponent,
               AbstractCurrencyDisplayComponent,
               (m_label, m_showMaxValue, m_shownDecimals, m_disableUpdates))
COMPONENT_TYPE(CurrencyDisplayFullComponent, AbstractCurrencyDisplayComponent, ())

void AbstractCurrencyDisplay::DoPlace() {
  // A stat that is already set stays; Reinitialize is what replaces it.
  if (!m_statValue) m_statValue = GetCurrencyValue();
}

// The components are brought up to date first, so that the base class begins to show the right
// number.
void AbstractCurrencyDisplay::DoShow() {
  ActivateComponents();
  ExecuteComponents();
  AnimatedLayerElement::DoShow();
}

void AbstractCurrencyDisplay::DoCompleteHide() { DeactivateComponents(); }

void AbstractCurrencyDisplay::SetValue(int64_t value) {
  if (m_statValue) m_statValue->SetValue(float(value), false);
}

void AbstractCurrencyDisplay::Reinitialize() {
  // Must come before the stat is exchanged: components let go of the old one here and listen to
  // the new one when activated again.
  DeactivateComponents();
  m_statValue = GetCurrencyValue();
  ActivateComponents();
  ExecuteComponents();
}

void AbstractCurrencyDisplay::ActivateComponents() {
  // Starting from an empty list keeps a component from being entered twice when the display is
  // shown again.
  DeactivateComponents();
  for (const Ref<Component>& part : object().components()) {
    if (auto* component = dynamic_cast<AbstractCurrencyDisplayComponent*>(part.get())) {
      m_components.push_back(component);
    }
  }
  // A copy, since activating runs overridable code that may change the list.
  for (const auto& component : std::vector(m_components)) {
    if (component) component->setActive(true);
  }
}

void AbstractCurrencyDisplay::ExecuteComponents() {
  // Execute implementations use statValue() without checking it, so this test is what they rely
  // on.
  if (!m_statValue) return;
  for (const auto& component : std::vector(m_components)) {
    if (component) component->Execute();
  }
}

void AbstractCurrencyDisplay::DeactivateComponents() {
  // The list is emptied before the first call, so whatever a component sets off in Deactivate
  // finds no active ones left.
  for (const auto& component : std::exchange(m_components, {})) {
    if (component) component->setActive(false);
  }
}

AbstractCurrencyDisplay* AbstractCurrencyDisplayComponent::currencyDisplay() const {
  return object().find<AbstractCurrencyDisplay>();
}

StatValueWithOffset* AbstractCurrencyDisplayComponent::statValue() const {
  const AbstractCurrencyDisplay* display = currencyDisplay();
  return display ? display->statValue() : nullptr;
}

void AbstractCurrencyDisplayComponent::DispatchChange() {
  AbstractCurrencyDisplay* display = currencyDisplay();
  if (display && m_isActive) display->ExecuteComponents();
}

void AbstractCurrencyDisplayComponent::setActive(bool active) {
  // Repeated calls do nothing, so Activate and Deactivate strictly alternate.
  if (active == m_isActive) return;
  m_isActive = active;
  // The exchange yields false only the first time, so Initialize runs once, ahead of the first
  // Activate.
  if (!std::exchange(m_isInitialized, true)) Initialize();
  active ? Activate() : Deactivate();
}

void CurrencyDisplayValueComponent::Activate() {
  if (StatValueWithOffset* stat = statValue()) {
    stat->changeCallback.add(*this, [this](StatValue&, float, float now) {
      // Goes through the display rather than calling Execute here, so that the other components
      // follow too. A change that leaves the shown number as it is gets ignored.
      if (!approximately(now, m_shownValue)) DispatchChange();
    });
  }
}

float CurrencyDisplayValueComponent::GetValue(const StatValueWithOffset& stat) const {
  return stat.GetValue() + stat.GetOffsetValue();
}

void CurrencyDisplayValueComponent::Execute() {
  if (m_disableUpdates || !m_label) return;
  const StatValueWithOffset& stat = *statValue();
  m_shownValue = GetValue(stat);
  // A half goes to the even neighbour.
  const double unit = std::pow(10, m_shownDecimals), value = m_shownValue;
  // With one decimal, 2.25 becomes 22.5, then 22, and shows as 2.2. Without decimals it is rounded
  // down, so 2.9 shows as 2 and the label does not promise more than there is.
  const double shown = m_shownDecimals > 0 ? std::nearbyint(value * unit) / unit : std::floor(value);
  m_label->m_text = MoravelStringUtil::Digits(float(shown));
  const StatConfig& config = stat.config();
  // The maximum is written as it is, whatever m_shownDecimals says.
  if (m_showMaxValue && config.m_hasMax.GetInContext()) {
    m_label->m_text += '/' + MoravelStringUtil::Digits(config.m_maxValue.GetInContext());
  }
}

void CurrencyDisplayFullComponent::Execute() {
  const StatConfig& config = statValue()->config();
  // Without a maximum it is never full. With one of 100, a value of 80 gives false, and 100 or
  // more gives true. The offset is left out here, unlike in the label.
  const bool isFull =
      config.m_hasMax.GetInContext() && statValue()->GetValue() >= config.m_maxValue.GetInContext();
  if (Animator* animator = object().find<Animator>()) animator->setBool("IsFull", isFull);
}

}  // namespace mirrowen
