/*
 * Drives one element through its states: Place resets it and adopts the elements below, Show and
 * Hide start a motion, and CompleteShow and CompleteHide settle it. A derived class has to call
 * those two when its motion ends, or the element stays Showing or Hiding. A hide or close asked on
 * the way in is kept in m_queuedHide and m_closing and carried out on arrival.
 */
#include "ui/framework/BaseLayerElement.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

using State = UiShowHideState;

COMPONENT_TYPE(BaseLayerElement, Component, (m_destroyOnClose), (Show, Hide, Close))

State BaseLayerElement::state() const {
  // Closing is derived here; m_state itself stays Hiding, which is what CompleteHide checks for.
  return m_state == State::Hiding && m_closing ? State::Closing : m_state;
}

void BaseLayerElement::Place(IUiShowHide* parent) {
  m_parent = parent;
  m_closing = m_queuedHide = false;
  m_state = State::None;
  if (deactivateOnPlace()) object().setActive(false);

  for (BaseLayerElement* element : object().findAllBelow<BaseLayerElement>(Inactive::Include)) {
    if (element == this) continue;
    // A child placed in this loop claims what stands below it through its own Place, so a
    // grandchild reached later has another parent and is left alone.
    const bool isMine = element->m_parent == this || element->object().parent() == &object();
    // What stands further down may have found its own parent by now.
    if (element->m_parent && !isMine) continue;
    element->Place(this);
    if (!contains(m_children, element)) {
      m_children.push_back(element);
    }
  }
  DoPlace();
}

void BaseLayerElement::RegisterInterceptor(IUiShowHideInterceptor& interceptor) {
  UnregisterInterceptor(interceptor);
  m_showHideInterceptors.push_back(&interceptor);
}

void BaseLayerElement::UnregisterInterceptor(IUiShowHideInterceptor& interceptor) {
  std::erase_if(m_showHideInterceptors, [&](const auto& known) { return !known || known == &interceptor; });
}

bool BaseLayerElement::isAllowed(bool (IUiShowHideInterceptor::*question)(IUiShowHide&)) {
  const auto interceptors = m_showHideInterceptors;
  return std::ranges::all_of(interceptors, [&](const auto& interceptor) {
    return !interceptor || (interceptor.get()->*question)(*this);
  });
}

void BaseLayerElement::Show() {
  m_queuedHide &= m_closing;  // what is to close does so, whoever looks after the layer meanwhile
  if (isShown() || destroyed() || world().isQuitting()) return;
  if (!isAllowed(&IUiShowHideInterceptor::CanShow)) return onShowIntent.raise(*this);
  m_closing = false;
  m_state = State::Showing;
  // Has to come before beginShow: by default DoShow completes at once, and onShown would otherwise
  // be heard first.
  onShow.raise(*this);
  beginShow();
}

void BaseLayerElement::beginShow() {
  if (destroyed()) return;
  object().setActive(true);
  DoShow();
}

void BaseLayerElement::CompleteShow() {
  if (m_state != State::Showing) return;
  m_state = State::Shown;
  setInteractable(true);
  DoCompleteShow();
  raiseShown();
  if (m_queuedHide) Hide();
}

void BaseLayerElement::Hide() {
  // Only a hide asked during Showing is kept. CompleteShow carries it out, and a Show in between
  // drops it unless the element is to close.
  m_queuedHide = m_state == State::Showing;
  if (m_state != State::Shown || destroyed()) return;
  if (!isAllowed(&IUiShowHideInterceptor::CanHide)) return onHideIntent.raise(*this);
  m_state = State::Hiding;
  setInteractable(false);
  onHide.raise(*this);
  beginHide();
}

void BaseLayerElement::CompleteHide() {
  // Show may have turned the element round midway; the late end of the old motion is then ignored.
  if (m_state != State::Hiding) return;
  m_state = State::Hidden;
  if (!destroyed() && deactivateOnHide()) object().setActive(false);
  // CompleteClose calls DoCompleteHide and raises the hidden event itself, so neither happens
  // twice.
  if (m_closing) return CompleteClose();
  DoCompleteHide();
  raiseHidden();
}

void BaseLayerElement::Close() {
  if (m_closing || m_state == State::Closed) return;
  switch (m_state) {
    case State::Showing:
      m_closing = m_queuedHide = true;
      setInteractable(false);  // a second tap on what has closed it isn't meant
      break;
    case State::Shown:
      m_closing = true;
      Hide();
      break;
    case State::Hiding:
      m_closing = true;
      break;
    default:
      // None or Hidden: there is nothing to move out, so it closes at once.
      CompleteClose();
  }
}

Async<> BaseLayerElement::CloseAsync() {
  Close();
  return untilHidden();
}

void BaseLayerElement::CompleteClose() {
  if (destroyed()) return;
  m_parent.reset();
  m_closing = false;
  m_state = State::Closed;
  DoCompleteHide();
  setInteractable(true);
  DoCompleteClose();

  // Whoever shows it again does so with new listeners.
  const auto hidden = std::exchange(onHidden, {});
  const auto closed = std::exchange(onClosed, {});
  onShow.clear();
  onShown.clear();
  onHide.clear();
  // Both events were emptied before they are raised, so listeners added meanwhile land in the
  // fresh ones and stay. With onHidden empty, raiseHidden can't serve here, and endWaits ends the
  // waits instead.
  hidden.raise(*this);
  closed.raise(*this);
  endWaits();
  if (m_destroyOnClose) object().destroy();
}

void BaseLayerElement::onDestroyed() {
  onDestroyedCallback.raise(*this);
  endWaits();
}

void BaseLayerElement::setInteractable(bool interactable) {
  if (destroyed()) return;
  auto* group = object().find<CanvasGroup>();
  if (!interactable) {
    (group ? *group : object().add<CanvasGroup>()).holdOff(*this);
  } else if (group) {
    group->letGo(*this);
  }
}

}  // namespace mirrowen
