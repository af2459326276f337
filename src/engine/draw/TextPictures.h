#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/Object.h"

namespace engine {

class Picture;

// The pictures that stand between the letters of a text: emoji, and by their names all others, as in
// <picture=coin>.
class TextPictures : public Object {
 public:
  // The list names a picture in each line, then the characters that it stands for: "chef 1f468-200d-1f373".
  TextPictures(const std::string& list, std::string folder);

  // Null when there is none.
  const Picture* named(std::string_view name);
  // The emoji that begins at `at`, which then moves behind it; null, and `at` stays, when there is none.
  const Picture* emoji(std::string_view text, size_t& at);

 private:
  std::string m_folder;
  std::unordered_map<std::string, std::string> m_names;
  // Only what the list names can be loaded; null until then.
  std::unordered_map<std::string, Ref<Picture>> m_pictures;
};

}  // namespace engine
