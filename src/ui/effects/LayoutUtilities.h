#pragma once

#include "engine/ComponentType.h"
#include "engine/Transform.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Moves its object into another one when it starts, and may keep the distance that some of its edges had from
// the old one: a bar that stands in a panel and still reaches to the edge of the screen.
class LayoutMoveAndReadjust final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_target;
  // Among the target's children; the last one when below 0.
  int32_t m_targetChildIndex = -1;
  bool m_stretchUp = false, m_stretchRight = false, m_stretchDown = false, m_stretchLeft = false;

 protected:
  void onStarted() override;
};

// Scales its object along with its size, and so all that stands in it at fixed places.
class UILayoutScaler final : public Component {
 public:
  static const ComponentType Type;

  // Takes the size and the scale as they are now for the right ones.
  void UpdateReference();

 protected:
  void onCreated() override;

 private:
  Vector2 m_referenceSize;
  Vector3 m_referenceScale;
};

// Hides its object while that is narrower: what stands beside others has no room there on narrow screens.
class LeastWidth final : public Component {
 public:
  static const ComponentType Type;

  float m_width = 0;

 protected:
  void onCreated() override;
};

// Writes what its label shows into others too: a text with several shadows.
class TextFieldContentLink final : public Component {
 public:
  static const ComponentType Type;

  // The label on this object when not set.
  Weak<Label> m_textField;
  std::vector<Weak<Label>> m_linkedTextFields;

 protected:
  void lateUpdate() override;
};

}  // namespace mirrowen
