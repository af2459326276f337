/*
 * Draws even and weighted numbers from one seeded generator. Bounded draws throw away values from
 * the uneven end of the generator's range and try again, so one call may use up several draws. The
 * 32-bit draws share a stored half, while GetLong and GetDouble take a fresh 64-bit value and
 * leave that half waiting; the order of calls therefore shapes the results.
 */
#include "foundation/RandomNumberGenerator.h"

#include <algorithm>
#include <stdexcept>

namespace mirrowen {

int32_t RandomNumberGenerator::GetInt(int32_t maxExclusive) {
  if (maxExclusive < 0) throw std::invalid_argument("'maxValue' must be greater than zero.");
  return maxExclusive == 1 ? 0 : int32_t(drawBelow(uint32_t(std::max(maxExclusive, 1)), 31));
}

int32_t RandomNumberGenerator::GetInt(int32_t minInclusive, int32_t maxExclusive) {
  // Counted in 64 bits, as the widest range, 2^32 - 1 values, would overflow an int32_t.
  const int64_t count = int64_t(maxExclusive) - minInclusive;
  return count < 2 ? minInclusive : int32_t(minInclusive + int64_t(drawBelow(uint32_t(count), 32)));
}

int64_t RandomNumberGenerator::GetLong() { return int64_t(m_innerGenerator.next() & INT64_MAX); }

int64_t RandomNumberGenerator::GetLong(int64_t maxExclusive) {
  if (maxExclusive < 1) throw std::invalid_argument("'maxValue' must be greater than zero.");
  if (maxExclusive == 1) return 0;
  const int64_t limit = INT64_MAX / maxExclusive * maxExclusive;
  for (;;) {
    const int64_t draw = GetLong();
    if (draw < limit) return draw % maxExclusive;
  }
}

int64_t RandomNumberGenerator::GetLong(int64_t minInclusive, int64_t maxExclusive) {
  if (maxExclusive <= minInclusive) return minInclusive;
  // Subtracts unsigned, since bounds far apart would overflow a signed difference.
  const uint64_t count = uint64_t(maxExclusive) - uint64_t(minInclusive);
  if (count > INT64_MAX) throw std::invalid_argument("The range is too large.");
  return minInclusive + GetLong(int64_t(count));
}

double RandomNumberGenerator::GetDouble() { return double(m_innerGenerator.next() >> 11) * 0x1p-53; }

float RandomNumberGenerator::GetFloat() { return float(next32() >> 8) * 0x1p-24f; }

uint32_t RandomNumberGenerator::next32() {
  if (m_hasLowerHalf) {
    m_hasLowerHalf = false;
    return m_lowerHalf;
  }
  const uint64_t both = m_innerGenerator.next();
  m_lowerHalf = uint32_t(both);
  m_hasLowerHalf = true;
  return uint32_t(both >> 32);
}

uint32_t RandomNumberGenerator::drawBelow(uint32_t count, int bits) {
  const uint32_t mask = uint32_t((uint64_t(1) << bits) - 1);
  // For a count of 10 and 31 bits the limit is 2147483640; the eight draws from there up would
  // favour the remainders 0 to 7.
  const uint32_t limit = mask / count * count;
  for (;;) {
    const uint32_t draw = next32() & mask;
    if (draw < limit) return draw % count;
  }
}

int32_t RandomNumberGenerator::GetWeighted(std::span<const int32_t> weights) {
  int64_t total = 0;
  for (const int32_t weight : weights) total += std::max(weight, 0);
  if (total == 0) return -1;
  int64_t drawn = GetInt(int32_t(std::min<int64_t>(total, INT32_MAX)));
  // With weights 2, 0, 3 a draw of 2 falls to 0, stays 0, then goes below zero at index 2.
  size_t index = 0;
  while ((drawn -= std::max(weights[index], 0)) >= 0) ++index;
  return int32_t(index);
}

}  // namespace mirrowen
