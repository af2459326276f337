/*
 * Shows and hides a group of elements together and derives the layer's own state from theirs. The
 * elements' events feed three lists: those to be seen, those waiting for the layer's return, and
 * those in motion. Show, Hide and Close first change the wish (m_shouldShow, m_isClosed) and the
 * lists, then UpdateVisibility asks the elements to follow, and refreshState works out the new
 * state and raises the events. Calls come back into the layer while that goes on, since an element
 * may finish its motion within the call.
 */
#include "ui/framework/BaseUILayer.h"

#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

using State = UiShowHideState;
using Elements = std::vector<Weak<BaseLayerElement>>;

static void addOnce(Elements& elements, BaseLayerElement& element) {
  if (!contains(elements, &element)) elements.push_back(&element);
}

static void moveAll(Elements& from, Elements& to) {
  for (const auto& element : std::exchange(from, {})) {
    if (element) addOnce(to, *element);
  }
}

// Strong references in a list of its own: elements may be removed from the layer while a caller
// walks over it.
std::vector<Ref<BaseLayerElement>> BaseUILayer::alive(const Elements& elements) {
  std::vector<Ref<BaseLayerElement>> alive;
  for (const auto& element : elements) {
    if (element) alive.push_back(element.lock());
  }
  return alive;
}

bool BaseUILayer::AddElement(BaseLayerElement& element) {
  if (contains(m_elements, &element)) {
    Log::Message("LayerElement " + element.object().name + " already added to Layer " +
                 definition().toString());
    return false;
  }
  // An element stands in one layer at a time; leaving the old one also takes that layer's
  // listeners and interceptor off.
  if (auto* other = dynamic_cast<BaseUILayer*>(element.parent())) other->RemoveElement(element);
  element.object().setParent(object());
  std::erase(m_elements, nullptr);
  m_elements.push_back(&element);
  SortElements(m_elements);
  element.RegisterInterceptor(*this);
  element.onDestroyedCallback.add(*this, [this](BaseLayerElement& e) { RemoveElement(e); });
  element.Place(this);
  onElementAdded.raise(element);
  listenTo(element);
  return true;
}

void BaseUILayer::listenTo(BaseLayerElement& element) {
  // They are heard while the element is there, so it can be borrowed.
  BaseLayerElement* const e = &element;
  element.onShow.add(*this, [this, e](IUiShowHide&) { HandleOnElementShow(*e); });
  element.onShown.add(*this, [this, e](IUiShowHide&) {
    endTransition(*e);
    onElementShown.raise(*e);
  });
  element.onHide.add(*this, [this, e](IUiShowHide&) { HandleOnElementHide(*e); });
  element.onHidden.add(*this, [this, e](IUiShowHide&) {
    endTransition(*e);
    onElementHidden.raise(*e);
  });
  element.onClosed.add(*this, [this](BaseLayerElement& closed) {
    onElementClosed.raise(closed);
    RemoveElement(closed);
  });
  element.onShowIntent.add(*this, [this, e](IUiShowHide&) { RecordActiveElement(*e); });
  element.onHideIntent.add(*this, [this, e](IUiShowHide&) { RecordHiddenElement(*e); });
}

void BaseUILayer::RemoveElement(BaseLayerElement& element) {
  // Both the close and the destruction of an element lead here; a second call finds nothing and
  // raises nothing.
  if (std::erase(m_elements, &element) == 0) return;
  for (auto* event : {&element.onShow,
                      &element.onShown,
                      &element.onHide,
                      &element.onHidden,
                      &element.onShowIntent,
                      &element.onHideIntent}) {
    event->remove(*this);
  }
  element.onClosed.remove(*this);
  element.onDestroyedCallback.remove(*this);
  element.UnregisterInterceptor(*this);
  for (Elements* list : {&m_activeElements, &m_hiddenActiveElements, &m_transitioningItems}) {
    std::erase(*list, &element);
  }
  onElementRemoved.raise(element);
  refreshState();
}

std::vector<std::string> BaseUILayer::ElementNameList() const {
  std::vector<std::string> names;
  for (const auto& element : GetElements()) names.push_back(element->object().name);
  return names;
}

void BaseUILayer::RemoveAllElements() {
  for (const auto& element : GetElements()) RemoveElement(*element);
}

