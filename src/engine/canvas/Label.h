#pragma once

#include <string>

#include "engine/Event.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Layout.h"
#include "engine/draw/TextBlock.h"

namespace engine {

struct ComponentType;

// Shows a text in one of the theme's styles. Its tags are told in TextBlock.h.
class Label final : public Graphic, public LayoutSource {
 public:
  static const ComponentType Type;

  std::string m_text;
  std::string m_style = "default";
  Anchor m_alignment = Anchor::MiddleCenter;
  bool m_wrap = true, m_rich = true;
  // 0 keeps the style's.
  float m_size = 0;
  // Picks the largest size between the two that fits.
  bool m_autoSize = false;
  float m_minSize = 18, m_maxSize = 72;
  // In a layout it asks for no more, when set: a longer text gets lines of about the same length.
  float m_maxWidth = 0;
  // In hundredths of the size, added to the style's.
  float m_lineSpacing = 0;
  // Added to that for the script in which the text is written.
  float languageLineSpacing = 0;
  // Instead of the style's, when it is not clear.
  Color m_textColor;
  // Instead of the style's, when set.
  Ref<Font> m_font;

  // Raised before the text is drawn.
  Event<> beforeDraw;

  Label() { m_touchable = false; }

  // The link under a touch, by its id; empty when there is none.
  std::string_view linkAt(Vector2 screenPoint);
  // Where the gap before a byte of a text without tags stands in the world, at the top of its line; and the
  // other way round.
  Vector2 caret(size_t offset);
  size_t offsetAt(Vector2 screenPoint);

  void draw(Painter& painter, Vector2 size) override;
  Lengths widths() override;
  Lengths heights(float width) override;

 private:
  TextBlock::Align align() const { return TextBlock::Align(int(m_alignment) % 3); }
  TextStyle style() const;
  void prepare();
  // Gives the place of the text's upper left corner.
  Vector2 layOut(Vector2 size);
  // A place on the screen, seen from that corner.
  Vector2 toText(Vector2 screenPoint);

  TextBlock m_block;
  uint64_t m_shown = 0;
  float m_styleSize = 0;
};

}  // namespace engine
