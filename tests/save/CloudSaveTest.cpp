/*
 * Plays one account on several devices and checks which progress ends up on the device and which
 * in the cloud. Each device has its own folder, and they share one backend database, so start()
 * with another name changes devices and with the same name restarts the game. A test plays
 * numbered deeds, saves, and reads the answer: a conflict brings pairs of local and remote models,
 * and the player's decision keeps one side. cloud() looks at the stored copy independently of the
 * running game. Nothing moves by itself: frames must be run and the clock advanced by hand.
 */
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "save/CloudSaves.h"
#include "save/CopyNotes.h"
#include "save/CoreEvents.h"
#include "save/gameplay/GameplayModel.h"
#include "save/player/PlayerModel.h"
#include "services/backend/Backend_ServerTimeService.h"
#include "support/ConsoleRecorder.h"
#include "support/SavedGame.h"

namespace mirrowen {
namespace {

using Progress = std::set<int>;

// Two devices with one account. Progress is a set of numbers: what the player has done.
class CloudSaveTest : public testing::Test {
 protected:
  // The old game is destroyed before the new one is built, so that two games do not have the same
  // files open. The board is marked as generated because a game that has been on the board but has
  // none is not uploaded. Cloud saving has to be switched on again for each new game.
  void start(const std::string& device) {
    game.reset();
    game = std::make_unique<SavedGame>(folder.path / device, folder.path / "backend.db");
    game->load();
    game->models->find<GameplayModel>()->boards().defaultBoard().grid().setInitialBoardGenerated(true);
    game->models->cloud().enableCloudSaving = true;
  }
  // Finished tutorials with the ids "0" to "399" stand for the numbers. A deed of 400 or more
  // would go unnoticed; the longest test here reaches 149.
  static Progress progressOf(const PlayerModel& player) {
    Progress progress;
    for (int i = 0; i < 400; ++i) {
      if (player.tutorial.IsTutorialCompleted(CmsId(std::to_string(i), {}))) progress.insert(i);
    }
    return progress;
  }
  PlayerModel& player() { return *game->models->find<PlayerModel>(); }
  void play(int deed) { player().tutorial.SetTutorialCompleted(CmsId(std::to_string(deed), {})); }
  // What the caller hears of it.
  std::vector<CloudSaveDelegateArgs> save(CloudSavePriority priority = CloudSavePriority::Critical) {
    // Answers arrive while the frames run, so the list starts empty for each call. It can stay
    // empty when the save is put off, so take [0] only where an answer is certain.
    heard.clear();
    game->models->cloud().CloudSave(
        priority, nullptr, [this](const auto& answer) { heard.push_back(answer); });
    game->services.runFrames(20);
    return heard;
  }

  // What the cloud has.
  Progress cloud() {
    auto& connection = game->backend->client().connection;
    // The look into the cloud must succeed even when a test has cut the line, so the connection is
    // put online for it and then set back as it was.
    const auto state = std::exchange(connection.state, BackendConnection::State::Online);
    const auto copy = make<PlayerModel>();
    copy->Initialize();
    game->services.finish(IServiceManager::Find<ICloudModelStorageService>()->LoadModelsCloud({copy}));
    connection.state = state;
    return progressOf(*copy);
  }

