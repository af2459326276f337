#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>

#include "content/framework/ContentError.h"

namespace mirrowen {

// Reads a FlatBuffers buffer that may come from outside: a download, a cloud copy, a save on a worn card.
// Every offset, vtable, length and count is checked against the buffer before it is used, and what is read in
// all stays in proportion to the buffer, however its offsets cross. Damage throws ContentError.
class FlatView {
 public:
  // A table: where it starts, and its checked vtable.
  struct Table {
    uint32_t at = 0;
    uint32_t vtable = 0;
    uint16_t vtableSize = 0;
    uint16_t size = 0;
  };
  struct Vector {
    uint32_t at = 0;  // its first element
    uint32_t count = 0;
  };

  explicit FlatView(std::span<const uint8_t> bytes);

  Table root();
  Table tableAt(uint32_t at);

  // The position of a slot's value of that width, or 0 when the slot is absent.
  uint32_t slot(const Table& table, int slot, uint32_t width) const {
    const uint32_t entry = 4 + 2 * uint32_t(slot);
    if (entry + 2 > table.vtableSize) return 0;
    const uint32_t offset = load<uint16_t>(table.vtable + entry);
    if (offset == 0) return 0;
    if (offset + width > table.size) fail("a field lies outside its table");
    return table.at + offset;
  }

  // Follows the offset stored at a position. The result lies anywhere; reading there checks it.
  uint32_t target(uint32_t at) const {
    const uint64_t to = uint64_t(at) + load<uint32_t>(at);
    return to > m_size ? m_size : uint32_t(to);
  }
  // True for the target of a missing element: behind the data, or in the zeros that pad a save file.
  bool isNothing(uint32_t target) const { return target + 4ull > m_size || load<uint32_t>(target) == 0; }

  Vector vector(uint32_t at, uint32_t width);
  std::string_view text(uint32_t at);

  template <class T>
  T load(uint32_t at) const {
    T value;
    std::memcpy(&value, m_bytes + at, sizeof value);
    return value;
  }

  uint32_t size() const { return m_size; }
  [[noreturn]] static void fail(const char* what) { throw ContentError(what); }

 private:
  void charge(uint64_t bytes) {
    if (bytes > m_budget) fail("the data refers to itself too often");
    m_budget -= bytes;
  }

  const uint8_t* m_bytes;
  uint32_t m_size;
  uint64_t m_budget;
};

}  // namespace mirrowen
