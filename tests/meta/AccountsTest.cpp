/*
 * Runs whole games on several pretended phones against one backend database, and checks which
 * saved game survives sign-ins, conflicts, orders of support, lost lines and deletion. A phone is
 * a folder: start() with the same name is a restart, with another name another phone, and one game
 * runs at a time. Requests are answered while frames() runs, so most checks come after it. Level
 * and coins serve as marks that tell whose game is being played. Some tests write to the database
 * directly to act as another phone or as the server.
 */
#include <gtest/gtest.h>

#include "engine/Database.h"
#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveAtStart.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"
#include "meta/accounts/CloudSaveResolution.h"
#include "save/SupportCase.h"
#include "save/records/economy/CollectionSaveRecords.h"
#include "services/ILocalStorageService.h"
#include "services/IPlayerDataService.h"
#include "services/PlayerDataKeys.h"
#include "services/SessionTracker.h"
#include "support/ConsoleRecorder.h"
#include "support/KilledRun.h"
#include "support/PlayedGame.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/popups/DefaultErrorPopup.h"

namespace mirrowen {
namespace {

// Owns the folder with all phones and the backend, and the game that is running now.
class AccountsTest : public testing::Test {
 protected:
  // Each device begins with an account of its own.
  PlayedGame& start(const std::string& device) {
    // Closes the old game before the next one is built. The assignment alone would build the new
    // one first, with both at work on the same files.
    game.reset();
    game = std::make_unique<PlayedGame>(folder.path / device, folder.path / "backend.db", device);
    return *game;
  }
  // Frames in between let the popup open and the answer arrive. With a delayed connection this
  // isn't enough, and tests wait longer themselves.
  void signIn() {
    Injection::Get<CloudSaveManager>()->ShowIdentityLinkUI();
    game->frames();
    game->open<IdentityProviderSignInPopup>()->OnSocialButtonClick();
    game->frames();
  }

  // Members go in reverse order: the game closes first, then its folder is deleted, and the
  // console is recorded until the end.
  ConsoleRecorder console;
  TemporaryFolder folder;
  std::unique_ptr<PlayedGame> game;
};

TEST_F(AccountsTest, ASecondDeviceFindsTheGameOfTheFirst) {
  start("first").reach(5, 70);
  signIn();
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityLinked);
  EXPECT_EQ(game->open<IdentityProviderSignInPopup>(), nullptr);
  const std::string account = game->backend->loggedInUser()->masterAccountId;

  // One level less: the player is asked.
  start("second").reach(4, 90);
  EXPECT_NE(game->backend->loggedInUser()->masterAccountId, account);
  signIn();
  // The account changes with the sign-in, before the player has chosen a game.
  EXPECT_EQ(game->backend->loggedInUser()->masterAccountId, account);
  auto* question = game->open<CloudSaveConflictResolutionPopup>();
  ASSERT_NE(question, nullptr);
  EXPECT_EQ(question->m_localLevelText->m_text + " " + question->m_localCoinsText->m_text, "4 90");
  EXPECT_EQ(question->m_cloudLevelText->m_text + " " + question->m_cloudCoinsText->m_text, "5 70");
  // A save now would put this phone's game over the one that the question offers.
  EXPECT_FALSE(game->models->cloud().CloudSave(CloudSavePriority::Critical)) << "nothing is decided yet";
  EXPECT_FALSE(Injection::Need<FocusManager>().isIgnoringFocusChanges()) << "who leaves now may stay away";
  question->OnUseCloudDataClick();
  game->frames();
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 70);
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityLinked);

  // From now on this device signs in there by itself.
  start("second");
  EXPECT_EQ(game->backend->loggedInUser()->masterAccountId, account);
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 70);
}

// As a child does with the old phone of somebody who has come far.
TEST_F(AccountsTest, NobodysGameGivesWayToABetterOneUnasked) {
  start("child").reach(5, 70);
  signIn();
  start("old phone").reach(40, 90);
  // The better game is safe in its own account first, so the sign-in meets a different account
  // with a lesser game.
  ASSERT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  game->frames();
  signIn();
  // Level 40 against 5 is no reason to decide alone: the child's game is what the player came for.
  auto* question = game->open<CloudSaveConflictResolutionPopup>();
  ASSERT_NE(question, nullptr);
  question->OnUseCloudDataClick();
  game->frames();
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 70);
}

// Two phones that were made of one backup have one account, until one of them goes to another.
TEST_F(AccountsTest, APhoneMadeOfABackupTakesNobodyAlong) {
  start("friend").reach(8, 80);
  signIn();
  start("first").reach(3, 30);
  // Time to save, so that the folder copied below has the account in it.
  game->wait(2);
  const std::string account = game->backend->loggedInUser()->masterAccountId;
  // Closed before copying, so that no file is taken halfway through a change.
  game.reset();
  std::filesystem::copy(
      folder.path / "first", folder.path / "second", std::filesystem::copy_options::recursive);
  start("second");
  EXPECT_EQ(game->backend->loggedInUser()->masterAccountId, account);
  signIn();
  // The copied phone follows the friend's sign-in alone. The check after it shows that the first
  // phone, and with it the shared account, stayed where it was.
  EXPECT_NE(game->backend->loggedInUser()->masterAccountId, account);
  start("first");
  EXPECT_EQ(game->backend->loggedInUser()->masterAccountId, account);
}

