/*
 * Draws a translucent red box at each place where customers may not stand. ShowAll makes one child
 * object per disabled marker under the character container, and HideAll finds and destroys them.
 * While enabled, each box is registered with the map picture above it, which draws it through
 * drawOnMap.
 */
#include "meta/characters/DisabledMarkerIndicator.h"

#include <array>

#include "engine/ComponentType.h"
#include "engine/draw/Painter.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/characters/MapCharacter.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

COMPONENT_TYPE(DisabledMarkerIndicator, Component, ())

void DisabledMarkerIndicator::ShowAll() {
  // Clears first, so calling it again replaces the boxes instead of doubling them.
  HideAll();
  SceneObject* const container = Injection::Need<MapManager>().characterContainer();
  if (!container) return;
  for (const MapSceneObjectDefinition* marker : Injection::Need<MapLocationModel>().disabledMarkers()) {
    // A position of exactly zero counts as not set: it is logged and gets no box.
    if (positionOf(*marker) == Vector3()) {
      Log::Error("GenericCustomer::no position set for locations " + marker->id());
      continue;
    }
    SceneObject& box = container->createChild("Disabled Marker Indicator");
    box.add<DisabledMarkerIndicator>().m_place = positionOf(*marker);
  }
}

void DisabledMarkerIndicator::HideAll() {
  SceneObject* const container = Injection::Need<MapManager>().characterContainer();
  while (auto* box = container ? container->findBelow<DisabledMarkerIndicator>() : nullptr)
    box->object().destroy();
}

void DisabledMarkerIndicator::onEnabled() {
  m_picture = object().findAbove<MapPicture>();
  if (m_picture) m_picture->add(*this);
}

void DisabledMarkerIndicator::onDisabled() {
  if (m_picture) m_picture->remove(*this);
}

Vector2 DisabledMarkerIndicator::mapPlace() const {
  const Vector2 place = MapProjection::ToCanvas(m_place);
  // The canvas and the map picture count y in opposite directions, so it is negated here and in
  // drawOnMap alike.
  return {place.x, -place.y};
}

float DisabledMarkerIndicator::mapOrder() const { return MapProjection::Depth(m_place); }

void DisabledMarkerIndicator::drawOnMap(Painter& painter) const {
  // The box is 1 wide, 1 deep and 2 high. Its corners are relative to the marker, as m_place is
  // not added.
  constexpr float side = 0.5f, height = 2;
  const auto draw = [&](const std::array<Vector3, 4>& corners) {
    std::array<Vector2, 4> points;
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vector2 corner = MapProjection::ToCanvas(corners[i]);
      points[i] = {corner.x, -corner.y};
    }
    painter.polygon(points, Color{1, 0, 0, 0.4f});
  };
  // Three faces are drawn: z = -0.5, x = 0.5 and the top at y = 2.
  draw({{{-side, 0, -side}, {side, 0, -side}, {side, height, -side}, {-side, height, -side}}});
  draw({{{side, 0, -side}, {side, 0, side}, {side, height, side}, {side, height, -side}}});
  draw({{{-side, height, -side}, {side, height, -side}, {side, height, side}, {-side, height, side}}});
}

}  // namespace mirrowen
