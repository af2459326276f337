// How long a frame of the market's board takes, all in all, on one core: the rules, the views, the screen
// around them and the drawing. At rest, and while the bucket throws one thing after the other, so that five
// of them fly at once: that must stay under 3 ms at 540 × 960 and under 6 ms at 1080 × 1920.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GridHandlerManager.h"
#include "board/grid/GridLayoutController.h"
#include "economy/CurrencyManager.h"
#include "foundation/MetaBus.h"
#include "shell/Game.h"

using namespace mirrowen;

namespace {

constexpr Vector2 bucket{3, 3};

struct Beach {
  explicit Beach(Vector2Int size)
      : folder(std::filesystem::temp_directory_path() / "mirrowen-bench"),
        app("", {.window = false, .size = size, .touches = {}}) {
    std::filesystem::remove_all(folder);
    setenv("XDG_DATA_HOME", folder.c_str(), 1);
    game.emplace(app, Game::Options{.page = "", .settings = "terms.required=false\ntutorials.enabled=false"});
    for (int i = 0; i < 100 && !(handler() && handler()->isReady()); ++i) {
      tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
      frames(60);
    }
    // Past the letter that welcomes the player.
    const float scale = float(size.x) / 1080;
    app.stage().pointerDown(0, Vector2{760, 705} * scale);
    frames(1);
    app.stage().pointerUp(0, Vector2{760, 705} * scale);
    frames(120);
  }
  ~Beach() {
    game.reset();
    std::filesystem::remove_all(folder);
  }

  static GridHandlerManager* handler() { return Injection::Get<GridHandlerManager>(); }
  static ViewContext& views() { return Injection::Get<Contexts>()->view(); }
  static size_t sequences() { return views().GetGroup(ViewMatcher().AllOf<SequenceViewComponent>()).count(); }
  void frames(int count) {
    for (; count > 0; --count) app.runFrame();
  }
  void tap(Vector2 cell) {
    const Vector2 place = handler()->gridLayout()->GridToScreen(cell);
    app.stage().pointerDown(0, place);
    app.runFrame();
    app.stage().pointerUp(0, place);
  }

  const std::filesystem::path folder;
  App app;
  std::optional<Game> game;
};

void StillBoard(benchmark::State& state) {
  Beach beach({int(state.range(0)), int(state.range(1))});
  for (auto _ : state) beach.app.runFrame();
}
BENCHMARK(StillBoard)->Args({540, 960})->Args({1080, 1920})->Unit(benchmark::kMillisecond);

void BusyBoard(benchmark::State& state) {
  Beach beach({int(state.range(0)), int(state.range(1))});
  const auto& items =
      Injection::Get<Contexts>()->game().GetGroup(GameMatcher().AllOf<GridPositionComponent>());
  const auto before = items.GetEntities();
  int atOnce = 0, frames = 0;
  while (state.KeepRunning()) {
    state.PauseTiming();
    Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Energy)->SetValue(100, false);
    if (beach.sequences() < 5) beach.tap(bucket);
    if (items.count() > before.size() + 5) {
      for (GameEntity* item : items.GetEntities()) {
        if (std::find(before.begin(), before.end(), item) == before.end()) item->set<DeadComponent>();
      }
    }
    state.ResumeTiming();
    beach.app.runFrame();
    atOnce += int(beach.sequences());
    ++frames;
  }
  state.counters["sequences"] = double(atOnce) / frames;
}
BENCHMARK(BusyBoard)->Args({540, 960})->Args({1080, 1920})->Iterations(150)->Unit(benchmark::kMillisecond);

}  // namespace