// What was written to one player, and what was to be said for them, is nothing to another.
TEST_F(AccountsTest, LettersStayWithTheirAccount) {
  start("first").reach(5, 70);
  signIn();
  start("second").reach(4, 90);
  auto* letters = IServiceManager::Find<IPlayerDataService>();
  const auto hasLetters = [letters] {
    return !letters->TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages).empty();
  };
  // The letter can't reach the backend, so it is kept here and still waits to be sent when the
  // account changes.
  game->backend->client().connection.state = BackendConnection::State::Failing;
  letters->SavePlayerDataValue("inboxMessage:soup", "{}", UserDataValuePermission::Private);
  EXPECT_TRUE(hasLetters());
  game->frames();
  game->backend->client().connection.state = BackendConnection::State::Online;
  signIn();
  EXPECT_FALSE(hasLetters());
  // Two rounds: a letter sent by mistake in the first would come back from the backend in the
  // second.
  for (int i = 0; i < 2; ++i) {
    letters->FetchPlayerData();
    game->frames();
  }
  EXPECT_FALSE(hasLetters());
}

// Who has just left the game for the sign-in has a copy on its way to the cloud.
TEST_F(AccountsTest, ASignInWaitsForTheCopyThatIsOnItsWay) {
  start("first").reach(5, 70);
  signIn();
  start("second").reach(4, 90);
  // Slow answers keep the copy below on its way while the button is clicked.
  game->backend->client().connection.delay = TimeSpan::fromSeconds(0.3);
  Injection::Get<CloudSaveManager>()->ShowIdentityLinkUI();
  game->frames();
  ASSERT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  game->open<IdentityProviderSignInPopup>()->OnSocialButtonClick();
  // Enough rounds for one answer after the other to arrive, as the sign-in waits for the copy and
  // then has requests of its own.
  for (int i = 0; i < 20; ++i) {
    game->wait(1);
    game->frames(2);
  }
  EXPECT_EQ(game->open<DefaultErrorPopup>(), nullptr);
  EXPECT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
}

// The line was gone when its copies were to be looked at.
TEST_F(AccountsTest, TheGameOfAnotherAccountIsNotReplacedUnseen) {
  start("first").reach(5, 70);
  signIn();
  start("second").reach(4, 90);
  CloudSaves& cloud = game->models->cloud();
  ASSERT_TRUE(cloud.CloudSave(CloudSavePriority::Critical));
  game->frames();
  // A reference to the hook itself, so it can be set for the sign-in and cleared afterwards.
  auto& mayLoad = IServiceManager::Find<ICloudModelStorageService>()->Hooks().ShouldLoadOverwrite;
  // Refuses each copy, so the sign-in changes the account without seeing the game that is in it.
  mayLoad = [](const auto&) { return false; };
  signIn();
  mayLoad = nullptr;
  // The save is accepted and sent, but it has to end in a conflict instead of replacing a game
  // nobody has looked at.
  ASSERT_TRUE(cloud.CloudSave(CloudSavePriority::Critical));
  game->frames();
  EXPECT_EQ(cloud.cloudSaveState(), CloudSaveState::HasConflicts);
}

// Whenever the game dies on the way, the next start finds one of the two, never a part of each.
TEST_F(AccountsTest, AnotherGameComesWholeOrNotAtAll) {
  // Looked up at each call, since start() replaces the game and a kept reference would point into
  // the old one.
  const auto storage = [&]() -> InventoryModel& {
    return game->models->find<GameplayModel>()->boards().defaultBoard().inventory();
  };
  // Slots are a tenth of the coins, 7 for 70 and 9 for 90. Coins and slots belong to different
  // models, so a mixture such as 90 coins with 7 slots gives itself away.
  const auto play = [&](const std::string& device, int32_t level, float coins, int32_t slots) {
    start(device).reach(level, coins);
    storage().setUnlockedInventorySlots(slots);
  };
  play("first", 5, 70, 7);
  signIn();
  game.reset();
  int at = 1;
  // Kills one run after the other at change 1, 8, 15 and so on, until one gets through to its end.
  for (bool wasKilled = true; wasKilled; at += 7) {
    // A new phone for each run, so that nothing is left over from the one killed before.
    const std::string device = "second" + std::to_string(at);
    wasKilled = killedRun(at, [&](const auto& begin) {
      play(device, 9, 90, 9);
      game->models->cloud().CloudSave(CloudSavePriority::Critical);
      game->wait(2);
      // Saved more often than the account's.
      for (const auto& model : game->models->GetAllModels()) {
        auto* saved = dynamic_cast<ICloudPersistentModel*>(model.get());
        if (saved) saved->cloudMetadata().setCloudSaveSequenceNumber(100);
      }
      game->wait(2);
      signIn();
      // What comes before is preparation. The changes are counted from the moment the player
      // answers.
      begin();
      game->template open<CloudSaveConflictResolutionPopup>()->OnUseCloudDataClick();
      game->frames();
      game->wait(2);
    });
    start(device);
    const auto coins = int32_t(game->player().currency.GetValue(CurrencyId::Coins));
    // Holds for either game, the old or the new one, but not for parts of both.
    EXPECT_EQ(storage().unlockedInventorySlots(), coins / 10) << "killed at change " << at;
    // The phone's own game may remain only if the run was killed. One that got through must have
    // taken the account's.
    EXPECT_TRUE(coins == 70 || (coins == 90 && wasKilled)) << coins;
    game->models->cloud().CloudSave(CloudSavePriority::Critical);
    game->frames();
    // Who still has the old game hasn't finished choosing, so a save must meet the conflict again.
    EXPECT_TRUE(coins == 70 || game->models->cloud().cloudSaveState() == CloudSaveState::HasConflicts)
        << "the account's game was replaced by one that was given up, killed at change " << at;
    // The question wasn't settled, so looking at the copies has to bring it up once more.
    if (coins == 90) {
      (void)ResolveCloudCopies(game->models->cloud().loadedCopies(), CloudSaveOccasion::Found);
      game->frames();
      EXPECT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr) << "killed at change " << at;
    }
    game.reset();
  }
  // After three runs this is 22, so at least three were made. With fewer, hardly any moment of the
  // replacement would have been tried.
  EXPECT_GT(at, 20);
}

