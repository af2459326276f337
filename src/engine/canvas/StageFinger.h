#pragma once

#include "engine/Component.h"
#include "engine/canvas/Stage.h"

namespace engine {

// A finger on the screen, and who hears of it.
struct Stage::Finger : Object {
  Pointer pointer;
  Weak<Component> press, click, drag;
  float heldFor = 0;
  bool isNew = true;
  bool isSpent = false;  // it has done something already, and clicks no more
};

}  // namespace engine
