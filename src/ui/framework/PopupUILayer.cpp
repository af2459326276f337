/*
 * Keeps a stack of popups, the top one at the back of m_elements, and works out from it which
 * popups show and where taps are stopped. UpdateStack rebuilds m_activeElements from the top down,
 * then has UpdateVisibility and UpdateModality follow it. Removing, reordering and the layer's own
 * show and hide run it at once, while a popup added on top has it run at the end of the frame.
 * Popups that wait at the bottom are remembered in m_toPushToBottom, and SortElements puts them
 * back there.
 */
#include "ui/framework/PopupUILayer.h"

#include <algorithm>
#include <stdexcept>

#include "engine/World.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "ui/framework/MoravelUIController.h"
#include "ui/framework/PopupBase.h"

namespace mirrowen {

// Only popups get in.
static const PopupBase& popup(const BaseLayerElement& element) {
  return static_cast<const PopupBase&>(element);
}

void PopupUILayer::onCreated() {
  SceneObject& blocker = object().createChild("TapThroughBlocker");
  needRect(blocker).fillParent();
  blocker.add<Image>().m_color = {};
  blocker.setActive(false);
  m_tapBlocker = &blocker;
  // The layer passes through these whenever one of its popups comes or goes.
  onShow.add(*this, [this](IUiShowHide&) { UpdateStack(); });
  onHide.add(*this, [this](IUiShowHide&) { UpdateStack(); });
}

std::vector<Weak<PopupUILayer>> PopupUILayer::WatchAll(const MoravelUIController& screen,
                                                       const Object& owner,
                                                       const std::function<void()>& look) {
  std::vector<Weak<PopupUILayer>> found;
  for (BaseUILayer* layer : screen.GetLayers()) {
    auto* popups = dynamic_cast<PopupUILayer*>(layer);
    if (!popups) continue;
    found.emplace_back(popups);
    for (auto* event : {&popups->onShow, &popups->onHide}) {
      event->add(owner, [look](IUiShowHide&) { look(); });
    }
    for (auto* event : {&popups->onElementAdded, &popups->onElementRemoved}) {
      event->add(owner, [look](BaseLayerElement&) { look(); });
    }
    // A popup added on top is stacked only at the end of the frame, so the events above can come
    // before the final order is known.
    popups->onStacked.add(owner, look);
  }
  return found;
}

PopupBase* PopupUILayer::topPopup() const {
  const auto popups = GetElements();
  return popups.empty() ? nullptr : static_cast<PopupBase*>(popups.back().get());
}

bool PopupUILayer::hasVisiblePopup() const {
  const auto popups = GetElements();
  return std::ranges::any_of(popups, [](const auto& popup) { return popup->isVisible(); });
}

bool PopupUILayer::hasFadingPopup() const {
  const auto active = alive(m_activeElements);
  if (!isShown()) return false;
  if (std::ranges::any_of(
          active, [](const auto& element) { return element->isShown() && !popup(*element).disableFade; })) {
    return true;
  }
  // It stays dark between one that leaves and the next.
  const auto popups = GetElements();
  // When A is closing on top of B, B is next: the screen stays dark while either can still be
  // seen, unless B disables the fade.
  const auto next =
      std::find_if(popups.rbegin(), popups.rend(), [](const auto& element) { return !element->isToClose(); });
  return next != popups.rend() && !popup(**next).disableFade && hasVisiblePopup();
}

bool PopupUILayer::DoesPopupHaveHideTopBar() const {
  const auto active = alive(m_activeElements);
  return std::ranges::any_of(active, [](const auto& element) { return popup(*element).hideTopBar; });
}

bool PopupUILayer::AddElement(PopupBase& popup, bool pushToBottom) {
  // Marked before the add, so that sorting can already find it. A popup that is in the stack by
  // now is not marked.
  if (pushToBottom && !contains(m_elements, &popup)) m_toPushToBottom.push_back(&popup);
  return AddElement(popup);
}

bool PopupUILayer::AddElement(BaseLayerElement& element) {
  // The unchecked casts in popup() and topPopup() rely on this test.
  if (!dynamic_cast<PopupBase*>(&element)) {
    throw std::invalid_argument("You cannot add non-popups to the popup layer: " + element.object().name);
  }
  if (!BaseUILayer::AddElement(element)) return false;
  // Only a popup that lands on top needs a new stacking. Until then it is the sole active element,
  // and the flag lets several adds in one frame share one update.
  if (topPopup() == &element) {
    m_activeElements = {&element};
    if (!std::exchange(m_updatesStackLater, true)) (void)updateStackLater();
  }
  return true;
}

void PopupUILayer::PutBehind(const PopupBase& popup,
                             const std::function<bool(const BaseLayerElement&)>& staysInFront) {
  // The popup must be in the stack. Only an unbroken run in front of it counts: in A, B, C, P with
  // B and C to stay in front, the order becomes A, P, B, C.
  const auto from = std::find(m_elements.begin(), m_elements.end(), &popup);
  auto place = from;
  while (place != m_elements.begin() && staysInFront(**std::prev(place))) --place;
  if (place == from) return;
  std::rotate(place, from, from + 1);
  SortElements(m_elements);
  UpdateStack();
}

Async<> PopupUILayer::updateStackLater() {
  co_await world().endOfFrame;
  // Cleared before the update, so that a popup added by a listener gets an update of its own.
  m_updatesStackLater = false;
  UpdateStack();
  onStacked.raise();
}

void PopupUILayer::SortElements(Elements& elements) {
  // Each one goes to the very front of the list, so the last marked ends up lowest: X, A, B with A
  // and B waiting becomes A, X, B and then B, A, X. Sorting again gives the same order.
  for (const auto& waiting : m_toPushToBottom) {
    const auto place = std::find(elements.begin(), elements.end(), waiting);
    if (place != elements.end()) std::rotate(elements.begin(), place, place + 1);
  }
}

void PopupUILayer::RemoveElement(BaseLayerElement& element) {
  BaseUILayer::RemoveElement(element);
  // A mark left behind would send the popup to the bottom again if it were added once more later.
  std::erase_if(m_toPushToBottom, [&](const auto& waiting) { return !waiting || waiting == &element; });
  UpdateStack();
}

void PopupUILayer::UpdateStack() {
  const auto popups = GetElements();
  m_activeElements.clear();
  // In A, B, C, where C shows what is below it and B does not, C and B become active and A does
  // not. The top one comes first, which RecordActiveElement relies on.
  for (auto element = popups.rbegin(); element != popups.rend(); ++element) {
    m_activeElements.push_back(*element);
    if (!popup(**element).showUnderlyingPopups) break;
  }
  UpdateVisibility();
  UpdateModality();
}

void PopupUILayer::UpdateModality() {
  if (!m_tapBlocker) return;
  // What is drawn follows the stack.
  const auto popups = GetElements();
  for (const auto& element : popups) element->object().setSiblingIndex(object().children().size());
  const auto modal = std::find_if(
      popups.rbegin(), popups.rend(), [](const auto& element) { return !popup(*element).allowTapThrough; });
  const bool blocks = isShown() && modal != popups.rend();
  m_tapBlocker->setActive(blocks);
  m_tapBlocker->setSiblingIndex(0);
  // The blocker starts from 0, below the popup, so taking it out moves the popup down by one. With
  // the popup at 2 the blocker goes to 1, right behind it, and popups further up stay tappable.
  if (blocks) m_tapBlocker->setSiblingIndex((*modal)->object().siblingIndex() - 1);
}

void PopupUILayer::HandleOnElementShow(BaseLayerElement& element) {
  BaseUILayer::HandleOnElementShow(element);
  if (popup(element).m_track) Log::Error("Tracking is not yet implemented in the prod repo");
  UpdateModality();
}

void PopupUILayer::HandleOnElementHide(BaseLayerElement& element) {
  BaseUILayer::HandleOnElementHide(element);
  UpdateModality();
}

void PopupUILayer::RecordActiveElement(BaseLayerElement& element) {
  const auto known = std::find(m_activeElements.begin(), m_activeElements.end(), &element);
  // One that shows below the top one stays there.
  if (known != m_activeElements.end() && known != m_activeElements.begin()) return;
  if (!isShown()) m_hiddenActiveElements = {&element};
  const auto place = std::find(m_elements.begin(), m_elements.end(), &element);
  // Makes it the top popup: showing A in A, B, C gives B, C, A.
  if (place != m_elements.end()) std::rotate(place, place + 1, m_elements.end());
}

}  // namespace mirrowen