void BaseUILayer::HandleOnElementShow(BaseLayerElement& element) {
  RecordActiveElement(element);
  addOnce(m_transitioningItems, element);
  refreshState();
}

void BaseUILayer::HandleOnElementHide(BaseLayerElement& element) {
  RecordHiddenElement(element);
  addOnce(m_transitioningItems, element);
  refreshState();
}

void BaseUILayer::endTransition(BaseLayerElement& element) {
  std::erase(m_transitioningItems, &element);
  refreshState();
}

void BaseUILayer::RecordActiveElement(BaseLayerElement& element) {
  // While the layer is hidden, CanShow refuses and the element's onShowIntent leads here: it is
  // noted for later, and moveAll in Show brings it back.
  addOnce(m_shouldShow ? m_activeElements : m_hiddenActiveElements, element);
}

void BaseUILayer::RecordHiddenElement(BaseLayerElement& element) {
  // An element hidden on its own is struck off. One that hides with its layer finds m_shouldShow
  // false and keeps its place among those that return.
  if (m_shouldShow) std::erase(m_activeElements, &element);
}

void BaseUILayer::Show() {
  // The last wish counts, also while the layer is on its way out.
  m_queuedAction = QueuedAction::None;
  if (isShown()) return;
  // Set before UpdateVisibility, as CanShow answers with it and would refuse the elements.
  m_shouldShow = true;
  m_isClosed = false;
  moveAll(m_hiddenActiveElements, m_activeElements);
  UpdateVisibility();
  // Without elements to move, nothing has called refreshState yet, so an empty layer gets to Shown
  // here.
  refreshState();
}

void BaseUILayer::Hide() {
  // Kept until the layer has arrived; the last call wins, so Hide and then Close leaves Close.
  if (m_state == State::Showing) m_queuedAction = QueuedAction::Hide;
  if (m_state != State::Shown) return;
  m_shouldShow = false;
  moveAll(m_activeElements, m_hiddenActiveElements);
  UpdateVisibility();
  refreshState();
}

void BaseUILayer::Close() {
  if (m_state == State::Showing) m_queuedAction = QueuedAction::Close;
  if (m_state == State::Showing || m_state == State::Closing || m_state == State::Closed) return;
  m_shouldShow = false;
  m_isClosed = true;
  m_activeElements.clear();
  m_hiddenActiveElements.clear();
  UpdateVisibility();
  refreshState();
}

void BaseUILayer::UpdateVisibility() {
  for (const auto& element : GetElements()) {
    const State state = element->state();
    if (state == State::Closing || state == State::Closed) continue;
    const bool isActive = contains(m_activeElements, element);
    if (m_isClosed) {
      element->Close();
    } else if (element->isShown()) {
      if (!isActive || !m_shouldShow) element->Hide();
    } else if (isActive) {
      // Also turns round an element that is still hiding.
      element->Show();
    }
  }
}

void BaseUILayer::refreshState() {
  std::erase(m_transitioningItems, nullptr);
  const bool isMoving = !m_transitioningItems.empty();
  // With m_shouldShow set, one element coming in makes it Showing, and when that one has arrived,
  // Shown. An element that leaves while the layer stays gives the same pair.
  const State state = m_isClosed     ? (isMoving ? State::Closing : State::Closed)
                      : m_shouldShow ? (isMoving ? State::Showing : State::Shown)
                                     : (isMoving ? State::Hiding : State::Hidden);
  if (state == m_state) return;
  // Set before anything is raised, since listeners may call back into the layer.
  m_state = state;
  switch (state) {
    case State::Showing:
      return onShow.raise(*this);
    case State::Hiding:
    case State::Closing:
      return onHide.raise(*this);
    case State::Shown: {
      raiseShown();
      // Read after raiseShown, so a listener can still cancel it with Show, and emptied before it
      // is acted on, so that it runs once.
      const QueuedAction action = std::exchange(m_queuedAction, QueuedAction::None);
      if (action == QueuedAction::Hide) Hide();
      if (action == QueuedAction::Close) Close();
      return;
    }
    default:
      raiseHidden();
      if (state == State::Closed) onClosed.raise(*this);
  }
}

}  // namespace mirrowen
