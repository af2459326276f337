/*
 * Measures objects as rectangles in pixels by their world corners, and converts such rectangles to
 * the local space of a layer.
 */
#include "ui/input/UILayerUtil.h"

#include "engine/canvas/RectTransform.h"

namespace mirrowen {

Rect UILayerUtil::CalculateScreenRect(const SceneObject& object) {
  RectTransform* rect = rectOf(object);
  if (!rect) return {};
  const auto corners = rect->worldCorners();
  // Corners 0 and 2 lie opposite each other: (100, 50) and (300, 150) give a rectangle at (100,
  // 50) of 200 by 100.
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

Vector2 UILayerUtil::CalculateScreenCenter(const SceneObject& object) {
  const Rect area = CalculateScreenRect(object);
  return {area.x + area.width / 2, area.y + area.height / 2};
}

Rect UILayerUtil::CalculateObjectRect(const SceneObject& object, RectTransform& layer) {
  // Without the check, an empty rectangle would be converted too and end up wherever the screen's
  // origin lies in the layer.
  return rectOf(object) ? ScreenRectToLocalSpace(CalculateScreenRect(object), layer) : Rect();
}

Rect UILayerUtil::ScreenRectToLocalSpace(Rect screenRect, RectTransform& layer) {
  const Vector2 lower = layer.toLocal({screenRect.x, screenRect.y});
  // Converting both corners takes the layer's scale into the size: at scale 2, 200 pixels become
  // 100 units.
  const Vector2 size =
      layer.toLocal({screenRect.x + screenRect.width, screenRect.y + screenRect.height}) - lower;
  return {lower.x, lower.y, size.x, size.y};
}

}  // namespace mirrowen
