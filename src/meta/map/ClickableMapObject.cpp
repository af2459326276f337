#include "meta/map/ClickableMapObject.h"

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MetaMainCameraController.h"

namespace mirrowen {

COMPONENT_TYPE(CatClick, Component, (m_sound))

void CatClick::OnClick() {
  const double now = world().time.now;
  if (now < m_busyUntil) return;
  m_busyUntil = now + 0.9;
  Audio::current().play(m_sound);
  if (auto* picture = object().findAbove<MapPicture>()) picture->hop(object().name);
}

void CatClick::update() {
  const double now = world().time.now;
  if (now < m_nextIdle || now < m_busyUntil) return;
  // Every three to five seconds.
  const double chance = now * 7.31 - double(int64_t(now * 7.31));
  if (m_nextIdle > 0) {
    if (auto* picture = object().findAbove<MapPicture>()) picture->hop(object().name);
  }
  m_nextIdle = now + 3 + 2 * chance;
}

void ClickableMapObjectState::Register() {
  Injection::Need<MapCamera>().tapped.add(*this, [this](Vector2 screen) { onTap(screen); });
}

// Also when the game ends, and the map with it.
void ClickableMapObjectState::Unregister() {
  if (auto* camera = Injection::Get<MapCamera>()) camera->tapped.remove(*this);
}

void ClickableMapObjectState::onTap(Vector2 screen) {
  auto& picture = Injection::Need<MapPicture>();
  const auto objects = picture.objectsAt(Injection::Need<MapCamera>().ToMap(screen));
  for (ClickableMapObject* clickable : picture.object().findAllBelow<ClickableMapObject>()) {
    for (const std::string& name : objects) {
      if (clickable->object().name == name) return clickable->OnClick();
    }
  }
}

}  // namespace mirrowen
