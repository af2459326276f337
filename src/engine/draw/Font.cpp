/*
 * Loads fonts with FreeType, shapes text with HarfBuzz and draws glyphs as masks. shape splits a
 * text into runs by the font that has the characters and gives glyphs in parts of the font size;
 * mask returns the picture of one glyph from a cache or has draw make it. The fonts share one
 * FT_Library and its stroker, and draw changes the size set on the FT_Face, so the drawing calls
 * depend on state that they set themselves just before.
 */
#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <cmath>

#include "engine/FilesAhead.h"
#include "engine/Unicode.h"
#include "engine/draw/Blur.h"

namespace engine {

// Each Face holds a Ref to it, so FreeType stays until the last face is done.
struct Font::Library : Object {
  FT_Library library = nullptr;
  FT_Stroker stroker = nullptr;

  Library() {
    FT_Init_FreeType(&library);
    FT_Stroker_New(library, &stroker);
  }
  ~Library() override {
    FT_Stroker_Done(stroker);
    FT_Done_FreeType(library);
  }
};

namespace {

constexpr size_t maskBytes = 2 << 20;

struct KnownMask final : GlyphMask {
  // Mutable because masks are handed out as const. A new mask starts as asked for and so outlives
  // the next clearing.
  mutable bool isAsked = true;
};

}  // namespace

struct Font::Face {
  Ref<Library> library;
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
  float embolden = 0;
  // So much may its masks take, then those that nobody asks for any more are forgotten.
  size_t mostBytes = maskBytes;

