#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Lets something over the town shake along when a scene shakes the camera.
class CanvasImpulseListener final : public Component {
 public:
  static const ComponentType Type;

  float m_gain = 1;

 protected:
  void lateUpdate() override;

 private:
  Vector2 m_shake;  // by which it is out of its place
};

}  // namespace mirrowen
