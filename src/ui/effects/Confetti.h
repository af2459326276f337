#pragma once

#include "engine/canvas/Graphic.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Scraps of coloured paper that fly up out of the middle of its object when it is switched on, and flutter
// down again.
class Confetti final : public Graphic {
 public:
  static const ComponentType Type;

  int32_t m_count = 90;
  // Until the last has gone.
  float m_seconds = 4;

  Confetti() { m_touchable = false; }

  void draw(Painter& painter, Vector2 size) override;

 protected:
  void onEnabled() override;

 private:
  double m_began = 0;
};

}  // namespace mirrowen
