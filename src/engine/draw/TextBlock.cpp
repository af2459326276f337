/*
 * Turns a text with tags into letters, breaks these into lines, and then draws them or finds
 * places in them. setText comes first: it splits the text at tags, newlines and pictures and
 * shapes what lies between, but leaves no lines. A layout must follow before anything shows, and
 * can be repeated at other widths or scales without new shaping, because letters are measured in
 * units of the style's size. Each letter refers by index to a format, which sums up the tags
 * around it. Drawing and queries only read, and agree only at the same width and alignment.
 */
#include "engine/draw/TextBlock.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <tuple>
#include <utility>

#include "engine/ColorText.h"
#include "engine/Unicode.h"
#include "engine/draw/Picture.h"

namespace engine {

namespace {

// The whole text must be one finite number: "12px" fails because reading stops early, and "inf",
// which from_chars would take, fails too.
std::optional<float> readNumber(std::string_view text) {
  float number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return std::nullopt;
  return number;
}

std::optional<Color> readColor(std::string_view text) {
  static constexpr std::pair<std::string_view, std::string_view> names[] = {{"black", "#000000"},
                                                                            {"white", "#FFFFFF"},
                                                                            {"red", "#E04038"},
                                                                            {"green", "#2E9E4F"},
                                                                            {"blue", "#1F78C8"},
                                                                            {"yellow", "#FFC72C"},
                                                                            {"orange", "#F58220"},
                                                                            {"purple", "#8A4FC0"},
                                                                            {"cyan", "#18AFC4"},
                                                                            {"magenta", "#D6409F"},
                                                                            {"grey", "#808080"}};
  for (const auto& [name, digits] : names) {
    if (text == name) text = digits;
  }
  Color color;
  if (!parseColor(text, color)) return std::nullopt;
  return color;
}

// Chinese, Japanese and Korean blocks with the full-width forms. Between two characters outside
// them a line breaks only at spaces and dashes.
bool isWide(char32_t c) {
  return (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
         (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

bool isAny(char32_t c, std::u32string_view set) { return set.find(c) != set.npos; }

bool isSpace(char32_t c) { return c == ' ' || c == '\t' || c == 0x200B || c == 0x3000; }

bool isHiragana(char32_t c) { return c >= 0x3041 && c < 0x30A0; }

// No line begins with these, nor ends with those.
constexpr std::u32string_view neverFirst =
    U"、。，．・：；？！）」』】〉》〕］｝〜～ー々ゝゞヽヾ…‥,.!?:;)]}%"
    U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
constexpr std::u32string_view neverLast = U"（「『【〈《〔［｛([{$¥";

}  // namespace

// Writing without spaces may break at almost any character. It shows where a word begins when that follows
// hiragana, the letters of endings, though not the お and ご that belong to the next word. An を ends one.
TextBlock::Break TextBlock::breakBetween(char32_t before, char32_t after) {
  // The order of the tests matters. A break comes after spaces, not in front of them, and
  // forbidden places must be sorted out before later tests can permit them: 。」 stays together.
  if (isSpace(before)) return Break::Phrase;
  if (isSpace(after) || isAny(after, neverFirst) || isAny(before, neverLast)) return Break::None;
  if (before == '-' || before == 0x2013 || before == 0x2014)
    return after >= '0' && after <= '9' ? Break::None : Break::Phrase;
  if (!isWide(before) && !isWide(after)) return Break::None;
  if (isAny(before, U"、。，．：；？！")) return Break::Phrase;
  // In 食べた人 a word starts at 人, because た is hiragana and 人 is not. Between お and 茶 the answer is
  // InWord.
  const bool startsWord =
      before == U'を' || (isHiragana(before) && !isHiragana(after) && !isAny(before, U"おご"));
  return startsWord ? Break::NewWord : Break::InWord;
}

void TextBlock::setText(std::string_view text,
                        const TextStyle& style,
                        const Ref<TextPictures>& pictures,
                        bool rich) {
  m_style = style;
  m_length = text.size();
  // Letters hold bare pointers to pictures; this reference keeps their owner alive as long as the
  // letters.
  m_pictures = pictures;
  m_formats.clear();
  m_links.clear();
  m_letters.clear();
  m_lines.clear();
  m_size = {};
  if (!style.font) return;

  std::vector<Tag> open;
  // Letters take the newest format, so one without tags must exist before the first letter.
  addFormat(open);
  // `done` is where the text not yet added begins, `at` where the scan stands. What lies between
  // must be added before a tag, newline or picture, to keep its place and its format.
  size_t done = 0, at = 0;
  const auto addUpTo = [&](size_t end) {
    if (end > done) addText(text.substr(done, end - done), uint32_t(done));
  };
  while (at < text.size()) {
    size_t end = at;
    if (text[at] == '\n') {
      addUpTo(at);
      m_letters.push_back({.offset = uint32_t(at), .format = m_formats.size() - 1, .endsLine = true});
      done = ++at;
    } else if (rich && text[at] == '<' && (end = text.find('>', at)) != text.npos) {
      addUpTo(at);
      done = at;
      // A refused tag leaves `done` at its <, so it is shown as text and the scan goes on one byte
      // later. In "a<b>c" the "a" gets the old format; then both positions become 4 and "c" gets
      // the new one.
      if (readTag(text.substr(at + 1, end - at - 1), open, uint32_t(at))) done = end + 1;
      at = done == at ? at + 1 : done;
    } else if (const Picture* emoji =
                   m_pictures && uint8_t(text[at]) >= 0x80 ? m_pictures->emoji(text, end) : nullptr) {
      addUpTo(at);
      addPicture(*emoji, uint32_t(at));
      done = at = end;
    } else {
      nextCharacter(text, at);
    }
  }
  addUpTo(text.size());
}

bool TextBlock::readTag(std::string_view text, std::vector<Tag>& open, uint32_t offset) {
  if (text == "br") {
    m_letters.push_back({.offset = offset, .format = m_formats.size() - 1, .endsLine = true});
    return true;
  }
  if (text.starts_with('/')) {
    const auto last =
        std::find_if(open.rbegin(), open.rend(), [&](const Tag& tag) { return tag.name == text.substr(1); });
    if (last == open.rend()) return false;
    // Closes the innermost tag of that name and leaves the others open: after <b><u></b> text is
    // still underlined.
    open.erase(std::next(last).base());
    addFormat(open);
    return true;
  }
  const size_t equals = std::min(text.find('='), text.size());
  Tag tag{text.substr(0, equals), text.substr(std::min(equals + 1, text.size()))};
  if (tag.value.size() >= 2 && tag.value.front() == '"' && tag.value.back() == '"') {
    tag.value = tag.value.substr(1, tag.value.size() - 2);
  }
  if (tag.name == "picture") {
    const Picture* picture = m_pictures ? m_pictures->named(tag.value) : nullptr;
    if (picture) addPicture(*picture, offset);
    return picture != nullptr;
  }
  const bool percent = tag.value.ends_with('%');
  // Values are checked here because addFormat reads them again without a check. `percent` counts
  // as 1 in the subtraction, so "80%" is read as "80".
  const bool known = tag.name == "b" || tag.name == "u" || tag.name == "link" ||
                     (tag.name == "color" && readColor(tag.value)) ||
                     (tag.name == "size" && readNumber(tag.value.substr(0, tag.value.size() - percent)));
  if (!known) return false;
  // Must come before addFormat, which looks the id up in m_links.
  if (tag.name == "link") m_links.emplace_back(tag.value);
  open.push_back(tag);
  addFormat(open);
  return true;
}

// Builds a format anew from the style and the open tags, outermost first, so inner tags win. Sizes
// do not multiply: 80% inside 50% gives 0.8. Older formats stay, as earlier letters refer to them.
void TextBlock::addFormat(const std::vector<Tag>& open) {
  Format format{m_style.font.get(), 1, m_style.color};
  for (const Tag& tag : open) {
    if (tag.name == "b" && m_style.font->m_bold) format.font = m_style.font->m_bold.get();
    if (tag.name == "u") format.underlined = true;
    if (tag.name == "link") {
      // Searches from the newest link back. base() points one behind the find, so with the ids a,
      // b, a the tag a gives 3 - 1 = 2.
      format.link = int(std::find(m_links.rbegin(), m_links.rend(), tag.value).base() - m_links.begin()) - 1;
    }
    if (tag.name == "color") format.color = *readColor(tag.value);
    if (tag.name == "size") {
      const bool percent = tag.value.ends_with('%');
      const float number = *readNumber(tag.value.substr(0, tag.value.size() - percent));
      // With a style size of 40, both 20 and 50% give 0.5.
      format.size = std::clamp(percent ? number / 100 : number / m_style.size, 0.1f, 10.f);
    }
  }
  m_formats.push_back(format);
}

void TextBlock::addText(std::string_view text, uint32_t offset) {
  const Format& format = m_formats.back();
  std::vector<Glyph> glyphs;
  format.font->shape(text, glyphs);
  char32_t before = m_letters.empty() || m_letters.back().endsLine ? 0
                    : m_letters.back().picture                     ? 0x4E00
                                                                   : 'x';
  if (!m_letters.empty() && m_letters.back().space) before = ' ';
  // An offset behind the text, so the first glyph counts as a start. Further glyphs with the same
  // offset belong to one character and must not be parted.
  size_t lastOffset = text.size();
  for (const Glyph& glyph : glyphs) {
    size_t next = glyph.offset;
    const char32_t character = nextCharacter(text, next);
    const bool starts = glyph.offset != lastOffset;
    const Break breakBefore = starts && before != 0 ? breakBetween(before, character) : Break::None;
    // Letter spacing grows with the format: a spacing of 5 at a factor of 0.5 adds 0.025. A
    // sentence begins only where a line may break, so not with the 」 after 。.
    m_letters.push_back({.font = Ref<const Font>(glyph.font),
                         .glyph = glyph.index,
                         .offset = offset + glyph.offset,
                         .format = m_formats.size() - 1,
                         .advance = (glyph.advance + m_style.letterSpacing / 100) * format.size,
                         .shift = glyph.shift * format.size,
                         .space = isSpace(character),
                         .newSentence = isAny(before, U"。！？") && breakBefore == Break::Phrase,
                         .breakBefore = breakBefore});
    before = character;
    lastOffset = glyph.offset;
  }
}

// The picture is 1.2 letters high and as wide as its proportions ask. It stays with the word
// before it unless a space lies between.
void TextBlock::addPicture(const Picture& picture, uint32_t offset) {
  const float width = 1.2f * m_formats.back().size * float(picture.width()) / float(picture.height());
  m_letters.push_back(
      {.picture = &picture,
       .offset = offset,
       .format = m_formats.size() - 1,
       .advance = width,
       .breakBefore = !m_letters.empty() && m_letters.back().space ? Break::Phrase : Break::None});
}

void TextBlock::layOut(float width, float scale) {
  m_lines.clear();
  m_size = {};
  m_letterSize = m_style.size * scale;
  if (m_letters.empty()) return;
  // Sums here are in letter units, not pixels. The small surplus absorbs rounding when a text just
  // fills the width.
  const float room = width > 0 ? width / m_letterSize + 0.001f : INFINITY;
  size_t from = 0;
  float x = 0;
  for (size_t i = 0; i < m_letters.size(); ++i) {
    const Letter& letter = m_letters[i];
    if (letter.endsLine) {
      addLine(from, i + 1);
      from = i + 1;
      x = 0;
      continue;
    }
    // Spaces may hang over the end. The first letter stays even when it is too wide, so each line
    // takes at least one and the loop moves on.
    if (x + letter.advance > room && !letter.space && i > from) {
      const size_t end = lineEnd(from, i, x, room);
      addLine(from, end);
      from = end;
      x = 0;
      for (size_t j = from; j < i; ++j) x += m_letters[j].advance;
    }
    x += letter.advance;
  }
  if (from < m_letters.size() || m_letters.back().endsLine) addLine(from, m_letters.size());
}

// The best place after the first third of the line, or else the last one there is. `beyond` is the first
// letter that has no room, `width` that of all before it. A word that is longer than a line is cut.
size_t TextBlock::lineEnd(size_t from, size_t beyond, float width, float room) const {
  size_t end = beyond;
  Break best = Break::None;
  // `width` shrinks with i and is what the line would hold if it ended there. With room for 9, an
  // InWord break at 8 yields to a Phrase at 5, but one at 2 is no longer looked at. Of equals the
  // later stays.
  for (size_t i = beyond; i > from && (best == Break::None || width > room / 3);
       width -= m_letters[--i].advance) {
    if (m_letters[i].breakBefore <= best) continue;
    best = m_letters[i].breakBefore;
    end = i;
  }
  return end;
}

// Appends below what is there: m_size.y is the new line's top, so m_lines and m_size must be
// cleared together before a new layout.
void TextBlock::addLine(size_t from, size_t to) {
  Line line{from, to, 0, m_size.y, 0, 0};
  float width = 0, size = 0;
  for (size_t i = from; i < to; ++i) {
    const Letter& letter = m_letters[i];
    width += letter.advance;
    // A space counts only once something else follows it, so spaces that hang over the end do not
    // shift a centred line.
    if (!letter.space) line.width = width * m_letterSize;
    size = std::max(size, m_formats[letter.format].size);
  }
  if (from == to) size = m_formats.back().size;
  size *= m_letterSize;
  // All lines have the height that the style's own font needs, so a foreign word does not push them apart.
  const Font& font = *m_style.font;
  // Lies above each line but the first: at size 40 a lineSpacing of 10 adds 4.
  const float spacing = m_style.lineSpacing / 100 * size;
  line.baseline = m_size.y + font.ascent() * size + (m_lines.empty() ? 0 : spacing);
  line.height = (font.ascent() + font.descent()) * size + (m_lines.empty() ? 0 : spacing);
  m_size = {std::max(m_size.x, line.width), m_size.y + line.height};
  m_lines.push_back(line);
}

void TextBlock::layOutEvenly(float width) {
  layOut(width);
  const size_t lines = m_lines.size();
  if (width <= 0 || lines < 2) return;
  const float widest = width;
  // Narrower than its longest word it would cut that.
  float word = 0, longestWord = 0;
  for (const Letter& letter : m_letters) {
    if (letter.space || letter.endsLine || letter.breakBefore > Break::InWord) word = 0;
    if (!letter.space) word += letter.advance;
    longestWord = std::max(longestWord, word);
  }
  float narrow = std::max(width / 2, longestWord * m_letterSize);
  // `width` needs no more than `lines` lines, while `narrow` is the lower bound or needs more.
  // With letters of 40, a gap of 200 is halved four times, to 12.5.
  while (width - narrow > m_letterSize / 2) {
    const float middle = (narrow + width) / 2;
    layOut(middle);
    (m_lines.size() > lines ? narrow : width) = middle;
  }
  // The last width tried may have been too narrow.
  layOut(width);
  // Rather somewhat wider than within a word.
  size_t fewest = cutWords();
  // Widens by half a letter at a time and keeps a width only if it cuts fewer words, so the
  // narrowest of equals stays.
  for (float wider = width; fewest > 0 && wider < widest;) {
    wider = std::min(wider + m_letterSize / 2, widest);
    layOut(wider);
    if (cutWords() >= fewest) continue;
    fewest = cutWords();
    width = wider;
  }
  layOut(width);
  keepSentencesWhole(widest);
}

// "I folded / three hundred. My thumb / is tired." reads badly: where as many lines can do without it, none
// has a whole sentence, or the end of one, beside a part of another. Only writing without spaces knows its
// sentences.
void TextBlock::keepSentencesWhole(float width) {
  // Torn lines are compared first, unevenness second. SIZE_MAX means that no way is known.
  struct Way {
    size_t torn = SIZE_MAX, from = 0;
    float unevenness = 0;
  };
  const size_t count = m_letters.size(), lines = m_lines.size();
  const auto isBetween = [&](size_t at) {
    return at == 0 || at == count || m_letters[at - 1].endsLine || m_letters[at].newSentence;
  };
  // Whole sentences may share a line. In "AB。CD。" they begin at 0 and 3: the line from 0 to 6 is
  // not torn, that from 0 to 4 is, because it ends inside the second.
  const auto tears = [&](size_t from, size_t to) {
    if (isBetween(from) && isBetween(to)) return false;
    for (size_t at = from + 1; at < to; ++at) {
      if (m_letters[at].newSentence) return true;
    }
    return false;
  };
  const auto torn =
      size_t(std::ranges::count_if(m_lines, [&](const Line& line) { return tears(line.from, line.to); }));
  // The search below gives each line at least one letter, so it could not rebuild the empty line
  // after a final newline.
  if (torn == 0 || m_letters.back().endsLine) return;

  // The best way to have the letters up to each one in so many lines.
  std::vector<std::vector<Way>> ways(lines + 1, std::vector<Way>(count + 1));
  ways[0][0].torn = 0;
  const float room = width / m_letterSize + 0.001f;
  for (size_t line = 0; line < lines; ++line) {
    for (size_t from = 0; from < count; ++from) {
      const Way& before = ways[line][from];
      if (before.torn > torn) continue;
      float x = 0;
      for (size_t to = from + 1; to <= count; ++to) {
        const Letter& last = m_letters[to - 1];
        x += last.advance;
        if (x > room && !last.space) break;
        if (!isBetween(to) && m_letters[to].breakBefore <= Break::InWord) continue;
        // Squares favour even lines: gaps of 0.1 and 0.5 cost 0.26, two of 0.3 only 0.18. A
        // hanging space can push x beyond the room, hence the max.
        const float left = std::max(1 - x / room, 0.f);
        const bool afterPhrase = isBetween(to) || m_letters[to].breakBefore == Break::Phrase;
        const Way way{
            before.torn + tears(from, to), from, before.unevenness + left * left + (afterPhrase ? 0 : 0.5f)};
        Way& best = ways[line + 1][to];
        if (std::tie(way.torn, way.unevenness) < std::tie(best.torn, best.unevenness)) best = way;
        if (last.endsLine) break;
      }
    }
  }
  // Also leaves the layout alone when no way with just as many lines was found.
  if (ways[lines][count].torn >= torn) return;
  std::vector<size_t> ends{count};
  // Walks the best ways backwards. For three lines this gathers count, then the end of the second
  // and of the first, and popping returns them in order.
  for (size_t line = lines; line > 1; --line) ends.push_back(ways[line][ends.back()].from);
  m_lines.clear();
  m_size = {};
  size_t from = 0;
  for (; !ends.empty(); ends.pop_back()) {
    addLine(from, ends.back());
    from = ends.back();
  }
}

size_t TextBlock::cutWords() const {
  return size_t(std::ranges::count_if(m_lines, [&](const Line& line) {
    return line.to < m_letters.size() && !m_letters[line.to - 1].endsLine &&
           m_letters[line.to].breakBefore <= Break::InWord;
  }));
}

void TextBlock::layOutToFit(Vector2 room, bool wrap, float minScale, float maxScale) {
  const auto fits = [&](float scale) {
    layOut(wrap ? room.x : 0, scale);
    return m_size.x <= room.x + 0.5f && m_size.y <= room.y + 0.5f;
  };
  float low = minScale, high = maxScale;
  if (fits(maxScale) || minScale >= maxScale) low = high;
  // Halves the range until 1% of maxScale is left: from 0.5 to 1 that takes six steps. minScale is
  // not tested, so it is what remains when nothing fits.
  while (high - low > 0.01f * maxScale) {
    const float middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  if (!wrap) return layOut(0, low);
  const float size = m_style.size;
  // layOutEvenly takes no scale, so the style's size carries it meanwhile. It must be restored,
  // since draw divides m_letterSize by it: 32 / 40 scales outline and shadow by 0.8.
  const auto evenly = [&](float scale) {
    m_style.size = size * scale;
    layOutEvenly(room.x);
    return cutWords();
  };
  // Rather somewhat smaller than within a word.
  if (size_t fewest = evenly(low)) {
    const float smallest = std::max(minScale, 0.85f * low);
    float best = low;
    // A smaller scale is taken only for fewer cut words, so the largest of equals stays.
    for (float scale = 0.97f * low; fewest > 0 && scale >= smallest; scale -= 0.03f * low) {
      const size_t cuts = evenly(scale);
      if (cuts < fewest) best = scale, fewest = cuts;
    }
    evenly(best);
  }
  m_style.size = size;
}

// A line wider than `width` starts left of it: 140 in 100 gives -20 when centred, -40 at the
// right.
float TextBlock::leftOf(const Line& line, float width, Align align) const {
  return align == Align::Left ? 0 : (width - line.width) * (align == Align::Center ? 0.5f : 1);
}

void TextBlock::draw(Painter& painter, Vector2 topLeft, float width, Align align, Color tint) const {
  struct Run {
    size_t format;
    std::vector<PlacedGlyph> glyphs;
  };
  std::vector<Run> runs;
  for (const Line& line : m_lines) {
    float x = topLeft.x + leftOf(line, width, align);
    const float y = topLeft.y + line.baseline;
    for (size_t i = line.from; i < line.to; ++i) {
      const Letter& letter = m_letters[i];
      if (letter.font) {
        // A run may go on over several lines; pictures and newlines have no font and do not end
        // it.
        if (runs.empty() || runs.back().format != letter.format) runs.push_back({letter.format, {}});
        runs.back().glyphs.push_back(
            {letter.font.get(), letter.glyph, Vector2{x, y} + letter.shift * m_letterSize});
      }
      x += letter.advance * m_letterSize;
    }
  }

  // First what lies behind all letters.
  const float scale = m_letterSize / m_style.size, outline = m_style.outline * scale;
  // Moves the glyphs themselves, not copies, so a caller with a shift must undo it before the next
  // pass.
  const auto drawAll = [&](Vector2 shift, Color color, float blur) {
    for (Run& run : runs) {
      if (shift.x != 0 || shift.y != 0) {
        for (PlacedGlyph& glyph : run.glyphs) glyph.at = glyph.at + shift;
      }
      painter.text(run.glyphs, {m_formats[run.format].size * m_letterSize, color * tint, outline, blur});
    }
  };
  // Shadows of all runs come before any outline or letter, or one would cover its neighbour's
  // letters.
  if (m_style.shadowColor.a > 0) {
    drawAll(m_style.shadow * scale, m_style.shadowColor, m_style.shadowBlur * scale);
    for (Run& run : runs) {
      for (PlacedGlyph& glyph : run.glyphs) glyph.at = glyph.at - m_style.shadow * scale;
    }
  }
  if (outline > 0) drawAll({}, m_style.outlineColor, 0);
  for (const Run& run : runs) {
    const Format& format = m_formats[run.format];
    painter.text(run.glyphs, {format.size * m_letterSize, format.color * tint});
  }

  for (const Line& line : m_lines) {
    float x = topLeft.x + leftOf(line, width, align);
    for (size_t i = line.from; i < line.to; ++i) {
      const Letter& letter = m_letters[i];
      const Format& format = m_formats[letter.format];
      const float advance = letter.advance * m_letterSize, size = format.size * m_letterSize;
      // At size 40 it reaches from 38 above the baseline to 10 below. Only the tint's alpha
      // applies, so pictures keep their colours.
      if (letter.picture) {
        // Centred on the capital letters.
        painter.picture(*letter.picture,
                        {x, topLeft.y + line.baseline - 0.95f * size, advance, 1.2f * size},
                        {1, 1, 1, tint.a});
      }
      if (format.underlined && !letter.endsLine) {
        const float thick = std::max(size / 16, 1.f);
        painter.fill({x, topLeft.y + line.baseline + 0.12f * size, advance, thick}, format.color * tint);
      }
      x += advance;
    }
  }
}

const TextBlock::Line* TextBlock::lineAt(float y) const {
  for (const Line& line : m_lines) {
    if (y < line.top + line.height) return &line;
  }
  return m_lines.empty() ? nullptr : &m_lines.back();
}

std::string_view TextBlock::linkAt(Vector2 place, float width, Align align) const {
  const Line* line = lineAt(place.y);
  // lineAt gives the first or last line for places outside the block, so these are refused here.
  if (!line || place.y < 0 || place.y > m_size.y) return {};
  float x = leftOf(*line, width, align);
  for (size_t i = line->from; i < line->to; ++i) {
    const float end = x + m_letters[i].advance * m_letterSize;
    const int link = m_formats[m_letters[i].format].link;
    if (place.x >= x && place.x < end) return link < 0 ? std::string_view() : m_links[size_t(link)];
    x = end;
  }
  return {};
}

Vector2 TextBlock::caret(size_t offset, float width, Align align) const {
  for (const Line& line : m_lines) {
    const bool last = &line == &m_lines.back();
    float x = leftOf(line, width, align);
    for (size_t i = line.from; i < line.to; ++i) {
      // Where a wrapped line begins, its offset gives the start of that line, not the end of the
      // one before.
      if (m_letters[i].offset >= offset) return {x, line.top};
      x += m_letters[i].advance * m_letterSize;
    }
    if (last) return {x, line.top};
  }
  return {align == Align::Left ? 0 : width * (align == Align::Center ? 0.5f : 1), 0};
}

size_t TextBlock::offsetAt(Vector2 place, float width, Align align) const {
  const Line* line = lineAt(place.y);
  if (!line) return 0;
  float x = leftOf(*line, width, align);
  for (size_t i = line->from; i < line->to; ++i) {
    const float advance = m_letters[i].advance * m_letterSize;
    // The left half of a letter means the gap before it, the right half the next one. A newline
    // gives its own offset, which keeps the caret on this line.
    if (m_letters[i].endsLine || place.x < x + advance / 2) return m_letters[i].offset;
    x += advance;
  }
  // Behind a wrapped line this is the gap that caret shows at the start of the next.
  return line->to < m_letters.size() ? m_letters[line->to].offset : m_length;
}

}  // namespace engine