// Whose game has no board yet, since the player never went there.
TEST_F(AccountsTest, ANewGameReplacesAnOtherOneWhole) {
  const auto board = [&]() -> GridModel& {
    return game->models->find<GameplayModel>()->boards().defaultBoard().grid();
  };
  start("first");
  // The account's game says that it has no board. That has to arrive as well, or the second
  // phone's board would stay under a new player.
  board().setInitialBoardGenerated(false);
  signIn();
  start("second").reach(1, 90);
  signIn();
  auto* question = game->open<CloudSaveConflictResolutionPopup>();
  ASSERT_NE(question, nullptr);
  question->OnUseCloudDataClick();
  game->frames();
  // The first phone never got any coins, so zero means that its game was taken.
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 0);
  EXPECT_FALSE(board().initialBoardGenerated());
}

// Both devices sign in as one player.
class CloudSaveAtStartTest : public AccountsTest {
 protected:
  // Hides the base's start(). The folder differs by device but the identity is the player's name,
  // so "mine" and "other" come to the same account. Tests change the name to get another player.
  PlayedGame& start(const std::string& device) {
    game.reset();
    game = std::make_unique<PlayedGame>(folder.path / (name + device), folder.path / "backend.db", name);
    // Nothing may go to the cloud before Resolve() has looked at what is there.
    game->models->cloud().enableCloudSaving = false;
    atStart = make<CloudSaveAtStart>();
    return *game;
  }
  // Whether the town has to be built again.
  bool resolve() {
    // False has two meanings: this game goes on, or the decision is still open, as while a
    // question waits for its answer. Tests look for the popup to tell them apart.
    const Async<bool> resolving = atStart->Resolve();
    game->frames();
    return resolving.done() && resolving.value();
  }
  // Resolving sends this game to the cloud when nothing there is in its way, which leaves the copy
  // for the next phone to find.
  void leaveACopy(int32_t level, float coins) {
    start("other").reach(level, coins);
    resolve();
  }
  // As customer support does it.
  void orderCloudLoad() {
    IServiceManager::Find<IPlayerDataService>()->SavePlayerDataValue(
        PlayerDataKeys::CSForceCloudLoad, "true", UserDataValuePermission::Private);
    game->frames();
  }
  // Follows the order of a real start: the models are emptied, the order of support is carried
  // out, and only then is the game loaded. So a copy that was fetched is already on the disk when
  // loading begins.
  void startWithOrders(const std::string& device, bool isDiskFull = false) {
    start(device).models->Reset();
    bool& failsToSave = IServiceManager::Find<ILocalStorageService>()->Hooks().failsToSave;
    // The disk is full only while the order is carried out; loading and later saves work again.
    failsToSave = isDiskFull;
    (void)atStart->ForceCloudLoad();
    game->frames();
    failsToSave = false;
    game->load();
  }
  // Under another name, so it lies in another account. The name is set back for the phones that
  // follow.
  void leaveAFriendsCopy() {
    name = "friend";
    leaveACopy(8, 80);
    name = "player";
  }

  std::string name = "player";
  Ref<CloudSaveAtStart> atStart;
};

TEST_F(CloudSaveAtStartTest, TheBetterGameGoesOn) {
  struct Case {
    const char* name;
    int32_t level, coins, cloudLevel, cloudCoins;
    bool useCloud;
  };
  constexpr Case cases[] = {{"the cloud is two levels ahead", 4, 10, 6, 20, true},
                            {"this device is", 9, 10, 6, 20, false},
                            {"both are the same", 6, 20, 6, 20, false}};
  // Each case is a player of its own, named after the case, so no copy is left in the way of the
  // next.
  for (const Case& c : cases) {
    name = c.name;
    leaveACopy(c.cloudLevel, float(c.cloudCoins));
    start("mine").reach(c.level, float(c.coins));
    // Level 6 against 4 takes the cloud's game and 9 against 6 keeps the local one, both without a
    // question. Between equals nothing is replaced, so the town isn't built again.
    EXPECT_EQ(resolve(), c.useCloud) << c.name;
    EXPECT_EQ(game->open<CloudSaveConflictResolutionPopup>(), nullptr) << c.name;
    EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), c.useCloud ? c.cloudCoins : c.coins)
        << c.name;
  }
}

// Who came there and was cut off before anybody was asked doesn't expect another game at the next start.
TEST_F(CloudSaveAtStartTest, NoGameOfAnotherAccountGivesWayUnasked) {
  leaveAFriendsCopy();
  start("mine").reach(3, 30);
  resolve();
  game->wait(2);
  // The next login leads to the friend's account while the game here is still the player's own, as
  // when a sign-in broke off halfway.
  game->services.manager->storage().GetStorage("Device").Set(StorageKeys::DeviceId, "friend");
  game->services.manager->storage().GetStorage("Device").Save();
  start("mine");
  // Level 8 against 3 would go through unasked within one account. Here the copy belongs to
  // another, so the decision stays open.
  EXPECT_FALSE(resolve());
  EXPECT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
}

