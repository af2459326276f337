#pragma once

#include "engine/canvas/Graphic.h"
#include "foundation/Engine.h"

namespace mirrowen {

// The board that the items stand on: its rim, and the cells in two tones. It fills the rectangle of the
// cells.
class GridGround final : public Graphic {
 public:
  static const ComponentType Type;

  Vector2Int m_size{7, 9};

  void draw(Painter& painter, Vector2 size) override;
};

}  // namespace mirrowen
