#pragma once

// The inner loops of drawing, four pixels at a time, in vectors that GCC and Clang map to SSE2 as well as
// to NEON.

#include <algorithm>
#include <cstring>
#include <type_traits>

#include "engine/Math.h"
#include "engine/draw/Surface.h"

namespace engine::pixels {

using Four = uint32_t __attribute__((vector_size(16)));
using Halves = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(16)));
using Longs = uint64_t __attribute__((vector_size(16)));

constexpr uint32_t lowBytes = 0x00FF00FF;

// Calls `work(at, count)` for each four of a row, and once for what is left, with counts known to the
// compiler.
template <class Work>
inline void byFours(int count, Work work) {
  int at = 0;
  for (; at + 4 <= count; at += 4) work(at, std::integral_constant<int, 4>());
  switch (count - at) {
    case 1:
      return work(at, std::integral_constant<int, 1>());
    case 2:
      return work(at, std::integral_constant<int, 2>());
    case 3:
      return work(at, std::integral_constant<int, 3>());
    default:
      return;
  }
}

inline Four load(const Pixel* p, int count) {
  Four v{};
  std::memcpy(&v, p, size_t(count) * sizeof(Pixel));
  return v;
}

inline void store(Pixel* p, Four v, int count) { std::memcpy(p, &v, size_t(count) * sizeof(Pixel)); }

// Eight bytes, each in a half.
inline Halves widened(uint64_t bytes) {
  const auto v = Bytes(Longs{bytes, 0});
  return Halves(__builtin_shufflevector(v, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

inline Four coverage(const uint8_t* p, int count) {
  uint32_t bytes = 0;
  std::memcpy(&bytes, p, size_t(count));
  return Four(__builtin_shufflevector(widened(bytes), Halves{}, 0, 8, 1, 9, 2, 10, 3, 11));
}

// Each half holds a product of two bytes; gives it divided by 255, rounded.
inline Halves over255(Halves v) {
  v += 128;
  return (v + (v >> 8)) >> 8;
}

// Multiplies blue and red by `low`, green and alpha by `high`; each half holds a factor from 0 to 255.
inline Four times(Four v, Halves low, Halves high) {
  const Four a = Four(over255(Halves(v & lowBytes) * low));
  const Four b = Four(over255(Halves(v >> 8 & lowBytes) * high));
  return a | b << 8;
}

inline Four times(Four v, Four factor) {
  const Halves both = Halves(factor | factor << 16);
  return times(v, both, both);
}

inline Four over(Four below, Four above) { return above + times(below, 255 - (above >> 24)); }

// For colours that are not opaque.
void blendClear(Pixel* to, Four color, int count);

// Lays a pattern of four colours over a row.
inline void blendColor(Pixel* to, Four color, int count) {
  if ((color[0] & color[1] & color[2] & color[3]) >> 24 == 255) {
    byFours(count, [&](int i, auto n) { store(to + i, color, n); });
  } else {
    blendClear(to, color, count);
  }
}

// Most groups of four are wholly clear or wholly opaque, and both cost next to nothing.
inline void blend(Pixel* to, const Pixel* from, int count) {
  constexpr uint64_t opaque = 0xFF000000'FF000000;
  byFours(count, [&](int i, auto n) {
    const Four above = load(from + i, n);
    const auto pairs = Longs(above);
    if ((pairs[0] | pairs[1]) == 0) return;
    const bool covers = (pairs[0] & pairs[1] & opaque) == opaque;
    store(to + i, covers ? above : over(load(to + i, n), above), n);
  });
}

// The same for long rows.
void blendRow(Pixel* to, const Pixel* from, int count);

// `tint` holds a factor for each channel, itself multiplied by alpha.
void blendTinted(Pixel* to, const Pixel* from, Pixel tint, int count);

// Lays it over as far as a row is covered.
void blendCovered(Pixel* to, const uint8_t* cover, Four color, int count);

// Multiplies by `factor`, and what is below by what it lacks; each half holds a factor from 0 to 255.
inline Four mixed(Four v, Four below, Halves factor) {
  const Halves rest = 255 - factor;
  const Four a = Four(over255(Halves(v & lowBytes) * factor + Halves(below & lowBytes) * rest));
  const Four b = Four(over255(Halves(v >> 8 & lowBytes) * factor + Halves(below >> 8 & lowBytes) * rest));
  return a | b << 8;
}

// Goes over to other pixels, by `part` of 255.
void mix(Pixel* to, const Pixel* other, uint32_t part, int count);

// Goes back to what was there before, as far as `cover` lacks.
inline void restore(Pixel* to, const Pixel* before, const uint8_t* cover, int count) {
  byFours(count, [&](int i, auto n) {
    const Four c = coverage(cover + i, n);
    const auto pairs = Longs(c);
    if ((pairs[0] & pairs[1]) == 0x000000FF'000000FF) return;
    store(to + i, mixed(load(to + i, n), load(before + i, n), Halves(c | c << 16)), n);
  });
}

// Pixels of a picture from a place on, each mixed from the four around it. Places and steps are given in
// 1/65536 of a pixel.
void fetch(Pixel* to, const Pixel* from, int width, Vector2Int place, Vector2Int step, int count);

// The same for an upright picture, whose rows all want the same columns: two rows of it are mixed first, then
// the neighbours in what that gives.
class MixedRow {
 public:
  static constexpr int most = 160;
  // By `part` of 256 the lower one.
  void mix(const Pixel* upper, const Pixel* lower, int part, int count);
  // From a place on, in 1/65536 of a pixel.
  void choose(int32_t place, int32_t step, int count);
  void fetch(Pixel* to) const;

 private:
  struct Columns {
    int32_t place = 0, step = 0, count = 0;
    friend bool operator==(const Columns&, const Columns&) = default;
  };
  static constexpr int mostColumns = 64;

  uint16_t m_channels[4 * (most + 4)];
  Columns m_columns;
  // Where each begins, and how much it and its neighbour count.
  uint16_t m_from[mostColumns + 1];
  Halves m_weights[mostColumns + 1];
};

}  // namespace engine::pixels
