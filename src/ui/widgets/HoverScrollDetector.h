#pragma once

#include "engine/canvas/Stage.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Scrolls a list for as long as a finger rests on it.
class HoverScrollDetector final : public Component, public PressListener {
 public:
  static const ComponentType Type;

  enum class Direction : int32_t { UP, DOWN, LEFT, RIGHT };

  bool Enabled = true;
  Weak<ScrollView> m_scroller;
  // In each frame, as a part of the list's whole way.
  float m_speed = 0.01f;
  Direction m_scrollDirection = Direction::DOWN;

  void pointerDown(const Pointer&) override;
  void pointerUp(const Pointer&) override { m_isOver = false; }

 protected:
  void update() override;
  void onDisabled() override { m_isOver = false; }

 private:
  bool m_isOver = false;
};

}  // namespace mirrowen
