#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"
#include "meta/map/MapPicture.h"

namespace mirrowen {

// A red box where no customer may stand at present, for those who make the town.
class DisabledMarkerIndicator final : public Component, public MapFigure {
 public:
  static const ComponentType Type;

  // One for each place that the customers' configuration has closed, by itself or with its area.
  static void ShowAll();
  static void HideAll();

  Vector2 mapPlace() const override;
  float mapOrder() const override;
  void drawOnMap(Painter& painter) const override;

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  Vector3 m_place;
  Weak<MapPicture> m_picture;
};

}  // namespace mirrowen
