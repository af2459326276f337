#include "ui/framework/BaseLayerElement.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/canvas/Canvas.h"

namespace mirrowen {

using State = UiShowHideState;

COMPONENT_TYPE(BaseLayerElement, Component, (m_destroyOnClose), (Show, Hide, Close))

State BaseLayerElement::state() const {
  return m_State == State::Hiding && m_Closing ? State::Closing : m_State;
}

void BaseLayerElement::Place(IUiShowHide* parent) {
  m_parent = parent;
  m_Closing = m_QueuedHide = false;
  m_State = State::None;
  if (deactivateOnPlace()) object().setActive(false);

  for (BaseLayerElement* element : object().findAllBelow<BaseLayerElement>(Inactive::Include)) {
    if (element == this) continue;
    const bool isMine = element->m_parent == this || element->object().parent() == &object();
    // What stands further down may have found its own parent by now.
    if (element->m_parent && !isMine) continue;
    element->Place(this);
    if (std::find(m_children.begin(), m_children.end(), element) == m_children.end()) {
      m_children.push_back(element);
    }
  }
  DoPlace();
}

void BaseLayerElement::RegisterInterceptor(IUiShowHideInterceptor& interceptor) {
  UnregisterInterceptor(interceptor);
  m_ShowHideInterceptors.push_back(&interceptor);
}

void BaseLayerElement::UnregisterInterceptor(IUiShowHideInterceptor& interceptor) {
  std::erase_if(m_ShowHideInterceptors, [&](const auto& known) { return !known || known == &interceptor; });
}

bool BaseLayerElement::isAllowed(bool (IUiShowHideInterceptor::*question)(IUiShowHide&)) {
  const auto interceptors = m_ShowHideInterceptors;
  return std::all_of(interceptors.begin(), interceptors.end(), [&](const auto& interceptor) {
    return !interceptor || (interceptor.get()->*question)(*this);
  });
}

void BaseLayerElement::Show() {
  m_QueuedHide = false;
  if (isShown() || destroyed()) return;
  if (!isAllowed(&IUiShowHideInterceptor::CanShow)) return OnShowIntent.raise(*this);
  m_Closing = false;
  m_State = State::Showing;
  OnShow.raise(*this);
  beginShow();
}

void BaseLayerElement::beginShow() {
  if (destroyed()) return;
  object().setActive(true);
  DoShow();
}

void BaseLayerElement::CompleteShow() {
  if (m_State != State::Showing) return;
  m_State = State::Shown;
  setInteractable(true);
  DoCompleteShow();
  raiseShown();
  if (m_QueuedHide) Hide();
}

void BaseLayerElement::Hide() {
  m_QueuedHide = m_State == State::Showing;
  if (m_State != State::Shown || destroyed()) return;
  if (!isAllowed(&IUiShowHideInterceptor::CanHide)) return OnHideIntent.raise(*this);
  m_State = State::Hiding;
  setInteractable(false);
  OnHide.raise(*this);
  beginHide();
}

void BaseLayerElement::CompleteHide() {
  if (m_State != State::Hiding) return;
  m_State = State::Hidden;
  if (!destroyed()) object().setActive(false);
  if (m_Closing) return CompleteClose();
  DoCompleteHide();
  raiseHidden();
}

void BaseLayerElement::Close() {
  if (m_Closing || m_State == State::Closed) return;
  switch (m_State) {
    case State::Showing:
      m_Closing = m_QueuedHide = true;
      break;
    case State::Shown:
      m_Closing = true;
      Hide();
      break;
    case State::Hiding:
      m_Closing = true;
      break;
    default:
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
  m_Closing = false;
  m_State = State::Closed;
  DoCompleteHide();
  setInteractable(true);
  DoCompleteClose();

  // Whoever shows it again does so with new listeners.
  const auto hidden = std::exchange(OnHidden, {});
  const auto closed = std::exchange(OnClosed, {});
  OnShow.clear();
  OnShown.clear();
  OnHide.clear();
  hidden.raise(*this);
  closed.raise(*this);
  endWaits();
  if (m_destroyOnClose) object().destroy();
}

void BaseLayerElement::onDestroyed() {
  OnDestroyedCallback.raise(*this);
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
