/*
 * Converts between UTF-8 and single characters. `nextCharacter` does the decoding and always moves
 * on by at least a byte, so that `charactersOf` comes to an end on damaged text as well. The
 * functions on whole texts go through that decoded form; `lowerCase` then encodes it again with
 * `textOf`.
 */
#include "engine/Unicode.h"

#include <locale.h>
#include <wctype.h>

namespace engine {

static constexpr char32_t damaged = 0xFFFD;

char32_t nextCharacter(std::string_view text, size_t& at) {
  const size_t start = at;
  const auto byte = [&](size_t i) { return uint8_t(text[start + i]); };
  const size_t length = byte(0) < 0x80             ? 1
                        : (byte(0) & 0xE0) == 0xC0 ? 2
                        : (byte(0) & 0xF0) == 0xE0 ? 3
                        : (byte(0) & 0xF8) == 0xF0 ? 4
                                                   : 0;
  // Masks the length bits off the first byte: "é" is C3 A9, which leaves 3, and with the 29 of the
  // second byte that makes E9.
  char32_t character = length > 1 ? byte(0) & (0x7F >> length) : byte(0);
  for (size_t i = 1; i < length; ++i) {
    if (start + i >= text.size() || (byte(i) & 0xC0) != 0x80) {
      // The byte that doesn't fit isn't eaten, as it may begin the next character.
      at = start + i;
      return damaged;
    }
    character = character << 6 | (byte(i) & 0x3F);
  }
  at = start + (length ? length : 1);
  // The least character that needs each length. C0 80 would be a 0 in two bytes and counts as
  // damaged.
  static constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool isSurrogate = character >= 0xD800 && character < 0xE000;
  return !length || character < smallest[length] || character > 0x10FFFF || isSurrogate ? damaged : character;
}

std::u32string charactersOf(std::string_view text) {
  std::u32string characters;
  for (size_t at = 0; at < text.size();) characters += nextCharacter(text, at);
  return characters;
}

std::string textOf(std::u32string_view characters) {
  std::string text;
  for (const char32_t character : characters) {
    if (character < 0x80) {
      text += char(character);
      continue;
    }
    const int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // Shifting F0 leaves the right mark in the low byte, and the cast drops the rest: for two
    // bytes 3C0 becomes C0.
    text += char(0xF0 << (3 - following) | character >> (6 * following));
    for (int i = following - 1; i >= 0; --i) text += char(0x80 | (character >> (6 * i) & 0x3F));
  }
  return text;
}

static locale_t anyLanguage() {
  // Made once and kept for the whole run; the user's locale has no say in it.
  static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  return locale;
}

char32_t upperCase(char32_t character) { return char32_t(towupper_l(wint_t(character), anyLanguage())); }
char32_t lowerCase(char32_t character) { return char32_t(towlower_l(wint_t(character), anyLanguage())); }

std::string lowerCase(std::string_view text) {
  std::u32string characters = charactersOf(text);
  for (char32_t& character : characters) character = lowerCase(character);
  return textOf(characters);
}

size_t utf16Length(std::string_view text) {
  size_t length = 0;
  // Beyond FFFF, UTF-16 needs a pair: U+1F600 counts 2.
  for (const char32_t character : charactersOf(text)) length += character > 0xFFFF ? 2 : 1;
  return length;
}

}  // namespace engine
