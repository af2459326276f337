/*
 * Checks how the game starts when something is in the way, such as a full device, a missing
 * connection, unreadable files or an exception halfway. A test sets up its obstacle, steps the
 * frames itself and waits for a popup or the greeting; waitFor() does this for popups on the
 * loading screen. Several tests end the first game and start others on the same data folder, so
 * what one leaves behind decides how the next begins. HttpRequest::sender outlives a single test,
 * so those that replace it also put it back.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <thread>

#include "delivery/ContentNetwork.h"
#include "delivery/QuickFixResolver.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/Http.h"
#include "engine/canvas/Canvas.h"
#include "engine/draw/Surface.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagerController.h"
#include "meta/popups/SaveFileErrorPopup.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "save/player/PlayerModel.h"
#include "shell/ShellEvents.h"
#include "shell/ShellState.h"
#include "shell/StartScreens.h"
#include "support/KilledRun.h"
#include "support/RunningGame.h"
#include "support/TimedFrames.h"
#include "ui/framework/MoravelLoadingScreenController.h"

namespace mirrowen {
namespace {

class StartTest : public InstalledGame {
 protected:
  // The saves can't be written while a file lies where their folder should be.
  void fillDevice() {
    std::filesystem::create_directories(saves.parent_path());
    std::ofstream(saves) << "in the way";
  }

  // Gives the popup once it is shown, or null after 3000 frames, so callers have to check it
  // before use. The terms are confirmed on the way, as a first start would otherwise wait at them.
  template <class T>
  T* waitFor() {
    for (int i = 0; i < 3000; ++i) {
      frames(1);
      if (auto* terms = termsPopup(); terms && terms->isShown()) terms->OnConfirmButton();
      if (auto* popup = popupOnLoadingScreen<T>(); popup && popup->isShown()) return popup;
    }
    return nullptr;
  }

  // Its parent is the data folder, from which the tests reach the other files of the game.
  const std::filesystem::path saves = Device::detect("mirrowen").dataFolder / "Models";
};

TEST_F(StartTest, GoesOnOnceThereIsRoomForTheSaves) {
  fillDevice();
  start();
  ASSERT_TRUE(waitFor<SaveFileErrorPopup>());
  // Nothing has changed: the player is told again.
  popupOnLoadingScreen<SaveFileErrorPopup>()->Close();
  ASSERT_TRUE(waitFor<SaveFileErrorPopup>());
  // The file has to be gone before the popup closes, because closing it is what starts the next
  // attempt.
  std::filesystem::remove(saves);
  popupOnLoadingScreen<SaveFileErrorPopup>()->Close();
  waitForGreeting();
  EXPECT_TRUE(popup<WelcomePopup>());
}

TEST_F(StartTest, WhoBeginsWithoutAConnectionGoesOnOnceThereIsOne) {
  // Settings have to be added before start() to count for this game.
  settings += "\nbackend.connection=offline";
  start();
  ASSERT_TRUE(waitFor<ServerConnectionRequiredPopup>());
  app.said.raise("connection online");
  frames(60);
  // The popup must still be there 60 frames after the connection has returned: it is the player's
  // own attempt that goes on.
  popupOnLoadingScreen<ServerConnectionRequiredPopup>()->TryToReconnect();
  waitForGreeting();
  EXPECT_TRUE(popup<WelcomePopup>());
}

// All that is in them came with the game, or can be fetched again.
TEST_F(StartTest, DoesWithoutFilesThatCannotBeRead) {
  // A folder with the name of the file is there but can't be read as one.
  for (const char* file : {"CMS/pending_manifest.json", "CMS/active_manifest.json", "RemoteData.bytes"})
    std::filesystem::create_directories(saves.parent_path() / "DeliveredContent" / file);
  start();
  waitForGreeting();
  EXPECT_TRUE(popup<WelcomePopup>());
}

// Another game or account in its place would be the end of the player's, and more room doesn't help.
TEST_F(StartTest, WhoseGameIsOutOfReachIsToldSo) {
  // The first run creates the files that can't be read later, and it has to end before another
  // game uses them.
  start();
  waitForGreeting();
  game.reset();
  for (const char* file : {"Models/Player.dat", "Providers/Backend.dat"}) {
    // It is declared before the game, so it is destroyed after it: the file stays unreadable as
    // long as that game runs, and the next pass has just its own bad file.
    const BadSector bad(saves.parent_path() / file, BadSector::Refuses::Reading);
    App again{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
    const Game next(again, Game::Options{.page = {}, .settings = settings});
    for (int i = 0; i < 1000 && !popupOnLoadingScreen<StartErrorPopup>(); ++i) again.runFrame();
    EXPECT_TRUE(popupOnLoadingScreen<StartErrorPopup>()) << file;
  }
}

TEST_F(StartTest, CanBeLeftWhileAPopupWaitsForAnAnswer) {
  fillDevice();
  start();
  ASSERT_TRUE(waitFor<SaveFileErrorPopup>());
  // This is the check itself: the game has to end while the start is still waiting for the popup's
  // answer.
  game.reset();
}

// One that can't be sent isn't an error to report.
TEST_F(StartTest, ErrorsGoToTheServiceThatTheSettingsName) {
  // Static, because the sender below captures nothing. It therefore also outlasts the test and is
  // cleared first.
  static std::vector<std::string> reports;
  reports.clear();
  HttpRequest::sender = [](const HttpRequest& request) {
    // On a busy machine, a slow frame is reported, too.
    if (request.body.find("stood still") == request.body.npos) reports.push_back(request.url + request.body);
    // The failed answer must not lead to another report, or the count below would be more than 1.
    return HttpRequest::Answer{500, "", "It is full"};
  };
  settings += "\nserverEnvironment=prod\ncrashLog.address=https://errors.invalid/\ncrashLogToken.prod=tide";
  start();
  waitForGreeting();
  Log::Error("The tide took it");
  frames(30);
  game.reset();
  // Put back after the game has ended, so that nothing it still sends reaches the real network.
  HttpRequest::sender = nullptr;
  ASSERT_EQ(reports.size(), 1u);
  // The address is followed by the token of the environment named in the settings, here "tide" for
  // prod, then by "/json". The brace is already the start of the body, which was appended to the
  // URL above.
  EXPECT_TRUE(reports[0].starts_with("https://errors.invalid/tide/json{"));
  // The closing quote is left out of the search, so the message may go on after these words.
  EXPECT_NE(reports[0].find(R"("message":"The tide took it)"), std::string::npos);
}

TEST_F(StartTest, NothingWaitsForAServiceThatDoesNotAnswer) {
  static std::atomic<bool> answers;
  answers = false;
  settings += "\nserverEnvironment=prod\ncrashLog.address=https://errors.invalid/\ncrashLogToken.prod=tide";
  start();
  waitForGreeting();
  const engine::TimedFrames asOnADevice;
  // Not before: on a busy machine a slow frame is reported, and all others would wait for that.
  HttpRequest::sender = [](const HttpRequest&) {
    // Blocks the calling thread until answers is true, like a service that accepts a request and
    // then stays silent.
    answers.wait(false);
    return HttpRequest::Answer{200, "", ""};
  };
  Log::Error("The tide took it");
  const Async<WebFile> news = Injection::Need<ContentNetwork>().Get("https://news.invalid/today");
  // The fetch has to be done while answers is still false. The pause gives other threads at least
  // a second over 1000 frames, which would otherwise rush by.
  for (int i = 0; i < 1000 && !news.done(); ++i) {
    frames(1);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(news.done());
  // Both lines have to come before the game ends, or a thread still waiting in the sender could
  // hold up its end.
  answers = true;
  answers.notify_all();
  game.reset();
  HttpRequest::sender = nullptr;
}

// Or the content would go without its corrections from then on.
TEST_F(StartTest, WhoClosesTheGameWhileItLoadsHasNotCrashed) {
  start();
  waitForGreeting();
  app.said.raise("title quickFix:1={}");
  frames(30);
  game.reset();
  // Each pass leaves the game once its ManagerController exists, before any greeting. Three passes
  // are one more than the two trials after which the next test is refused, so closings that
  // counted would show.
  for (int starts = 0; starts < 3; ++starts) {
    App again{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
    const Game next(again, Game::Options{.page = {}, .settings = settings});
    while (!Injection::Get<ManagerController>()) again.runFrame();
    EXPECT_TRUE(QuickFixResolver::BeginTrial());
  }
}

// The content's corrections may be to blame.
TEST_F(StartTest, WhoLeavesTheGameAtAnErrorHasNotSeenItStart) {
  start();
  waitForGreeting();
  app.said.raise("title quickFix:1={}");
  frames(30);
  // The loading screen has to be up, as waitFor() looks for the popup there.
  const Async<> covering = showLoadingScreen();
  BootstrapPopupBase::ShowPopupOnLoadingScreen<StartErrorPopup>(guidOfPath("templates/StartErrorPopup"), {});
  ASSERT_TRUE(waitFor<StartErrorPopup>());
  // Going away while the error is shown doesn't count as a good start. Two trials are granted, and
  // the third below is refused.
  for (int starts = 0; starts < 2; ++starts) {
    EXPECT_TRUE(QuickFixResolver::BeginTrial());
    app.said.raise("away 1");
  }
  EXPECT_FALSE(QuickFixResolver::BeginTrial());
}

TEST_F(StartTest, NobodySeesATownThatIsToBeBuiltAnewAtOnce) {
  start();
  // One frame has to pass before the listener is added, which needs the EventDispatcher.
  frames(1);
  int towns = 0;
  const auto listener = make<Object>();
  Injection::Get<EventDispatcher>()->Add<ModuleLifecycleEnabledEvent>(
      *listener, [&](const ModuleLifecycleEnabledEvent& step) {
        // Only the first town asks for a reload; if the second did too, building would never end.
        // The count rises only on Update, as the left side is tested first.
        if (step.lifecycle == ModuleLifecycle::Update && ++towns == 1) app.said.raise("reload");
      });
  for (int i = 0; i < 3000 && towns < 2; ++i) {
    frames(1);
    if (auto* terms = termsPopup(); terms && terms->isShown()) terms->OnConfirmButton();
    // Checked after every frame until the second town is there, so a short glimpse of the first
    // would fail, too.
    ASSERT_TRUE(Injection::Get<MoravelLoadingScreenController>()->isShown());
  }
  waitForGreeting();
  EXPECT_TRUE(popup<WelcomePopup>());
  EXPECT_FALSE(Injection::Get<MoravelLoadingScreenController>()->isVisible());
}

// So they can touch it before it is drawn, but never see one that is no more.
TEST_F(StartTest, TheTownIsSeenAsItWasLeftUntilItIsDrawn) {
  settings += "\ntutorials.enabled=false";
  start();
  waitForGreeting();
  back();
  app.said.raise("away 1");
  frames(60);
  game.reset();
  // Half the window's 270 by 480 in each direction. Plain red can't be mistaken for the town, so
  // it shows whether the stored picture is on screen.
  Surface red(135, 240);
  for (int y = 0; y < red.height(); ++y) std::fill_n(red.row(y), red.width(), 0xFFFF0000);
  const std::filesystem::path folder = saves.parent_path();
  // Stores the red picture with the given look, starts a new game and tells whether the first
  // frame without the loading screen shows it. In either case the red must be gone 60 frames
  // later.
  const auto isRedAtFirst = [&](const std::string& picture, const std::string& look) {
    EXPECT_TRUE(red.savePng(folder / (picture + ".png")));
    replaceFile(folder / (picture + ".txt"), look);
    App again{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
    const Game next(again, Game::Options{.page = {}, .settings = settings});
    const auto isRed = [&again] {
      again.runFrame();
      int count = 0;
      for (int y = 0; y < 480; ++y)
        count += int(std::count(again.picture().row(y), again.picture().row(y) + 270, 0xFFFF0000));
      // A third of the 129,600 pixels, 43,200, is enough, since other things may cover part of the
      // picture.
      return count > 270 * 480 / 3;
    };
    const auto& loading = Injection::Need<MoravelLoadingScreenController>();
    while (!Injection::Get<MetaHudController>() || loading.isShown()) again.runFrame();
    // The loading screen is hidden at once, as it could still cover the picture while it fades.
    loading.rootCanvas().object().setActive(false);
    const bool isFirst = isRed();
    for (int i = 0; i < 60; ++i) again.runFrame();
    EXPECT_FALSE(isRed());
    return isFirst;
  };
  const std::string look = readFile(folder / "town.txt").value();
  EXPECT_TRUE(isRedAtFirst("town", look));
  // Without this the opening's picture could be shown instead, and the result wouldn't depend on
  // the town's look alone.
  std::filesystem::remove(folder / "opening.txt");
  EXPECT_FALSE(isRedAtFirst("town", look + "anotherHouse "));
  // The camera has gone on from there since.
  replaceFile(folder / "town.txt", look + "anotherHouse ");
  // The town's look no longer matches, but the opening's does, so its picture is the one to be
  // seen.
  EXPECT_TRUE(isRedAtFirst("opening", look));
}

TEST_F(StartTest, WhatBreaksOffHalfBuiltIsBuiltAnewWhenThePlayerSaysSo) {
  start();
  frames(1);
  int failures = 0;
  // Throws when exactly `before` failures have happened and counts up in doing so. The steps thus
  // fail once each, in the order 0, 1, 2, and let later attempts pass.
  const auto failOnce = [&](int before) {
    if (failures == before) throw std::runtime_error("The tide took it " + std::to_string(++failures));
  };
  const auto tide = make<Object>();
  Injection::Get<PlayerModel>()->onChange.add(*tide, [&](AbstractModel&) {
    // The model may change earlier in the start as well; the failure is held back until the
    // ManagerController exists.
    if (Injection::Get<ManagerController>()) failOnce(0);
  });
  Injection::Get<EventDispatcher>()->Add<ModuleLifecycleEnabledEvent>(
      *tide, [&](const ModuleLifecycleEnabledEvent& step) {
        if (step.lifecycle == ModuleLifecycle::Construct) failOnce(1);
        if (step.lifecycle == ModuleLifecycle::Enter) failOnce(2);
      });
  // After the third attempt fails, failures is 3 and no step matches any more, so the fourth gets
  // through.
  for (const int failed : {1, 2, 3}) {
    auto* error = waitFor<StartErrorPopup>();
    ASSERT_TRUE(error);
    EXPECT_EQ(failures, failed);
    error->OnTryAgain();
    frames(60);
  }
  waitForGreeting();
  EXPECT_TRUE(popup<WelcomePopup>());
}

TEST_F(StartTest, WhatFailsIsTriedAgainWhenThePlayerSaysSo) {
  struct Download : ShellState {
    Async<> Work() override {
      // The first two tries throw and the third completes, which matches the two rounds of the
      // loop below.
      if (++tries < 3) throw std::runtime_error("The seagull took it");
      co_return;
    }
    int tries = 0;
  };
  start();
  waitForGreeting();
  const Async<> covering = showLoadingScreen();
  frames(60);
  const auto download = make<Download>();
  download->Init();
  download->Enable();
  for (const int failed : {1, 2}) {
    auto* error = waitFor<StartErrorPopup>();
    ASSERT_TRUE(error);
    EXPECT_EQ(download->tries, failed);
    EXPECT_FALSE(download->isComplete());
    error->OnTryAgain();
    frames(60);
  }
  EXPECT_TRUE(download->isComplete());
  EXPECT_FALSE(popupOnLoadingScreen<StartErrorPopup>());
}

TEST_F(StartTest, APopupThatClosesAfterTheLoadingScreenLeavesTheTownInMotion) {
  app.stage().drawInterval = 1;
  start();
  waitForGreeting();
  // The interval of the town in motion, to which the game has to return in the end.
  const int smooth = app.stage().drawInterval;
  const Async<> covering = showLoadingScreen();
  frames(60);
  // Behind the loading screen fewer frames are drawn, so the interval is larger.
  EXPECT_GT(app.stage().drawInterval, smooth);
  BootstrapPopupBase::ShowPopupOnLoadingScreen<StartErrorPopup>(guidOfPath("templates/StartErrorPopup"), {});
  auto* popup = waitFor<StartErrorPopup>();
  ASSERT_TRUE(popup);
  const Async<> uncovering = fadeLoadingScreen();
  // Five frames in, the popup closes after the screen has begun to go. Closing must not bring back
  // the larger interval that applied when the popup opened.
  frames(5);
  popup->Close();
  frames(120);
  EXPECT_FALSE(popupOnLoadingScreen<StartErrorPopup>());
  EXPECT_EQ(app.stage().drawInterval, smooth);
}

}  // namespace
}  // namespace mirrowen
