/*
 * Runs every comparison operator on pairs of values and writes the answers as a row of digits,
 * which is compared with the row expected for equal, higher or lower. Versions are also compared
 * directly, to show how their parts are read.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "content/framework/VersionCompareUtil.h"
#include "state/conditions/ConditionComparisonUtil.h"

namespace mirrowen {
namespace {

// The last value is none of the named operators and must never hold, so each expected row ends in
// 0.
constexpr ConditionComparison operators[] = {ConditionComparison::Equals,
                                             ConditionComparison::NotEquals,
                                             ConditionComparison::Higher,
                                             ConditionComparison::HigherOrEqual,
                                             ConditionComparison::Lower,
                                             ConditionComparison::LowerOrEqual,
                                             ConditionComparison(6)};

// One digit for each operator in its order: does it hold?
template <class T, class Resolve>
std::string answers(Resolve resolve, T target, T compare) {
  std::string result;
  for (const ConditionComparison comparison : operators)
    result += resolve(comparison, target, compare) ? '1' : '0';
  return result;
}

const std::string equal = "1001010", higher = "0111000", lower = "0100110";

// The second argument stands on the left: for 5 and 6 the question is whether 6 is higher than 5.
TEST(ConditionComparisonTest, ReadsTheGamesValueOnTheLeft) {
  EXPECT_EQ(answers(ConditionComparisonUtil::ResolveInt, 5, 5), equal);
  EXPECT_EQ(answers(ConditionComparisonUtil::ResolveInt, 5, 6), higher);
  EXPECT_EQ(answers(ConditionComparisonUtil::ResolveInt, 5, -6), lower);
  // Read as a signed number, the largest value would be -1 and come out lower.
  EXPECT_EQ(answers(ConditionComparisonUtil::ResolveUInt, 1u, UINT32_MAX), higher);
  // There is no tolerance: 0.1 + 0.2 is slightly more than 0.3 as a double. With NaN not even
  // NotEquals holds, unlike != in C++.
  EXPECT_EQ(answers(ConditionComparisonUtil::ResolveDouble, 0.3, 0.1 + 0.2), higher);
  EXPECT_EQ(answers(ConditionComparisonUtil::ResolveDouble, 1.0, std::nan("")), "0000000");
}

TEST(ConditionComparisonTest, ReadsVersionsTheOtherWayRound) {
  const auto resolve = ConditionComparisonUtil::ResolveVersion;
  // Here the first argument stands on the left.
  EXPECT_EQ(answers<std::string_view>(resolve, "1.4.0", "1.3.9"), higher);
  EXPECT_EQ(answers<std::string_view>(resolve, "1.3.9", "1.4.0"), lower);
  EXPECT_EQ(answers<std::string_view>(resolve, "1.4.0-RC", "1.4.0-rc"), equal);
}

TEST(VersionCompareTest, ComparesNumbersPartByPart) {
  struct Case {
    std::string_view current, other;
    VersionComparisonResult result;
  };
  using enum VersionComparisonResult;
  // The result describes the second version as seen from the first. Parts that give no usable
  // number drop out, so "1.x.3" is 1 and 3, "none" has no parts, and a part too large for the
  // number leaves just 1. If all shared parts are equal, the version with more parts is higher.
  for (const Case& c : {Case{"2", "10", Higher},
                        Case{"1.0", "1.0.0", Higher},
                        Case{"1.2.3-beta", "1.2.3", Equal},
                        Case{"1.x.3", "1. +3 ", Equal},
                        Case{"", "0", Higher},
                        Case{"0", " ", Lower},
                        Case{"none", "", Equal},
                        Case{"1.99999999999", "1", Equal}}) {
    EXPECT_EQ(VersionCompareUtil::GameVersion(c.current, c.other), c.result)
        << c.current << " and " << c.other;
  }
}

}  // namespace
}  // namespace mirrowen
