/*
 * Loads pictures as surfaces of premultiplied pixels and saves them as PNG. WebP files are
 * unpacked straight into the surface, while everything else comes through SDL_image and is
 * converted and copied by fromFile. Both ways multiply the colours by alpha at the end, and
 * savePng divides them again. decode first reads the size from the head of the data, so that
 * oversized pictures are turned down before being unpacked.
 */
#include "engine/draw/Surface.h"

#include <SDL.h>
#include <SDL_image.h>
#include <webp/decode.h>

#include <cstring>
#include <memory>
#include <system_error>

#include "engine/Files.h"
#include "engine/draw/Pixels.h"

namespace engine {

namespace {

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SdlSurface = std::unique_ptr<SDL_Surface, FreeSurface>;

void multiplyByAlpha(Pixel* row, int count) {
  pixels::byFours(count, [&](int i, auto n) {
    const pixels::Four plain = pixels::load(row + i, n);
    // The multiplication hits alpha as well, turning 128 into 64, so the plain alpha is put back.
    pixels::store(row + i, (pixels::times(plain, plain >> 24) & 0xFFFFFF) | (plain & 0xFF000000), n);
  });
}

Pixel divided(Pixel p) {
  const uint32_t a = p >> 24;
  if (a == 0) return 0;
  // Rounds, and stops at 255 if a channel exceeds its alpha. Precision is lost at low alpha: 200
  // at alpha 128 was stored as 100 and comes back as 199.
  const auto by = [a](uint32_t c) { return std::min((c * 255 + a / 2) / a, 255u); };
  return a << 24 | by(p >> 16 & 255) << 16 | by(p >> 8 & 255) << 8 | by(p & 255);
}

}  // namespace

// The game's own pictures go straight to where they stay.
static Ref<Surface> readWebP(const std::string& file) {
  const auto* data = reinterpret_cast<const uint8_t*>(file.data());
  int width = 0, height = 0;
  if (!WebPGetInfo(data, file.size(), &width, &height)) return nullptr;
  Ref<Surface> surface = make<Surface>(width, height);
  const size_t pitch = size_t(width) * sizeof(Pixel);
  // All rows are written in one go, so they must follow each other in memory without gaps.
  if (!WebPDecodeBGRAInto(
          data, file.size(), reinterpret_cast<uint8_t*>(surface->row(0)), pitch * size_t(height), int(pitch)))
    return nullptr;
  for (int y = 0; y < height; ++y) multiplyByAlpha(surface->row(y), width);
  return surface;
}

static Ref<Surface> fromFile(const SdlSurface& file) {
  // A failed load arrives here as null, so callers need not check.
  if (!file) return nullptr;
  const SdlSurface plain(SDL_ConvertSurfaceFormat(file.get(), SDL_PIXELFORMAT_ARGB8888, 0));
  if (!plain) return nullptr;
  Ref<Surface> surface = make<Surface>(plain->w, plain->h);
  for (int y = 0; y < plain->h; ++y) {
    Pixel* row = surface->row(y);
    // Copied row by row because SDL's rows can be longer than their pixels.
    std::memcpy(row,
                static_cast<const uint8_t*>(plain->pixels) + size_t(y) * size_t(plain->pitch),
                size_t(plain->w) * sizeof(Pixel));
    multiplyByAlpha(row, plain->w);
  }
  return surface;
}

Ref<Surface> Surface::load(const std::string& path) {
  if (path.ends_with(".webp")) {
    try {
      // A file that is missing or cannot be read gives null, not an exception.
      const auto file = readFile(path);
      return file ? readWebP(*file) : nullptr;
    } catch (const std::system_error&) {
      return nullptr;
    }
  }
  return fromFile(SdlSurface(IMG_Load(path.c_str())));
}

static int64_t number(std::string_view bytes, size_t at, size_t length) {
  int64_t value = 0;
  // The highest byte comes first, so 01 2C is 300. Bytes past the end count as zero, so a head cut
  // short is not read beyond its data.
  for (size_t i = at; i < at + length; ++i) value = value << 8 | (i < bytes.size() ? uint8_t(bytes[i]) : 0);
  return value;
}

// As the file's head tells it, before anything is unpacked. 0 for what is no such file.
static uint64_t pixelsIn(std::string_view bytes) {
  if (bytes.starts_with("\x89PNG\r\n\x1a\n"))
    return uint64_t(number(bytes, 16, 4)) * uint64_t(number(bytes, 20, 4));
  if (!bytes.starts_with("\xff\xd8")) return 0;
  // A JPEG is a row of segments, each with its length. One of those from C0 on has the size.
  for (size_t at = 2; at + 9 < bytes.size() && uint8_t(bytes[at]) == 0xff;) {
    const int64_t kind = number(bytes, at + 1, 1);
    const bool hasSize = kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
    if (hasSize) return uint64_t(number(bytes, at + 5, 2) * number(bytes, at + 7, 2));
    // The length counts its own two bytes but not the two before it, so a length of 16 leads 18
    // bytes on. Even a length of zero moves forward, so the loop ends.
    at += 2 + size_t(number(bytes, at + 2, 2));
  }
  return 0;
}

Ref<Surface> Surface::decode(std::string_view bytes, int mostPixels) {
  const uint64_t pixels = pixelsIn(bytes);
  // Zero also stands for any format other than PNG and JPEG, so those are refused here.
  if (pixels == 0 || pixels > uint64_t(mostPixels)) return nullptr;
  return fromFile(SdlSurface(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1)));
}

bool Surface::savePng(const std::string& path) const {
  Surface plain(m_width, m_height);
  for (size_t i = 0; i < m_pixels.size(); ++i) plain.m_pixels[i] = divided(m_pixels[i]);
  // SDL uses these pixels in place without copying, so `plain` has to outlive `file`; being
  // declared first, it is destroyed last.
  const SdlSurface file(SDL_CreateRGBSurfaceWithFormatFrom(
      plain.m_pixels.data(), m_width, m_height, 32, m_width * int(sizeof(Pixel)), SDL_PIXELFORMAT_ARGB8888));
  return file && IMG_SavePNG(file.get(), path.c_str()) == 0;
}

}  // namespace engine
