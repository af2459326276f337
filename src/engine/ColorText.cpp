/*
 * Parses hexadecimal colours into four floats from 0 to 1, and writes the result only once the
 * whole text has proved valid.
 */
#include "engine/ColorText.h"

#include <charconv>

namespace engine {

bool parseColor(std::string_view text, Color& color) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  uint32_t rgba = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), rgba, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  // Without alpha the colour is opaque: ff8000 becomes ff8000ff.
  if (text.size() == 7) rgba = rgba << 8 | 255;
  const auto part = [rgba](int shift) { return float(rgba >> shift & 255) / 255; };
  color = {part(24), part(16), part(8), part(0)};
  return true;
}

}  // namespace engine