TEST_F(CloudSaveAtStartTest, ThePlayerIsAskedOnTheLoadingScreen) {
  leaveACopy(5, 20);
  start("mine").reach(4, 10);
  auto& loading = game->world->root().createChild("loading").add<MoravelLoadingScreenController>();
  // The loading screen has popups of its own, since those of the town aren't there yet. It has to
  // be mapped for the question to find it.
  const auto& popups = loading.object().add<MoravelUIPopupController>();
  loading.Initialize();
  Injection::Map<MoravelLoadingScreenController>(Ref(&loading));
  EXPECT_FALSE(resolve());
  auto* question = popups.GetPopupOfType<CloudSaveConflictResolutionPopup>();
  ASSERT_TRUE(question && question->isShown());
  // Answered, so that nothing is left waiting when the game closes.
  question->OnUseLocalDataClick();
}

TEST_F(CloudSaveAtStartTest, ALongBreakLetsAnotherDeviceGoOn) {
  start("mine").reach(4, 10);
  resolve();
  // Kept across the restart below and put back, so that it seems the game had stayed open all
  // along while the other phone was in use.
  const Ref<CloudSaveAtStart> leftOpen = atStart;
  leaveACopy(6, 20);
  start("mine");
  atStart = leftOpen;
  // It has already decided once and doesn't look again by itself, although the cloud is now two
  // levels ahead.
  EXPECT_FALSE(resolve());
  game->identity().state = IdentityLinkageState::IdentityLinked;
  // Opens the decision again. Until it is made, the save below is refused.
  atStart->ResolveAgain();
  EXPECT_FALSE(game->models->cloud().CloudSave(CloudSavePriority::Critical)) << "not over the other's game";
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
}

// What the player left with is still on its way when they come back, and the other device has saved since.
TEST_F(CloudSaveAtStartTest, ALateCopyIsNotInTheWayOfTheOthersGame) {
  leaveAFriendsCopy();
  start("mine").reach(4, 10);
  resolve();
  game->identity().state = IdentityLinkageState::IdentityLinked;
  Database backend(folder.path / "backend.db");
  // The backend seems to have got another save since this phone last looked.
  backend.run("update saves set count = count + 1");
  // Each file gets the content that is first found under its name. That is the friend's, whose
  // copy came first, so the other device's game is known by its 80 coins.
  backend.run("update file set content = (select content from file other where other.name = file.name)");
  // Sent but not yet answered: no frames run before the decision is opened again.
  ASSERT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  atStart->ResolveAgain();
  // The late copy builds on an older count, so it must not win. The game from the cloud is loaded
  // instead.
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 80);
}

// Who puts the phone away instead finds the town built anew, and the question gone.
TEST_F(CloudSaveAtStartTest, AQuestionWithoutAnAnswerDecidesNothing) {
  leaveAFriendsCopy();
  start("mine").reach(7, 10);
  resolve();
  Database backend(folder.path / "backend.db");
  // Makes the account's copies newer and different, as in the test above, so that the sign-in has
  // to ask.
  backend.run("update saves set count = count + 1");
  backend.run("update file set content = (select content from file other where other.name = file.name)");
  signIn();
  ASSERT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
  // Takes the question away without calling either of its answers.
  game->popups->ForceUnloadAllPopups();
  Injection::Need<IMetaReloader>().TryReload();
  game->frames();
  CloudSaves& cloud = game->models->cloud();
  ASSERT_TRUE(cloud.CloudSave(CloudSavePriority::Critical));
  game->frames();
  // The save was allowed to start, but the conflict is still there: closing the question chose
  // neither game.
  EXPECT_EQ(cloud.cloudSaveState(), CloudSaveState::HasConflicts);
}

TEST_F(CloudSaveAtStartTest, NobodyIsAskedAboutWhatSupportHasRestored) {
  leaveACopy(5, 20);
  start("mine").reach(3, 30);
  orderCloudLoad();
  startWithOrders("mine");
  // The restored copy was loaded with the game already, so there is nothing left to replace.
  EXPECT_FALSE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
  const auto entry = make<CloudSaveOnEntryTask>();
  entry->Enter();
  // Playing on makes this game differ from the copy in the cloud. It comes from that copy, so this
  // is no conflict.
  game->reach(5, 25);
  game->frames();
  EXPECT_EQ(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
}

TEST_F(CloudSaveAtStartTest, WhatSupportHasRestoredComesOnceThereIsRoomForIt) {
  leaveACopy(5, 20);
  start("mine").reach(3, 30);
  // The old game has to be on the disk, since it is what must be found there when the copy can't
  // be stored.
  game->wait(2);
  orderCloudLoad();
  startWithOrders("mine", true);
  // A copy that couldn't be written leaves the old game untouched. The order isn't used up, and
  // resolve() carries it out later.
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 30);
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
}

// The line is gone before the backend hears of it, and what is played from then on stays.
TEST_F(CloudSaveAtStartTest, WhatSupportHasRestoredComesOnce) {
  leaveACopy(5, 20);
  start("mine").reach(3, 30);
  orderCloudLoad();
  startWithOrders("mine");
  // The backend never learns that the order was carried out and will give it again at the next
  // start.
  game->backend->client().connection.state = BackendConnection::State::Offline;
  resolve();
  game->reach(9, 90);
  game->wait(2);
  startWithOrders("mine");
  // The phone remembers by itself that it has followed this order. Otherwise the 20 coins would
  // come back over the 90.
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 90);
}

