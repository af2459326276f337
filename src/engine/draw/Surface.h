#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/LargePages.h"
#include "engine/Object.h"

namespace engine {

// Colour and coverage of one dot, 0xAARRGGBB, colours multiplied by alpha.
using Pixel = uint32_t;

// A rectangle of pixels in memory: what is drawn onto, and what pictures are made of.
class Surface : public Object {
 public:
  Surface(int width, int height)
      : m_width(width), m_height(height), m_pixels(size_t(width) * size_t(height)) {}

  int width() const { return m_width; }
  int height() const { return m_height; }
  Pixel* row(int y) { return m_pixels.data() + size_t(y) * size_t(m_width); }
  const Pixel* row(int y) const { return m_pixels.data() + size_t(y) * size_t(m_width); }

  // Reads a PNG, JPEG or WebP file. Logs nothing: null says that the file is missing or damaged.
  static Ref<Surface> load(const std::string& path);
  // One that came from outside: a PNG or JPEG of at most so many pixels, or null.
  static Ref<Surface> decode(std::string_view bytes, int mostPixels);
  bool savePng(const std::string& path) const;

 private:
  int m_width, m_height;
  std::vector<Pixel, LargePages<Pixel>> m_pixels;
};

}  // namespace engine
