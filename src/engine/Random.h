#pragma once

#include <cstdint>

namespace engine {

// Chance: the generator xoshiro256**. Whatever throws dice is handed one, so that tests can seed it.
class Random {
 public:
  explicit Random(uint64_t seed);
  // Differs each time, and at every start.
  static Random unpredictable();
  // For runs that are to go the same way each time: from now on all that would be unpredictable follows from
  // this seed.
  static void foresee(uint64_t seed);

  uint64_t next();
  // From 0 inclusive to 1 exclusive.
  float unit();
  float between(float from, float to) { return from + (to - from) * unit(); }
  // From `from` inclusive to `to` exclusive; `from` when nothing lies between.
  int32_t between(int32_t from, int32_t to);

 private:
  uint64_t m_state[4];
};

}  // namespace engine
