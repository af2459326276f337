/*
 * Draws a picture into the rectangle: stretched, fitted with its proportions kept, or in nine
 * slices. A partial fill is a clip around the drawing, so the picture keeps its place and size
 * while only a part shows. For layouts it gives the picture's own measures.
 */
#include "engine/canvas/Image.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

namespace engine {

COMPONENT_TYPE(Image,
               Graphic,
               (m_picture, m_preserveAspect, m_border, m_borderScale, m_fill, m_fillAmount, m_grey))

void Image::draw(Painter& painter, Vector2 size) {
  if (!m_picture) return;
  Rect where{0, 0, size.x, size.y};
  const float width = float(m_picture->width()), height = float(m_picture->height());
  // Any border switches to nine slices, which fill the whole area even with m_preserveAspect.
  const bool nineSlice = m_border != Vector4();
  if (m_preserveAspect && !nineSlice) {
    // A picture of 200 by 100 in an area of 100 by 100 gets 0.5: it is 100 by 50 and begins 25
    // below the top.
    const float scale = std::min(size.x / width, size.y / height);
    where = {(size.x - width * scale) / 2, (size.y - height * scale) / 2, width * scale, height * scale};
  }

  const float part = std::clamp(m_fillAmount, 0.f, 1.f);
  // Also decides about unclip() at the end, so that the two stay paired.
  const bool clipped = m_fill != ImageFill::Whole && part < 1;
  if (clipped) {
    const float wide = where.width * part, high = where.height * part;
    switch (m_fill) {
      case ImageFill::FromLeft:
        painter.clip({where.x, where.y, wide, where.height});
        break;
      case ImageFill::FromRight:
        painter.clip({where.right() - wide, where.y, wide, where.height});
        break;
      case ImageFill::FromBottom:
        painter.clip({where.x, where.bottom() - high, where.width, high});
        break;
      case ImageFill::FromTop:
        painter.clip({where.x, where.y, where.width, high});
        break;
      // Only Clockwise gets here, since Whole is never clipped.
      default:
        painter.clipSlice({size.x / 2, size.y / 2}, 0, part);
    }
  }
  const Picture& picture = m_grey ? m_picture->grey() : *m_picture;
  if (nineSlice) {
    painter.nineSlice(picture, where, m_border, m_borderScale, m_color);
  } else {
    painter.picture(picture, where, m_color);
  }
  if (clipped) painter.unclip();
}

Lengths Image::widths() { return {0, m_picture ? float(m_picture->width()) : 0, 0}; }

Lengths Image::heights(float width) {
  if (!m_picture) return {};
  const float height = float(m_picture->height());
  // With its proportions kept, a picture of 200 by 100 that is given a width of 300 asks for a
  // height of 150.
  return {0, m_preserveAspect ? height * width / float(m_picture->width()) : height, 0};
}

}  // namespace engine
