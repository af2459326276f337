/*
 * Turns finger and mouse positions into calls on listeners in the scene. pointerDown finds the
 * topmost touchable graphic, climbs from it to the nearest drag, press and click listeners and
 * keeps them weakly in a Finger; pointerMove, pointerUp and update then work from that record,
 * found again by its id. Listeners run in the middle of these methods and may call back into them,
 * so a finger is held by a Ref while it is handled, and loops that call listeners run on a copy of
 * m_fingers.
 */
#include <algorithm>
#include <utility>

#include "engine/SceneObject.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/StageFinger.h"

namespace engine {

// The nearest component at or above an object that is a T.
template <class T>
static Component* listenerAbove(SceneObject* object) {
  for (; object; object = object->parent()) {
    // Within one object the order of its components decides; one that isn't running is passed
    // over.
    for (const Ref<Component>& component : object->components()) {
      if (component->running() && dynamic_cast<T*>(component.get())) return component.get();
    }
  }
  return nullptr;
}

// A list that glides stops below the finger, whatever of it lies there.
static bool stopLists(SceneObject* object) {
  bool stopped = false;
  // The climb goes on after a hit, so a list inside another gliding list stops together with it.
  for (; object; object = object->parent()) {
    auto* list = object->find<ScrollView>();
    if (list && list->stop()) stopped = true;
  }
  return stopped;
}

template <class T>
static T* as(const Weak<Component>& component) {
  // Null both for an empty Weak and for a component that is no T, so callers need to test only the
  // result.
  return dynamic_cast<T*>(component.get());
}

bool Stage::isClipped(const Shown& shown, Vector2 place) const {
  for (int c = shown.clip; c >= 0; c = m_clips[size_t(c)].parent) {
    const Clip& clip = m_clips[size_t(c)];
    if (clip.alpha < 1) continue;
    const Vector2 p = clip.place.inverse().apply(place);
    // An ordinary clip hides what is outside its box, an inverted one what is inside. A point
    // inside an inverted clip compares true with true and is clipped; inside an ordinary one it
    // goes on to the parent clip.
    if (Rect{0, 0, clip.size.x, clip.size.y}.contains(p) == clip.inverted) return true;
  }
  return false;
}

std::vector<Graphic*> Stage::graphicsAt(Vector2 screenPoint) {
  collect();
  std::vector<Graphic*> found;
  // Turns y over: at a height of 800, y = 100 becomes 700. takesTouch still gets the point as it
  // came.
  const Vector2 place{screenPoint.x, m_size.y - screenPoint.y};
  for (auto shown = m_shown.rbegin(); shown != m_shown.rend(); ++shown) {
    if (!shown->touchable) continue;
    // A placement flattened to nothing has an inverse that maps far away, so its graphic isn't
    // hit.
    const Vector2 p = shown->place.inverse().apply(place);
    if (!Rect{0, 0, shown->size.x, shown->size.y}.contains(p) || isClipped(*shown, place)) continue;
    if (shown->graphic->takesTouch(screenPoint)) found.push_back(shown->graphic);
  }
  return found;
}

Ref<Stage::Finger> Stage::finger(int id) const {
  for (const Ref<Finger>& finger : m_fingers) {
    if (finger->pointer.id == id) return finger;
  }
  return nullptr;
}

SceneObject* Stage::topmostAt(Vector2 screenPoint) {
  const std::vector<Graphic*> hits = graphicsAt(screenPoint);
  return hits.empty() ? nullptr : &hits.front()->object();
}

void Stage::pointerDown(int id, Vector2 position) {
  // An id that is still down is lifted first, so that one id stands for one finger.
  if (finger(id)) pointerUp(id, position);
  SceneObject* object = topmostAt(position);
  // A touch beside the field puts the keyboard away.
  if (m_focus && (!object || object->findAbove<InputField>() != m_focus.get())) setFocus(nullptr);
  const Ref<Finger> finger = make<Finger>();
  m_fingers.push_back(finger);
  finger->pointer = {id, position, position, {}, false, object, this};
  touched.raise(finger->pointer);
  // Set before the return for spent fingers: whoever stops a list can still drag it on, but
  // presses and clicks nothing.
  finger->drag = listenerAbove<DragListener>(object);
  // Who stops a list with a finger doesn't mean what comes by just then. A mouse does.
  finger->isSpent = stopLists(object) && id >= 0;
  if (finger->isSpent) return;
  finger->press = listenerAbove<PressListener>(object);
  finger->click = listenerAbove<ClickListener>(object);
  if (auto* press = as<PressListener>(finger->press)) press->pointerDown(finger->pointer);
}

void Stage::pointerMove(int id, Vector2 position) {
  const Ref<Finger> finger = this->finger(id);
  if (!finger) return;
  Pointer& pointer = finger->pointer;
  pointer.delta = position - pointer.position;
  pointer.position = position;
  if (!pointer.dragging) {
    const Vector2 way = position - pointer.pressPosition;
    // On a wide screen, all is as large as on a phone of its height.
    const float far = DragDistance * std::min(m_size.x, m_size.y * 9 / 16);
    // At 1920 x 1080 the shorter measure is 1080 * 9 / 16 = 607.5, so `far` is 607.5 times
    // DragDistance.
    if (way.x * way.x + way.y * way.y < far * far) return;
    pointer.dragging = true;
    if (auto* drag = as<DragListener>(finger->drag)) {
      // What was pressed loses the finger to what is dragged, unless it is the same object.
      if (finger->click && &finger->click->object() != &finger->drag->object()) finger->click = {};
      if (finger->press && &finger->press->object() != &finger->drag->object()) {
        // The exchange empties `press` before the call, so pointerUp doesn't tell the same
        // listener a second time.
        if (auto* press = as<PressListener>(std::exchange(finger->press, {}))) press->pointerUp(pointer);
      }
      drag->dragBegin(pointer);
    }
  }
  if (auto* drag = as<DragListener>(finger->drag)) drag->drag(pointer);
}

void Stage::pointerUp(int id, Vector2 position) {
  // The last stretch counts as a move and may still begin a drag. Its listeners may also lift the
  // finger, which is why it is looked up only afterwards.
  pointerMove(id, position);
  const Ref<Finger> finger = this->finger(id);
  if (!finger) return;
  // Out of the list before anybody hears of it, so a nested call no longer finds this finger.
  std::erase(m_fingers, finger);
  finger->pointer.delta = {};
  if (auto* press = as<PressListener>(finger->press)) press->pointerUp(finger->pointer);
  const bool clicks =
      finger->click && !finger->isSpent && finger->click == listenerAbove<ClickListener>(topmostAt(position));
  if (clicks) as<ClickListener>(finger->click)->pointerClick(finger->pointer);
  if (clicks || !finger->pointer.dragging) tapped.raise(finger->pointer);
  if (!finger->pointer.dragging) return;
  if (auto* drag = as<DragListener>(finger->drag)) drag->dragEnd(finger->pointer);
}

void Stage::releaseAll() {
  const std::vector<Ref<Finger>> fingers = m_fingers;
  for (const Ref<Finger>& finger : fingers) {
    // Without a click, and with `dragging` set, pointerUp raises no `tapped`. A drag listener that
    // never got dragBegin is dropped first, or it would get a dragEnd.
    finger->click = {};
    if (!finger->pointer.dragging) finger->drag = {};
    finger->pointer.dragging = true;
    pointerUp(finger->pointer.id, finger->pointer.position);
  }
}

InputField* Stage::focus() const { return m_focus.get(); }

void Stage::setFocus(InputField* field) {
  if (m_focus == field) return;
  const Weak<InputField> before = std::exchange(m_focus, Weak<InputField>(field));
  if (before) before->focusChanged(false);
  if (field) field->focusChanged(true);
  focusChanged.raise();
}

void Stage::update(float seconds) {
  const std::vector<Ref<Finger>> fingers = m_fingers;
  for (const Ref<Finger>& finger : fingers) {
    // It came at the end of this time, which may have been long.
    if (std::exchange(finger->isNew, false)) continue;
    finger->heldFor += seconds;
    if (finger->isSpent || finger->pointer.dragging || finger->heldFor < LongPressSeconds) continue;
    // Marked before the call, so a release from within the listener doesn't click as well.
    finger->isSpent = true;
    const Weak<Component> held = listenerAbove<LongPressListener>(finger->pointer.pressed.get());
    if (auto* listener = as<LongPressListener>(held)) {
      listener->pointerLongPress(finger->pointer);
    } else {
      // Nobody waits for it: however long it takes, it is a click.
      finger->isSpent = false;
    }
  }
}

}  // namespace engine
