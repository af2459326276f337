#pragma once

#include <array>
#include <vector>

#include "content/framework/RecordType.h"

namespace mirrowen {

// A record class made ready for reading and writing: one level for each class in its line that stores a
// table, the base's first, each with its fields sorted by shape.
struct RecordPlan {
  // How a field is read. Most are of the first few shapes, which need no more than a copy.
  enum class Shape : uint8_t { Word, Byte, Long, Text, Value, Array };

  struct Step {
    const Field* field;
    uint32_t offset;
    uint16_t entry;  // of the slot in a vtable
    Shape shape;
    int64_t absent;  // what a missing scalar means; a float's bits
  };
  struct Level {
    std::vector<Step> steps;
    std::array<uint16_t, 6> counts{};  // of the steps of each shape
    int16_t baseSlot;
  };

  std::vector<Level> levels;
  // The fields that hold records or references, as the walk over children meets them.
  std::vector<const Field*> children;
};

}  // namespace mirrowen
