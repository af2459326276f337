/*
 * Pins down which bits the generators draw, in what order, and when they draw nothing, since the
 * same seed has to give the same results. Generators with equal seeds are compared to see whether
 * a call used up a number.
 */
#include <gtest/gtest.h>

#include <climits>
#include <numeric>

#include "foundation/MoravelMathUtil.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {
namespace {

TEST(RandomNumberGenerator, DrawsTheUpperHalfOfEachNumberFirst) {
  engine::Random numbers(42);
  const uint64_t first = numbers.next(), second = numbers.next();
  RandomNumberGenerator generator(42);
  // The range is 4294967295 wide, too much for an int32_t, so the sum is done in 64 bits. This
  // draw takes the upper half of the first number and the next one its lower 31 bits.
  EXPECT_EQ(generator.GetInt(INT_MIN, INT_MAX), int32_t(INT_MIN + int64_t((first >> 32) % UINT32_MAX)));
  EXPECT_EQ(generator.GetInt(1000), int32_t((first & 0x7FFFFFFF) % 1000));
  // Takes a new number. The shift leaves 24 bits, so the largest result is (2^24 - 1) / 2^24, just
  // under 1.
  EXPECT_EQ(generator.GetFloat(), float(second >> 40) * 0x1p-24f);
}

TEST(RandomNumberGenerator, DrawsNothingWhereThereIsNoChoice) {
  RandomNumberGenerator generator(7), untouched(7);
  EXPECT_EQ(generator.GetInt(1), 0);
  EXPECT_EQ(generator.GetInt(5, 6), 5);
  // Where the upper bound is not above the lower one, the lower one is returned.
  EXPECT_EQ(generator.GetInt(7, 3), 7);
  EXPECT_EQ(generator.GetInt(INT_MAX, INT_MIN), INT_MAX);
  EXPECT_EQ(generator.GetInt(1 << 30), untouched.GetInt(1 << 30));

  EXPECT_EQ(generator.GetInt(0), 0);
  // GetInt(0) gives 0 but does use up a draw, so the other generator draws once too to stay in
  // step.
  untouched.GetInt(2);
  EXPECT_EQ(generator.GetInt(1 << 30), untouched.GetInt(1 << 30));
  EXPECT_THROW(generator.GetInt(-1), std::invalid_argument);
}

TEST(RandomNumberGenerator, DrawsLongNumbersToo) {
  RandomNumberGenerator generator(7), untouched(7);
  EXPECT_EQ(generator.GetLong(1), 0);
  EXPECT_EQ(generator.GetLong(9, 10), 9);
  EXPECT_EQ(generator.GetLong(), untouched.GetLong());
  for (int i = 0; i < 1000; ++i) {
    const int64_t drawn = generator.GetLong(-5, int64_t(1) << 40);
    ASSERT_TRUE(drawn >= -5 && drawn < int64_t(1) << 40);
    ASSERT_LT(generator.GetDouble(), 1);
  }
  EXPECT_THROW(generator.GetLong(0), std::invalid_argument);
  // The width of this range, 2^64 - 1, does not fit into an int64_t.
  EXPECT_THROW(generator.GetLong(INT64_MIN, INT64_MAX), std::invalid_argument);
}

TEST(MoravelMathUtil, SharesASumAtRandom) {
  engine::Random random(1);
  const std::vector<float> shares = MoravelMathUtil::GetRandomNumbersForSum(random, 50, 4);
  EXPECT_EQ(shares.size(), 4u);
  // Adding floats rounds, hence the tolerance.
  EXPECT_NEAR(std::accumulate(shares.begin(), shares.end(), 0.0f), 50, 0.001f);
  EXPECT_TRUE(MoravelMathUtil::GetRandomNumbersForSum(random, 50, -1).empty());

  engine::Random drawsZero(15115159);
  // A single share is the whole sum, whatever number is drawn for it.
  EXPECT_EQ(MoravelMathUtil::GetRandomNumbersForSum(drawsZero, 50, 1), std::vector<float>{50});
}

}  // namespace
}  // namespace mirrowen
