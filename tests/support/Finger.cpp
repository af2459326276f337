/*
 * Turns taps, drags and waits into pointer events on the stage and frames of the app, and tells
 * whether an object could be touched at its middle.
 */
#include "support/Finger.h"

#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

void Finger::wait(int frames) const {
  // A drag pauses for two frames at a time, so onWait is never called while the finger is down.
  if (onWait && frames > 5) onWait();
  for (int i = 0; i < frames; ++i) m_app.runFrame();
}

void Finger::drag(Vector2 from, Vector2 to) const {
  m_app.stage().pointerDown(0, from);
  wait(2);
  // A tap is a drag to the same place and sends no move.
  if (!(to == from)) {
    m_app.stage().pointerMove(0, to);
    wait(2);
  }
  m_app.stage().pointerUp(0, to);
}

void Finger::comeFrom(const SceneObject& object) const {
  // No frame runs between the touch and its release.
  m_app.stage().pointerDown(0, middleOf(object));
  m_app.stage().releaseAll();
}

bool Finger::canReach(const SceneObject& object) const {
  if (!object.activeInHierarchy()) return false;
  const Vector2 middle = middleOf(object), screen = m_app.stage().size();
  if (middle.x < 0 || middle.y < 0 || middle.x > screen.x || middle.y > screen.y) return false;
  const std::vector<Graphic*> hits = m_app.stage().graphicsAt(middle);
  // Only the first graphic hit counts. It may belong to a child, so the search climbs its parents
  // until it meets the object.
  for (const SceneObject* hit = hits.empty() ? nullptr : &hits.front()->object(); hit; hit = hit->parent()) {
    if (hit == &object) return true;
  }
  return false;
}

Vector2 Finger::middleOf(const SceneObject& object) { return UILayerUtil::CalculateScreenCenter(object); }

}  // namespace mirrowen
