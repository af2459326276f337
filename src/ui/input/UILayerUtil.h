#pragma once

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

struct UILayerUtil {
  // What an object covers, in pixels; nothing when it has no rectangle.
  static Rect CalculateScreenRect(const SceneObject& object);
  static Vector2 CalculateScreenCenter(const SceneObject& object);
  // The same rectangle, seen from the pivot of a rectangle on the screen.
  static Rect CalculateObjectRect(const SceneObject& object, RectTransform& layer);
  static Rect ScreenRectToLocalSpace(Rect screenRect, RectTransform& layer);
};

}  // namespace mirrowen
