#pragma once

#include "engine/canvas/Graphic.h"

namespace engine {

struct ComponentType;

class Shapes;

// Shows shapes. They count from the upper left corner of its rectangle, or are scaled to it.
class Drawing final : public Graphic {
 public:
  static const ComponentType Type;

  Ref<Shapes> m_shapes;
  // The size for which the shapes were drawn: they grow and shrink from there with the rectangle, evenly, and
  // stay in its middle. 0 keeps their own.
  Vector2 m_madeFor;

  Drawing() { m_touchable = false; }

  void draw(Painter& painter, Vector2 size) override;
};

}  // namespace engine