// The line is gone before this device's own copy is there.
TEST_F(CloudSaveAtStartTest, ACopyThatEveryDeviceHasToTakeComesOnce) {
  start("other").reach(5, 20);
  CloudModels copies;
  for (const Ref<IPersistentModel>& model : game->models->GetAllModels()) {
    auto* copy = dynamic_cast<ICloudPersistentModel*>(model.get());
    // Models that aren't kept in the cloud have no such mark to set.
    if (!copy) continue;
    copy->cloudMetadata().setForceRemoteLoad(true);
    copy->cloudMetadata().setLastSavedDeviceId("support");
    copies.push_back(model);
  }
  // Waits until the marked copies have arrived, before the other phone starts.
  game->services.finish(IServiceManager::Find<ICloudModelStorageService>()->SaveModelsCloud(copies));

  start("mine").reach(9, 90);
  // The event tells that a copy of support was taken. Cutting the line right there leaves the mark
  // in the cloud, as this phone can't replace the copy with its own.
  Injection::Get<EventDispatcher>()->Add<GameEvents::SupportCase>(*atStart, [this](const auto&) {
    game->backend->client().connection.state = BackendConnection::State::Offline;
  });
  // Level 9 here against 5 there would keep the local game. The mark goes before that comparison.
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
  game->reach(9, 90);
  game->wait(2);
  start("mine");
  // The marked copy is still in the cloud, but this phone took it before, so what was played since
  // stays.
  EXPECT_FALSE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 90);
}

TEST_F(CloudSaveAtStartTest, ThePlayerIsAskedWhenOnlyTheBoardsDiffer) {
  leaveACopy(5, 20);
  start("mine").reach(5, 20);
  // Level and coins are the same as in the cloud, so only this one item on the board makes a
  // difference.
  const auto item = make<GameEntityDto>();
  const auto identifier = make<GameEntityDefinitionIdentifierDto>();
  identifier->m_gameEntityId = "tulip";
  item->m_identifier = identifier;
  game->models->find<GameplayModel>()->boards().defaultBoard().grid().SetEntityDtos({item});
  EXPECT_FALSE(resolve());
  ASSERT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
}

// What was learnt, collected and paid for on another device had given way.
TEST_F(CloudSaveAtStartTest, NothingIsLostWhereTheWalletsAreEqual) {
  // Lessons learnt stand for whatever a player collects without any change in the wallet.
  const auto learn = [this](const char* lesson) {
    game->player().tutorial.SetTutorialCompleted(CmsId(lesson, {}));
  };
  start("other").reach(5, 20);
  learn("merging");
  resolve();
  start("mine").reach(5, 20);
  EXPECT_TRUE(resolve()) << "the other one has all that is here, and more";
  EXPECT_TRUE(game->player().tutorial.IsTutorialCompleted(CmsId("merging", {})));

  start("third").reach(5, 20);
  // This phone has the cloud's lesson and one more, so it goes on without a question, and its copy
  // becomes the one that the fourth phone meets.
  learn("merging");
  learn("selling");
  EXPECT_FALSE(resolve());
  EXPECT_EQ(game->open<CloudSaveConflictResolutionPopup>(), nullptr);

  start("fourth").reach(5, 20);
  // The cloud doesn't know "storing", and this phone doesn't know the lessons there. Either choice
  // would lose something, so the player has to make it.
  learn("storing");
  EXPECT_FALSE(resolve());
  EXPECT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr) << "each has something";
}

TEST_F(CloudSaveAtStartTest, APackOfCardsThatWaitsComesAlong) {
  start("other").reach(5, 20);
  const auto pack = make<PackCollectionHistoryDto>();
  pack->m_guid = "gift";
  // The history of packs is put in directly; level and coins stay equal, so the pack alone has to
  // decide.
  game->player().collectionModel.edit().m_collectionHistory = {pack};
  resolve();
  start("mine").reach(5, 20);
  // The other phone has all that is here and the pack besides, so its game is taken without a
  // question.
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().collectionModel.saved().m_collectionHistory.size(), 1);
}

// Two phones of one player. Much can be done that shows neither in the wallet nor in what is collected.
class SecondPhoneTest : public CloudSaveAtStartTest {
 protected:
  // A name given in the story serves as the mark here: it changes neither the wallet nor the
  // collections. The wait lets it be saved.
  void nameBoat(const char* boat) {
    game->player().progression.SetStringReplacement("boat", boat);
    game->wait(2);
  }
  std::string boat() { return game->player().progression.GetStringReplacement("boat"); }
  // Pausing sends the copies to the cloud, and the frames let them arrive. Tests that skip this
  // leave the cloud as it was.
  void leave() {
    game->models->OnApplicationPause();
    game->frames();
  }
  // Brings both phones to the same saved state: one sends its game, the other takes it over and
  // sends it back, and the first looks again. What differs later was done after this.
  void playOnBoth(const std::string& player) {
    name = player;
    start("mine").reach(5, 20);
    resolve();
    leave();
    start("other");
    resolve();
    leave();
    start("mine");
    resolve();
  }
};

TEST_F(SecondPhoneTest, WhatWasDoneOnTheOtherComesAlong) {
  playOnBoth("player");
  leave();
  start("other");
  resolve();
  nameBoat("Molly");
  game->models->find<GameplayModel>()->boards().defaultBoard().inventory().setUnlockedInventorySlots(9);
  leave();
  start("mine");
  // Nothing was done on this phone since both were equal, so the other's game can come without a
  // question.
  EXPECT_TRUE(resolve());
  EXPECT_EQ(boat(), "Molly");
}

