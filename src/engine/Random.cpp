#include "engine/Random.h"

#include <bit>
#include <random>

namespace engine {

Random::Random(uint64_t seed) {
  // SplitMix64 spreads the seed over the whole state.
  for (uint64_t& word : m_state) {
    seed += 0x9E3779B97F4A7C15u;
    uint64_t mixed = seed;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
    word = mixed ^ (mixed >> 31);
  }
}

// All others begin with what it draws.
static Random& source() {
  static Random source = [] {
    std::random_device device;
    return Random(uint64_t(device()) << 32 | device());
  }();
  return source;
}

Random Random::unpredictable() { return Random(source().next()); }
void Random::foresee(uint64_t seed) { source() = Random(seed); }

uint64_t Random::next() {
  const uint64_t result = std::rotl(m_state[1] * 5, 7) * 9;
  const uint64_t shifted = m_state[1] << 17;
  m_state[2] ^= m_state[0];
  m_state[3] ^= m_state[1];
  m_state[1] ^= m_state[2];
  m_state[0] ^= m_state[3];
  m_state[2] ^= shifted;
  m_state[3] = std::rotl(m_state[3], 45);
  return result;
}

float Random::unit() { return float(next() >> 40) * 0x1p-24f; }

int32_t Random::between(int32_t from, int32_t to) {
  if (to <= from) return from;
  const uint64_t count = uint64_t(int64_t(to) - from);
  // Not quite even, but nobody could live long enough to notice.
  return int32_t(from + int64_t((next() >> 32) * count >> 32));
}

}  // namespace engine
