#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/TextPictures.h"

namespace engine {

class Picture;

// How the letters of a text look.
struct TextStyle {
  Ref<Font> font;
  float size = 40;
  Color color{0, 0, 0, 1};
  // In hundredths of the size, added to the height of each line and the width of each letter.
  float lineSpacing = 0, letterSpacing = 0;
  Color outlineColor;
  float outline = 0;
  Color shadowColor;
  Vector2 shadow;
  float shadowBlur = 0;
};

// A text laid out in lines. With `rich` it knows these tags, and shows all others as they stand:
//
//   <b>bold</b>  <color=#FF8800>coloured</color>  <size=30>smaller</size>  <size=80%>smaller</size>
//   <u>underlined</u>  <link="id">to be tapped</link>  <picture=coin>  <br>
class TextBlock {
 public:
  enum class Align { Left, Center, Right };

  void setText(std::string_view text, const TextStyle& style, const Ref<TextPictures>& pictures, bool rich);
  // Breaks lines that are longer than `width`; 0 breaks none. `scale` makes all letters larger or smaller.
  void layOut(float width, float scale = 1);
  // In as many lines as that, but more equal ones: no short word stands alone on the last.
  void layOutEvenly(float width);
  // Lays out with the largest scale between the two that fits; in the smallest what is too much stands over.
  void layOutToFit(Vector2 room, bool wrap, float minScale, float maxScale);

  Vector2 size() const { return m_size; }
  size_t lineCount() const { return m_lines.size(); }
  // Draws the lines from `topLeft` on, aligned within `width`, all colours multiplied by `tint`.
  void draw(Painter& painter, Vector2 topLeft, float width, Align align, Color tint = {1, 1, 1, 1}) const;

  // The id of the link at a place, measured like draw's; empty when there is none.
  std::string_view linkAt(Vector2 place, float width, Align align) const;
  // Where a text without tags has the gap in front of its byte `offset`, as a place at the line's top.
  Vector2 caret(size_t offset, float width, Align align) const;
  // The byte whose gap is nearest to a place.
  size_t offsetAt(Vector2 place, float width, Align align) const;

 private:
  struct Format {
    const Font* font;
    // A factor of the style's size.
    float size;
    Color color;
    bool underlined = false;
    int link = -1;
  };
  // How well a line may end before a letter, from worst to best.
  enum class Break : uint8_t { None, InWord, NewWord, Phrase };
  struct Letter {
    Ref<const Font> font{};
    const Picture* picture = nullptr;
    uint32_t glyph = 0, offset = 0;
    size_t format = 0;
    // In units of the style's size.
    float advance = 0;
    Vector2 shift{};
    bool space = false, endsLine = false, newSentence = false;
    Break breakBefore = Break::None;
  };
  struct Line {
    size_t from, to;
    float width, top, height, baseline;
  };
  struct Tag {
    std::string_view name, value;
  };

  bool readTag(std::string_view text, std::vector<Tag>& open, uint32_t offset);
  void addFormat(const std::vector<Tag>& open);
  void addText(std::string_view text, uint32_t offset);
  void addPicture(const Picture& picture, uint32_t offset);
  static Break breakBetween(char32_t before, char32_t after);
  size_t cutWords() const;
  void keepSentencesWhole(float width);
  size_t lineEnd(size_t from, size_t beyond, float width, float room) const;
  void addLine(size_t from, size_t to);
  float leftOf(const Line& line, float width, Align align) const;
  const Line* lineAt(float y) const;

  TextStyle m_style;
  Ref<TextPictures> m_pictures;
  std::vector<Format> m_formats;
  std::vector<std::string> m_links;
  std::vector<Letter> m_letters;
  std::vector<Line> m_lines;
  size_t m_length = 0;
  // The style's size times the scale of the layout.
  float m_letterSize = 0;
  Vector2 m_size;
};

}  // namespace engine
