#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

class Font;

// One glyph of a shaped text; lengths in units of the font's size.
struct Glyph {
  const Font* font;
  uint32_t index;
  // Where in the text its character begins.
  uint32_t offset;
  float advance;
  Vector2 shift;
};

// How much of each pixel a glyph covers; those at the edge are clear. `left` and `top` say where the bitmap
// lies from the pen, y growing downwards.
struct GlyphMask : Object {
  int left = 0, top = 0, width = 0, height = 0;
  std::vector<uint8_t> cover;
};

// One font file. Characters that it lacks come from its fallbacks, in their order.
class Font : public Object {
  struct Library;
  struct Face;

 public:
  struct Options {
    // Which font of a collection.
    int face = 0;
    // Makes all strokes wider, by this part of the size: for files that have no bold weight.
    float embolden = 0;
  };

  // Once for as long as somebody holds it. Null when there is no such font.
  static Ref<Font> load(const std::string& path, Options options);
  static Ref<Font> load(const std::string& path) { return load(path, {}); }
  // For load().
  explicit Font(std::unique_ptr<Face> face);
  ~Font() override;

  std::vector<Ref<Font>> m_fallbacks;
  // What <b> changes to.
  Ref<Font> m_bold;
  // Where all fonts look for a character at last.
  static std::vector<Ref<Font>>& lastResort();

  // In units of the size; the descent counts downwards.
  float ascent() const { return m_ascent; }
  float descent() const { return m_descent; }
  float embolden() const;

  // True when this font or a fallback can show the character.
  bool has(char32_t character) const { return fontFor(character) != nullptr; }
  // Turns text in UTF-8 into glyphs in the order in which they are drawn, with kerning, ligatures and joined
  // letters.
  void shape(std::string_view text, std::vector<Glyph>& glyphs) const;

  // The picture of a glyph for a pen that stands `quarter` quarters of a pixel right of a whole one.
  // `outline` makes it wider on all sides, `blur` softens it.
  Ref<const GlyphMask> mask(uint32_t glyph, float size, int quarter, float outline, float blur) const;
  // Tells apart all fonts ever loaded.
  uint64_t id() const { return m_id; }

 private:
  const Font* fontFor(char32_t character, int depth = 0) const;
  Ref<GlyphMask> draw(uint32_t glyph, float size, int quarter, float outline, float blur) const;

  std::unique_ptr<Face> m_face;
  uint64_t m_id;
  float m_ascent = 0, m_descent = 0;
  mutable std::unordered_map<uint64_t, Ref<const GlyphMask>> m_masks;
  mutable size_t m_maskBytes = 0;
};

}  // namespace engine
