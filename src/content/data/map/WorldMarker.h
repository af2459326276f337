#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Math.h"

namespace mirrowen {

class IVeskUnion;

// A place and a direction on the map.
class WorldMarker : public VeskItem {
 public:
  Vector3 m_position;
  float m_rotationY = 0;
  MIRROWEN_RECORD(WorldMarker, VeskItem)
};

extern const IVeskUnion WorldMarkerInheritance;

}  // namespace mirrowen
