#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

namespace engine {

struct ComponentType;

class Painter;
class RectTransform;

// A component that draws something into the rectangle of its object.
class Graphic : public Component {
 public:
  static const ComponentType Type;

  // Multiplies all that it draws.
  Color m_color{1, 1, 1, 1};
  // Whether it catches touches; those that it lets through reach what lies behind.
  bool m_touchable = true;

  RectTransform& rect() const;

  // Draws into the area from (0, 0) to `size`, y downwards.
  virtual void draw(Painter& painter, Vector2 size) = 0;
  // The last word on a touch within the rectangle, for graphics with holes.
  virtual bool takesTouch(Vector2 /*screenPoint*/) { return true; }
};

}  // namespace engine
