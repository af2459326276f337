#include "engine/draw/Surface.h"

#include <SDL.h>
#include <SDL_image.h>

#include <cstring>
#include <memory>

namespace engine {

namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SdlSurface = std::unique_ptr<SDL_Surface, FreeSurface>;

Pixel multiplied(Pixel p) {
  const uint32_t a = p >> 24;
  const auto times = [a](uint32_t c) { return (c * a + 127) / 255; };
  return a << 24 | times(p >> 16 & 255) << 16 | times(p >> 8 & 255) << 8 | times(p & 255);
}

Pixel divided(Pixel p) {
  const uint32_t a = p >> 24;
  if (a == 0) return 0;
  const auto by = [a](uint32_t c) { return std::min((c * 255 + a / 2) / a, 255u); };
  return a << 24 | by(p >> 16 & 255) << 16 | by(p >> 8 & 255) << 8 | by(p & 255);
}

}  // namespace

Ref<Surface> Surface::load(const std::string& path) {
  const SdlSurface file(IMG_Load(path.c_str()));
  if (!file) return nullptr;
  const SdlSurface pixels(SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_ARGB8888, 0));
  if (!pixels) return nullptr;
  Ref<Surface> surface = make<Surface>(pixels->w, pixels->h);
  for (int y = 0; y < pixels->h; ++y) {
    Pixel* row = surface->row(y);
    std::memcpy(row,
                static_cast<const uint8_t*>(pixels->pixels) + size_t(y) * size_t(pixels->pitch),
                size_t(pixels->w) * sizeof(Pixel));
    for (int x = 0; x < pixels->w; ++x) row[x] = multiplied(row[x]);
  }
  return surface;
}

bool Surface::savePng(const std::string& path) const {
  Surface plain(m_width, m_height);
  for (size_t i = 0; i < m_pixels.size(); ++i) plain.m_pixels[i] = divided(m_pixels[i]);
  const SdlSurface file(SDL_CreateRGBSurfaceWithFormatFrom(
      plain.m_pixels.data(), m_width, m_height, 32, m_width * int(sizeof(Pixel)), SDL_PIXELFORMAT_ARGB8888));
  return file && IMG_SavePNG(file.get(), path.c_str()) == 0;
}

}  // namespace engine
