#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/CurrencyManager.h"
#include "foundation/Injection.h"
#include "meta/ITutorialManager.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackOpening.h"
#include "meta/hud/MetaHudController.h"
#include "shell/Game.h"
#include "support/AlbumPlayer.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {
namespace {

// The game from its very first start, for somebody who only wants the cards.
class AlbumTest : public testing::Test {
 protected:
  AlbumTest() {
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    start();
  }
  ~AlbumTest() override { unsetenv("XDG_DATA_HOME"); }

  void start() {
    game.reset();
    app = make<App>("Mirrowen", App::Options{.window = false, .size = {270, 480}, .touches = {}});
    game.emplace(*app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false"});
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
    for (int i = 0; i < 200; ++i) app->runFrame();
  }

  TemporaryFolder folder;
  Ref<App> app;
  std::optional<Game> game;
};

TEST_F(AlbumTest, FillsUpPaysAndTurnsGold) {
  for (const auto* lesson : {CollectionManager::config()->m_duplicatePointReceivedTutorial.value(),
                             CollectionManager::config()->m_sameCardMultipleTutorial.value()})
    Injection::Need<ITutorialManager>().SetTutorialCompleted(CmsId(*lesson->m_identifier.value()));
  const auto market = []() -> const RoomDefinition& {
    return *CMS::collection()->m_rooms->GetById("market");
  };
  const auto progress = [&] { return Injection::Need<CollectionManager>().GetProgress(market()); };
  AlbumPlayer player(*app);
  int packs = 0;
  while (progress().owned < progress().cards && packs < 15 && !HasFailure()) {
    for (int i = 0; i < 4; ++i) GivePack("treasure");
    for (int i = 0; i < 120; ++i) app->runFrame();
    player.play();
    ++packs;
  }
  EXPECT_EQ(progress().owned, progress().cards) << "after four packs " << packs << " times";
  const auto& collection = Injection::Need<CollectionManager>();
  EXPECT_TRUE(collection.HasTakenAlbumPrize(market()));
  EXPECT_FALSE(collection.HasNews());

  // What is left over turns the first card gold.
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::CollectionPoints)->SetValue(200, true);
  GivePack("pocketful");
  for (int i = 0; i < 120; ++i) app->runFrame();
  player.play();
  EXPECT_GT(progress().prestiged, 0);
  const int32_t gold = progress().prestiged;
  start();
  EXPECT_EQ(progress().prestiged, gold);
  EXPECT_TRUE(Injection::Need<CollectionManager>().HasTakenAlbumPrize(market()));
}

}  // namespace
}  // namespace mirrowen
