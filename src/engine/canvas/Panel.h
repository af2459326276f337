#pragma once

#include <string>

#include "engine/canvas/Graphic.h"

namespace engine {

struct ComponentType;

struct PanelStyle;

// `sunk` says how far the box is pressed into its lower edge, from 0 to 1.
void drawPanel(Painter& painter, const PanelStyle& style, Rect where, Color tint, float sunk = 0);

// A box in one of the theme's styles.
class Panel final : public Graphic {
 public:
  static const ComponentType Type;

  std::string m_style = "default";
  // Pressed into its lower edge, from 0 to 1.
  float m_sunk = 0;

  void draw(Painter& painter, Vector2 size) override;
};

}  // namespace engine
