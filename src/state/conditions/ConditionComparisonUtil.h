#pragma once

#include <string_view>

#include "content/data/conditions/ConditionComparison.h"

namespace mirrowen {

// Compares what conditions read from the game with what content asks for. An operator that does not exist
// never holds.
class ConditionComparisonUtil {
 public:
  // Reads `compare` operator `target`: the game's value is `compare`, the one from content `target`.
  static bool ResolveInt(ConditionComparison comparison, int32_t target, int32_t compare);
  static bool ResolveUInt(ConditionComparison comparison, uint32_t target, uint32_t compare);
  // Nothing holds for what is not a number.
  static bool ResolveDouble(ConditionComparison comparison, double target, double compare);
  // The other way round: `target` operator `compare`, so that here the game's version is `target`.
  static bool ResolveVersion(ConditionComparison comparison,
                             std::string_view target,
                             std::string_view compare);
};

}  // namespace mirrowen
