/*
 * Answers comparisons for conditions by one shared template, holds, which reads left operator
 * right. The public functions differ in the type they compare and in which argument they put on
 * the left. Versions are first reduced to -1, 0 or 1, and that number is compared with 0.
 */
#include "state/conditions/ConditionComparisonUtil.h"

#include "content/framework/VersionCompareUtil.h"

namespace mirrowen {

template <class T>
static bool holds(T left, ConditionComparison comparison, T right) {
  switch (comparison) {
    case ConditionComparison::Equals:
      return left == right;
    case ConditionComparison::NotEquals:
      return left < right || left > right;  // neither, when one is not a number
    case ConditionComparison::Higher:
      return left > right;
    case ConditionComparison::HigherOrEqual:
      return left >= right;
    case ConditionComparison::Lower:
      return left < right;
    case ConditionComparison::LowerOrEqual:
      return left <= right;
  }
  return false;
}

// The arguments change places here: Higher with target 5 and compare 7 asks whether 7 > 5, and
// holds.
bool ConditionComparisonUtil::ResolveInt(ConditionComparison comparison, int32_t target, int32_t compare) {
  return holds(compare, comparison, target);
}

bool ConditionComparisonUtil::ResolveUInt(ConditionComparison comparison, uint32_t target, uint32_t compare) {
  return holds(compare, comparison, target);
}

bool ConditionComparisonUtil::ResolveDouble(ConditionComparison comparison, double target, double compare) {
  return holds(compare, comparison, target);
}

bool ConditionComparisonUtil::ResolveVersion(ConditionComparison comparison,
                                             std::string_view target,
                                             std::string_view compare) {
  const VersionComparisonResult targetIs = VersionCompareUtil::GameVersion(compare, target);
  // If the answer is Higher, order is 1, so Higher, HigherOrEqual and NotEquals hold. Whatever is
  // neither Equal nor Higher counts as lower.
  const int order = targetIs == VersionComparisonResult::Equal    ? 0
                    : targetIs == VersionComparisonResult::Higher ? 1
                                                                  : -1;
  return holds(order, comparison, 0);
}

}  // namespace mirrowen
