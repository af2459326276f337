#include "ui/ScreenFixture.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {
namespace {

TEST_F(ScreenTest, LoadingScreensStandInForEachOtherAndGoAltogether) {
  const auto templateOf = [this](const char* name) {
    return make<Template>(std::string(R"({"LoadingScreen": {}, "name": ")") + name + "\"}", "", types);
  };
  auto& loading = world->root().createChild("loading").add<MoravelLoadingScreenController>();
  loading.m_templateDefaultLoadingScreen = TemplateOf<LoadingScreen>(templateOf("default"));
  loading.Initialize();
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
    loading.SetCustomLoadingScreen(templateOf(name)->instantiate(world->root()).find<LoadingScreen>());
  }
  EXPECT_EQ(seen(), "b ");
  loading.SetCustomLoadingScreen(nullptr);
  EXPECT_EQ(seen(), "default ");

  bool wasThere = false;
  loading.onShow.add(*world, [&](IUiShowHide&) { wasThere = loading.rootCanvas().object().activeSelf(); });
  loading.HideLoadingScreen();
  frames(5);
  EXPECT_FALSE(loading.rootCanvas().object().activeSelf());
  loading.ShowLoadingScreen();
  EXPECT_TRUE(wasThere);
  EXPECT_EQ(seen(), "default ");
}

}  // namespace
}  // namespace mirrowen
