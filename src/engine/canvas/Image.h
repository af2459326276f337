#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"

namespace engine {

struct ComponentType;

class Picture;

enum class ImageFill : int32_t { Whole, FromLeft, FromRight, FromBottom, FromTop, Clockwise };

// Shows a picture.
class Image final : public Graphic, public LayoutSource {
 public:
  static const ComponentType Type;

  Ref<Picture> m_picture;
  bool m_preserveAspect = true;
  // Left, top, right, bottom in the picture's pixels: edges that keep their form when the picture is
  // stretched.
  Vector4 m_border;
  float m_borderScale = 1;
  // The part that is seen, up to `m_fillAmount`.
  ImageFill m_fill = ImageFill::Whole;
  float m_fillAmount = 1;
  // Shown without its colours.
  bool m_grey = false;

  void draw(Painter& painter, Vector2 size) override;
  Lengths widths() override;
  Lengths heights(float width) override;
};

}  // namespace engine
