#pragma once

#include <cstdint>

namespace mirrowen {

// How the answers of a list in content combine to one.
enum class ConditionLogic : int32_t {
  AnyOf = 0,
  AllOf = 1,
  NoneOf = 2,
};

}  // namespace mirrowen
