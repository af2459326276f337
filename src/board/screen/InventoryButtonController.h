#pragma once

#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

// The button of the storage. Items can be dropped on it.
class InventoryButtonController : public AnimatedLayerElement {
 public:
  static const ComponentType Type;
};

}  // namespace mirrowen
