/*
 * Drives the save system from outside: a game is built over a temporary folder, changed, and built
 * again over the same folder, so that what the second one holds must have come from the disk.
 * start() does the building and can be called again within a test to stand for a restart; it also
 * sets the count of save answers to zero once the load has settled. The two tests at the end work
 * on models alone, without a game or a folder.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "save/CoreStateDiffTrackingModel.h"
#include "save/ModelManager.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "services/ILocalStorageService.h"
#include "support/ConsoleRecorder.h"
#include "support/FilledRecord.h"
#include "support/KilledRun.h"
#include "support/SavedGame.h"

namespace mirrowen {
namespace {

class ModelManagerTest : public testing::Test {
 protected:
  void start() {
    // Assigning alone would build the new game while the old one still lives on the same folder.
    game.reset();
    game = std::make_unique<SavedGame>(folder.path);
    game->load();
    game->models->onSaveResponse.add(*game->models, [this](auto&) { ++writes; });
    // Lets whatever the load itself wants saved go out first, so that writes counts only what the
    // test does.
    game->wait(6);
    writes = 0;
  }
  CurrencyModel& currency() { return game->models->find<PlayerModel>()->currency; }
  void earn(float coins) {
    currency().SetValueExplicit(CurrencyId::Coins, currency().GetValue(CurrencyId::Coins) + coins);
    currency().RegisterChange();
  }
  float coins() { return currency().GetValue(CurrencyId::Coins); }

  // Declared before game and so destroyed after it: the folder is still there while the game ends.
  TemporaryFolder folder;
  std::unique_ptr<SavedGame> game;
  int writes = 0;
};

TEST_F(ModelManagerTest, AFreshInstallMakesItsFilesAndARestartFindsTheBalance) {
  start();
  for (const char* name : {"Player", "Gameplay", "Registry", "CoreStateDiff", "IdentityLink"}) {
    EXPECT_TRUE(std::filesystem::exists(folder.path / "Models" / (std::string(name) + ".dat"))) << name;
  }
  earn(40);
  // Just over the pause after which a change is written; the next test still sees nothing written
  // after 0.9 seconds.
  game->wait(1.3);
  start();
  EXPECT_EQ(coins(), 40);
}

TEST_F(ModelManagerTest, WritesOnceForManyChanges) {
  start();
  earn(1);
  earn(1);
  game->wait(0.9);
  EXPECT_EQ(writes, 0);
  game->wait(3);
  EXPECT_EQ(writes, 1);

  // Without a pause, when the longest time is over.
  for (int i = 0; i < 49; ++i) {
    earn(1);
    game->wait(0.1);
  }
  // 49 rounds of 0.1 seconds make 4.9, with no pause long enough among them, so the count is still
  // that of the first write. Three more rounds make 5.2, past the longest time, and the write
  // comes though the changes go on.
  EXPECT_EQ(writes, 1);
  for (int i = 0; i < 3; ++i) {
    earn(1);
    game->wait(0.1);
  }
  EXPECT_EQ(writes, 2);
}

TEST_F(ModelManagerTest, AChangeInTheLastMomentSurvives) {
  start();
  earn(1);
  game->models->OnApplicationPause();
  start();
  EXPECT_EQ(coins(), 1);
  // Before the meta game is built anew.
  earn(1);
  // Neither a pause nor a wait follows the earning, so the 2 coins must be written by switching
  // saving off or by Reset() before it empties the models. The 0 that Reset() leaves in memory
  // must not reach the file.
  game->models->setEnableSaving(false);
  game->models->Reset();
  EXPECT_EQ(coins(), 0);
  game->load();
  EXPECT_EQ(coins(), 2);
}

// What an event gives may come before anybody touches its board.
TEST_F(ModelManagerTest, WhatWaitsForAnEventsBoardIsSavedAfterARestartToo) {
  start();
  game->models->find<GameplayModel>()->boards().CreateBoard("fair");
  game->wait(2);
  const auto waiting = [this]() -> ItemQueueModel& {
    return game->models->find<GameplayModel>()->boards().GetBoard("fair")->itemQueue();
  };
  start();
  // SetQueuedItems has to get the board saved by itself: no change is registered here, and the
  // board has come from the save without being used yet.
  waiting().SetQueuedItems({make<GameplayGameEntityItemQueueDto>()});
  game->wait(2);
  start();
  EXPECT_EQ(waiting().GetQueuedItems().size(), 1u);
}

TEST_F(ModelManagerTest, WhatWasDeletedStaysAway) {
  start();
  earn(5);
  game->models->OnApplicationPause();
  game->models->DeleteAllModels();
  earn(5);
  game->models->OnApplicationPause();
  start();
  EXPECT_EQ(coins(), 0);
}

// The device was full for a moment: a slot of the storage is in one file, what was paid for it in another.
TEST_F(ModelManagerTest, WhatCouldNotBeWrittenGoesWithTheNextSave) {
  start();
  const auto storage = [this]() -> InventoryModel& {
    return game->models->find<GameplayModel>()->boards().defaultBoard().inventory();
  };
  ConsoleRecorder console;
  bool& failsToSave = IServiceManager::Find<ILocalStorageService>()->Hooks().failsToSave;
  failsToSave = true;
  storage().setUnlockedInventorySlots(9);
  game->wait(2);
  failsToSave = false;
  // Touches the player's model only. That the slots are saved too shows that the model whose write
  // failed was kept for the next save.
  earn(1);
  game->wait(2);
  start();
  EXPECT_EQ(coins(), 1);
  EXPECT_EQ(storage().unlockedInventorySlots(), 9);
}

// What analytics count is in a file that can't be written any more.
TEST_F(ModelManagerTest, ProgressIsSavedThoughSomethingElseCanNotBe) {
  start();
  ConsoleRecorder console;
  const BadSector bad(folder.path / "Models/draft/CoreStateDiff.dat", BadSector::Refuses::Writing);
  // Can't be written until bad goes at the end of the test; the coins must get through all the
  // same.
  game->models->find<CoreStateDiffTrackingModel>()->ModelChanged();
  game->wait(2);
  earn(1);
  game->wait(2);
  start();
  EXPECT_EQ(coins(), 1);
}

TEST_F(ModelManagerTest, WhoHasLeftIsNotSavedAnyMore) {
  start();
  const Ref<PlayerModel> player(game->models->find<PlayerModel>());
  earn(5);
  // The 5 coins are still waiting to be saved. Leaving must drop them, and the change reported
  // afterwards must not bring them back.
  game->models->Deregister(player);
  player->currency.RegisterChange();
  game->wait(6);
  EXPECT_EQ(writes, 0);
  start();
  EXPECT_EQ(coins(), 0);
}

TEST_F(ModelManagerTest, WhatIsKeptBackUntilTheSaveGoesWithIt) {
  start();
  game->models->onSaving.add(*game->models, [this] {
    if (coins() == 0) earn(7);
  });
  game->models->find<GameplayModel>()->RegisterChange();
  game->models->SaveQueued();
  game->models->onSaving.clear();
  EXPECT_EQ(writes, 1);
  start();
  EXPECT_EQ(coins(), 7);
}

TEST_F(ModelManagerTest, AModelThatWasNotLoadedLeavesItsFileAlone) {
  start();
  earn(5);
  game->wait(2);
  game.reset();
  // Built without start(), because load() must be left out: these models have never read their
  // files, and a forced save must not put their state over the 5 coins.
  game = std::make_unique<SavedGame>(folder.path);
  game->models->setEnableSaving(true);
  game->models->ForceSave(true);
  start();
  EXPECT_EQ(coins(), 5);
}

TEST_F(ModelManagerTest, GoesOnWithoutAFileThatNobodyCanRead) {
  start();
  game.reset();
  std::filesystem::remove_all(folder.path / "Models");
  std::filesystem::create_directory(folder.path / "Models");
  std::ofstream(folder.path / "Models" / "Player.dat") << std::string(20000, 'x');
  {
    ConsoleRecorder console;
    start();
    EXPECT_FALSE(console.errors.empty());
  }
  EXPECT_FALSE(game->models->find<PlayerModel>()->IsLoaded());
  // The model is not loaded here either, but its file was tried and given up, so unlike in the
  // test above its changes must be saved.
  earn(3);
  game->wait(2);
  start();
  EXPECT_EQ(coins(), 3);
}

// Offers for newcomers, and what is for those who have played for long, go by it.
TEST(PlayerModel, HasPlayedSinceItsFirstSession) {
  const auto player = make<PlayerModel>();
  player->Initialize();
  for (const int day : {1, 9})
    player->behaviour.StartSession(Guid::unique().toString(), DateTime(2026, 1, day));
  EXPECT_EQ(player->InstallTime(), DateTime(2026, 1, 1));
}

// What one version of the game saves, the next must still have after its own first save, whether it knows
// what to do with it or not.
TEST(PlayerModel, KeepsAllThatWasSaved) {
  for (const Ref<IPersistentModel>& model :
       {Ref<IPersistentModel>(make<PlayerModel>()), Ref<IPersistentModel>(make<GameplayModel>())}) {
    const Ref<VeskItem> saved = filledRecord(model->GetDtoType());
    if (auto* player = dynamic_cast<PlayerModelDto*>(saved.get())) {
      player->m_drops.reset();
      player->m_playerFeatures.reset();
      player->m_purchases.reset();
      player->m_hasGrantedNotificationsPermissionLocally = false;
      player->m_tipJar->m_activeTipJarId = Guid::unique().toString();
    }
    model->Initialize();
    model->LoadFromDto(*VeskDataVersion::Wrap(saved));
    const Ref<VeskItem> first = model->SaveToDto();
    for (const Field& field : saved->recordType().fields) {
      // Only a single record can be missing, as a null reference; arrays and plain values always
      // count as there.
      const auto isThere = [&](const Ref<VeskItem>& record) {
        return field.type->kind != FieldKind::Record || field.type->isArray ||
               *static_cast<const RefBase*>(field.in(*record));
      };
      EXPECT_EQ(isThere(first), isThere(saved) && !field.isDeprecated) << field.name;
      // The player in numbers is worked out anew, and active tests join the past ones.
      const std::set<std::string_view> others{"m_segmentation", "m_abTest"};
      if (field.type->kind != FieldKind::Record || field.type->isArray || !isThere(first) ||
          others.contains(field.name))
        continue;
      const auto partOf = [&](const Ref<VeskItem>& record) -> VeskItem& {
        return static_cast<VeskItem&>(*static_cast<const RefBase*>(field.in(*record))->object());
      };
      VeskItemUtil::DropGaps(partOf(saved));
      EXPECT_EQ(describeRecord(partOf(first)), describeRecord(partOf(saved))) << field.name;
    }
    // Taken as text before the second load, so that nothing the load does to the record can hide a
    // difference.
    const std::string before = describeRecord(*first);
    model->LoadFromDto(*VeskDataVersion::Wrap(first));
    EXPECT_EQ(describeRecord(*model->SaveToDto()), before);
  }
}

}  // namespace
}  // namespace mirrowen
