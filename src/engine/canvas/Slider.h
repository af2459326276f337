#pragma once

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/canvas/Stage.h"

namespace engine {

struct ComponentType;

class ProgressBar;
class RectTransform;

// Sets a value by sliding a finger from left to right.
class Slider final : public Component, public PressListener, public DragListener {
 public:
  static const ComponentType Type;

  float m_value = 0, m_min = 0, m_max = 1;
  bool m_wholeNumbers = false, m_interactable = true;
  // Stands where the value is.
  Weak<RectTransform> m_handle;
  // Filled up to the value.
  Weak<ProgressBar> m_bar;

  Event<float> changed;

  void set(float value);
  void setSilently(float value);

  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer&) override {}
  void dragBegin(const Pointer&) override {}
  void drag(const Pointer& pointer) override;
  void dragEnd(const Pointer&) override {}

 protected:
  void update() override;

 private:
  void follow(const Pointer& pointer);
};

}  // namespace engine
