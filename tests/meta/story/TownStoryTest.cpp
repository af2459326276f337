#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>

#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "shell/Game.h"
#include "support/TemporaryFolder.h"
#include "support/TownPlayer.h"
#include "support/Wish.h"

namespace mirrowen {
namespace {

// The game from its very first start, played for the town's sake.
//
//   TOWN_TASKS=200 build/release/mirrowen_tests --gtest_filter=TownStoryTest.*
//
// decorates the whole town. TOWN_DATA=FOLDER leaves the game there, for ./play to go on with.
class TownStoryTest : public testing::Test {
 protected:
  TownStoryTest() {
    const char* const kept = std::getenv("TOWN_DATA");
    setenv("XDG_DATA_HOME", kept ? kept : folder.path.c_str(), 1);
    start();
  }
  ~TownStoryTest() override { unsetenv("XDG_DATA_HOME"); }

  void start() {
    game.reset();
    app = make<App>("Mirrowen", App::Options{.window = false, .size = {270, 480}, .touches = {}});
    app->stage().drawInterval = 61;  // nobody looks
    game.emplace(*app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false"});
    // Progress is loaded beside the frames, which come faster here than on a device.
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
  }

  TemporaryFolder folder;
  Ref<App> app;
  std::optional<Game> game;
};

TEST_F(TownStoryTest, EveryPlaceLooksAsThePlayerChoseAlsoTheNextDay) {
  TownPlayer player(*app, 5);
  player.play(wish("TOWN_TASKS", 4));
  EXPECT_GE(player.looks().size(), 2u);
  start();
  player.checkLooks();
}

}  // namespace
}  // namespace mirrowen
