/*
 * Lets a seeded BoardPlayer play whole boards, so that a failing run can be repeated by its seed.
 * The full board and the quick board share playSoundly(), which expects nothing itself: a run
 * fails through what play() meets on the way. The workshop and island fixtures swap the board by
 * overriding makeBoard(), and their tests also check what the playing led to.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "board/BoardRewards.h"
#include "board/GameEvents.h"
#include "board/managers/LoneBoardOwner.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "support/BoardPlayer.h"
#include "support/OpenBoard.h"
#include "support/QuickBoard.h"

namespace mirrowen {
namespace {

// MOVES=10000 build/release/mirrowen_tests --gtest_filter=*BoardPlayerTest* plays for longer.
void playSoundly(PlayableBoard& game, int seed, int usualMoves) {
  // When set, it replaces the usual number for each seed, so MOVES=10000 means 100000 moves over
  // ten seeds. It also turns on the printed report.
  const char* moves = std::getenv("MOVES");
  BoardPlayer player(game, uint64_t(seed));
  // Taken after the player is built, so only the moves are timed: 10000 of them in 4 seconds print
  // as 2500.
  const auto begin = std::chrono::steady_clock::now();
  player.play(moves ? std::atoi(moves) : usualMoves);
  if (!moves) return;
  const std::chrono::duration<double> time = std::chrono::steady_clock::now() - begin;
  std::printf("%.0f moves a second:", std::atoi(moves) / time.count());
  for (const auto& [what, count] : player.diary()) std::printf("  %s %d", what.c_str(), count);
  std::printf("\n");
}

class BoardPlayerTest : public OpenBoard, public testing::WithParamInterface<int> {
 protected:
  void makeManagers() override {
    OpenBoard::makeManagers();
    addBoardRewards(*rewards);
  }
};
TEST_P(BoardPlayerTest, TheBoardStaysSoundWhateverIsPlayed) { playSoundly(*this, GetParam(), 100); }
// The end of Range is left out: the seeds are 1 to 10.
INSTANTIATE_TEST_SUITE_P(Seeds, BoardPlayerTest, testing::Range(1, 11));

class QuickBoardPlayerTest : public QuickBoard, public testing::WithParamInterface<int> {};
TEST_P(QuickBoardPlayerTest, SoDoItsRulesAlone) { playSoundly(*this, GetParam(), 300); }
INSTANTIATE_TEST_SUITE_P(Seeds, QuickBoardPlayerTest, testing::Range(1, 11));

// On the board of an event, with the older kind of orders.
class WorkshopPlayerTest : public OpenBoard {
 protected:
  BoardManager& makeBoard(MultipleBoardsManager& boards) override { return *boards.CreateBoard(*workshop); }
  // Members are built after the OpenBoard base and before SetUp(), so the owner is there when
  // makeBoard() needs it. The fixture holds it for as long as the test lasts.
  const Ref<LoneBoardOwner> workshop =
      make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
};

TEST_F(WorkshopPlayerTest, ToysCanBePlayedToo) {
  BoardPlayer player(*this, 1);
  player.play(150);
  EXPECT_GT(player.diary().at("served"), 5);
}

// On the island things fire, fall and grow by themselves. It is over once nothing lies in the way any more.
class IslandPlayerTest : public OpenBoard, public testing::WithParamInterface<int> {
 protected:
  BoardManager& makeBoard(MultipleBoardsManager& boards) override { return *boards.CreateBoard(*island); }
  const Ref<LoneBoardOwner> island =
      make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("island"));
};

TEST_P(IslandPlayerTest, TheIslandIsPlayedToItsEnd) {
  int cleared = 0;
  metaBus->Add<GameEvents::AllWreckageCleared>(*island, [&](const auto&) { ++cleared; });
  BoardPlayer player(*this, uint64_t(GetParam()));
  player.thingsFire = true;
  // Not a move longer: what still fires may lie in the storage.
  for (int i = 0; i < 1000 && cleared == 0 && !HasFailure(); ++i) player.play(1);
  // The loop above also ends after 1000 moves or at the first failure. Zero here means the island
  // was not finished in time, two that its end was announced twice.
  EXPECT_EQ(cleared, 1);
  const auto& armed = contexts().game().GetGroup(GameMatcher().AllOf<PowerupComponent>());
  EXPECT_EQ(armed.count(), 0u);
  // The board has to bear further moves after its end.
  player.play(20);
}
INSTANTIATE_TEST_SUITE_P(Seeds, IslandPlayerTest, testing::Range(1, 4));

}  // namespace
}  // namespace mirrowen
