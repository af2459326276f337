#include "ui/framework/BaseUILayer.h"

#include <algorithm>

#include "foundation/Log.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

using State = UiShowHideState;
using Elements = std::vector<Weak<BaseLayerElement>>;

static bool contains(const Elements& elements, const BaseLayerElement& element) {
  return std::find(elements.begin(), elements.end(), &element) != elements.end();
}

static void addOnce(Elements& elements, BaseLayerElement& element) {
  if (!contains(elements, element)) elements.push_back(&element);
}

static void moveAll(Elements& from, Elements& to) {
  for (const auto& element : std::exchange(from, {})) {
    if (element) addOnce(to, *element);
  }
}

std::vector<Ref<BaseLayerElement>> BaseUILayer::alive(const Elements& elements) {
  std::vector<Ref<BaseLayerElement>> alive;
  for (const auto& element : elements) {
    if (element) alive.push_back(element.lock());
  }
  return alive;
}

bool BaseUILayer::AddElement(BaseLayerElement& element) {
  if (contains(m_Elements, element)) {
    Log::Message("LayerElement " + element.object().name + " already added to Layer " +
                 definition().toString());
    return false;
  }
  if (auto* other = dynamic_cast<BaseUILayer*>(element.parent())) other->RemoveElement(element);
  element.object().setParent(object());
  std::erase(m_Elements, nullptr);
  m_Elements.push_back(&element);
  SortElements(m_Elements);
  element.RegisterInterceptor(*this);
  element.OnDestroyedCallback.add(*this, [this](BaseLayerElement& e) { RemoveElement(e); });
  element.Place(this);
  OnElementAdded.raise(element);
  listenTo(element);
  return true;
}

void BaseUILayer::listenTo(BaseLayerElement& element) {
  // They are heard while the element is there, so it can be borrowed.
  BaseLayerElement* const e = &element;
  element.OnShow.add(*this, [this, e](IUiShowHide&) { HandleOnElementShow(*e); });
  element.OnShown.add(*this, [this, e](IUiShowHide&) { endTransition(*e); });
  element.OnHide.add(*this, [this, e](IUiShowHide&) { HandleOnElementHide(*e); });
  element.OnHidden.add(*this, [this, e](IUiShowHide&) { endTransition(*e); });
  element.OnClosed.add(*this, [this](BaseLayerElement& closed) { RemoveElement(closed); });
  element.OnShowIntent.add(*this, [this, e](IUiShowHide&) { RecordActiveElement(*e); });
  element.OnHideIntent.add(*this, [this, e](IUiShowHide&) { RecordHiddenElement(*e); });
}

void BaseUILayer::RemoveElement(BaseLayerElement& element) {
  if (std::erase(m_Elements, &element) == 0) return;
  for (auto* event : {&element.OnShow,
                      &element.OnShown,
                      &element.OnHide,
                      &element.OnHidden,
                      &element.OnShowIntent,
                      &element.OnHideIntent}) {
    event->remove(*this);
  }
  element.OnClosed.remove(*this);
  element.OnDestroyedCallback.remove(*this);
  element.UnregisterInterceptor(*this);
  for (Elements* list : {&m_ActiveElements, &m_HiddenActiveElements, &m_TransitioningItems}) {
    std::erase(*list, &element);
  }
  OnElementRemoved.raise(element);
  refreshState();
}

void BaseUILayer::RemoveAllElements() {
  for (const auto& element : GetElements()) RemoveElement(*element);
}

void BaseUILayer::HandleOnElementShow(BaseLayerElement& element) {
  RecordActiveElement(element);
  addOnce(m_TransitioningItems, element);
  refreshState();
}

void BaseUILayer::HandleOnElementHide(BaseLayerElement& element) {
  RecordHiddenElement(element);
  addOnce(m_TransitioningItems, element);
  refreshState();
}

void BaseUILayer::endTransition(BaseLayerElement& element) {
  std::erase(m_TransitioningItems, &element);
  refreshState();
}

void BaseUILayer::RecordActiveElement(BaseLayerElement& element) {
  addOnce(m_ShouldShow ? m_ActiveElements : m_HiddenActiveElements, element);
}

void BaseUILayer::RecordHiddenElement(BaseLayerElement& element) {
  if (m_ShouldShow) std::erase(m_ActiveElements, &element);
}

void BaseUILayer::Show() {
  // The last wish counts, also while the layer is on its way out.
  m_QueuedAction = QueuedAction::None;
  if (isShown()) return;
  m_ShouldShow = true;
  m_IsClosed = false;
  moveAll(m_HiddenActiveElements, m_ActiveElements);
  UpdateVisibility();
  refreshState();
}

void BaseUILayer::Hide() {
  if (m_State == State::Showing) m_QueuedAction = QueuedAction::Hide;
  if (m_State != State::Shown) return;
  m_ShouldShow = false;
  moveAll(m_ActiveElements, m_HiddenActiveElements);
  UpdateVisibility();
  refreshState();
}

void BaseUILayer::Close() {
  if (m_State == State::Showing) m_QueuedAction = QueuedAction::Close;
  if (m_State == State::Showing || m_State == State::Closing || m_State == State::Closed) return;
  m_ShouldShow = false;
  m_IsClosed = true;
  m_ActiveElements.clear();
  m_HiddenActiveElements.clear();
  UpdateVisibility();
  refreshState();
}

void BaseUILayer::UpdateVisibility() {
  for (const auto& element : GetElements()) {
    const State state = element->state();
    if (state == State::Closing || state == State::Closed) continue;
    const bool isActive = contains(m_ActiveElements, *element);
    if (m_IsClosed) {
      element->Close();
    } else if (element->isShown()) {
      if (!isActive || !m_ShouldShow) element->Hide();
    } else if (isActive) {
      element->Show();
    }
  }
}

void BaseUILayer::refreshState() {
  std::erase(m_TransitioningItems, nullptr);
  const bool isMoving = !m_TransitioningItems.empty();
  const State state = m_IsClosed     ? (isMoving ? State::Closing : State::Closed)
                      : m_ShouldShow ? (isMoving ? State::Showing : State::Shown)
                                     : (isMoving ? State::Hiding : State::Hidden);
  if (state == m_State) return;
  m_State = state;
  switch (state) {
    case State::Showing:
      return OnShow.raise(*this);
    case State::Hiding:
    case State::Closing:
      return OnHide.raise(*this);
    case State::Shown: {
      raiseShown();
      const QueuedAction action = std::exchange(m_QueuedAction, QueuedAction::None);
      if (action == QueuedAction::Hide) Hide();
      if (action == QueuedAction::Close) Close();
      return;
    }
    default:
      raiseHidden();
  }
}

}  // namespace mirrowen
