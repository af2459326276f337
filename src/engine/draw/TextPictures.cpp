#include "engine/draw/TextPictures.h"

#include <vector>

#include "engine/draw/Font.h"
#include "engine/draw/Picture.h"

namespace engine {

const Picture* TextPictures::load(const std::string& path) {
  const auto [entry, added] = m_loaded.try_emplace(path);
  if (added) entry->second = Picture::load(path);
  return entry->second.get();
}

const Picture* TextPictures::named(std::string_view name) {
  const auto file = m_files.find(std::string(name));
  return file == m_files.end() ? nullptr : load(file->second);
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
  if (first < 0x1F000 && !(first >= 0x2190 && first < 0x2C00) && second != asPicture && second != keycap)
    return nullptr;
  for (char32_t c = second; c; c = peek(next)) {
    const bool joined = characters.back() == joiner || c == joiner || c == asPicture || c == keycap ||
                        isSkinTone(c) || (characters.size() == 1 && isFlagLetter(first) && isFlagLetter(c));
    if (!joined) break;
    characters.push_back(c);
    end = next;
  }

  // Texts and files disagree on where to write that a character is meant as a picture.
  std::string exact, plain;
  for (const char32_t c : characters) {
    char digits[12];
    std::snprintf(digits, sizeof digits, "-%04x", unsigned(c));
    exact += digits;
    if (c != asPicture) plain += digits;
  }
  for (const std::string& name : {exact, plain, plain + "-fe0f"}) {
    if (const Picture* picture = load(m_folder + "/" + name.substr(1) + ".webp")) {
      at = end;
      return picture;
    }
  }
  return nullptr;
}

}  // namespace engine
