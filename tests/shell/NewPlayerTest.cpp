#include <gtest/gtest.h>

#include <cstdlib>
#include <utility>

#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/orders/OrderEvents.h"
#include "board/rules/MergeUtils.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "engine/App.h"
#include "engine/Random.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Surface.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "shell/Game.h"
#include "support/TemporaryFolder.h"
#include "ui/input/UIInputInterceptor.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

// Somebody who has just got the game. They know nothing, touch what can be seen, and try whatever lies there
// until something happens: buttons first, then two equal things, then what looks as if it gives more.
class NewPlayerTest : public testing::Test {
 protected:
  void frames(int count) {
    for (int i = 0; i < count; ++i) app.runFrame();
  }
  void tap(Vector2 place) {
    app.stage().pointerDown(0, place);
    frames(2);
    app.stage().pointerUp(0, place);
    frames(30);
  }
  void drag(Vector2 from, Vector2 to) {
    app.stage().pointerDown(0, from);
    frames(2);
    app.stage().pointerMove(0, to);
    frames(2);
    app.stage().pointerUp(0, to);
    frames(30);
  }

  // Null while no board can be played on.
  static const IGridHandler* board() {
    const auto* handler = Injection::Get<IGridHandler>();
    return handler && handler->isReady() ? handler : nullptr;
  }
  static Vector2 middleOf(const SceneObject& object) { return UILayerUtil::CalculateScreenCenter(object); }

  // Lessons and popups darken all that they are not about.
  bool isLit(Vector2 place) const {
    const Surface& picture = app.picture();
    const int x = int(place.x), y = picture.height() - 1 - int(place.y);
    if (x < 0 || y < 0 || x >= picture.width() || y >= picture.height()) return false;
    return (picture.row(y)[x] >> 8 & 0xFF) > 0xA8;
  }

  // What lies there, under the glass that keeps touches off now and then.
  const Button* buttonAt(Vector2 place) {
    for (const Graphic* touched : app.stage().graphicsAt(place)) {
      if (!touched->object().find<UIInputInterceptor>()) return touched->object().findAbove<Button>();
    }
    return nullptr;
  }
  // By the name that its template gives it.
  bool press(std::string_view name) {
    for (const Button* button : app.world().root().findAllBelow<Button>()) {
      const Vector2 place = middleOf(button->object());
      if (button->object().name != name || buttonAt(place) != button) continue;
      // What is drawn on it may be dark itself.
      const auto corners = rectOf(button->object())->worldCorners();
      const Vector2 toCorner{(corners[2].x - place.x) * 0.6f, (corners[2].y - place.y) * 0.6f};
      if (!isLit(place) && !isLit(place + toCorner) && !isLit(place - toCorner)) continue;
      tap(place);
      return true;
    }
    return false;
  }

  struct Item {
    const GameEntity* entity;
    Vector2 place;
  };
  // In any order.
  std::vector<Item> items() {
    std::vector<Item> all;
    for (const GameGridNode* node : board()->grid()->GetNodes()) {
      const GameEntity* item = GameMatcherCache::SelectableFilter().First(*node);
      const Vector2 cell{float(node->position.x), float(node->position.y)};
      const Vector2 place = board()->gridLayout()->GridToScreen(cell);
      const Vector2 corner = board()->gridLayout()->GridToScreen(cell + Vector2{0.3f, 0.3f});
      if (item && isLit(corner)) all.push_back({item, place});
    }
    for (size_t i = all.size(); i > 1; --i) std::swap(all[i - 1], all[size_t(random.between(0, int32_t(i)))]);
    return all;
  }
  // Mostly not what a customer waits for.
  bool merge() {
    const std::vector<Item> all = items();
    const bool sparesWanted = random.unit() < 0.7f;
    for (const Item& a : all) {
      for (const Item& b : all) {
        if (a.entity == b.entity || !a.entity->has<DraggableComponent>() ||
            (sparesWanted && a.entity->has<GoalTargetComponent>()) ||
            !MergeUtils::CanEntitiesNormalMerge(*a.entity, *b.entity))
          continue;
        drag(a.place, b.place);
        return true;
      }
    }
    return false;
  }
  bool tapGenerator() {
    for (const Item& item : items()) {
      if (!item.entity->has<GeneratorComponent>()) continue;
      tap(item.place);
      return true;
    }
    return false;
  }

  void play() {
    for (const char* name : {"collect", "finish", "go", "main", "begin", "toBoard"}) {
      if (press(name)) return;
    }
    if (!board()) return tap(app.stage().size() * 0.5f);
    // A shortcut beside the customers is worth a try, too.
    if (random.unit() < 0.15f && press("card")) return;
    if ((random.unit() < 0.3f && tapGenerator()) || merge() || tapGenerator()) return;
    frames(30);
  }

  struct NewDevice {
    NewDevice() { setenv("XDG_DATA_HOME", folder.path.c_str(), 1); }
    ~NewDevice() { unsetenv("XDG_DATA_HOME"); }
    TemporaryFolder folder;
  } device;
  App app{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
  Game game{app};
  Random random{1};
};

TEST_F(NewPlayerTest, ServesThreeCustomersByTheButtonsAlone) {
  while (!Injection::Get<EventDispatcher>()) frames(1);
  int served = 0;
  Injection::Get<EventDispatcher>()->Add<OrderCompletedEvent>(app.world(), [&](const auto&) { ++served; });
  for (int i = 0; i < 400 && served < 3; ++i) play();
  EXPECT_EQ(served, 3);
}

}  // namespace
}  // namespace mirrowen
