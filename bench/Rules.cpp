// What the rules of the board cost: a frame in which nothing happens, on a full board of 7 x 9, and what a
// customer asks for.

#include <benchmark/benchmark.h>

#include "board/orders/OrderSolver2.h"
#include "board/orders/OrdersManager2.h"
#include "shell/Conditions.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class FullBoard : public BoardGame {
 public:
  FullBoard() {
    static const bool haveConditions = (addConditionsOfAllRooms(), true);
    benchmark::DoNotOptimize(haveConditions);
    SetUp();
    const char* const kinds[]{"seedling", "herb", "bucket", "potted-plant", "tulip", "shell", "fishing-rod"};
    for (int32_t i = 0; i < 63; ++i) put(kinds[i % 7], {i % 7, i / 7});
    frame(10);
  }
  void TestBody() override {}
  using BoardGame::board;
  using BoardGame::frame;
};

// Under 0.1 ms.
void stillBoard(benchmark::State& state) {
  FullBoard game;
  for (auto _ : state) game.frame();
}
BENCHMARK(stillBoard)->Unit(benchmark::kMicrosecond);

// Under 0.5 ms each.
void makingUpAnOrder(benchmark::State& state) {
  FullBoard game;
  auto& orders = dynamic_cast<OrdersManager2&>(*game.board->orders());
  const auto& solver = dynamic_cast<const OrderSolver2&>(orders.solver());
  for (auto _ : state) {
    for (const OrderGenerationItem& kind : orders.queueManager().GenerationItems()) {
      benchmark::DoNotOptimize(solver.GetEntitiesForGenerationSetting(*kind.settings));
    }
  }
  state.SetItemsProcessed(state.iterations() * int64_t(orders.queueManager().GenerationItems().size()));
}
BENCHMARK(makingUpAnOrder)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mirrowen
