#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// How the town is seen at the moment.
class IMapView {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Where a place of the map is on the screen, in pixels from the lower left.
  virtual Vector2 ToScreen(Vector3 place) const = 0;
  // From 0 to 1, which is nearest.
  virtual float CalculateZoom() const = 0;

 protected:
  ~IMapView() = default;
};

}  // namespace mirrowen