  ~Face() {
    // The shaper goes first: it reads from the FT_Face, which hb_ft_face_create doesn't keep alive
    // by itself.
    if (shaper) hb_font_destroy(shaper);
    if (face) FT_Done_Face(face);
  }
};

Ref<Font> Font::load(const std::string& path, Options options) {
  static const Ref<Library> library = make<Library>();
  // Weak, so this table keeps no font alive. After a failed load the entry stays empty and the
  // next call tries again.
  static std::unordered_map<std::string, Weak<Font>> loaded;
  Weak<Font>& entry =
      loaded[path + ':' + std::to_string(options.face) + ':' + std::to_string(options.embolden)];
  if (entry) return entry.lock();
  auto face = std::make_unique<Face>();
  face->library = library;
  face->embolden = options.embolden;
  if (FT_New_Face(library->library, path.c_str(), options.face, &face->face) != 0) return nullptr;
  keepInMind(path);
  // Fonts made only of bitmaps have no outlines to draw.
  if (!FT_IS_SCALABLE(face->face)) return nullptr;
  const Ref<Font> font = make<Font>(std::move(face));
  entry = font;
  return font;
}

Font::Font(std::unique_ptr<Face> face) : m_face(std::move(face)) {
  static uint64_t lastId = 0;
  // Unlike an address, such a number isn't given to another font later.
  m_id = ++lastId;
  FT_Face ft = m_face->face;
  // Shaping runs in the font's own units, so a line has the same breaks at every size.
  FT_Set_Char_Size(ft, 0, ft->units_per_EM * 64, 0, 0);
  hb_face_t* file = hb_ft_face_create(ft, nullptr);
  m_face->shaper = hb_font_create(file);
  // The shaper has its own reference to the file.
  hb_face_destroy(file);
  hb_font_set_scale(m_face->shaper, ft->units_per_EM, ft->units_per_EM);
  // FreeType counts the descender downwards as negative: with 1000 units, 800 and -200 become 0.8
  // and 0.2.
  m_ascent = float(ft->ascender) / float(ft->units_per_EM);
  m_descent = -float(ft->descender) / float(ft->units_per_EM);
}

Font::~Font() = default;

float Font::embolden() const { return m_face->embolden; }

std::vector<Ref<Font>>& Font::lastResort() {
  static std::vector<Ref<Font>> fonts;
  return fonts;
}

const Font* Font::fontFor(char32_t character, int depth) const {
  // Index 0 means that the font lacks the character.
  if (FT_Get_Char_Index(m_face->face, character) != 0) return this;
  // Fallbacks may name each other.
  if (depth == 4) return nullptr;
  for (const Ref<Font>& fallback : m_fallbacks) {
    if (const Font* font = fallback->fontFor(character, depth + 1)) return font;
  }
  // Only the font that was asked first turns to the last resort, after its whole tree of
  // fallbacks. The fallbacks of those last fonts aren't searched.
  if (depth > 0) return nullptr;
  for (const Ref<Font>& font : lastResort()) {
    if (FT_Get_Char_Index(font->m_face->face, character) != 0) return font.get();
  }
  return nullptr;
}

void Font::shape(std::string_view text, std::vector<Glyph>& glyphs) const {
  const auto joinsTheLast = [](char32_t c) {
    const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
    return c == 0x200D || kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
           kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
  };
  const auto shapeRun = [&](const Font& font, size_t from, size_t to) {
    if (from == to) return;
    hb_buffer_t* buffer = hb_buffer_create();
    // HarfBuzz gets the whole text and the part to shape. So it sees the letters around the run,
    // and clusters are byte positions in the whole text.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(from), int(to - from));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.m_face->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float unit = 1 / float(font.m_face->face->units_per_EM);
    for (unsigned i = 0; i < count; ++i) {
      // Marks without an advance stay without one, or they would push the following letters away.
      const float wider = places[i].x_advance ? font.m_face->embolden : 0;
      glyphs.push_back({&font,
                        infos[i].codepoint,
                        infos[i].cluster,
                        float(places[i].x_advance) * unit + wider,
                        {float(places[i].x_offset) * unit, -float(places[i].y_offset) * unit}});
    }
    hb_buffer_destroy(buffer);
  };

  const Font* font = this;
  size_t from = 0;
  for (size_t at = 0; at < text.size();) {
    const size_t start = at;
    const char32_t character = nextCharacter(text, at);
    // Marks and the zero-width joiner stay in the run of the character before them; in a font of
    // their own they couldn't be joined to it.
    if (joinsTheLast(character)) continue;
    // Where an ellipsis stands is up to the letters before it: in Japanese it is in the middle of the line.
    if (character == U'…' && start > from && FT_Get_Char_Index(font->m_face->face, character) != 0) continue;
    const Font* best = fontFor(character);
    // Nobody has it, so this font shows its sign for a missing character.
    if (!best) best = this;
    if (best == font) continue;
    // In "ab書", with 書 from a fallback, bytes 0 to 2 are shaped here and bytes 2 to 5 after the
    // loop. If the very first character changes the font, this run is empty and is skipped.
    shapeRun(*font, from, start);
    font = best;
    from = start;
  }
  shapeRun(*font, from, text.size());
}

Ref<const GlyphMask> Font::mask(uint32_t glyph, float size, int quarter, float outline, float blur) const {
  const auto steps = [](float value, int most) {
    return uint64_t(std::clamp(int(value * 4 + 0.5f), 0, most));
  };
  // Rounded to quarters: a size of 12.3 becomes 49 steps, which is 12.25. The limits keep each
  // number within its bits of the key: 14 for the size, 10 each for outline and blur, with 4
  // between them for `quarter`.
  const uint64_t s = steps(size, 16383), o = steps(outline, 1023), b = steps(blur, 1023);
  const uint64_t key = uint64_t(glyph) << 38 | s << 24 | uint64_t(quarter) << 20 | o << 10 | b;
  const auto known = m_masks.find(key);
  if (known != m_masks.end()) {
    static_cast<const KnownMask&>(*known->second).isAsked = true;
    return known->second;
  }
  // Clears only when a new mask is needed. What was asked for since the last clearing stays but
  // loses its mark; the rest goes.
  if (m_maskBytes > m_face->mostBytes) {
    std::erase_if(m_masks, [this](const auto& entry) {
      const auto& mask = static_cast<const KnownMask&>(*entry.second);
      if (std::exchange(mask.isAsked, false)) return false;
      m_maskBytes -= mask.cover.size();
      return true;
    });
    // The limit grows with what is in use: if 3 MiB stay, the next clearing comes after 5 MiB. A
    // fixed limit could clear again at every new glyph.
    m_face->mostBytes = m_maskBytes + maskBytes;
  }
  // Draws with the rounded values, so the mask doesn't depend on which of several close sizes came
  // first.
  const Ref<const GlyphMask> mask = draw(glyph, float(s) / 4, quarter, float(o) / 4, float(b) / 4);
  m_maskBytes += mask->cover.size();
  return m_masks[key] = mask;
}

// By how much of the size strokes can become wider before the gaps between them close. Characters like 書
// have eight of them one above the other.
static float roomToGrow(const FT_Outline& outline, float size) {
  constexpr double mostCovered = 0.62;
  const double unit = size * 64;
  double area = 0, edge = 0;
  for (int contour = 0, from = 0; contour < outline.n_contours; ++contour) {
    const int last = outline.contours[contour];
    for (int i = from; i <= last; ++i) {
      const FT_Vector a = outline.points[i], b = outline.points[i < last ? i + 1 : from];
      // The signed area of the polygon through the points. Holes run the other way round and
      // subtract themselves.
      area += (double(a.x) * double(b.y) - double(b.x) * double(a.y)) / (2 * unit * unit);
      edge += std::hypot(double(b.x - a.x), double(b.y - a.y)) / unit;
    }
    from = last + 1;
  }
  // Growing by w moves the edge out by w / 2 and covers about edge * w / 2 more. With area 0.5 and
  // edge 12 there is room for 0.12 * 2 / 12 = 0.02. The sign of the area depends on the font
  // format, hence the abs.
  return edge > 0 ? float(std::max(mostCovered - std::abs(area), 0.0) * 2 / edge) : 0;
}

Ref<GlyphMask> Font::draw(uint32_t glyph, float size, int quarter, float outline, float blurRadius) const {
  Ref<GlyphMask> mask = make<KnownMask>();
  FT_Face face = m_face->face;
  if (FT_Set_Char_Size(face, 0, std::max(FT_F26Dot6(size * 64), FT_F26Dot6(1)), 0, 0) != 0) return mask;
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return mask;
  // Up to here a failure returns an empty mask, which the cache keeps like any other.
  if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return mask;
  if (m_face->embolden > 0) {
    FT_Outline& outline = face->glyph->outline;
    const float wider = std::min(m_face->embolden, roomToGrow(outline, size));
    FT_Outline_Embolden(&outline, FT_Pos(wider * size * 64));
  }
  // In 64ths of a pixel: quarter = 3 moves the glyph by 48, or 0.75 pixels. It must come before
  // FT_Get_Glyph, which copies the outline.
  FT_Outline_Translate(&face->glyph->outline, quarter * 16, 0);

  FT_Glyph shape = nullptr;
  if (FT_Get_Glyph(face->glyph, &shape) != 0) return mask;
  if (outline > 0) {
    FT_Stroker_Set(m_face->library->stroker,
                   FT_Fixed(outline * 64),
                   FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND,
                   0);
    // Takes the outer border alone, so the mask covers the letter together with its outline. The
    // old shape is freed and replaced.
    FT_Glyph_StrokeBorder(&shape, m_face->library->stroker, 0, 1);
  }
  if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
    const auto* image = reinterpret_cast<FT_BitmapGlyph>(shape);
    // Room for the blur to spread: a radius of 2.25 gives 4 pixels on each side.
    const int margin = int(std::ceil(blurRadius)) + 1;
    const int width = int(image->bitmap.width), height = int(image->bitmap.rows);
    if (width > 0 && height > 0) {
      mask->left = image->left - margin;
      // FreeType measures `top` upwards from the baseline, the mask downwards: 10 with a margin of
      // 4 becomes -14.
      mask->top = -image->top - margin;
      mask->width = width + 2 * margin;
      mask->height = height + 2 * margin;
      mask->cover.resize(size_t(mask->width) * size_t(mask->height));
      for (int y = 0; y < height; ++y) {
        // Row by row, since the pitch may be larger than the width.
        const uint8_t* row = image->bitmap.buffer + y * image->bitmap.pitch;
        std::copy_n(row, width, &mask->cover[size_t(y + margin) * size_t(mask->width) + size_t(margin)]);
      }
      if (blurRadius > 0) blur(mask->cover, mask->width, mask->height, blurRadius);
    }
  }
  // Frees the bitmap, or the outline if rendering failed.
  FT_Done_Glyph(shape);
  return mask;
}

}  // namespace engine
