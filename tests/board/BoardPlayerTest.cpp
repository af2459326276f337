#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "support/BoardPlayer.h"
#include "support/Workshop.h"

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

// On the board of an event, with the older kind of orders.
class WorkshopPlayerTest : public OpenBoard {
 protected:
  BoardManager& makeBoard(MultipleBoardsManager& boards) override { return *boards.CreateBoard(*workshop); }
  const Ref<Workshop> workshop = make<Workshop>();
};

TEST_F(WorkshopPlayerTest, ToysCanBePlayedToo) {
  BoardPlayer player(*this, 1);
  player.play(150);
  EXPECT_GT(player.diary().at("served"), 5);
}

}  // namespace
}  // namespace mirrowen
