#pragma once

#include <string>

#include "engine/canvas/Graphic.h"

namespace engine {

struct ComponentType;

// The rim and the warm light around whatever waits for the player: a prize to be taken, a task to be
// finished. It breathes. It stands in a template before the panel that it lies around.
class Glow final : public Graphic {
 public:
  static const ComponentType Type;

  bool m_on = true;
  std::string m_style = "waiting";
  // How far it reaches beyond its object.
  float m_width = 10;

  Glow() { m_touchable = false; }

  void draw(Painter& painter, Vector2 size) override;
};

}  // namespace engine
