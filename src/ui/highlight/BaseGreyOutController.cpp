#include "ui/highlight/BaseGreyOutController.h"

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Painter.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {

COMPONENT_TYPE(GreyOut, Graphic, (m_radius))
COMPONENT_TYPE(BaseGreyOutController, BaseLayerElement, ())

void GreyOut::draw(Painter& painter, Vector2 size) {
  for (const Rect& hole : holes) {
    painter.clip({hole.x, size.y - hole.y - hole.height, hole.width, hole.height}, m_radius, true);
  }
  painter.fill({0, 0, size.x, size.y}, m_color);
  for (size_t i = 0; i < holes.size(); ++i) painter.unclip();
}

GreyOut& BaseGreyOutController::dark() {
  auto* dark = object().findBelow<GreyOut>(Inactive::Include);
  return dark ? *dark : object().add<GreyOut>();
}

void BaseGreyOutController::AddMaskForUIObject(const SceneObject& target) {
  ShowScreenArea(UILayerUtil::CalculateScreenRect(target));
}

void BaseGreyOutController::ShowScreenArea(Rect screenArea) {
  RectTransform& area = dark().rect();
  Rect hole = UILayerUtil::ScreenRectToLocalSpace(screenArea, area);
  hole.x -= area.rect().x;
  hole.y -= area.rect().y;
  dark().holes.push_back(hole);
}

void BaseGreyOutController::ClearExistingMasks() { dark().holes.clear(); }

}  // namespace mirrowen
