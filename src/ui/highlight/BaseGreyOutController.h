#pragma once

#include <vector>

#include "engine/canvas/Graphic.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

// Dark, with holes in it.
class GreyOut final : public Graphic {
 public:
  static const ComponentType Type;

  // Of the holes' corners.
  float m_radius = 24;
  // From the lower left.
  std::vector<Rect> holes;

  GreyOut() { m_color = {0, 0, 0, 0.6f}; }
  void draw(Painter& painter, Vector2 size) override;
};

// The dark layer out of which places are cut. They are gone when it is hidden.
class BaseGreyOutController : public BaseLayerElement {
 public:
  static const ComponentType Type;

  void AddMaskForUIObject(const SceneObject& target);
  // In pixels.
  void ShowScreenArea(Rect screenArea);
  void ClearExistingMasks();

 protected:
  void DoCompleteHide() override { ClearExistingMasks(); }

 private:
  GreyOut& dark();
};

}  // namespace mirrowen
