#pragma once

#include <vector>

#include "content/framework/RecordType.h"

namespace mirrowen {

// A record class made ready for reading and writing: one level for each class in its line that stores a
// table, the base's first, each with its fields in the order of their slots.
struct RecordPlan {
  struct Step {
    const Field* field;
    uint32_t offset;
    int16_t slot;
    FieldKind kind;
    bool isArray;
    int64_t absent;  // what a missing scalar means; a float's bits
  };
  struct Level {
    std::vector<Step> steps;
    int16_t baseSlot;
  };

  std::vector<Level> levels;
  // The fields that hold records or references, as the walk over children meets them.
  std::vector<const Field*> children;
};

}  // namespace mirrowen
