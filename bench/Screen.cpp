// How long the canvas takes to draw the busiest screen of the game, on one core: a board of 63 pictures that
// all turn and breathe, under a popup that has just opened. A frame must stay under 16 ms.

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "engine/SceneObject.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Painter.h"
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
    item.add<Image>().m_picture = Picture::load("assets/pictures/" + name + ".webp");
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

}  // namespace

int main() {
  Theme::use(Theme::load("assets/theme.json"));
  if (!Picture::load("assets/pictures/tulip.webp")) {
    std::puts("The pictures are missing: run scripts/pictures, and start this in the top folder.");
    return 1;
  }
  const Ref<World> world = make<World>();
  const Ref<Stage> stage = make<Stage>(*world);
  Surface surface(1080, 1920);
  Painter painter;
  world->layout.add(*stage, [&] { stage->layOut(); });
  world->draw.add(*stage, [&] {
    painter.begin(surface, {0.7f, 0.9f, 0.95f, 1});
    stage->draw(painter);
    painter.end();
  });
  SceneObject& canvas = world->root().createChild("canvas");
  canvas.add<Canvas>();
  buildBoard(canvas);

  const auto measure = [&](const char* what, int frames) {
    std::vector<double> times;
    for (int i = 0; i < frames; ++i) {
      const std::clock_t start = std::clock();
      world->runFrame(TimeSpan::fromSeconds(1 / 60.0));
      times.push_back(double(std::clock() - start) * 1000 / CLOCKS_PER_SEC);
    }
    std::sort(times.begin(), times.end());
    std::printf("%-28s median %5.2f ms, 95 %% under %5.2f ms, longest %5.2f ms\n",
                what,
                times[times.size() / 2],
                times[times.size() * 95 / 100],
                times.back());
    return times[times.size() / 2];
  };
  measure("board, first frames", 30);
  measure("board", 300);
  openPopup(canvas);
  const double opening = measure("popup opens over the board", 24);
  const double open = measure("popup over the board", 300);
  return std::max(opening, open) < 16 ? 0 : 1;
}
