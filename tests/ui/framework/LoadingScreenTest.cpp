/*
 * Checks which loading screen is seen, what it lets through while it fades, and how often pictures
 * are drawn meanwhile. The controller is made under the world's root, given its default template
 * and then initialized, which already shows the default screen. The last test calls the monitor
 * directly, without a controller.
 */
#include "engine/Files.h"
#include "engine/canvas/Button.h"
#include "state/QualitySettings.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/LoadingScreenMonitor.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {
namespace {

TEST_F(ScreenTest, LoadingScreensStandInForEachOtherAndGoAltogether) {
  const auto templateOf = [](const char* name) {
    return make<Template>(std::string(R"({"LoadingScreen": {}, "name": ")") + name + "\"}", "");
  };
  auto& loading = world->root().createChild("loading").add<MoravelLoadingScreenController>();
  loading.m_templateDefaultLoadingScreen = TemplateOf<LoadingScreen>(templateOf("default"));
  loading.Initialize();
  // Lets five frames pass before looking, so that replaced screens are gone, then lists the names
  // of the screens found below the root canvas. A leftover screen would show up as a second name.
  const auto seen = [&] {
    frames(5);
    std::string names;
    for (const LoadingScreen* screen : loading.rootCanvas().object().findAllBelow<LoadingScreen>()) {
      names += screen->object().name + " ";
    }
    return names;
  };
  EXPECT_EQ(seen(), "default ");
  for (const char* name : {"a", "b"}) {
    // The later custom screen removes the earlier one as well as the default; null brings the
    // default back.
    loading.SetCustomLoadingScreen(templateOf(name)->instantiate(world->root()).find<LoadingScreen>());
  }
  EXPECT_EQ(seen(), "b ");
  loading.SetCustomLoadingScreen(nullptr);
  EXPECT_EQ(seen(), "default ");

  bool wasThere = false;
  // Notes, at the moment of the event, whether the canvas is already active. It starts as false,
  // so an event that never comes fails the test too.
  loading.onShow.add(*world, [&](IUiShowHide&) { wasThere = loading.rootCanvas().object().activeSelf(); });
  loading.HideLoadingScreen();
  frames(5);
  EXPECT_FALSE(loading.rootCanvas().object().activeSelf());
  loading.ShowLoadingScreen();
  EXPECT_TRUE(wasThere);
  EXPECT_EQ(seen(), "default ");
}

TEST_F(ScreenTest, WhatIsBehindALoadingScreenCanBeTouchedWhileThatFades) {
  const auto& behind = build<Canvas>(R"({ "Canvas": {}, "children": [
      { "name": "button", "RectTransform": { "sizeDelta": [200, 200] }, "Panel": {}, "Button": {} } ] })");
  int touches = 0;
  behind.object().findBelow<Button>()->clicked.add(*world, [&] { ++touches; });
  auto& loading = world->root().createChild("loading").add<MoravelLoadingScreenController>();
  loading.m_templateDefaultLoadingScreen = TemplateOf<LoadingScreen>(make<Template>(
      R"({ "template": "templates/frames/Fading", "LoadingScreen": {}, "Panel": {},
           "RectTransform": { "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0] } })",
      assetPath("")));
  loading.Initialize();
  frames(20);
  // The frame lets the last change take effect before the tap at a point on the button. The count
  // is reset, so each call gives only its own touches.
  const auto touch = [&] {
    frames();
    tap({540, 960});
    return std::exchange(touches, 0);
  };
  EXPECT_EQ(touch(), 0);
  loading.HideLoadingScreen();
  // The screen stops catching taps as soon as it is told to hide, though it can still be seen.
  // Showing it again in the middle of the fade blocks them again.
  EXPECT_EQ(touch(), 1);
  EXPECT_TRUE(loading.isVisible());
  loading.ShowLoadingScreen();
  EXPECT_EQ(touch(), 0);
}

// While it loads, nobody needs many pictures.
TEST_F(ScreenTest, WhatHasBeenLoadedMovesSmoothly) {
  Injection::Map<QualitySettings>(make<QualitySettings>(8192, 8));
  LoadingScreenMonitor monitor;
  const int smooth = stage->drawInterval;
  monitor.LoadingScreenDisplayed();
  // A larger interval means fewer pictures while loading; afterwards exactly the earlier value has
  // to come back.
  EXPECT_GT(stage->drawInterval, smooth);
  monitor.LoadingScreenHidden();
  EXPECT_EQ(stage->drawInterval, smooth);
}

}  // namespace
}  // namespace mirrowen
