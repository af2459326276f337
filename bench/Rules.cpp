// What the rules of the board cost: a frame in which nothing happens, on a full board of 7 x 9, and what a
// customer asks for.

#include <benchmark/benchmark.h>

#include "board/grid/GraphSearch.h"
#include "board/hints/MoveSelectorHelper.h"
#include "board/items/MergePath.h"
#include "board/orders/OrderSolver2.h"
#include "board/orders/OrdersManager2.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class FullBoard : public BoardGame {
 public:
  explicit FullBoard(bool hasMerges = true) {
    SetUp();
    const char* const kinds[]{"seedling", "herb", "bucket", "potted-plant", "tulip", "shell", "fishing-rod"};
    const MergePath& plants = *Injection::Get<GameMergeModel>()->GetPath(*definition("seedling"));
    const std::string last = plants.GetDefinitionAtLevel(plants.LevelCount() - 1)->id();
    for (int32_t i = 0; i < 63; ++i) put(hasMerges ? kinds[i % 7] : last, {i % 7, i / 7});
    frame(10);
  }
  void TestBody() override {}
  using BoardGame::board;
  using BoardGame::contexts;
  using BoardGame::frame;
  using BoardGame::handler;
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
      benchmark::DoNotOptimize(solver.GetEntitiesForGenerationSetting(*kind.settings, 2));
    }
  }
  state.SetItemsProcessed(state.iterations() * int64_t(orders.queueManager().GenerationItems().size()));
}
BENCHMARK(makingUpAnOrder)->Unit(benchmark::kMicrosecond);

// With many merges to choose from, and with none, while customers wait. Under 0.5 ms.
void whatToDoNext(benchmark::State& state) {
  FullBoard game(state.range(0) == 0);
  game.board->orders()->solver().Evaluate();
  const MoveSelectorHelper helper(*game.contexts);
  for (auto _ : state) benchmark::DoNotOptimize(helper.GetBestPotentialMove());
}
BENCHMARK(whatToDoNext)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// From corner to corner, and nowhere an empty cell. Under 20 µs each.
void searches(benchmark::State& state) {
  FullBoard game;
  const GameGrid& grid = *game.handler->grid();
  const GraphSearch search(*game.handler->gridGraph());
  GameGridNode &first = *grid.GetNode({0, 0}), &last = *grid.GetNode({6, 8});
  for (auto _ : state) {
    if (state.range(0) == 0) {
      benchmark::DoNotOptimize(search.FindNodesPath(first, last));
    } else {
      benchmark::DoNotOptimize(
          search.FindNodesPath(first, [](GameGridNode& node) { return node.GetEntities().empty(); }));
    }
  }
}
BENCHMARK(searches)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mirrowen
