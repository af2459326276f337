#include "engine/draw/Pixels.h"

// On a PC these are compiled twice, and the game takes those with vectors as wide as the processor's.
#ifdef __x86_64__
#define FOR_EACH_PROCESSOR __attribute__((target_clones("avx2", "default")))
#else
#define FOR_EACH_PROCESSOR
#endif
#define INLINE __attribute__((always_inline)) inline

namespace engine::pixels {

namespace {

using Eight = uint32_t __attribute__((vector_size(32)));
using EightHalves = uint16_t __attribute__((vector_size(32)));
using EightBytes = uint8_t __attribute__((vector_size(8)));

// All by reference: how such vectors are handed over depends on the processor.
INLINE void divideBy255(EightHalves& products) {
  products += 128;
  products = (products + (products >> 8)) >> 8;
}

INLINE void multiply(Eight& v, const Eight& factor) {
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
  v += above;
  std::memcpy(to, &v, sizeof v);
}

}  // namespace

FOR_EACH_PROCESSOR
void blendClear(Pixel* to, Four color, int count) {
  const Eight above = __builtin_shufflevector(color, color, 0, 1, 2, 3, 4, 5, 6, 7),
              rest = 255 - (above >> 24);
  int i = 0;
  for (; i + 8 <= count; i += 8) layOver(to + i, above, rest);
  for (; i < count; ++i) to[i] = over(Four{to[i]}, Four{color[i & 3]})[0];
}

FOR_EACH_PROCESSOR
void blendCovered(Pixel* to, const uint8_t* cover, Four color, int count) {
  const Eight all = __builtin_shufflevector(color, color, 0, 1, 2, 3, 4, 5, 6, 7);
  int i = 0;
  for (; i + 8 <= count; i += 8) {
    uint64_t any;
    std::memcpy(&any, cover + i, sizeof any);
    if (any == 0) continue;
    EightBytes bytes;
    std::memcpy(&bytes, cover + i, sizeof bytes);
    Eight above = all;
    multiply(above, __builtin_convertvector(bytes, Eight));
    layOver(to + i, above, 255 - (above >> 24));
  }
  for (; i < count; ++i) to[i] = over(Four{to[i]}, times(Four{color[i & 3]}, Four{cover[i]}))[0];
}

FOR_EACH_PROCESSOR
void mix(Pixel* to, const Pixel* other, uint32_t part, int count) {
  const EightHalves factor = EightHalves() + uint16_t(part), rest = 255 - factor;
  int i = 0;
  for (; i + 8 <= count; i += 8) {
    Eight a, b;
    std::memcpy(&a, to + i, sizeof a);
    std::memcpy(&b, other + i, sizeof b);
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

}  // namespace engine::pixels
