/*
 * Finds the picture for a name, or for the emoji at a place in a text. The list maps characters,
 * spelled as hex digits, to names. An emoji is spelled the same way and then looked up by its
 * name, which loads the file on first use and keeps it.
 */
#include "engine/draw/TextPictures.h"

#include <fstream>
#include <sstream>
#include <vector>

#include "engine/FilesAhead.h"
#include "engine/Unicode.h"
#include "engine/draw/Picture.h"

namespace engine {

// Texts and lists disagree on where to write that a character is meant as a picture.
static std::string withoutVariant(std::string characters) {
  // Applied to the list and to texts alike, so "2764-fe0f" and "2764" meet in one key.
  for (size_t at; (at = characters.find("-fe0f")) != characters.npos;) characters.erase(at, 5);
  return characters;
}

TextPictures::TextPictures(const std::string& list, std::string folder) : m_folder(std::move(folder)) {
  std::ifstream file(list);
  keepInMind(list);
  for (std::string line; std::getline(file, line);) {
    std::istringstream words(line);
    std::string name, characters;
    if (!(words >> name >> characters) || name.starts_with('#')) continue;
    m_names[withoutVariant(characters)] = name;
    // An empty entry makes the name known; named refuses all others.
    m_pictures[name];
  }
}

const Picture* TextPictures::named(std::string_view name) {
  const auto entry = m_pictures.find(std::string(name));
  if (entry == m_pictures.end()) return nullptr;
  if (!entry->second) entry->second = Picture::load(m_folder + "/" + entry->first + ".webp");
  return entry->second.get();
}

const Picture* TextPictures::emoji(std::string_view text, size_t& at) {
  constexpr char32_t joiner = 0x200D, asPicture = 0xFE0F, keycap = 0x20E3;
  const auto isFlagLetter = [](char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; };
  const auto isSkinTone = [](char32_t c) { return c >= 0x1F3FB && c <= 0x1F3FF; };

  size_t end = at;
  std::vector<char32_t> characters{nextCharacter(text, end)};
  const char32_t first = characters[0];
  const auto peek = [&](size_t& next) {
    next = end;
    return next < text.size() ? nextCharacter(text, next) : 0;
  };
  size_t next;
  const char32_t second = peek(next);
  // Turns ordinary letters away before any spelling or lookup.
  if (first < 0x1F000 && !(first >= 0x2190 && first < 0x2C00) && second != asPicture && second != keycap)
    return nullptr;
  for (char32_t c = second; c; c = peek(next)) {
    // The size test pairs flag letters: four in a row are two flags, not one.
    const bool joined = characters.back() == joiner || c == joiner || c == asPicture || c == keycap ||
                        isSkinTone(c) || (characters.size() == 1 && isFlagLetter(first) && isFlagLetter(c));
    if (!joined) break;
    characters.push_back(c);
    end = next;
  }

  std::string name;
  for (const char32_t c : characters) {
    char digits[12];
    std::snprintf(digits, sizeof digits, "-%04x", unsigned(c));
    name += digits;
  }
  // The sequence is looked up whole, in lowercase with at least four digits, as the list must
  // write it.
  const auto entry = m_names.find(withoutVariant(name.substr(1)));
  const Picture* picture = entry == m_names.end() ? nullptr : named(entry->second);
  if (picture) at = end;
  return picture;
}

}  // namespace engine