TEST_F(SecondPhoneTest, WhatWasDoneHereDoesntGiveWayUnasked) {
  // Asks the running game each time, since playOnBoth() has replaced it by the time a case ends.
  const auto line = [&]() -> BackendConnection& { return game->backend->client().connection; };
  // The sum of all saves as the backend counts them. It rises once a copy has arrived there,
  // whatever the phone knows of it.
  const auto saves = [&] {
    Database backend(folder.path / "backend.db");
    Rows sum = backend.ask("select sum(count) from saves");
    return sum.next() ? sum.integer(0) : 0;
  };
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"the battery was empty", [] {}},
      {"the line was gone",
       [&] {
         line().state = BackendConnection::State::Offline;
         leave();
       }},
      {"the line was gone once all had arrived, and the player went on",
       [&] {
         const int64_t before = saves();
         line().delay = TimeSpan::fromSeconds(0.3);
         // Runs in small steps until the backend has counted the copy. The answer takes another
         // 0.3 seconds, so the line can be cut while it is still on its way: the cloud has the
         // copy, but the phone doesn't know.
         for (game->models->OnApplicationPause(); saves() == before; game->frames(1)) game->wait(0.1);
         line().state = BackendConnection::State::Offline;
         game->wait(1);
         nameBoat("Dolly II");
       }},
      {"the other could not read it",
       [&] {
         leave();
         // The copy did arrive, so the phone believes that all is well, but the other one can't
         // load the player from it.
         Database(folder.path / "backend.db")
             .run("update file set content = 'damaged' where name = 'Player.dat'");
       }},
      {"the server was restored from a backup",
       [&] {
         Database backend(folder.path / "backend.db");
         // Remembers the files before this phone's last copy arrives. Putting them back afterwards
         // undoes a save that the phone has seen confirmed.
         backend.run("create table backup as select * from file");
         leave();
         backend.run("insert or replace into file select * from backup");
       }},
  };
  for (const auto& [player, end] : cases) {
    // The case's text is the player's name, so each case has an account of its own.
    playOnBoth(player);
    nameBoat("Dolly");
    end();
    // "Dolly", or "Dolly II" where the player went on after the line was gone.
    const std::string mine = boat();
    start("other");
    resolve();
    // Now both phones have changed the same starting point, and neither game contains the other.
    nameBoat("Molly");
    leave();
    start("mine");
    // Not taken over without a word: the game here remains while nobody has answered.
    EXPECT_FALSE(resolve()) << player;
    EXPECT_EQ(boat(), mine) << player;
  }
}

TEST_F(CloudSaveAtStartTest, ACopyThatCanNotBeReadStaysInTheCloud) {
  leaveACopy(6, 20);
  start("mine").reach(1, 5);
  game->backend->client().connection.state = BackendConnection::State::Failing;
  // As if it were damaged.
  IServiceManager::Find<ICloudModelStorageService>()->Hooks().ShouldLoadOverwrite = [](const auto&) {
    return false;
  };
  // A copy that can't be read is not the same as no copy: this phone plays on with its own game.
  EXPECT_FALSE(resolve());
  game->backend->client().connection.state = BackendConnection::State::Online;
  // Leaving would usually send this game up. It must not replace the better copy, which this phone
  // couldn't read.
  game->models->OnApplicationPause();
  game->frames();
  // A third phone without the hook shows what the cloud still holds.
  start("third").reach(1, 5);
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
}

// The copies of the account that is being left are nothing to choose from.
TEST_F(CloudSaveAtStartTest, NobodyIsAskedInTheMiddleOfASignIn) {
  leaveACopy(5, 20);
  start("mine").reach(4, 10);
  CloudSaves& cloud = game->models->cloud();
  const auto entry = make<CloudSaveOnEntryTask>();
  entry->Enter();
  const auto signIn = make<LockObject>("sign-in");
  // Holds back decisions between accounts, as a running sign-in does. The conflict is found
  // meanwhile but not shown.
  cloud.accountDecisions.Retain(*signIn);
  game->frames();
  EXPECT_EQ(cloud.cloudSaveState(), CloudSaveState::HasConflicts);
  EXPECT_EQ(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
  cloud.accountDecisions.Release(*signIn);
  // Releasing alone isn't relied on to ask: the next save meets the conflict, and that brings the
  // question.
  ASSERT_TRUE(cloud.CloudSave(CloudSavePriority::Critical));
  game->frames();
  EXPECT_NE(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
}

// The question waits for a quiet moment, and a sign-in comes to nothing before that.
TEST_F(CloudSaveAtStartTest, AFailedSignInDecidesNothing) {
  leaveACopy(5, 20);
  start("mine").reach(4, 10);
  CloudSaves& cloud = game->models->cloud();
  const auto entry = make<CloudSaveOnEntryTask>();
  entry->Enter();
  // The town isn't idle, so the question has to wait although the conflict is already known.
  game->quiet->flags = MetaIdleFlags::Popups;
  game->frames();
  ASSERT_EQ(cloud.cloudSaveState(), CloudSaveState::HasConflicts);
  // Loading the copies fails as it would within a sign-in. That must not pass for an answer to the
  // question that still waits.
  game->backend->client().connection.state = BackendConnection::State::Failing;
  (void)cloud.CloudLoadAllModels();
  game->frames();
  game->backend->client().connection.state = BackendConnection::State::Online;
  game->quiet->flags = MetaIdleFlags::Idle;
  game->frames();
  // Had the failure settled it in favour of this phone, the third one would find 10 coins here
  // instead of 20.
  start("third").reach(1, 5);
  EXPECT_TRUE(resolve());
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
}

// Nothing but an older state of this very game is in the cloud.
TEST_F(AccountsTest, TheFirstSignInAsksNothing) {
  start("first").reach(1, 10);
  ASSERT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  game->frames();
  // Goes on playing from the state just saved, so the cloud's copy is an earlier one of the same
  // game.
  game->reach(1, 20);
  signIn();
  EXPECT_EQ(game->open<CloudSaveConflictResolutionPopup>(), nullptr);
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityLinked);
  EXPECT_NE(game->open<IdentityProviderSignOutPopup>(), nullptr) << "players read that it has worked";
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 20);
}

