#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/Object.h"

namespace engine {

class Picture;

// The pictures that stand between the letters of a text: emoji, from files named after their characters
// ("1f468-200d-1f373.webp"), and whatever has a name of its own, for <picture=coin>.
class TextPictures : public Object {
 public:
  explicit TextPictures(std::string emojiFolder) : m_folder(std::move(emojiFolder)) {}

  std::unordered_map<std::string, std::string> m_files;

  const Picture* named(std::string_view name);
  // The emoji that begins at `at`, which then moves behind it; null, and `at` stays, when there is none.
  const Picture* emoji(std::string_view text, size_t& at);

 private:
  const Picture* load(const std::string& path);

  std::string m_folder;
  std::unordered_map<std::string, Ref<Picture>> m_loaded;
};

}  // namespace engine
