/*
 * Runs the game without a window on a board named in its options, with no town in between, until
 * its grid is ready. It then clears the board by marking every blocker dead, and leaves through
 * the button that goes back, which has to close the stage.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "board/screen/GridBackToMetaButtonController.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/Injection.h"
#include "shell/Game.h"
#include "support/ConsoleRecorder.h"
#include "support/Finger.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

TEST(GameplayModuleTest, ABoardCanBePlayedOnItsOwn) {
  const TemporaryFolder folder;
  // Set before the app and the game exist, so that whatever they keep lands in the temporary
  // folder.
  setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
  App app("Mirrowen", {.window = false, .size = {270, 480}, .touches = {}});
  {
    // The inner block ends the game before the app that it runs on.
    const Game game(app, Game::Options{{}, "terms.required = false\nplay.board = toyWorkshop"});
    const auto isReady = [] {
      const auto* handler = Injection::Get<IGridHandler>();
      return handler && handler->isReady();
    };
    // The limit makes a board that never gets ready fail below instead of hanging here.
    for (int i = 0; i < 20'000 && !isReady(); ++i) app.runFrame();
    ASSERT_TRUE(isReady());
    EXPECT_EQ(Injection::Get<IBoardManager>()->definition()->id(), "toyWorkshop");

    const Finger finger(app);
    finger.wait(60);
    const ConsoleRecorder console;
    for (GameEntity* item : Injection::Get<Contexts>()->game().GetEntities()) {
      if (item->has<BlockerComponent>()) item->set<DeadComponent>();
    }
    finger.wait(180);
    EXPECT_EQ(std::ranges::count(console.messages, "The board was cleared with 0 merges, after 0 minutes"),
              1);
    finger.tap(*app.world().root().findBelow<GridBackToMetaButtonController>()->object().child("button"));
    finger.wait(60);
    EXPECT_TRUE(app.stage().isClosing);
  }
  unsetenv("XDG_DATA_HOME");
}

}  // namespace
}  // namespace mirrowen
