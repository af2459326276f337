/*
 * Shapes a text, breaks it into lines and uses the result for measuring, drawing and finding what
 * lies under a touch. All of this shares one m_block: prepare fills it anew when an input has
 * changed, then a layout call sets its line breaks for a width. Measuring may leave it broken for
 * another width than the drawn one, so draw and the touch queries lay it out again first.
 */
#include "engine/canvas/Label.h"

#include <cmath>
#include <functional>

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Fingerprint.h"

namespace engine {

COMPONENT_TYPE(Label,
               Graphic,
               (m_text,
                m_style,
                m_alignment,
                m_wrap,
                m_rich,
                m_size,
                m_autoSize,
                m_minSize,
                m_maxSize,
                m_maxWidth,
                m_lineSpacing,
                m_textColor,
                m_font))

TextStyle Label::style() const {
  TextStyle style = Theme::current().text(m_style);
  if (m_font) style.font = m_font;
  if (m_size > 0) style.size = m_size;
  if (m_textColor.a > 0) style.color = m_textColor;
  style.lineSpacing += m_lineSpacing + languageLineSpacing;
  return style;
}

// Shaping a text costs more than all else here, so it is done only when something it depends on has changed.
void Label::prepare() {
  Fingerprint print;
  print.add(uint64_t(std::hash<std::string_view>()(m_text)));
  print.add(uint64_t(std::hash<std::string_view>()(m_style)));
  // The shift keeps the lowest bit free for m_rich: version 5 gives 10 or 11, so neither value can
  // hide a change of the other.
  print.add(uint64_t(Theme::current().version()) << 1 | uint64_t(m_rich));
  // A font that gains or loses fallbacks shows other glyphs.
  if (const Font* font = m_font ? m_font.get() : Theme::current().text(m_style).font.get()) {
    print.add(font->id());
    for (const Ref<Font>& fallback : font->m_fallbacks) print.add(fallback->id());
  }
  for (const float number : {m_size,
                             m_lineSpacing + languageLineSpacing,
                             m_textColor.r,
                             m_textColor.g,
                             m_textColor.b,
                             m_textColor.a}) {
    print.add(number);
  }
  if (print.value == m_shown) return;
  m_shown = print.value;
  const TextStyle now = style();
  m_styleSize = now.size;
  m_block.setText(m_text, now, Theme::current().pictures(), m_rich);
}

Vector2 Label::layOut(Vector2 size) {
  prepare();
  if (m_autoSize) {
    // The block takes factors of the style's size: with a style of 36, limits of 18 and 72 become
    // 0.5 and 2. The divisor is set by prepare, which must have run before.
    m_block.layOutToFit(size, m_wrap, m_minSize / m_styleSize, m_maxSize / m_styleSize);
  } else if (align() == TextBlock::Align::Center) {
    m_block.layOutEvenly(m_wrap ? size.x : 0);
  } else {
    m_block.layOut(m_wrap ? size.x : 0);
  }
  // The anchor's row is 0, 1 or 2, and half of it is the share of free height above the text: 40
  // high in a box of 100, a lower anchor gives 60 * 2 / 2 = 60. Sideways the block aligns itself,
  // so x stays 0.
  return {0, (size.y - m_block.size().y) * float(int(m_alignment) / 3) / 2};
}

void Label::draw(Painter& painter, Vector2 size) {
  // A listener may still change the text here, since layOut looks at it only afterwards.
  beforeDraw.raise();
  const Vector2 topLeft = layOut(size);
  m_block.draw(painter, topLeft, size.x, align(), m_color);
}

Lengths Label::widths() {
  prepare();
  if (m_maxWidth > 0) {
    // The even layout tells how few lines are needed. The loop below then widens plain lines by a
    // quarter of the font size, up to m_maxWidth, until they need no more than that.
    m_block.layOutEvenly(m_maxWidth);
    const size_t lines = m_block.lineCount();
    float width = std::ceil(m_block.size().x);
    // In a room as wide as the widest line, others may end sooner than they did here.
    for (m_block.layOut(width); m_block.lineCount() > lines && width < m_maxWidth; m_block.layOut(width))
      width = std::min(width + m_styleSize / 4, m_maxWidth);
    return {0, width, 0};
  }
  m_block.layOut(0, m_autoSize ? m_maxSize / m_styleSize : 1);
  return {0, m_block.size().x, 0};
}

Lengths Label::heights(float width) {
  prepare();
  m_block.layOut(m_wrap ? width : 0, m_autoSize ? m_maxSize / m_styleSize : 1);
  return {0, m_block.size().y, 0};
}

Vector2 Label::toText(Vector2 screenPoint) {
  const Vector2 local = rect().toLocal(screenPoint);
  const Rect own = rect().rect();
  // Local points count upward from the pivot, text places downward from the upper left: in a box
  // of 200 by 100 with a central pivot, the local point (0, 50) becomes (100, 0) before the text's
  // own corner is taken off.
  return Vector2{local.x - own.x, own.bottom() - local.y} - layOut({own.width, own.height});
}

std::string_view Label::linkAt(Vector2 screenPoint) {
  const Vector2 place = toText(screenPoint);
  return m_block.linkAt(place, rect().size().x, align());
}

size_t Label::offsetAt(Vector2 screenPoint) {
  const Vector2 place = toText(screenPoint);
  return m_block.offsetAt(place, rect().size().x, align());
}

Vector2 Label::caret(size_t offset) {
  const Rect own = rect().rect();
  const Vector2 place = layOut({own.width, own.height}) + m_block.caret(offset, own.width, align());
  const Vector3 world = object().worldPlace().apply({own.x + place.x, own.bottom() - place.y, 0});
  return {world.x, world.y};
}

}  // namespace engine
