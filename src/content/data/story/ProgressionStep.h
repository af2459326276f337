#pragma once

#include <cstdint>

namespace mirrowen {

// How far a day, a task or a level has come.
enum class ProgressionStep : int32_t {
  None = 0,
  Visible = 2,
  Unlocked = 4,
  Started = 8,
  Completed = 16,
  Seen = 32,
};

}  // namespace mirrowen
