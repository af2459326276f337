#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>

namespace mirrowen {

// Reads a FlatBuffers buffer that may come from outside: a download, a cloud copy, a save on a worn card.
// Every offset, vtable, length and count is checked against the buffer before it is used, and what is read in
// all stays in proportion to the buffer, however its offsets cross. Damage throws ContentError.
class FlatView {
 public:
  struct Table {
    const uint8_t* data;
    const uint8_t* layout;  // the vtable
    uint32_t size;
    uint32_t layoutSize;

    // The value in a slot, of that width, or null when the slot is absent.
    const uint8_t* slot(int slot, uint32_t width) const { return entry(4 + 2 * uint32_t(slot), width); }
    // The same by the place of the slot's entry in the vtable.
    const uint8_t* entry(uint32_t entry, uint32_t width) const {
      if (entry >= layoutSize) return nullptr;
      const uint32_t offset = load<uint16_t>(layout + entry);
      const uint32_t last = size < width ? 0 : size - width;
      if (offset - 1 < last) return data + offset;
      if (offset != 0) fail("a field lies outside its table");
      return nullptr;
    }
  };
  struct Vector {
    const uint8_t* data = nullptr;  // its first element
    uint32_t count = 0;
  };

  explicit FlatView(std::span<const uint8_t> bytes)
      : m_bytes(bytes.data()),
        m_size(uint32_t(bytes.size())),
        m_budget(4 * uint64_t(bytes.size()) + allowance) {
    if (bytes.size() > INT32_MAX) fail("the data is too large");
  }

  // The position of the root table.
  uint32_t root() const {
    if (m_size < 8) fail("the data is too short");
    return target(m_bytes);
  }

  // Follows an offset to a position in the buffer, or to its end. Reading there is checked.
  uint32_t target(const uint8_t* offset) const {
    const uint64_t to = uint64_t(offset - m_bytes) + load<uint32_t>(offset);
    return to > m_size ? m_size : uint32_t(to);
  }
  // True for the target of a missing element: behind the data, or in the zeros that pad a save file.
  bool isNothing(uint32_t position) const {
    return position + 4ull > m_size || load<uint32_t>(m_bytes + position) == 0;
  }
  uint32_t positionOf(const uint8_t* data) const { return uint32_t(data - m_bytes); }

  Table tableAt(uint32_t position) {
    if (position + 4ull > m_size) fail("a table lies outside the data");
    const int64_t layout = int64_t(position) - load<int32_t>(m_bytes + position);
    if (layout < 0 || layout + 4 > m_size) fail("a table's layout lies outside the data");
    const Table table{m_bytes + position,
                      m_bytes + layout,
                      load<uint16_t>(m_bytes + layout + 2),
                      load<uint16_t>(m_bytes + layout)};
    if (table.layoutSize < 4 || table.layoutSize % 2 || layout + table.layoutSize > m_size)
      fail("a table's layout is damaged");
    if (table.size < 4 || position + uint64_t(table.size) > m_size) fail("a table is cut off");
    charge(table.size);
    return table;
  }
  Table table(const uint8_t* offset) { return tableAt(target(offset)); }

  // The list that an offset leads to, with elements of that width.
  Vector vector(const uint8_t* offset, uint32_t width) {
    const uint64_t position = uint64_t(offset - m_bytes) + load<uint32_t>(offset);
    if (position + 4 > m_size) fail("a list lies outside the data");
    const uint32_t count = load<uint32_t>(m_bytes + position);
    const uint64_t bytes = uint64_t(count) * width;
    if (bytes > m_size - position - 4) fail("a list is cut off");
    charge(bytes + 4);
    return {m_bytes + position + 4, count};
  }
  std::string_view text(const uint8_t* offset) {
    const Vector characters = vector(offset, 1);
    return {reinterpret_cast<const char*>(characters.data), characters.count};
  }

  // Pays for an object that is made for what was read. Small tables may stand for large records, but not
  // without end.
  void chargeObject(size_t size) { charge(size / 64); }

  template <class T>
  static T load(const uint8_t* from) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
  }

  [[noreturn, gnu::cold]] static void fail(const char* what);

 private:
  // Honest data is read once, byte for byte; the rest is for shared texts, and for the objects.
  static constexpr uint32_t allowance = 1 << 16;

  void charge(uint64_t bytes) {
    if (bytes > m_budget) fail("the data refers to itself too often");
    m_budget -= bytes;
  }

  const uint8_t* m_bytes;
  uint32_t m_size;
  uint64_t m_budget;
};

}  // namespace mirrowen
