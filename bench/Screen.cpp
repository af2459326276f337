// How long the canvas takes to draw the busiest screen of the game, on one core: a board of 63 pictures that
// all turn and breathe, under a popup that has just opened. A frame must stay under 16 ms.

#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Picture.h"

using namespace engine;

namespace {

RectTransform& addPanel(SceneObject& parent, const char* style, Vector2 size) {
  SceneObject& object = parent.createChild(style);
  RectTransform& rect = object.add<RectTransform>();
  rect.m_sizeDelta = size;
  object.add<Panel>().m_style = style;
  return rect;
}

void buildBoard(SceneObject& canvas) {
  SceneObject& board = addPanel(canvas, "popup", {1040, 1320}).object();
  GridLayout& grid = board.add<GridLayout>();
  grid.m_cellSize = {137, 137};
  grid.m_spacing = {5, 5};
  grid.m_alignment = Anchor::MiddleCenter;
  const char* pictures[] = {"seedling", "tulip", "sunflower", "bouquet", "fish", "shark", "coin", "gem"};
  for (int i = 0; i < 63; ++i) {
    SceneObject& item = addPanel(board, i % 2 ? "slot" : "slotLight", {}).object().createChild("item");
    item.add<RectTransform>().m_sizeDelta = {120, 120};
    const std::string name = pictures[i % std::size(pictures)];
    item.add<Image>().m_picture = Picture::load(assetPath("pictures/" + name + ".webp"));
    tweenScale(item, {1.1f, 1.1f, 1}, 0.6f)->delay(0.03f * float(i)).repeat(0, true);
    tweenTurn(item, 8, 0.7f)->delay(0.05f * float(i)).repeat(0, true);
  }
}

void openPopup(SceneObject& canvas) {
  addPanel(canvas, "shade", {}).fillParent();
  SceneObject& popup = addPanel(canvas, "popup", {900, 1000}).object();
  SceneObject& text = popup.createChild("text");
  text.add<RectTransform>().m_sizeDelta = {800, 600};
  text.add<Label>().m_text =
      "Merge <b>sea shells</b> 🐚 and help <color=#D9503F>Captain Rosa</color> to win <picture=coin> "
      "<b>500</b>!";
  popup.place.scale = {0.7f, 0.7f, 1};
  tweenScale(popup, {1, 1, 1}, 0.4f)->ease(Ease::OutBack);
}

struct Screen {
  Screen() {
    Theme::use(Theme::load(assetPath("theme.json")));
    canvas.add<Canvas>();
    buildBoard(canvas);
    for (int i = 0; i < 30; ++i) app.runFrame();
  }
  App app{"", {.window = false, .size = {}, .touches = {}}};
  SceneObject& canvas = app.world().root().createChild("canvas");
};

void board(benchmark::State& state) {
  Screen screen;
  for (auto _ : state) screen.app.runFrame();
}
BENCHMARK(board)->Unit(benchmark::kMillisecond);

void popupOpensOverBoard(benchmark::State& state) {
  Screen screen;
  openPopup(screen.canvas);
  for (auto _ : state) screen.app.runFrame();
}
BENCHMARK(popupOpensOverBoard)->Iterations(24)->Unit(benchmark::kMillisecond);

void popupOverBoard(benchmark::State& state) {
  Screen screen;
  openPopup(screen.canvas);
  for (int i = 0; i < 30; ++i) screen.app.runFrame();
  for (auto _ : state) screen.app.runFrame();
}
BENCHMARK(popupOverBoard)->Unit(benchmark::kMillisecond);

}  // namespace
