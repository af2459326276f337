#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class MoravelUIController;

// A component beside the root of the screen, which sets it up once its layers are there.
class IUIControllerComponent {
 public:
  virtual void Initialize(MoravelUIController& controller) = 0;
  // The layers were put in order anew.
  virtual void OnSortLayers() {}

 protected:
  ~IUIControllerComponent() = default;
};

// One that takes touches which meet nothing on the canvas.
class IUIInputFilter {
 public:
  virtual bool WillInterceptInput(Vector2 screenPosition) = 0;

 protected:
  ~IUIInputFilter() = default;
};

}  // namespace mirrowen
