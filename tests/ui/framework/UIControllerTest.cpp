/*
 * Checks how a screen builds and arranges its layers, which components hear from it, how far its
 * layers keep from the covered edges of a device, and how a named element is found in them. The
 * screen comes from the fixture and is not initialized yet, so the tests first prepare what must
 * be there beforehand, call Initialize(), and only then ask for layers. The safe area is tested
 * twice: as plain arithmetic through CalculateSafeArea(), and as the rectangles that the finished
 * layers take up.
 */
#include "engine/Device.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/IUIControllerComponent.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

TEST_F(ScreenTest, OrdersItsLayersFromBackToFront) {
  screen->Initialize();
  // Created last but expected between Store and Settings, so the place in the row comes from the
  // order 1100 and not from the time of creation.
  static const UILayerDefinition banners{"Banners", UILayerPurpose::HUD, 1100, true};
  screen->CreateLayer(banners);
  screen->SortLayers();
  std::string order;
  for (const Ref<SceneObject>& layer : screen->rootCanvas().object().children()) order += layer->name + " ";
  EXPECT_EQ(order, "Background DefaultHUD Popups Store Banners Settings SystemPopups ");
  // Both calls are mistakes of the caller: a definition may have one layer per screen, and a
  // screen is initialized once.
  EXPECT_THROW(screen->CreateLayer(banners), std::logic_error);
  EXPECT_THROW(screen->Initialize(), std::logic_error);
}

// Counts the calls it gets and intercepts input at whatever position. WillInterceptInput() of the
// screen therefore tells whether a curtain is registered at that moment.
class Curtain final : public Component, public IUIControllerComponent, public IUIInputFilter {
 public:
  void Initialize(MoravelUIController&) override { ++initialized; }
  void OnSortLayers() override { ++sorted; }
  bool WillInterceptInput(Vector2) override { return true; }
  int initialized = 0, sorted = 0;
};

TEST_F(ScreenTest, ComponentsComeAndGoWhileItRuns) {
  // Sits on the screen's own object before Initialize(), which finds it there without a call to
  // RegisterControllerComponent().
  auto& early = screen->object().add<Curtain>();
  screen->Initialize();
  screen->UnregisterControllerComponent(early);
  EXPECT_FALSE(screen->WillInterceptInput({500, 500}));
  auto& late = world->root().createChild("curtain").add<Curtain>();
  screen->RegisterControllerComponent(late);
  // The second registration must change nothing. Otherwise the counts of late below would be 2
  // instead of 1.
  screen->RegisterControllerComponent(late);
  EXPECT_TRUE(screen->WillInterceptInput({500, 500}));
  screen->SortLayers();
  // One sum for both counters: it would be 3 if the SortLayers() above still reached the component
  // that was unregistered.
  EXPECT_EQ(early.initialized + early.sorted, 2);
  EXPECT_EQ(late.initialized, 1);
  EXPECT_EQ(late.sorted, 1);
  // Destroyed without being unregistered first; the screen has to drop it by itself.
  late.object().destroy();
  EXPECT_FALSE(screen->WillInterceptInput({500, 500}));
}

// Maps a device whose screen is covered at these edges, in pixels. The tests call it before
// Initialize(), so that the layers meet this device from the start.
static void cover(Insets edges) {
  const auto device = make<Device>();
  device->coveredEdges = edges;
  Injection::Map<Device>(device);
}

TEST_F(ScreenTest, KeepsLayersClearOfNotches) {
  stage->setSize({2160, 3840});
  cover({.left = 10, .right = 0, .top = 200, .bottom = 100});
  screen->Initialize();
  const auto area = [this](const UILayerDefinition& layer) {
    return UILayerUtil::CalculateScreenRect(screen->GetLayer(layer)->object());
  };
  // The rectangle starts at the bottom left: x = 10, y = 100, width 2160 - 10 = 2150, height 3840
  // - 200 - 100 = 3540. The Background layer ignores the insets and fills the stage.
  EXPECT_EQ(area(DefaultLayers::Popups), (Rect{10, 100, 2150, 3540}));
  EXPECT_EQ(area(DefaultLayers::Background), (Rect{0, 0, 2160, 3840}));
  // Another window, the same notch.
  stage->setSize({1080, 1920});
  // The layers adapt as frames pass. The insets stay in device pixels and do not shrink with the
  // window: 1080 - 10 = 1070 and 1920 - 300 = 1620.
  frames(2);
  EXPECT_EQ(area(DefaultLayers::Popups), (Rect{10, 100, 1070, 1620}));
}

