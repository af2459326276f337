#pragma once

#include <vector>

#include "engine/canvas/Graphic.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

// Dark, with holes in it.
class GreyOut final : public Graphic {
 public:
  static const ComponentType Type;

  struct Hole {
    Rect area;  // from the lower left
    // White where a picture in that place is clear: the hole has its form. Null for a rectangle.
    Ref<const Picture> around;
  };

  // Of the holes' corners.
  float m_radius = 24;
  std::vector<Hole> holes;

  GreyOut() { m_color = {0, 0, 0, 0.6f}; }
  void draw(Painter& painter, Vector2 size) override;
};

// The dark layer out of which places are cut. They are gone when it is hidden.
class BaseGreyOutController : public BaseLayerElement {
 public:
  static const ComponentType Type;

  void AddMaskForUIObject(const SceneObject& target);
  // Leaves out just what the picture shows.
  void AddMaskForUIObjectWithSprite(const SceneObject& target, const Image& image);
  // In pixels.
  void ShowScreenArea(Rect screenArea, const Picture* form = nullptr);
  void ClearExistingMasks();

 protected:
  void DoCompleteHide() override { ClearExistingMasks(); }

 private:
  GreyOut& dark();
};

}  // namespace mirrowen
