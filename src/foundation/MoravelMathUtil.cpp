/*
 * Draws one random number per share and scales them all by the same factor: draws of 0.2, 0.3 and
 * 0.5 split a sum of 10 into 2, 3 and 5.
 */
#include "foundation/MoravelMathUtil.h"

#include <algorithm>
#include <numeric>

#include "engine/Random.h"

namespace mirrowen {

std::vector<float> MoravelMathUtil::GetRandomNumbersForSum(engine::Random& random,
                                                           float sum,
                                                           int32_t number) {
  std::vector<float> shares(size_t(std::max(number, 0)));
  for (float& share : shares) share = random.unit();
  float total = std::accumulate(shares.begin(), shares.end(), 0.0f);
  // Avoids dividing by zero: a sum of 12 in 3 shares then gives 4 each.
  if (total == 0) {
    std::ranges::fill(shares, 1.0f);
    total = float(number);
  }
  for (float& share : shares) share *= sum / total;
  return shares;
}

}  // namespace mirrowen
