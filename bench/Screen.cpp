// How long the canvas takes to draw the busiest screen of the game, on one core: a board of 63 pictures that
// all turn and breathe, with counters and orders above it and a scene behind, under a popup. That must stay
// under 2 ms at 540 × 960 and under 4 ms at 1080 × 1920; so must a town of 5,000 shapes, of which few move,
// under 2 ms.

#include <benchmark/benchmark.h>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Tween.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Drawing.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Shapes.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Picture.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

using namespace engine;
using mirrowen::Loc, mirrowen::LocalizationSettings;

namespace {

RectTransform& addPanel(SceneObject& parent, const char* style, Vector2 size) {
  SceneObject& object = parent.createChild(style);
  RectTransform& rect = object.add<RectTransform>();
  rect.m_sizeDelta = size;
  object.add<Panel>().m_style = style;
  return rect;
}

// The name serves twice: for the object and for the file in the pictures folder.
void addPicture(SceneObject& parent, const std::string& name, Vector2 where, float size) {
  SceneObject& object = parent.createChild(name);
  RectTransform& rect = object.add<RectTransform>();
  rect.m_anchoredPosition = where;
  rect.m_sizeDelta = {size, size};
  object.add<Image>().m_picture = Picture::load(assetPath("pictures/" + name + ".webp"));
}

// Four counters, and below them four customers with what they ask for.
void buildHud(SceneObject& canvas) {
  for (int i = 0; i < 4; ++i) {
    // Gives -390, -130, 130 and 390, four columns evenly spread about the middle; a counter and
    // its order share one.
    const float x = -390 + 260 * float(i);
    RectTransform& counter = addPanel(canvas, "pill", {206, 64});
    counter.m_anchoredPosition = {x, 890};
    addPicture(counter.object(), "coin", {-80, 0}, 72);
    SceneObject& number = counter.object().createChild("number");
    number.add<RectTransform>();
    number.add<Label>().m_text = std::to_string(1250 * (i + 1));

    RectTransform& order = addPanel(canvas, "card", {240, 240});
    order.m_anchoredPosition = {x, 720};
    addPicture(order.object(), "fox", {-50, 20}, 120);
    addPicture(order.object(), "tulip", {60, -40}, 90);
  }
}

void buildBoard(SceneObject& canvas) {
  RectTransform& place = addPanel(canvas, "popup", {1040, 1320});
  place.m_anchoredPosition.y = -100;
  SceneObject& board = place.object();
  GridLayout& grid = board.add<GridLayout>();
  // Seven columns take 7 * 137 + 6 * 5 = 989 of the panel's 1040, and an eighth would not fit;
  // nine rows take 9 * 137 + 8 * 5 = 1273 of its 1320. Change a size here and the 63 cells may no
  // longer form 7 x 9.
  grid.m_cellSize = {137, 137};
  grid.m_spacing = {5, 5};
  grid.m_alignment = Anchor::MiddleCenter;
  const char* pictures[] = {"seedling", "tulip", "sunflower", "bouquet", "fish", "shark", "coin", "gem"};
  for (int i = 0; i < 63; ++i) {
    // As a row has seven cells, an odd number, switching style with each cell gives a chequered
    // board: cell 0 is light, cell 7 below it is not. The picture is a child of the slot, so that
    // it can turn and grow while the slot stays where the grid puts it.
    SceneObject& item = addPanel(board, i % 2 ? "slot" : "slotLight", {}).object().createChild("item");
    item.add<RectTransform>().m_sizeDelta = {120, 120};
    const std::string name = pictures[i % std::size(pictures)];
    item.add<Image>().m_picture = Picture::load(assetPath("pictures/" + name + ".webp"));
    // The growing delays keep the pictures out of step with each other: the last one starts to
    // grow after 1.86 s and to turn after 3.1 s. The two lengths differ as well, so growing and
    // turning drift apart.
    tweenScale(item, {1.1f, 1.1f, 1}, 0.6f)->delay(0.03f * float(i)).repeat(0, true);
    tweenTurn(item, 8, 0.7f)->delay(0.05f * float(i)).repeat(0, true);
  }
}

// Call it once the board is built, so that the shade and then the popup come last among the
// children of the canvas.
void openPopup(SceneObject& canvas) {
  addPanel(canvas, "shade", {}).fillParent();
  SceneObject& popup = addPanel(canvas, "popup", {900, 1000}).object();
  SceneObject& text = popup.createChild("text");
  text.add<RectTransform>().m_sizeDelta = {800, 600};
  // Bold, colour, an emoji and a picture within the line make the label go through more than plain
  // text would.
  text.add<Label>().m_text =
      "Merge <b>sea shells</b> 🐚 and help <color=#D9503F>Captain Rosa</color> to win <picture=coin> "
      "<b>500</b>!";
  // The small scale has to be set before the tween, which starts from it; OutBack goes a little
  // beyond full size before it settles.
  popup.place.scale = {0.7f, 0.7f, 1};
  tweenScale(popup, {1, 1, 1}, 0.4f)->ease(Ease::OutBack);
}

// A town of 100 houses of 50 shapes each, in which ten things turn.
void buildTown(SceneObject& canvas) {
  // The text of one list of shapes, left open here and closed where each house is made. Shape 9,
  // for example, is a poly at x 30 and y 15 with the points 30, 15, 44, 18, 38, 31; even numbers
  // become curves.
  std::string house = "[";
  for (int i = 0; i < 50; ++i) {
    const int x = i % 7 * 15, y = i / 7 * 15;
    house += (i ? ", " : "") + std::string(i % 2 ? "[\"poly\", [" : "[\"curve\", [") + std::to_string(x) +
             ", " + std::to_string(y) + ", " + std::to_string(x + 14) + ", " + std::to_string(y + 3) + ", " +
             std::to_string(x + 8) + ", " + std::to_string(y + 16) +
             (i % 2 ? "], 3, \"coral\", \"sun\"]" : "], \"teal\", \"sea\"]");
  }
  for (int i = 0; i < 100; ++i) {
    SceneObject& object = canvas.createChild("house");
    RectTransform& rect = object.add<RectTransform>();
    rect.m_sizeDelta = {};
    // Ten houses to a row: house 37 stands at x = 7 * 108 - 540 = 216 and y = 900 - 3 * 190 = 330.
    rect.m_anchoredPosition = {float(i % 10 * 108 - 540), float(900 - i / 10 * 190)};
    object.add<Drawing>().m_shapes = make<Shapes>(house + "]", assetPath("").string());
    // The first house of each row turns, ten in all; the other ninety stay still.
    if (i % 10 == 0) tweenTurn(object, 8, 0.7f)->repeat(0, true);
  }
}

struct Screen {
  explicit Screen(const benchmark::State& state)
      : app("",
            {.window = false, .size = {int32_t(state.range(0)), int32_t(state.range(1))}, .touches = {}}) {
    // The theme and the language are in place before anything is built that names a style or shows
    // text.
    Theme::use(Theme::load(assetPath("theme.json")));
    Loc::Initialise(LocalizationSettings::load(assetPath("languages.json")), "en");
    const std::string folder = assetPath("").string();
    Template(*readFile(assetPath("templates/Title.json")), folder).instantiate(app.world().root());
    canvas = &app.world().root().createChild("canvas");
    canvas->add<Canvas>();
    buildHud(*canvas);
    buildBoard(*canvas);
    // These frames run before any timing, so that the work of the first ones is not counted in the
    // results.
    for (int i = 0; i < 200; ++i) app.runFrame();
  }
  App app;
  // Belongs to the world of the app above and is of use only as long as that lives.
  SceneObject* canvas;
};

void sizes(benchmark::internal::Benchmark* benchmark) {
  benchmark->Args({540, 960})->Args({1080, 1920})->Unit(benchmark::kMillisecond);
}

void board(benchmark::State& state) {
  Screen screen(state);
  for (auto _ : state) screen.app.runFrame();
}
BENCHMARK(board)->Apply(sizes);

void town(benchmark::State& state) {
  Theme::use(Theme::load(assetPath("theme.json")));
  App app{"", {.window = false, .size = {}, .touches = {}}};
  SceneObject& canvas = app.world().root().createChild("canvas");
  canvas.add<Canvas>();
  buildTown(canvas);
  for (int i = 0; i < 30; ++i) app.runFrame();
  for (auto _ : state) app.runFrame();
}
BENCHMARK(town)->Unit(benchmark::kMillisecond);

// The map while a finger drags it: every pixel changes with every frame. Counts the time of all cores, which
// must stay under 10 ms.
void map(benchmark::State& state) {
  Theme::use(Theme::load(assetPath("theme.json")));
  App app{"", {.window = false, .size = {}, .touches = {}}};
  SceneObject& canvas = app.world().root().createChild("canvas");
  canvas.add<Canvas>();
  const std::string folder = assetPath("").string();
  SceneObject& town = Template(*readFile(assetPath("templates/pages/Town.json")), folder).instantiate(canvas);
  // Arguments are whole numbers, so the scale comes in thousandths: 575 stands for 0.575.
  const float scale = float(state.range(0)) / 1000;
  town.place.scale = {scale, scale, 1};
  for (int i = 0; i < 60; ++i) app.runFrame();
  int frame = 0;
  for (auto _ : state) {
    // Turns round every 40 frames, so that the map stays near its place however long the
    // measurement lasts: 39 frames to the left bring it to -273, the next 40 to 7, and then it
    // goes left again.
    rectOf(town)->m_anchoredPosition.x += ++frame / 40 % 2 ? 7 : -7;
    app.runFrame();
  }
  // Saves the last frame after the timing is over, to check by eye what was drawn.
  if (const char* file = std::getenv("MAP_PICTURE")) app.picture().savePng(file);
}
BENCHMARK(map)->Arg(575)->Arg(1150)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

void popupOpensOverBoard(benchmark::State& state) {
  Screen screen(state);
  openPopup(*screen.canvas);
  for (auto _ : state) screen.app.runFrame();
}
// The number of frames is fixed because the opening happens only once: at 60 frames a second, 24
// of them are the 0.4 s of the popup's tween. Left to choose, the library could run on and average
// in frames of an open popup.
BENCHMARK(popupOpensOverBoard)->Apply(sizes)->Iterations(24);

void popupOverBoard(benchmark::State& state) {
  Screen screen(state);
  openPopup(*screen.canvas);
  // Lets the popup open first; at 60 frames a second this is 0.5 s, longer than its tween.
  for (int i = 0; i < 30; ++i) screen.app.runFrame();
  for (auto _ : state) screen.app.runFrame();
}
BENCHMARK(popupOverBoard)->Apply(sizes);

}  // namespace
