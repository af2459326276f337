/*
 * Turns the state of an order into animator parameters, and does nothing where no animator is set.
 * Reset clears them before the customer is used again.
 */
#include "board/hud/CoreCustomerController.h"

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"

namespace mirrowen {

COMPONENT_TYPE(CoreCustomerController, Component, (m_animator))
COMPONENT_TYPE(TimedCustomerController, CoreCustomerController, ())
COMPONENT_TYPE(LiveOpCoreCustomerController, CoreCustomerController, ())

RectTransform& CoreCustomerController::rectTransform() const { return needRect(object()); }

void CoreCustomerController::set(std::string_view parameter, bool value) {
  if (m_animator) m_animator->setBool(parameter, value);
}

void CoreCustomerController::trigger(std::string_view parameter) {
  if (m_animator) m_animator->setTrigger(parameter);
}

void CoreCustomerController::resetTrigger(std::string_view parameter) {
  if (m_animator) m_animator->resetTrigger(parameter);
}

void CoreCustomerController::Reset() {
  SetReadyOrder(false);
  SetPartialOrder(false);
  // A trigger still pending would otherwise play for the next order.
  resetTrigger("Show");
  resetTrigger("OrderComplete");
}

void TimedCustomerController::Reset() {
  // The base clears the shared parameters, this only its own.
  CoreCustomerController::Reset();
  SetLowOnTime(false);
  resetTrigger("OrderNotComplete");
}

void LiveOpCoreCustomerController::SetProgress(float progress) {
  // At 0.4 neither is set, at 0.5 partial, and at 1 ready alone.
  SetPartialOrder(progress >= 0.5f && progress < 1);
  SetReadyOrder(progress >= 1);
}

}  // namespace mirrowen
