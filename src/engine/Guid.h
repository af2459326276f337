#pragma once

#include <array>
#include <compare>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace engine {

// A 128-bit key; all zero means none. `bytes` holds the stored order: the first three groups of the text form
// as little-endian numbers, the rest as it reads.
struct Guid {
  std::array<uint8_t, 16> bytes{};

  // One that nobody else has.
  static Guid unique();

  bool empty() const { return *this == Guid{}; }
  // The 8-4-4-4-12 form in lower-case hexadecimal digits.
  std::string toString() const;
  // Takes the 8-4-4-4-12 form, in either case, with or without braces, or 32 digits. False leaves `guid`
  // alone.
  static bool parse(std::string_view text, Guid& guid);

  friend auto operator<=>(const Guid&, const Guid&) = default;
};

}  // namespace engine

template <>
struct std::hash<engine::Guid> {
  size_t operator()(const engine::Guid& guid) const noexcept {
    uint64_t halves[2];
    std::memcpy(halves, guid.bytes.data(), sizeof halves);
    return halves[0] ^ (halves[1] * 0x9E3779B97F4A7C15u);
  }
};
