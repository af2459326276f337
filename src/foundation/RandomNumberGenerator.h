#pragma once

#include <cstdint>
#include <span>

#include "engine/Random.h"

namespace mirrowen {

// The chance in the game's rules. The same seed gives the same draws for the same calls, today and in a year:
// the contents of card packs are drawn again from a stored seed. Bounded draws are perfectly even.
class RandomNumberGenerator {
 public:
  explicit RandomNumberGenerator(uint64_t seed) : m_innerGenerator(seed) {}

  // From 0 to 2^31 - 2.
  int32_t GetInt() { return int32_t(drawBelow(INT32_MAX, 31)); }
  // From 0 to `maxExclusive` - 1. Nothing is drawn for 1; for 0 a number is drawn, and the result is 0.
  int32_t GetInt(int32_t maxExclusive);
  // From `minInclusive` to `maxExclusive` - 1; without a draw `minInclusive` where there is no choice.
  int32_t GetInt(int32_t minInclusive, int32_t maxExclusive);
  // From 0 to 2^63 - 1.
  int64_t GetLong();
  // Like those of GetInt, with a range that must fit an int64_t. A `maxExclusive` below 1 throws.
  int64_t GetLong(int64_t maxExclusive);
  int64_t GetLong(int64_t minInclusive, int64_t maxExclusive);
  // From 0 inclusive to 1 exclusive.
  float GetFloat();
  double GetDouble();
  // The place of one of the weights, drawn by weight; those of 0 or less never win. -1 when none is above 0.
  int32_t GetWeighted(std::span<const int32_t> weights);

 private:
  uint32_t next32();
  // Draws of `bits` bits until one falls where all remainders are equally likely.
  uint32_t drawBelow(uint32_t count, int bits);

  engine::Random m_innerGenerator;
  // Every 64-bit draw serves two of 32 bits, the upper half first.
  uint32_t m_lowerHalf = 0;
  bool m_hasLowerHalf = false;
};

}  // namespace mirrowen
