/*
 * Watches the map's camera on update and hides the listed things while the middle of the view lies
 * over a rectangle, its zoom lies in a range, or both, as two flags choose. isInTheWay decides,
 * and setActive acts only when the answer changes. What gets hidden is noted in two lists, so that
 * showing brings back just that.
 */
#include "meta/map/ViewVisibilityBehaviour.h"

#include <sstream>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "foundation/Injection.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"

namespace mirrowen {

COMPONENT_TYPE(ViewVisibilityBehaviour,
               Component,
               (m_obscures,
                m_mapObjects,
                activeBasedOnCameraPosition,
                activeBasedOnCameraZoom,
                m_corner,
                m_size,
                minZoom,
                maxZoom),
               (Activate, Deactivate))

bool ViewVisibilityBehaviour::isInTheWay() const {
  const auto* camera = Injection::Get<MapCamera>();
  // Without a camera, or with both flags off, the answer is the present state, so update changes
  // nothing that Activate or Deactivate has set.
  if (!camera || (!activeBasedOnCameraPosition && !activeBasedOnCameraZoom)) return !m_isActive;
  const Rect view = camera->visibleArea();
  const Vector2 middle{view.x + view.width / 2 - m_corner.x, view.y + view.height / 2 - m_corner.y};
  // Edges count. With corner (10, 10), size (20, 10) and a view of 40 by 20 at (0, 0), the middle
  // is (10, 0) from the corner and so inside.
  const bool isThere = middle.x >= 0 && middle.y >= 0 && middle.x <= m_size.x && middle.y <= m_size.y;
  const float zoom = camera->CalculateZoom();
  return (isThere || !activeBasedOnCameraPosition) &&
         ((zoom >= minZoom && zoom <= maxZoom) || !activeBasedOnCameraZoom);
}

void ViewVisibilityBehaviour::update() { setActive(!isInTheWay()); }

void ViewVisibilityBehaviour::setActive(bool active) {
  if (std::exchange(m_isActive, active) == active) return;
  auto* picture = Injection::Get<MapPicture>();
  if (active) {
    for (const Weak<SceneObject>& thing : std::exchange(m_takenAway, {})) {
      if (thing) thing->setActive(true);
    }
    for (const std::string& name : std::exchange(m_hidden, {})) {
      if (picture) picture->setShown(name, true);
    }
    return;
  }
  for (const Weak<SceneObject>& thing : m_obscures) {
    // What is already inactive isn't noted, or it would be switched on later though something else
    // had switched it off.
    if (!thing || !thing->activeSelf()) continue;
    thing->setActive(false);
    m_takenAway.push_back(thing);
  }
  std::istringstream names(m_mapObjects);
  for (std::string name; picture && names >> name;) {
    if (!picture->isShown(name)) continue;
    picture->setShown(name, false);
    m_hidden.push_back(name);
  }
}

}  // namespace mirrowen
