/*
 * Darkens the screen except for holes over chosen objects. The controller turns screen areas into
 * holes of the GreyOut graphic, which gather until ClearExistingMasks, and the graphic paints
 * around them.
 */
#include "ui/highlight/BaseGreyOutController.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

COMPONENT_TYPE(GreyOut, Graphic, (m_radius))
COMPONENT_TYPE(BaseGreyOutController, BaseLayerElement, ())

void GreyOut::draw(Painter& painter, Vector2 size) {
  const auto placeOf = [&](const Hole& hole) {
    // Holes count from the bottom, painting from the top: at height 100, a hole from 20 to 50 is
    // painted at 50.
    return Rect{hole.area.x, size.y - hole.area.bottom(), hole.area.width, hole.area.height};
  };
  for (const Hole& hole : holes) painter.clip(placeOf(hole), hole.around ? 0 : m_radius, true);
  painter.fill({0, 0, size.x, size.y}, m_color);
  for (size_t i = 0; i < holes.size(); ++i) painter.unclip();
  // A hole with a form was left out as a full rectangle; the dark around the form is painted in
  // now, after the clips that would keep it out are gone.
  for (const Hole& hole : holes) {
    if (hole.around) painter.picture(*hole.around, placeOf(hole), m_color);
  }
}

static Ref<const Picture> whatIsAround(const Picture& form) {
  const auto around = make<Surface>(form.width(), form.height());
  for (int y = 0; y < form.height(); ++y) {
    for (int x = 0; x < form.width(); ++x) {
      const Pixel cover = 255 - (form.pixels().row(y)[x] >> 24);
      // The inverse of the alpha goes into all four channels: opaque 255 gives 0, and 64 gives 191
      // in each.
      around->row(y)[x] = cover * 0x01010101;
    }
  }
  return make<Picture>(around);
}

GreyOut& BaseGreyOutController::dark() {
  auto* dark = object().findBelow<GreyOut>(Inactive::Include);
  return dark ? *dark : object().add<GreyOut>();
}

void BaseGreyOutController::AddMaskForUIObject(const SceneObject& target) {
  ShowScreenArea(UILayerUtil::CalculateScreenRect(target));
}

void BaseGreyOutController::AddMaskForUIObjectWithSprite(const SceneObject& target, const Image& image) {
  Rect area = UILayerUtil::CalculateScreenRect(target);
  if (image.m_preserveAspect) {
    const float width = float(image.m_picture->width()), height = float(image.m_picture->height());
    // A square picture of 50 in an area of 200 by 100 gets scale 2, so it is 100 wide and moves in
    // by 50.
    const float scale = std::min(area.width / width, area.height / height);
    area = {area.x + (area.width - width * scale) / 2,
            area.y + (area.height - height * scale) / 2,
            width * scale,
            height * scale};
  }
  ShowScreenArea(area, image.m_picture.get());
}

void BaseGreyOutController::ShowScreenArea(Rect screenArea, const Picture* form) {
  RectTransform& area = dark().rect();
  Rect hole = UILayerUtil::ScreenRectToLocalSpace(screenArea, area);
  // Makes the hole relative to the rectangle's corner: with the corner at -100, a local -60
  // becomes 40.
  hole.x -= area.rect().x;
  hole.y -= area.rect().y;
  dark().holes.push_back({hole, form ? whatIsAround(*form) : nullptr});
}

void BaseGreyOutController::ClearExistingMasks() { dark().holes.clear(); }

}  // namespace mirrowen
