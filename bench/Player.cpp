// How fast the board plays itself: the rules alone, under fingers, must do thousands of moves a second.

#include <benchmark/benchmark.h>

#include "support/BoardPlayer.h"
#include "support/QuickBoard.h"

namespace mirrowen {
namespace {

class PlayedBoard : public QuickBoard {
 public:
  PlayedBoard() { SetUp(); }
  void TestBody() override {}
};

void hundredMoves(benchmark::State& state) {
  PlayedBoard game;
  BoardPlayer player(game, 1);
  for (auto _ : state) player.play(100);
  state.SetItemsProcessed(state.iterations() * 100);
}
BENCHMARK(hundredMoves)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mirrowen