TEST(SafeArea, AddsTheGamesOwnInsetsOnNotchedScreens) {
  UIScreenSettings settings;
  settings.saveAreaOffset = {.left = 10, .right = 10, .top = 20, .bottom = 20};
  settings.referenceResolution = {1080, 1920};
  const Vector2Int screen{2160, 3840};
  const Insets notch{.left = 0, .right = 0, .top = 100, .bottom = 0};
  const Insets both{.left = 20, .right = 20, .top = 140, .bottom = 40};
  // The offsets are in units of the reference resolution, here 2160 / 1080 = 2 pixels each. The
  // top gets 100 + 2 * 20 = 140, and left and right get 2 * 10 = 20.
  EXPECT_EQ(CalculateSafeArea(notch, screen, settings), both);
  EXPECT_EQ(CalculateSafeArea(notch, screen, settings), both);  // and not more each time
  // Without a covered edge the offsets are not added either.
  EXPECT_EQ(CalculateSafeArea({}, screen, settings), Insets());
  // An area in the settings replaces the reported one as a whole: the notch of 100 at the top no
  // longer counts.
  settings.safeArea.bottom = 7;
  settings.saveAreaOffset = {.left = 5, .right = 7, .top = 0, .bottom = 0};
  settings.referenceResolution = {4320, 0};
  // 2.5 and 3.5 pixels go to the even neighbour.
  EXPECT_EQ(CalculateSafeArea(notch, screen, settings),
            (Insets{.left = 2, .right = 4, .top = 0, .bottom = 7}));
}

TEST(SafeArea, FollowsWhatIsKnownOfTheDevice) {
  struct Case {
    const char* name;
    UIScreenSettings known;
    Vector2Int screen;
    Insets result;
  };
  // In the order left, right, top, bottom, as in the results below.
  const Insets reported{0, 0, 80, 20};
  for (const Case& c : {Case{"nothing", {}, {1080, 1920}, reported},
                        Case{"own area", {{10, 20, 30, 40}, false, {}, {}}, {1080, 1920}, {10, 20, 30, 40}},
                        Case{"no area at all", {{}, true, {9, 9, 9, 9}, {}}, {1080, 1920}, {}},
                        Case{"halves", {{}, false, {5, 7, 5, 7}, {1080, 1920}}, {540, 960}, {2, 4, 82, 24}},
                        Case{"unscaled", {{}, false, {5, 7, 5, 7}, {0, 960}}, {540, 1920}, {5, 7, 90, 34}}}) {
    // "halves" scales by 540 / 1080 = 0.5, so 2.5 becomes 2 and 3.5 becomes 4. In "unscaled" the
    // reference width is 0, which leaves 5 and 7 as they are, while the height still doubles: 80 +
    // 2 * 5 = 90 and 20 + 2 * 7 = 34.
    EXPECT_EQ(CalculateSafeArea(reported, c.screen, c.known), c.result) << c.name;
  }
}

TEST_F(ScreenTest, BackgroundsReachTheEdgesThatTheirLayerKeepsClearOf) {
  cover({.left = 0, .right = 0, .top = 100, .bottom = 50});
  screen->object().add<MoravelSafeAreaSolver>();
  screen->Initialize();
  SceneObject& background = screen->GetLayer(DefaultLayers::Popups)->object().createChild("background");
  needRect(background).fillParent();
  background.add<SafeAreaExpandBehaviour>();
  // Switching it off and on again must not stretch it a second time beyond the stage.
  background.setActive(false);
  background.setActive(true);
  EXPECT_EQ(needRect(background).worldCorners()[0], (Vector3{0, 0, 0}));
  EXPECT_EQ(needRect(background).worldCorners()[2], (Vector3{1080, 1920, 0}));
}

TEST_F(ScreenTest, FindsWhatTutorialsPointAt) {
  auto& root = world->root().createChild("game").add<OstrelUIController>();
  root.Initialize();
  const UILayerDefinition& hud = OstrelUIController::Layers::CoreHUD;
  SceneObject& layer = root.GetLayer(hud)->object();
  SceneObject& panel = layer.createChild("BigShopPanel");
  SceneObject& content = panel.createChild("view").createChild("Content");
  SceneObject& row = content.createChild("row");
  // Made before "Buy" on purpose: the search with a star takes the first child whose name begins
  // with the text.
  row.createChild("BuyTab");
  row.createChild("Buy");
  const struct {
    const char *name, *path, *found;
  } cases[] = {
      {"Shop", "", "BigShopPanel"},
      {"Shop", "Content", "Content"},
      {"Shop", "view/Content/row/Buy", "Buy"},
      // One whose name begins so comes first.
      {"Shop", "Content/*Buy", "BuyTab"},
      {"Shop", "view/Content*row/Buy", "Buy"},
      {"Shop", "view/Content/*Sell", ""},
      {"Tab", "", ""},
      {" ", "", ""},
  };
  for (const auto& c : cases) {
    // The name may be a part of the panel's name, and the path may start further down than the
    // panel's children. "Tab" finds nothing although BuyTab contains it, because without a path
    // the search does not go down that far. A path that leads nowhere gives null, not the panel.
    const SceneObject* found = root.FindElement(hud, c.name, c.path);
    EXPECT_EQ(found ? found->name : "", c.found) << c.name << ", " << c.path;
  }

  // A closed popup that is kept has the same parts as the one that is open.
  const UILayerDefinition& popups = DefaultLayers::Popups;
  SceneObject& all = root.GetLayer(popups)->object();
  SceneObject& closed = all.createChild("closed");
  closed.createChild("main");
  closed.setActive(false);
  const SceneObject& button = all.createChild("open").createChild("main");
  // Compares addresses, since both candidates are called "main". The closed one was created first
  // and would win if inactive objects counted.
  EXPECT_EQ(root.FindElement(popups, "", "main"), &button);
}

}  // namespace
}  // namespace mirrowen