  std::vector<CloudSaveDelegateArgs> heard;
  TemporaryFolder folder;
  std::unique_ptr<SavedGame> game;
};

// The first device uploads {1}, and the second, with {2}, is refused until the player decides. Its
// choice puts {2} in the cloud, which the first device then meets as a conflict and takes over.
TEST_F(CloudSaveTest, ANewerCopyIsNeverOverwrittenWithoutADecision) {
  start("first");
  play(1);
  EXPECT_EQ(save()[0].error.frameworkError, FrameworkError::None);
  const int64_t number = player().cloudMetadata().cloudSaveSequenceNumber();

  start("second");
  play(2);
  auto answers = save();
  ASSERT_EQ(answers.size(), 1u);
  EXPECT_EQ(answers[0].error.frameworkError,
            FrameworkError::CloudSerialization_RemoteVersionDoesNotMatchLocal);
  ASSERT_EQ(answers[0].results.size(), 3u);
  EXPECT_TRUE(answers[0].results[0].hasDifferentDeviceId);
  // While the player is being asked, the game is put aside.
  game->models->OnApplicationPause();
  // Pausing the game must neither settle the conflict nor lose the remote copy that the player is
  // choosing from.
  game->services.runFrames(20);
  EXPECT_EQ(game->models->cloud().cloudSaveState(), CloudSaveState::HasConflicts);
  EXPECT_EQ(progressOf(dynamic_cast<PlayerModel&>(
                *game->models->cloud().lastCloudSaveFailureResults()[0].remoteModel)),
            Progress{1});

  game->models->cloud().ChooseLocalModelsOverCloud("");
  game->services.runFrames(20);
  start("first");
  answers = save();
  ASSERT_EQ(answers[0].results.size(), 3u);
  game->models->cloud().CommitCloudLoadedModels("");
  // Between taking the cloud's copy and the reload, the old models are still in memory; a save is
  // refused so that they cannot go up.
  EXPECT_FALSE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  EXPECT_TRUE(game->reload());
  EXPECT_EQ(progressOf(player()), Progress{2});
  game->models->cloud().enableCloudSaving = true;
  EXPECT_EQ(save()[0].error.frameworkError, FrameworkError::None);
  EXPECT_GT(player().cloudMetadata().cloudSaveSequenceNumber(), number);
  // A restart shows that the adopted copy was also written to the device.
  start("first");
  EXPECT_EQ(progressOf(player()), Progress{2});
}

// Killed once the other game's copy was noted, but not yet that game.
TEST_F(CloudSaveTest, AGameThatWasGivenUpReplacesNoOther) {
  start("first");
  play(1);
  save();
  start("second");
  play(2);
  const auto conflicts = save()[0].results;
  ASSERT_EQ(conflicts.size(), 3u);
  for (const CloudSaveResult& conflict : conflicts) {
    // The local models get a high sequence number, as after a copy was taken over, while their
    // progress is still {2}. Together with the note below, this is the half-finished state after
    // the kill; the upload must still leave {1} in the cloud.
    auto& former = dynamic_cast<ICloudPersistentModel&>(*conflict.localModel).cloudMetadata();
    former.setCloudSaveSequenceNumber(100);
  }
  auto& copy = dynamic_cast<ICloudPersistentModel&>(*conflicts[0].remoteModel);
  CopyNotes().drawNextName(copy.cloudMetadata().lastSavedDeviceId());
  save();
  EXPECT_EQ(cloud(), Progress{1});
}

TEST_F(CloudSaveTest, WhoeverLeavesTheBoardIsSafe) {
  start("phone");
  save();  // the first in a session takes all along
  play(1);
  game->models->SaveQueued();
  // Past the waiting time between uploads, so that closing the board can send one.
  game->services.clock->advance(TimeSpan::fromSeconds(31));
  game->bus->Dispatch(GameEvents::CloseCore());
  game->services.runFrames(20);
  EXPECT_EQ(cloud(), Progress{1});
  // And whoever leaves the game while a copy is on its way.
  ASSERT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  // Done after the copy with {1} has set out, so that copy cannot contain it. The pause has to see
  // to a second upload.
  play(2);
  game->models->OnApplicationPause();
  game->services.runFrames(20);
  EXPECT_EQ(cloud(), (Progress{1, 2}));
}

TEST_F(CloudSaveTest, AClockThatIsPutRightHoldsNoCopyUp) {
  start("phone");
  save();
  play(1);
  SettableClock& clock = *game->services.clock;
  clock.advance(TimeSpan::fromSeconds(31));
  // By the calendar the last upload now lies almost a day in the future. Were the wait measured by
  // utc, the 31 seconds would not count and {1} would not go up.
  clock.utc = clock.utc - TimeSpan::fromDays(1);
  game->bus->Dispatch(GameEvents::CloseCore());
  game->services.runFrames(20);
  EXPECT_EQ(cloud(), Progress{1});
}

// Who has to choose between two games goes by their dates.
TEST_F(CloudSaveTest, ACopyIsDatedByTheServerWhateverTheDeviceSays) {
  start("phone");
  // Only the server's time is moved, by 30 days. A copy dated by the device clock would fall 30
  // days short of the expected date.
  const TimeSpan ahead = TimeSpan::fromDays(30);
  const DateTime today = game->services.clock->utc + ahead;
  dynamic_cast<Backend_ServerTimeService&>(*IServiceManager::Find<IServerTimeService>()).SetQaTimeSkip(ahead);
  save();
  EXPECT_GE(player().cloudMetadata().lastSavedDateTime, today);
}

TEST_F(CloudSaveTest, WhatCouldNotBeUploadedIsTriedAgain) {
  start("first");
  save();
  play(1);
  game->services.clock->advance(TimeSpan::fromSeconds(31));
  ConsoleRecorder console;
  game->backend->client().connection.state = BackendConnection::State::Failing;
  EXPECT_NE(save(CloudSavePriority::Important)[0].error.frameworkError, FrameworkError::None);
  game->backend->client().connection.state = BackendConnection::State::Online;
  // The last successful upload is more than 30 seconds back, so it is the failed attempt that
  // holds this one off. After another 31 seconds even the low priority gets through.
  EXPECT_EQ(save(CloudSavePriority::Low).size(), 0u) << "too soon";
  game->services.clock->advance(TimeSpan::fromSeconds(31));
  EXPECT_EQ(save(CloudSavePriority::Low)[0].error.frameworkError, FrameworkError::None);
  start("second");
  const auto results = save()[0].results;
  ASSERT_FALSE(results.empty());
  EXPECT_EQ(progressOf(dynamic_cast<PlayerModel&>(*results[0].remoteModel)), Progress{1});
}

// Whoever has been there has a board: without it, a game is broken.
TEST_F(CloudSaveTest, AGameThatHasLostItsBoardReplacesNoOther) {
  start("first");
  play(1);
  player().behaviour.SetCoreSeen();
  save();
  ConsoleRecorder console;
  // The board is marked as missing only after a good copy with {1} is up. Having seen the board
  // and having none contradict each other, so {1, 2} must stay out of the cloud.
  game->models->find<GameplayModel>()->boards().defaultBoard().grid().setInitialBoardGenerated(false);
  play(2);
  save();
  EXPECT_EQ(cloud(), Progress{1});
}

TEST_F(CloudSaveTest, AChoiceHoldsThoughTheLineIsGoneInThatMoment) {
  start("first");
  // Three uploads put the cloud several copies ahead of the second device, which knows none of
  // them.
  for (const int deed : {1, 2, 3}) {
    play(deed);
    save();
  }
  start("second");
  play(4);
  ASSERT_FALSE(save()[0].results.empty());
  ConsoleRecorder console;
  game->backend->client().connection.state = BackendConnection::State::Failing;
  game->models->cloud().ChooseLocalModelsOverCloud("");
  game->services.runFrames(20);
  // The decision was made while uploads failed, so it must have been kept on the device: after the
  // restart the save goes through without asking again, and {4} replaces {1, 2, 3}.
  start("second");
  EXPECT_TRUE(save()[0].results.empty()) << "the player has chosen";
  EXPECT_EQ(cloud(), Progress{4});
}

// What nobody else has touched is no other game.
TEST_F(CloudSaveTest, ACopyThatArrivesWhileTheGameIsBuiltAnewIsKnownAgain) {
  start("phone");
  save();
  play(1);
  ASSERT_TRUE(game->models->cloud().CloudSave(CloudSavePriority::Critical));
  // Saving is switched off before the reset, so that the emptied models are not written over the
  // game on the device. The answer to the upload arrives only afterwards, and the restarted game
  // must still know the copy as its own.
  game->models->setEnableSaving(false);
  game->models->Reset();
  game->services.runFrames(20);
  start("phone");
  EXPECT_TRUE(save()[0].results.empty());
}

// Or a phone that has taken one of them would replace the next unasked.
TEST_F(CloudSaveTest, EachCopyHasANameOfItsOwn) {
  start("tablet");
  std::set<std::string> names;
  for (const int deed : {1, 2, 3}) {
    play(deed);
    save();
    // The id changes with each save, although it is the same device: three saves, three names.
    names.insert(player().cloudMetadata().lastSavedDeviceId());
  }
  EXPECT_EQ(names.size(), 3u);
}

// The town is built anew once more, for another reason.
TEST_F(CloudSaveTest, ACopyThatWasChosenComesOnce) {
  start("first");
  play(1);
  save();
  start("second");
  ASSERT_FALSE(save()[0].results.empty());
  game->models->cloud().CommitCloudLoadedModels("");
  game->reload();
  // The device is now at {1, 2} and the cloud still at {1}. If the earlier choice were applied a
  // second time on the next load, deed 2 would be gone.
  play(2);
  game->services.finish(game->models->cloud().CloudLoadAllModels());
  game->models->setEnableSaving(false);
  game->models->Reset();
  game->load();
  EXPECT_EQ(progressOf(player()), (Progress{1, 2}));
}

// Whatever order they play, save, lose the connection and come back in: what was done is on a device or in
// the cloud, unless somebody decided against it.
TEST_F(CloudSaveTest, NothingIsLostWithoutBeingAskedFor) {
  ConsoleRecorder console;
  // A fixed seed gives the same course on each run, so a failing visit can be repeated. chance(2)
  // is true half the time, chance(4) three times in four.
  std::mt19937 random(7);
  const auto chance = [&](int of) { return int(random() % uint32_t(of)); };
  std::map<std::string, Progress> devices{{"first", {}}, {"second", {}}};
  Progress givenUp;
  int deed = 0, decisions = 0;
  for (int visit = 0; visit < 30; ++visit) {
    const std::string device = chance(2) ? "first" : "second";
    start(device);
    // A device must come back exactly as it was left at the end of its last visit.
    ASSERT_EQ(progressOf(player()), devices[device]) << "visit " << visit;
    for (int step = 0; step < 5; ++step) {
      game->backend->client().connection.state =
          chance(4) ? BackendConnection::State::Online : BackendConnection::State::Failing;
      play(deed++);
      if (chance(2)) {
        game->wait(1.5);
        continue;
      }
      const auto answers = save();
      // No answer means the save was put off; an answer without results means it went up or failed
      // without a conflict. In neither case is there anything to decide.
      if (answers.empty() || answers.back().results.empty()) continue;
      ++decisions;
      // Both sides are noted before the decision, because the reload replaces the local progress.
      const Progress local = progressOf(player());
      const Progress remote = progressOf(dynamic_cast<PlayerModel&>(*answers.back().results[0].remoteModel));
      if (chance(2)) {
        givenUp.insert(remote.begin(), remote.end());
        game->models->cloud().ChooseLocalModelsOverCloud("");
        game->services.runFrames(20);
      } else {
        givenUp.insert(local.begin(), local.end());
        game->models->cloud().CommitCloudLoadedModels("");
        game->reload();
        game->models->cloud().enableCloudSaving = true;
        ASSERT_EQ(progressOf(player()), remote);
      }
    }
    game->models->OnApplicationPause();
    game->services.runFrames(20);
    devices[device] = progressOf(player());
    // Works even if the last step left the line cut, since cloud() goes online for the look.
    const Progress there = cloud();
    for (int done = 0; done < deed; ++done) {
      EXPECT_TRUE(devices["first"].contains(done) || devices["second"].contains(done) ||
                  there.contains(done) || givenUp.contains(done))
          << done << " is lost after visit " << visit;
    }
  }
  // Guards the test itself: with hardly any conflicts, the checks above would pass without having
  // tried the decisions.
  EXPECT_GT(decisions, 10);
}

}  // namespace
}  // namespace mirrowen
