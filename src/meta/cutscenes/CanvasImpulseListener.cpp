/*
 * Moves a canvas object along with the shake of the map's camera, frame by frame.
 */
#include "meta/cutscenes/CanvasImpulseListener.h"

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/map/MapCamera.h"

namespace mirrowen {

COMPONENT_TYPE(CanvasImpulseListener, Component, (m_gain))

void CanvasImpulseListener::lateUpdate() {
  const auto* camera = Injection::Get<MapCamera>();
  const Vector2 shake = camera ? camera->ShakeOnCanvas() * m_gain : Vector2();
  Vector2& place = needRect(object()).m_anchoredPosition;
  // Only the difference is added: from 3 to 5 it moves by 2, so other changes of its position
  // survive.
  place = place + shake - std::exchange(m_shake, shake);
}

}  // namespace mirrowen