TEST_F(AccountsTest, WhoeverTurnsBackAtTheSignInKeepsEverything) {
  start("first").reach(5, 70);
  // The network has nobody to name, as when the player cancels there.
  game->services.manager->GetProvider<ProviderSocialNetwork>()->member.clear();
  signIn();
  EXPECT_NE(game->open<DefaultErrorPopup>(), nullptr);
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityNotLinked);
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 70);
  // A failed sign-in must release what it held back, or nothing would be saved to the cloud from
  // then on.
  EXPECT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical)) << "the account is as it was";
}

TEST_F(AccountsTest, WhoLeavesForTheSignInHasNotLeftTheGame) {
  start("first");
  const FocusManager& focus = *Injection::Get<FocusManager>();
  // The sign-in ends in two ways: once the answer arrives, and once the manager is destroyed
  // before it. Either has to give the focus back.
  for (const bool isTownBuiltAnew : {false, true}) {
    // Drops what the round before has left, so each one begins a sign-in of its own.
    CloudSaveManager::ForgetSignIn();
    (void)Injection::Get<CloudSaveManager>()->SocialSignIn(true);
    EXPECT_TRUE(focus.isIgnoringFocusChanges());
    if (isTownBuiltAnew) Injection::Get<CloudSaveManager>()->Destroy();
    if (!isTownBuiltAnew) game->frames();
    EXPECT_FALSE(focus.isIgnoringFocusChanges());
    EXPECT_EQ(game->open<IdentityProviderSignOutPopup>(), nullptr) << "nobody waits for it any more";
  }
  game->frames();
  EXPECT_FALSE(game->services.manager->isFocusTaken()) << "its time goes on";
}

// Who closes the popup while the sign-in takes its time finds it at work.
TEST_F(AccountsTest, OneSignInFollowsAnother) {
  start("first");
  // Keeps the sign-in at work while the popup is closed and opened again.
  game->backend->client().connection.delay = TimeSpan::fromSeconds(0.3);
  const auto open = [&] {
    Injection::Get<CloudSaveManager>()->ShowIdentityLinkUI();
    game->frames();
    return game->open<IdentityProviderSignInPopup>();
  };
  auto* popup = open();
  EXPECT_TRUE(popup->m_buttons.front()->m_interactable);
  popup->OnSocialButtonClick();
  popup->Close();
  game->frames();
  // The new popup knows of the sign-in that still runs and lets nobody start a second one.
  EXPECT_FALSE(open()->m_buttons.front()->m_interactable);
  for (int i = 0; i < 20; ++i) {
    game->wait(1);
    game->frames(2);
  }
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityLinked);
  EXPECT_EQ(game->open<DefaultErrorPopup>(), nullptr);
}

TEST_F(AccountsTest, AnotherMemberTakesTheGameOverOnlyIfThePlayerSaysSo) {
  start("first").reach(5, 70);
  signIn();
  // The account stays tied to the first member, while the sign-in here begins anew with a
  // different one.
  Injection::Get<CloudSaveManager>()->ForgetSignIn();
  game->services.manager->GetProvider<ProviderSocialNetwork>()->member = "somebody else";
  // Refusing comes first, since agreeing ties the account to the new member and there would be
  // nothing left to ask.
  for (const bool isSure : {false, true}) {
    signIn();
    auto* question = game->open<CloudSaveForceSocialOverwriteConfirmationPopup>();
    ASSERT_NE(question, nullptr);
    if (isSure) {
      question->OnConfirmClick();
    } else {
      question->OnCancelClick();
    }
    game->frames();
    EXPECT_EQ(game->identity().state == IdentityLinkageState::IdentityLinked, isSure);
    EXPECT_EQ(game->open<IdentityProviderSignInPopup>(), nullptr);
    EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 70);
    // Both answers have to end the decision; the game may be saved again either way.
    EXPECT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical)) << "everything is decided";
    game->frames();
  }
}

TEST_F(AccountsTest, WhoeverSignsOutKeepsTheirGameAndItsAccount) {
  start("first").reach(5, 70);
  signIn();
  const std::string account = game->backend->loggedInUser()->masterAccountId;
  // Another phone has tied it to its platform as well.
  Database(folder.path / "backend.db")
      .run("insert into identity(kind, secret, player) values('PhonePlatform', 'x', ?)", account);
  (void)Injection::Get<CloudSaveManager>()->UnlinkIdentity();
  game->frames();
  // Only the tie to the network is cut: the phone keeps its game and still logs in to the same
  // account.
  EXPECT_NE(game->identity().state, IdentityLinkageState::IdentityLinked);
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 70);
  EXPECT_EQ(game->backend->loggedInUser()->masterAccountId, account);

  // The sign-in is free again: it leads nobody else there.
  start("second").reach(4, 90);
  // The same member signs in on another phone. Were the tie still there, this would lead to the
  // first account.
  signIn();
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityLinked);
  EXPECT_NE(game->backend->loggedInUser()->masterAccountId, account);
  EXPECT_EQ(game->player().currency.GetValue(CurrencyId::Coins), 90);
}

TEST_F(AccountsTest, WhatAnotherPhoneHasUntiedIsFree) {
  start("first").reach(5, 70);
  signIn();
  // Leaves the tie of the device alone, so this phone can still log in after the others are gone.
  Database(folder.path / "backend.db").run("delete from identity where kind <> 'Device'");
  (void)Injection::Get<CloudSaveManager>()->UnlinkIdentity();
  game->frames();
  // There is nothing left to untie, which counts as done and not as an error.
  EXPECT_EQ(game->identity().state, IdentityLinkageState::IdentityNotLinked);
  EXPECT_EQ(game->open<DefaultErrorPopup>(), nullptr);
}

