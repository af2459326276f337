#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Scrolls a list for as long as something is held over it, such as an item that is to be put elsewhere.
class HoverScrollDetector final : public Component {
 public:
  static const ComponentType Type;

  enum class Direction : int32_t { UP, DOWN, LEFT, RIGHT };

  bool Enabled = true;
  Weak<ScrollView> m_scroller;
  // In each frame, as a part of the list's whole way.
  float m_speed = 0.01f;
  Direction m_scrollDirection = Direction::DOWN;

  // Whoever moves it tells where it is, in pixels of the window.
  void Hover(Vector2 screenPoint);

 protected:
  void update() override;
  void onDisabled() override { m_isOver = false; }

 private:
  bool m_isOver = false;
};

}  // namespace mirrowen
