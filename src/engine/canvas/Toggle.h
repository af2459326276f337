#pragma once

#include <string>

#include "engine/Component.h"
#include "engine/Event.h"
#include "engine/canvas/Stage.h"

namespace engine {

struct ComponentType;

class RectTransform;
class ToggleGroup;

// A switch that a tap turns on and off.
class Toggle final : public Component, public ClickListener {
 public:
  static const ComponentType Type;

  bool m_on = false;
  bool m_interactable = true;
  // Of those in one group one is on at a time.
  Weak<ToggleGroup> m_group;
  // Seen only while it is on.
  Weak<SceneObject> m_mark;
  // Slides from the left end to the right.
  Weak<RectTransform> m_knob;
  // Styles of the panel beside it; empty leaves it as it is.
  std::string m_onStyle, m_offStyle;

  Event<bool> changed;

  void set(bool on);
  // Without telling anybody.
  void setSilently(bool on);
  void pointerClick(const Pointer& pointer) override;

 protected:
  void onEnabled() override;
  void update() override;

 private:
  void show(float seconds);

  float m_way = 0;
};

class ToggleGroup final : public Component {
 public:
  static const ComponentType Type;

  bool m_allowNone = false;

 private:
  friend class Toggle;
  Weak<Toggle> m_current;
};

}  // namespace engine
