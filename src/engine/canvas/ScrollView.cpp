/*
 * Moves the content by its anchored position and reads the offset back from where the object
 * stands, so no second copy of the position can drift from it. A drag sets the offset directly
 * while `lateUpdate()` measures its speed; once the finger is gone, the same method spends that
 * speed, draws the content back from beyond its ends and raises `scrolled`. A drag across the
 * view's own direction goes to a scroll view further up, and its later events follow through
 * `m_passedOn`.
 */
#include "engine/canvas/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

COMPONENT_TYPE(ScrollView, Component, (m_content, m_viewport, m_horizontal, m_vertical, m_inertia, m_elastic))

RectTransform& ScrollView::viewport() const { return m_viewport ? *m_viewport : needRect(object()); }

// Content 1000 high in a view of 600 gives 400; content smaller than the view gives 0. Callers
// check `m_content` first.
Vector2 ScrollView::range() const {
  const Vector2 view = viewport().size(), content = m_content->size();
  return {std::max(content.x - view.x, 0.f), std::max(content.y - view.y, 0.f)};
}

Vector2 ScrollView::offset() const {
  const Rect view = viewport().rect(), content = m_content->rect();
  // The anchored position may have changed since the last layout; without this the object's place
  // would still be the old one.
  m_content->place();
  const Vector3& at = m_content->object().place.position;
  // With y upwards `bottom()` is the upper edge, so y grows as the content rises.
  return {view.x - at.x - content.x, at.y + content.bottom() - view.bottom()};
}

void ScrollView::setOffset(Vector2 offset) {
  const Vector2 way = offset - this->offset();
  Vector2& position = m_content->m_anchoredPosition;
  if (m_horizontal) position.x -= way.x;
  if (m_vertical) position.y += way.y;
}

Vector2 ScrollView::normalizedPosition() const {
  if (!m_content) return {0, 1};
  const Vector2 range = this->range(), at = offset();
  return {range.x > 0 ? at.x / range.x : 0, range.y > 0 ? 1 - at.y / range.y : 1};
}

void ScrollView::setNormalizedPosition(Vector2 position) {
  stop();
  if (!m_content) return;
  const Vector2 range = this->range();
  setOffset({range.x * position.x, range.y * (1 - position.y)});
}

bool ScrollView::stop() {
  const Vector2 speed = std::exchange(m_speed, {});
  constexpr float slow = 150;
  return std::hypot(speed.x, speed.y) > slow;
}

void ScrollView::pointerDown(const Pointer&) { stop(); }

void ScrollView::dragBegin(const Pointer& pointer) {
  m_passedOn = {};
  const Vector2 way = pointer.position - pointer.pressPosition;
  const bool sideways = std::abs(way.x) > std::abs(way.y);
  // A list that moves the other way leaves the finger to the one it stands in.
  if (!(sideways ? m_horizontal : m_vertical)) {
    // With no view above, this one takes the drag after all, and moves only in the directions it
    // has.
    const SceneObject* above = object().parent();
    m_passedOn = above ? above->findAbove<ScrollView>() : nullptr;
    if (auto* outer = static_cast<ScrollView*>(m_passedOn.get())) return outer->dragBegin(pointer);
  }
  if (!m_content) return;
  m_dragged = true;
  m_grabbedAt = viewport().toLocal(pointer.position);
  m_grabbedOffset = m_lastOffset = offset();
}

void ScrollView::drag(const Pointer& pointer) {
  if (auto* outer = static_cast<ScrollView*>(m_passedOn.get())) return outer->drag(pointer);
  if (!m_dragged || !m_content) return;
  // Measured from the grab and not from the last event, so the damping below doesn't pile up.
  const Vector2 way = viewport().toLocal(pointer.position) - m_grabbedAt;
  const Vector2 range = this->range(), view = viewport().size();
  // Beyond the ends the content follows less and less.
  const auto held = [this](float at, float most, float length) {
    const float beyond = at < 0 ? at : at > most ? at - most : 0;
    // Pulled 100 beyond the end of a view 400 long, the content follows by about 48, and by less
    // than the view's length however far the finger goes.
    const float kept =
        m_elastic ? std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / length + 1)) * length, beyond) : 0;
    return at - beyond + (beyond == 0 ? 0 : kept);
  };
  setOffset({held(m_grabbedOffset.x - way.x, range.x, std::max(view.x, 1.f)),
             held(m_grabbedOffset.y + way.y, range.y, std::max(view.y, 1.f))});
}

void ScrollView::letGo() {
  if (auto* outer = static_cast<ScrollView*>(std::exchange(m_passedOn, {}).get())) return outer->letGo();
  m_dragged = false;
}

void ScrollView::wheelTurned(Vector2, Vector2 turns) {
  constexpr float speed = 500;
  if (m_vertical) {
    m_speed.y -= turns.y * speed;
  } else {
    // Most wheels only turn one way.
    m_speed.x += (turns.x - turns.y) * speed;
  }
}

void ScrollView::lateUpdate() {
  if (!m_content) return;
  const float seconds = float(world().time.unscaledDelta);
  if (seconds <= 0) return;
  const Vector2 range = this->range();
  Vector2 at = offset();
  if (m_dragged) {
    // At 60 frames a second a fifth of the new speed counts each frame, so a finger that rests
    // before it lets go leaves little to glide on.
    const float part = std::min(seconds * 12, 1.f);
    m_speed = m_speed + ((at - m_lastOffset) * (1 / seconds) - m_speed) * part;
    m_lastOffset = at;
  } else {
    const auto glide = [&](float& place, float& speed, float most) {
      const float beyond = place < 0 ? place : place > most ? place - most : 0;
      if (beyond != 0) {
        // Back to the end, without swinging past it.
        speed = 0;
        // The exponential makes the way back the same at any frame rate; the last half unit is
        // taken at once, so that it ends.
        place -= beyond * (1 - std::exp(-seconds * 14));
        if (std::abs(beyond) < 0.5f) place -= place < 0 ? place : place - most;
        return;
      }
      if (!m_inertia) speed = 0;
      // After a second 12 % of the speed is left, however many frames that took.
      speed *= std::pow(0.12f, seconds);
      if (std::abs(speed) < 8) speed = 0;
      place += speed * seconds;
      if (!m_elastic) place = std::clamp(place, 0.f, most);
    };
    const Vector2 before = at;
    if (m_horizontal) glide(at.x, m_speed.x, range.x);
    if (m_vertical) glide(at.y, m_speed.y, range.y);
    // In a popup that leaves it stands still: all that moves there would have to be drawn anew.
    if (at != before && isInteractable(object())) setOffset(at);
  }
  const Vector2 now = normalizedPosition();
  if (now == m_reported) return;
  m_reported = now;
  scrolled.raise(now);
}

}  // namespace engine
