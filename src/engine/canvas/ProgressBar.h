#pragma once

#include <string>

#include "engine/canvas/Graphic.h"

namespace engine {

struct ComponentType;

// A bar that fills up from the left, or a ring that closes clockwise.
class ProgressBar final : public Graphic {
 public:
  static const ComponentType Type;

  // From 0 to 1.
  float m_value = 0;
  std::string m_trackStyle = "track", m_fillStyle = "fill";
  // Free space between the track's edge and the filling.
  float m_inset = 0;
  // Drawn as a ring of this width instead, when it is not 0.
  float m_ringWidth = 0;

  void draw(Painter& painter, Vector2 size) override;
};

}  // namespace engine