// Another phone has untied it, which this one hears of with its next sign-in.
TEST_F(AccountsTest, NobodyIsLeftWithAPageForSigningOutTwice) {
  start("first");
  signIn();
  ASSERT_NE(game->open<IdentityProviderSignOutPopup>(), nullptr);
  Database(folder.path / "backend.db").run("delete from identity where kind <> 'Device'");
  // The login of the game itself, not the fixture's signIn(): it is how the phone hears that the
  // tie is gone.
  game->signIn();
  game->frames();
  EXPECT_EQ(game->open<IdentityProviderSignOutPopup>(), nullptr);
}

TEST_F(AccountsTest, ADeletedAccountLeavesNothing) {
  start("first").reach(5, 70);
  signIn();
  // Restarted, so that the deletion starts from a login remembered on the phone.
  start("first");
  const std::string account = game->backend->loggedInUser()->masterAccountId;
  ConfirmAccountDeletion();
  game->frames();
  auto* question = game->open<DeleteAccountPopup>();
  ASSERT_NE(question, nullptr);
  question->OnConfirmDeleteClicked();
  // From the confirmation on there is no way back: neither a second click nor cancelling has an
  // effect.
  EXPECT_FALSE(question->m_confirmButton->m_interactable);
  question->OnCancel();
  EXPECT_TRUE(question->isShown()) << "it is too late for that";
  game->frames();
  // Compared as one text, so the order of the events counts as well as their number.
  EXPECT_EQ(game->deletionEvents, "ocpstrdcmpd");
  EXPECT_NE(game->open<AccountDeletedPopup>(), nullptr);
  const ProviderStorage& network = game->services.manager->storage().GetStorage("SocialNetwork");
  EXPECT_EQ(network.GetString(StorageKeys::SocialNetworkAccessToken), "")
      << "it leads to what the network knows of the player";
  // What the running game still does is for nothing.
  game->reach(6, 80);
  game->wait(3);
  game->models->OnApplicationPause();
  game->frames();
  // Closing this popup is what ends the game.
  game->open<AccountDeletedPopup>()->Close();
  game->frames();
  EXPECT_TRUE(game->stage->isClosing);

  start("first");
  EXPECT_EQ(game->backend->loggedInUser(), nullptr) << "the backend takes a moment to delete it";
  // By then the account is gone, and a login makes a new one under another id.
  game->services.clock->advance(TimeSpan::fromMinutes(6));
  game->services.finish(
      IServiceManager::Find<IAuthenticationService>()->Login({AuthenticationMethod::Default, true}));
  EXPECT_NE(game->backend->loggedInUser()->masterAccountId, account);
  // Neither the phone nor the cloud has kept the old game, so the player begins at level zero.
  EXPECT_EQ(game->player().progression.CurrentPlayerLevel(), 0);
  EXPECT_NE(game->identity().state, IdentityLinkageState::IdentityLinked);
  EXPECT_EQ(game->deletionEvents, "stov" + account);
  EXPECT_EQ(start("first").deletionEvents, "") << "that is told once";
}

// The town may be built anew meanwhile, for a player who was away.
TEST_F(AccountsTest, ADeletedGameIsNotPlayedOn) {
  start("first");
  Injection::Map<SessionTracker>(make<SessionTracker>(game->services.clock));
  ConfirmAccountDeletion();
  game->frames();
  game->open<DeleteAccountPopup>()->OnConfirmDeleteClicked();
  // Takes the content away while the deletion is under way, as when the town is torn down. From
  // here on only the services run.
  CMSService::Dispose();
  game->services.runFrames(20);
  EXPECT_FALSE(game->stage->isClosing);
  // Entering the rebuilt town has to notice the deletion and close the game, since the popup that
  // would have done so went with the old town.
  CloudSaveOnEntryTask().Enter();
  EXPECT_TRUE(game->stage->isClosing);
  EXPECT_FALSE(game->models->cloud().enableCloudSaving);
}

// Whenever the game dies on the way, the next start goes on with all of the old game, or begins a new one.
TEST_F(AccountsTest, ADeletionTakesAllOfTheGameOrNothing) {
  const auto storage = [&]() -> InventoryModel& {
    return game->models->find<GameplayModel>()->boards().defaultBoard().inventory();
  };
  start("new");
  // What a new game has to begin with. The old game gets one slot more, so the two can be told
  // apart by a model that doesn't hold the coins.
  const int32_t newSlots = storage().unlockedInventorySlots();
  game.reset();
  int at = 1, begunAnew = 0;
  // Kills one run after the other at change 1, 6, 11 and so on, each on a phone of its own, until
  // one gets through.
  for (bool wasKilled = true; wasKilled; at += 5) {
    const std::string device = "device" + std::to_string(at);
    wasKilled = killedRun(at, [&](const auto& begin) {
      start(device).reach(5, 70);
      storage().setUnlockedInventorySlots(newSlots + 1);
      game->wait(2);
      ConfirmAccountDeletion();
      game->frames();
      begin();
      game->template open<DeleteAccountPopup>()->OnConfirmDeleteClicked();
      game->frames();
      game->wait(2);
    });
    const bool isNew = start(device).player().currency.GetValue(CurrencyId::Coins) == 0;
    begunAnew += isNew;
    // The bool adds one slot for the old game. So 70 coins go with one slot more and no coins with
    // the slots of a new game; any other pair is a mixture.
    EXPECT_EQ(storage().unlockedInventorySlots(), newSlots + !isNew) << "killed at change " << at;
    EXPECT_TRUE(isNew || wasKilled);
    game.reset();
  }
  EXPECT_GT(at, 10);
  // The run that got through gives one. A second can only come from a killed run whose deletion
  // was completed by the next start.
  EXPECT_GT(begunAnew, 1) << "the next start has to finish some";
}

}  // namespace
}  // namespace mirrowen
