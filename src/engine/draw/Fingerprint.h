#pragma once

#include <bit>
#include <cstdint>

namespace engine {

// A number that tells whether something is still the same as before, made of all that it depends on.
struct Fingerprint {
  uint64_t value = 0x9E3779B97F4A7C15u;

  void add(uint64_t number) {
    value = (value ^ number) * 0xD6E8FEB86659FD93u;
    value ^= value >> 32;
  }
  void add(float number) { add(uint64_t(std::bit_cast<uint32_t>(number))); }
  void add(const void* address) { add(uint64_t(reinterpret_cast<uintptr_t>(address))); }
};

}  // namespace engine
