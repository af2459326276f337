/*
 * Lays rows of premultiplied pixels over others, mixes them and samples pictures between pixels.
 * The compositing loops take eight pixels at once and finish the rest singly or in fours, with the
 * header's helpers. Blue and red are worked on apart from green and alpha, so that each byte has
 * sixteen bits of room for its product. The public functions go through forProcessor, which picks
 * the build of a loop that suits the processor. A MixedRow splits sampling in two: mix fills its
 * channels and choose its columns, and both must have run before its fetch.
 */
#include "engine/draw/Pixels.h"

#include <utility>

#define INLINE __attribute__((always_inline)) inline

namespace engine::pixels {

namespace {

using Eight = uint32_t __attribute__((vector_size(32)));
using EightHalves = uint16_t __attribute__((vector_size(32)));
using EightBytes = uint8_t __attribute__((vector_size(8)));
using SixteenBytes = uint8_t __attribute__((vector_size(16)));

// All by reference: how such vectors are handed over depends on the processor.
INLINE void divideBy255(EightHalves& products) {
  // Gives the rounded quotient without a division. The largest product, 255 * 255 = 65025, becomes
  // 65153 and then 65407, which still fits sixteen bits and gives 255.
  products += 128;
  products = (products + (products >> 8)) >> 8;
}

INLINE void multiply(Eight& v, const Eight& factor) {
  // Each factor must lie in the low byte of its pixel. Copied sixteen bits up, it reaches both
  // channels that a masked half of the pixel holds.
  const EightHalves both = EightHalves(factor | factor << 16);
  EightHalves low = EightHalves(v & lowBytes) * both, high = EightHalves(v >> 8 & lowBytes) * both;
  divideBy255(low);
  divideBy255(high);
  v = Eight(low) | Eight(high) << 8;
}

INLINE void layOver(Pixel* to, const Eight& above, const Eight& rest) {
  Eight v;
  std::memcpy(&v, to, sizeof v);
  multiply(v, rest);
  // One addition for whole pixels works because no channel can carry into the next. With
  // premultiplied colours a channel of `above` is at most its alpha, and what is below is at most
  // `rest`: alpha 128 leaves 127, so the sum ends at 255.
  v += above;
  std::memcpy(to, &v, sizeof v);
}

INLINE void layColor(Pixel* to, Four color, int count) {
  const Eight above = __builtin_shufflevector(color, color, 0, 1, 2, 3, 4, 5, 6, 7),
              rest = 255 - (above >> 24);
  int i = 0;
  for (; i + 8 <= count; i += 8) layOver(to + i, above, rest);
  // The wide loop stops at a multiple of eight, so `i & 3` carries on the pattern of four where it
  // left off.
  for (; i < count; ++i) to[i] = over(Four{to[i]}, Four{color[i & 3]})[0];
}

INLINE void layCovered(Pixel* to, const uint8_t* cover, Four color, int count) {
  const Eight all = __builtin_shufflevector(color, color, 0, 1, 2, 3, 4, 5, 6, 7);
  int i = 0;
  for (; i + 8 <= count; i += 8) {
    uint64_t any;
    std::memcpy(&any, cover + i, sizeof any);
    // Eight uncovered pixels stay as they are, without being read or written.
    if (any == 0) continue;
    EightBytes bytes;
    std::memcpy(&bytes, cover + i, sizeof bytes);
    Eight above = all;
    // Cover scales alpha along with the colours, so more of what is below shows through. An opaque
    // colour at cover 128 gets alpha 128 and leaves 127 for the row.
    multiply(above, __builtin_convertvector(bytes, Eight));
    layOver(to + i, above, 255 - (above >> 24));
  }
  for (; i < count; ++i) to[i] = over(Four{to[i]}, times(Four{color[i & 3]}, Four{cover[i]}))[0];
}

INLINE void layRow(Pixel* to, const Pixel* from, int count) {
  int i = 0;
  for (; i + 8 <= count; i += 8) {
    Eight above;
    std::memcpy(&above, from + i, sizeof above);
    const Eight rest = 255 - (above >> 24);
    // Gathers the bits of all eight pixels: `clear` stays zero only if each pixel is zero in every
    // channel, `left` only if each is opaque. The first group needs no work and the second a plain
    // copy.
    uint64_t clear = 0, left = 0;
    for (int pair = 0; pair < 8; pair += 2) {
      clear |= uint64_t(above[pair]) | above[pair + 1];
      left |= uint64_t(rest[pair]) | rest[pair + 1];
    }
    if (clear == 0) continue;
    if (left == 0) {
      std::memcpy(to + i, &above, sizeof above);
    } else {
      layOver(to + i, above, rest);
    }
  }
  blend(to + i, from + i, count - i);
}

INLINE void layTinted(Pixel* to, const Pixel* from, Pixel tint, int count) {
  const Eight all = Eight() + tint;
  // The tint has its own factor for each channel, so it is split once here, in the same way as the
  // pixels. Since both it and the pixels are premultiplied, so are their products, which layOver
  // needs.
  const EightHalves low = EightHalves(all & lowBytes), high = EightHalves(all >> 8 & lowBytes);
  int i = 0;
  for (; i + 8 <= count; i += 8) {
    Eight v;
    std::memcpy(&v, from + i, sizeof v);
    EightHalves a = EightHalves(v & lowBytes) * low, b = EightHalves(v >> 8 & lowBytes) * high;
    divideBy255(a);
    divideBy255(b);
    const Eight above = Eight(a) | Eight(b) << 8;
    layOver(to + i, above, 255 - (above >> 24));
  }
  const Four factor = Four() + tint;
  for (; i < count; ++i) {
    const Four above = times(Four{from[i]}, Halves(factor & lowBytes), Halves(factor >> 8 & lowBytes));
    to[i] = over(Four{to[i]}, above)[0];
  }
}

INLINE void goOver(Pixel* to, const Pixel* other, uint32_t part, int count) {
  const EightHalves factor = EightHalves() + uint16_t(part), rest = 255 - factor;
  int i = 0;
  for (; i + 8 <= count; i += 8) {
    Eight a, b;
    std::memcpy(&a, to + i, sizeof a);
    std::memcpy(&b, other + i, sizeof b);
    // Both products are added before the one division, so rounding happens once and equal pixels
    // stay unchanged. The weights add up to 255, which keeps the sum within sixteen bits as long
    // as `part` is at most 255. With part 64, 200 going over to 100 gives 44600 / 255, rounded to
    // 175.
    EightHalves low = EightHalves(a & lowBytes) * rest + EightHalves(b & lowBytes) * factor,
                high = EightHalves(a >> 8 & lowBytes) * rest + EightHalves(b >> 8 & lowBytes) * factor;
    divideBy255(low);
    divideBy255(high);
    a = Eight(low) | Eight(high) << 8;
    std::memcpy(to + i, &a, sizeof a);
  }
  const Halves last = Halves() + uint16_t(part);
  for (; i < count; ++i) to[i] = mixed(Four{other[i]}, Four{to[i]}, last)[0];
}

// For each 256th part of the way to the next pixel: how much this one counts, and how much the next.
struct Weights {
  Halves pair[256], next[256];
  constexpr Weights() : pair(), next() {
    for (int i = 0; i < 256; ++i) {
      const auto part = uint16_t(i), rest = uint16_t(256 - i);
      pair[i] = Halves{rest, rest, rest, rest, part, part, part, part};
      next[i] = Halves{part, part, part, part, part, part, part, part};
    }
  }
};
// Worked out by the compiler. Each pair of weights adds up to 256, so a mix is finished by a
// shift, and 255 * 256 = 65280 still fits a half.
constexpr Weights weights;

// Two of them side by side.
INLINE void join(EightHalves& v, const void* a, const void* b) {
  Halves first, second;
  std::memcpy(&first, a, sizeof first);
  std::memcpy(&second, b, sizeof second);
  v = __builtin_shufflevector(first, second, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15);
}

// Each half has a pixel and its neighbour: mixes them, for places given in 1/65536 of a pixel.
INLINE void storeMixed(Pixel* to, const EightHalves& v, int32_t placeA, int32_t placeB, int count) {
  EightHalves across;
  join(across, &weights.pair[placeA >> 8 & 255], &weights.pair[placeB >> 8 & 255]);
  // Each side of `v` has four channels of a pixel, then four of its right neighbour. After
  // weighting, the shuffles bring all first pixels together and all neighbours together, so one
  // addition finishes two pixels.
  const EightHalves parts = v * across;
  const Halves sum = (__builtin_shufflevector(parts, parts, 0, 1, 2, 3, 8, 9, 10, 11) +
                      __builtin_shufflevector(parts, parts, 4, 5, 6, 7, 12, 13, 14, 15)) >>
                     8;
  const EightBytes bytes = __builtin_convertvector(sum, EightBytes);
  // With a count of 1 only the first pixel is written, so nothing after the row's end is touched.
  std::memcpy(to, &bytes, size_t(count) * sizeof(Pixel));
}

// Takes two adjoining pixels from each pointer, so the one after `a` and the one after `b` must be
// readable too.
INLINE void widen(EightHalves& v, const Pixel* a, const Pixel* b) {
  SixteenBytes both;
  std::memcpy(&both, a, sizeof both / 2);
  std::memcpy(reinterpret_cast<char*>(&both) + sizeof both / 2, b, sizeof both / 2);
  v = __builtin_convertvector(both, EightHalves);
}

INLINE void fetchTwo(Pixel* to, const Pixel* from, int width, Vector2Int a, Vector2Int b, int count) {
  // The upper sixteen bits of a place choose the pixel, the next eight the weight. The pixel to
  // the right and the two beneath are read even when their weight is zero, so they must be
  // readable for each place.
  const Pixel *left = from + (a.y >> 16) * width + (a.x >> 16),
              *right = from + (b.y >> 16) * width + (b.x >> 16);
  EightHalves upper, lower, down;
  widen(upper, left, right);
  widen(lower, left + width, right + width);
  join(down, &weights.next[a.y >> 8 & 255], &weights.next[b.y >> 8 & 255]);
  storeMixed(to, (upper * (256 - down) + lower * down) >> 8, a.x, b.x, count);
}

INLINE void fetchRow(Pixel* to, const Pixel* from, int width, Vector2Int place, Vector2Int step, int count) {
  int i = 0;
  for (; i + 2 <= count; i += 2) {
    const Vector2Int next{place.x + step.x, place.y + step.y};
    fetchTwo(to + i, from, width, place, next, 2);
    place = {next.x + step.x, next.y + step.y};
  }
  // An odd last pixel is fetched as a pair with itself, and only one of the two is stored.
  if (i < count) fetchTwo(to + i, from, width, place, place, 1);
}

INLINE void mixRows(uint16_t* to, const Pixel* upper, const Pixel* lower, int part, int count) {
  // `part` runs from 0 to 256. The results are bytes again, but stay in halves, four to a pixel,
  // so that fetchMixed can multiply them without widening.
  const EightHalves next = EightHalves() + uint16_t(part), own = 256 - next;
  int i = 0;
  for (; i + 4 <= count; i += 4) {
    EightHalves above, below;
    widen(above, upper + i, upper + i + 2);
    widen(below, lower + i, lower + i + 2);
    const EightHalves sum = (above * own + below * next) >> 8;
    std::memcpy(to + 4 * i, &sum, sizeof sum);
  }
  const auto above = reinterpret_cast<const uint8_t*>(upper), below = reinterpret_cast<const uint8_t*>(lower);
  // Same sum as above, channel by channel, for the up to three pixels left.
  for (int c = 4 * i; c < 4 * count; ++c) to[c] = uint16_t((above[c] * (256 - part) + below[c] * part) >> 8);
}

INLINE void fetchMixed(
    Pixel* to, const uint16_t* channels, const uint16_t* from, const Halves* weights, int count) {
  for (int i = 0; i < count; i += 2) {
    // Each load takes eight halves, a pixel and its right neighbour, so the mixed row has to reach
    // one pixel past the last column chosen.
    Halves a, b;
    std::memcpy(&a, channels + from[i], sizeof a);
    std::memcpy(&b, channels + from[i + 1], sizeof b);
    a *= weights[i];
    b *= weights[i + 1];
    const Halves sum = (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) +
                        __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15)) >>
                       8;
    const EightBytes bytes = __builtin_convertvector(sum, EightBytes);
    // With an odd count the second of the pair is only filler, and its result is dropped.
    if (i + 1 < count) {
      std::memcpy(to + i, &bytes, sizeof bytes);
    } else {
      std::memcpy(to + i, &bytes, sizeof bytes / 2);
    }
  }
}

