/*
 * Passes a tap on the map to the object under it, and lets a cat move on its own between taps.
 * Both meet in the MapPicture, which finds and moves shapes by the name of the scene object.
 */
#include "meta/map/ClickableMapObject.h"

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MetaMainCameraController.h"

namespace mirrowen {

COMPONENT_TYPE(CatClick, Component, (m_sound, m_idleGestures, m_actionGesture, m_pillow))

void CatClick::move(MapGesture gesture) {
  auto* picture = object().findAbove<MapPicture>();
  if (!picture) return;
  picture->move(object().name, gesture);
  if (!m_pillow.empty()) picture->move(m_pillow, gesture);
}

void CatClick::OnClick() {
  const double now = world().time.now;
  // Taps during the 0.9 seconds after an accepted one are dropped, without sound or movement.
  if (now < m_busyUntil) return;
  m_busyUntil = now + 0.9;
  Audio::current().play(m_sound);
  move(m_actionGesture);
}

void CatClick::update() {
  const double now = world().time.now;
  if (now < m_nextIdle || now < m_busyUntil) return;
  // The first update only sets a time, so nothing fidgets the moment it appears.
  if (m_nextIdle > 0 && !m_idleGestures.empty())
    move(m_idleGestures[size_t(m_random.between(0, int32_t(m_idleGestures.size())))]);
  m_nextIdle = now + m_random.between(3.f, 5.f);
}

void ClickableMapObjectState::Register() {
  Injection::Need<MapCamera>().tapped.add(*this, [this](Vector2 screen) { onTap(screen); });
}

void ClickableMapObjectState::onTap(Vector2 screen) {
  auto& picture = Injection::Need<MapPicture>();
  const auto objects = picture.objectsAt(Injection::Need<MapCamera>().ToMap(screen));
  for (ClickableMapObject* clickable : picture.object().findAllBelow<ClickableMapObject>()) {
    for (const std::string& name : objects) {
      // One tap reaches one object at most. If several lie under it, the order of the clickable
      // objects decides, not that of the picture's names.
      if (clickable->object().name == name) return clickable->OnClick();
    }
  }
}

}  // namespace mirrowen
