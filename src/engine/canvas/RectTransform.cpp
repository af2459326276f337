/*
 * Derives the size and place of a rectangle from its parent and keeps the object's position in
 * step with them. A layout pass runs from the top down: a rectangle settles its size and place,
 * lets its group arrange the children, then passes on to them. Outside a pass, settle refreshes
 * only the places along the chain of parents, which is what the conversions from and to world
 * points need. Sizes are worked out when asked for, by going up through the parents as far as the
 * anchors require.
 */
#include "engine/canvas/RectTransform.h"

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"

namespace engine {

COMPONENT_TYPE(RectTransform, Component, (m_anchorMin, m_anchorMax, m_pivot, m_anchoredPosition, m_sizeDelta))

RectTransform* rectOf(const SceneObject& object) { return object.find<RectTransform>(); }

RectTransform& needRect(SceneObject& object) {
  RectTransform* rect = rectOf(object);
  return rect ? *rect : object.add<RectTransform>();
}

RectTransform* RectTransform::parent() const {
  return object().parent() ? rectOf(*object().parent()) : nullptr;
}

Vector2 RectTransform::size() const {
  const Vector2 spread = m_anchorMax - m_anchorMin;
  // Most rectangles do not depend on their parent's size.
  if (spread.x == 0 && spread.y == 0) return m_sizeDelta;
  const RectTransform* above = parent();
  const Vector2 room = above ? above->size() : Vector2();
  // Between spread anchors m_sizeDelta is what is added to the parent's share: a spread of 1 in a
  // parent 300 wide with a delta of -20 gives 280.
  return {m_sizeDelta.x + room.x * spread.x, m_sizeDelta.y + room.y * spread.y};
}

Vector2 RectTransform::ownSize() {
  const Vector2 now = size();
  // A size other than the last one given by a group was set by someone else and becomes the own
  // size. With 100 of its own and 150 given, this keeps returning 100; if the size is later set to
  // 120, that is the new own size.
  if (now != m_givenSize) m_ownSize = now;
  return m_ownSize;
}

void RectTransform::giveSize(Vector2 size) {
  // Notes the own size before it is overwritten; otherwise a change since the last gift would be
  // lost.
  ownSize();
  m_sizeDelta = m_givenSize = size;
}

Rect RectTransform::rect() const {
  const Vector2 own = size();
  // The pivot is the origin and y points upward, so bottom() is the upper edge on the screen.
  return {-own.x * m_pivot.x, -own.y * m_pivot.y, own.x, own.y};
}

void RectTransform::setOffsets(Vector2 min, Vector2 max) {
  m_sizeDelta = max - min;
  m_anchoredPosition = min + Vector2{m_sizeDelta.x * m_pivot.x, m_sizeDelta.y * m_pivot.y};
}

void RectTransform::fillParent() {
  m_anchorMin = {0, 0};
  m_anchorMax = {1, 1};
  m_sizeDelta = m_anchoredPosition = {};
}

void RectTransform::place() {
  const RectTransform* above = parent();
  const Rect room = above ? above->rect() : Rect();
  const Vector2 spread = m_anchorMax - m_anchorMin;
  const Vector2 anchor{room.x + room.width * (m_anchorMin.x + spread.x * m_pivot.x),
                       room.y + room.height * (m_anchorMin.y + spread.y * m_pivot.y)};
  Vector3& position = object().place.position;
  const Vector2 now{position.x, position.y};
  // A position that differs from the one written last was moved from outside, and the move is
  // taken over as anchored position: with the anchor at 50, an object moved to 80 gets 30. It also
  // wins over an anchored position changed in the meantime.
  if (now != m_placed) m_anchoredPosition = now - anchor;
  m_placed = anchor + m_anchoredPosition;
  position.x = m_placed.x;
  position.y = m_placed.y;
}

void RectTransform::settle() {
  // Parents go first, since the world place read afterwards is built on their positions.
  if (RectTransform* above = parent()) above->settle();
  place();
}

std::array<Vector3, 4> RectTransform::worldCorners() {
  settle();
  const Transform world = object().worldPlace();
  const Rect own = rect();
  // With y pointing upward the order is lower left, upper left, upper right, lower right.
  return {world.apply({own.x, own.y, 0}),
          world.apply({own.x, own.bottom(), 0}),
          world.apply({own.right(), own.bottom(), 0}),
          world.apply({own.right(), own.y, 0})};
}

Vector2 RectTransform::toLocal(Vector2 worldPoint) {
  settle();
  const Vector3 local = object().worldPlace().undo({worldPoint.x, worldPoint.y, 0});
  return {local.x, local.y};
}

bool RectTransform::contains(Vector2 worldPoint) { return rect().contains(toLocal(worldPoint)); }

const RectTransform::Parts& RectTransform::parts() {
  const uint32_t changes = object().componentChanges();
  // The casts run again only after the object's components have changed. One component can fill
  // several slots, as a label is both graphic and source; in a slot for one, the last found stays.
  if (changes == m_knownChanges) return m_parts;
  m_knownChanges = changes;
  m_parts = {};
  for (const Ref<Component>& component : object().components()) {
    Component* part = component.get();
    if (auto* graphic = dynamic_cast<Graphic*>(part)) m_parts.graphics.push_back(graphic);
    if (auto* source = dynamic_cast<LayoutSource*>(part)) m_parts.sources.push_back(source);
    if (auto* canvas = dynamic_cast<Canvas*>(part)) m_parts.canvas = canvas;
    if (auto* group = dynamic_cast<CanvasGroup*>(part)) m_parts.group = group;
    if (auto* mask = dynamic_cast<Mask*>(part)) m_parts.mask = mask;
    if (auto* layout = dynamic_cast<LayoutGroup*>(part)) m_parts.layout = layout;
    if (auto* element = dynamic_cast<LayoutElement*>(part)) m_parts.element = element;
    if (auto* fitter = dynamic_cast<SizeFitter*>(part)) m_parts.fitter = fitter;
  }
  return m_parts;
}

// A group needs the sizes of those below it that follow their content.
void RectTransform::settleSize() {
  const SizeFitter* fitter = parts().fitter;
  if (!fitter || !fitter->enabled()) return;
  const Vector2 before = size();
  // Adding the difference, instead of setting the size, also works with spread anchors: a delta of
  // -20 at a size of 280 becomes -100 for a preferred 200. The height comes second because it is
  // asked for at the new width.
  if (fitter->m_fitWidth) m_sizeDelta.x += widthsOf(*this).preferred - before.x;
  if (fitter->m_fitHeight) m_sizeDelta.y += heightsOf(*this, size().x).preferred - before.y;
}

void RectTransform::layOut(bool force) {
  // The size must be final before the group shares it out, and the group must have given the
  // children their sizes before they lay themselves out.
  settleSize();
  place();
  if (LayoutGroup* group = parts().layout; group && group->enabled()) group->arrange(force);
  for (const Ref<SceneObject>& child : object().children()) {
    RectTransform* rect = child->activeSelf() ? rectOf(*child) : nullptr;
    if (rect) rect->layOut(force);
  }
  const Vector2 now = size();
  if (now == m_lastSize) return;
  m_lastSize = now;
  // Told last, so that listeners find the children already laid out.
  sizeChanged.tell();
}

void RectTransform::layOutNow() {
  // The parents are only put in place, not arranged again; the forced pass covers this rectangle
  // and those below it.
  if (RectTransform* above = parent()) above->settle();
  layOut(true);
}

}  // namespace engine
