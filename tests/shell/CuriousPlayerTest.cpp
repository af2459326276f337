/*
 * Lets a simulated player press its way through the whole game without a window, and turns the
 * errors on the console into test failures. The fixture starts a rich player of a higher level in
 * a temporary folder. The seed fixes what the player tries, so that a failure can be repeated.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <optional>

#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "shell/Game.h"
#include "support/ConsoleRecorder.h"
#include "support/CuriousPlayer.h"
#include "support/PlayableBoard.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// The whole game in the hands of a child, while Greet's workshop is open.
//
//   SEED=7 STEPS=5000 build/dev/mirrowen_tests --gtest_filter=*CuriousPlayerTest*
//
// goes on for longer, and tells where it has been. PICTURES=FOLDER shows it, too.
class CuriousPlayerTest : public testing::TestWithParam<int> {
 protected:
  CuriousPlayerTest() {
    // Set before the game is made, so that it keeps its saves in the temporary folder.
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    const Vector2Int size = pictures ? Vector2Int{540, 960} : Vector2Int{270, 480};
    app = make<App>("Mirrowen", App::Options{.window = false, .size = size, .touches = {}});
    dynamic_cast<SettableClock&>(*app->clock()).utc = DateTime(2027, 1, 5);
    if (!pictures) app->stage().drawInterval = 1'000'000;  // nobody looks
    game.emplace(*app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false"});
    // Runs until the town has its controls, since the player and the currencies are needed next.
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
    for (int i = 0; i < 6; ++i) PlayableBoard::levelUp();
    for (const CurrencyId currency : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy}) {
      Injection::Get<CurrencyManager>()->GetCurrency(currency)->SetValue(10'000, true);
    }
  }
  ~CuriousPlayerTest() override { unsetenv("XDG_DATA_HOME"); }

  // The order matters: members go in reverse, the game first, then the app, and the folder with
  // their files last.
  const char* const pictures = std::getenv("PICTURES");
  TemporaryFolder folder;
  Ref<App> app;
  std::optional<Game> game;
};

TEST_P(CuriousPlayerTest, FindsItsWayHomeFromEveryRoom) {
  const ConsoleRecorder console;
  const char* const steps = std::getenv("STEPS");
  const char* const seed = std::getenv("SEED");
  CuriousPlayer player(*app, uint64_t(seed ? std::atoi(seed) : GetParam()));
  if (pictures) player.pictures = pictures;
  player.play(steps ? std::atoi(steps) : 120);
  for (const std::string& error : console.errors) {
    // The album isn't there yet.
    if (error != "Nobody can give a RewardItemCollectionPack yet.") ADD_FAILURE() << error;
  }
  if (!steps) return;
  for (const auto& [place, count] : player.visits()) std::printf("%6d %s\n", count, place.c_str());
  for (const auto& [button, count] : player.presses()) std::printf("%6d   %s\n", count, button.c_str());
}
// The end of the range is not included, so the seeds are 1 and 2.
INSTANTIATE_TEST_SUITE_P(Seeds, CuriousPlayerTest, testing::Range(1, 3));

}  // namespace
}  // namespace mirrowen
