/*
 * Tells whether a condition holds once a time span has passed or only until then.
 */
#pragma once

#include <cstdint>

namespace mirrowen {

enum class DurationConditionComparison : int32_t {
  AfterTimeSpan = 0,
  BeforeTimeSpan = 1,
};

}  // namespace mirrowen