#ifdef __x86_64__
const bool hasWideVectors = __builtin_cpu_supports("avx2");
// The loops are forced inline so that they are compiled into this function and take on its target.
// It may run only where the processor has AVX2.
template <auto work, class... Values>
__attribute__((target("avx2"))) void workWide(Values... values) {
  work(values...);
}
#endif

// On a PC all of the above is compiled twice, and this takes what has vectors as wide as the processor's.
template <auto work, class... Values>
void forProcessor(Values... values) {
#ifdef __x86_64__
  if (hasWideVectors) return workWide<work>(values...);
#endif
  work(values...);
}

}  // namespace

void blendClear(Pixel* to, Four color, int count) { forProcessor<layColor>(to, color, count); }
void blendCovered(Pixel* to, const uint8_t* cover, Four color, int count) {
  forProcessor<layCovered>(to, cover, color, count);
}
void blendRow(Pixel* to, const Pixel* from, int count) { forProcessor<layRow>(to, from, count); }
void blendTinted(Pixel* to, const Pixel* from, Pixel tint, int count) {
  forProcessor<layTinted>(to, from, tint, count);
}
void mix(Pixel* to, const Pixel* other, uint32_t part, int count) {
  forProcessor<goOver>(to, other, part, count);
}
void fetch(Pixel* to, const Pixel* from, int width, Vector2Int place, Vector2Int step, int count) {
  forProcessor<fetchRow>(to, from, width, place, step, count);
}
// `count` is in pixels and can be at most `most + 4`, the room in m_channels.
void MixedRow::mix(const Pixel* upper, const Pixel* lower, int part, int count) {
  forProcessor<mixRows>(m_channels, upper, lower, part, count);
}
void MixedRow::choose(int32_t place, int32_t step, int count) {
  const Columns columns{place, step, count};
  // Rows of one picture mostly ask for the same columns, so the tables are kept until place, step
  // or count changes.
  if (std::exchange(m_columns, columns) == columns) return;
  for (int i = 0; i < count; ++i, place += step) {
    // An index into channels, four to a pixel. Place 98304 is one and a half pixels: it starts at
    // channel 4 and weighs both pixels by 128. `count` may not exceed mostColumns, as one more
    // entry is written after the loop.
    m_from[i] = uint16_t((place >> 16) * 4);
    m_weights[i] = weights.pair[place >> 8 & 255];
  }
  // They are fetched in pairs.
  m_from[count] = 0;
}
void MixedRow::fetch(Pixel* to) const {
  forProcessor<fetchMixed>(to, m_channels, m_from, m_weights, int(m_columns.count));
}

}  // namespace engine::pixels
