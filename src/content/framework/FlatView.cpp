#include "content/framework/FlatView.h"

namespace mirrowen {

// Positions are 31 bits in the format. Each byte of honest data is read once; shared texts are allowed for.
FlatView::FlatView(std::span<const uint8_t> bytes)
    : m_bytes(bytes.data()), m_size(uint32_t(bytes.size())), m_budget(4 * uint64_t(bytes.size())) {
  if (bytes.size() > INT32_MAX) fail("the data is too large");
}

FlatView::Table FlatView::root() {
  if (m_size < 8) fail("the data is too short");
  return tableAt(target(0));
}

FlatView::Table FlatView::tableAt(uint32_t at) {
  if (at + 4ull > m_size) fail("a table lies outside the data");
  const int64_t vtable = int64_t(at) - load<int32_t>(at);
  if (vtable < 0 || vtable + 4 > m_size) fail("a table's layout lies outside the data");
  Table table{at, uint32_t(vtable), load<uint16_t>(uint32_t(vtable)), load<uint16_t>(uint32_t(vtable) + 2)};
  if (table.vtableSize < 4 || table.vtable + uint64_t(table.vtableSize) > m_size)
    fail("a table's layout is damaged");
  if (table.size < 4 || at + uint64_t(table.size) > m_size) fail("a table is cut off");
  charge(table.size);
  return table;
}

FlatView::Vector FlatView::vector(uint32_t at, uint32_t width) {
  const uint32_t to = target(at);
  if (to + 4ull > m_size) fail("a list lies outside the data");
  const uint32_t count = load<uint32_t>(to);
  const uint64_t bytes = uint64_t(count) * width;
  if (bytes > m_size - to - 4) fail("a list is cut off");
  charge(bytes + 4);
  return {to + 4, count};
}

std::string_view FlatView::text(uint32_t at) {
  const Vector characters = vector(at, 1);
  return {reinterpret_cast<const char*>(m_bytes) + characters.at, characters.count};
}

}  // namespace mirrowen
