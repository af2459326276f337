#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Someone or something on the map that bubbles stand over.
class IBubbleOwner {
 public:
  virtual Vector3 bubbleWorldPosition() const = 0;
  // Otherwise its bubbles can't be seen.
  virtual bool isValidBubbleOwner() const { return true; }

 protected:
  ~IBubbleOwner() = default;
};

}  // namespace mirrowen
