#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "support/BoardPlayer.h"

namespace mirrowen {
namespace {

// MOVES=10000 ./test --gtest_filter=BoardPlayerTest.* plays for longer.
class BoardPlayerTest : public OpenBoard, public testing::WithParamInterface<int> {};

TEST_P(BoardPlayerTest, TheBoardStaysSoundWhateverIsPlayed) {
  const char* moves = std::getenv("MOVES");
  BoardPlayer player(*this, uint64_t(GetParam()));
  player.play(moves ? std::atoi(moves) : 150);
  if (!moves) return;
  for (const auto& [what, count] : player.diary()) std::printf("%s %d  ", what.c_str(), count);
  std::printf("\n");
}

INSTANTIATE_TEST_SUITE_P(Seeds, BoardPlayerTest, testing::Range(1, 11));

}  // namespace
}  // namespace mirrowen
