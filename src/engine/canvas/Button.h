#pragma once

#include <string>
#include <vector>

#include "engine/ComponentType.h"
#include "engine/Event.h"
#include "engine/canvas/Stage.h"

namespace engine {

// Something to tap. It gives the styles of its kind to the panel beside it and the label below it, and gets
// smaller under the finger.
class Button final : public Component, public PressListener, public ClickListener {
 public:
  static const ComponentType Type;

  // Of the theme; empty leaves the panel and the label as they are.
  std::string m_style;
  // False shows it as switched off; one that is only held off for a while looks as ever.
  bool m_interactable = true;
  // What a tap calls after `clicked`.
  std::vector<ComponentCall> m_calls;

  Event<> clicked;

  // Neither switched off itself nor by a group above.
  bool interactable() const;
  // Does what a tap does.
  void click();

  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer& pointer) override;
  void pointerClick(const Pointer& pointer) override;

 protected:
  void update() override;
  void onDisabled() override;

 private:
  void show();

  bool m_pressed = false;
  // Until the first of the fingers that lie on it leaves: together they are one tap.
  bool m_awaitsTap = false;
  float m_depth = 0;
};

}  // namespace engine
