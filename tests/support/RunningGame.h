#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <optional>

#include "engine/App.h"
#include "engine/Clock.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "meta/popups/TermsAndConditionsPopup.h"
#include "shell/Game.h"
#include "shell/StartScreens.h"
#include "support/TemporaryFolder.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// The game on a device that it has never been on, before its start.
class InstalledGame : public testing::Test {
 protected:
  // On a day without news of live events, whatever day it is.
  InstalledGame() {
    dynamic_cast<SettableClock&>(*app.clock()).utc = DateTime(2026, 12, 25, 10);
    // Nobody looks, and one picture a second shows whether all can be drawn.
    app.stage().drawInterval = 61;
  }

  void start() {
    game.emplace(
        app,
        Game::Options{.page = {}, .settings = "delivery.folder=" + device.net.string() + "\n" + settings});
  }

  // Progress is loaded beside the frames, which come faster here than on a device.
  void waitForGreeting() {
    const auto isInTown = [] {
      return Injection::Get<MetaHudController>() &&
             !Injection::Get<MoravelLoadingScreenController>()->isVisible();
    };
    for (int i = 0; i < 3000 && !popup<WelcomePopup>() && !isInTown(); ++i) {
      frames(1);
      if (auto* terms = termsPopup(); terms && terms->isShown()) terms->OnConfirmButton();
    }
    frames(40);
  }

  template <class T>
  static T* popupOnLoadingScreen() {
    const auto* loading = Injection::Get<MoravelLoadingScreenController>();
    return loading->popupController()->GetPopupOfType<T>();
  }
  // At the very first start.
  static TermsAndConditionsPopup* termsPopup() { return popupOnLoadingScreen<TermsAndConditionsPopup>(); }

  void frames(int count) {
    for (int i = 0; i < count; ++i) app.runFrame();
  }
  void tap(const SceneObject& object) {
    const auto corners = rectOf(object)->worldCorners();
    const Vector2 middle{(corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2};
    app.stage().pointerDown(0, middle);
    app.stage().pointerUp(0, middle);
    frames(60);
  }
  void back() {
    app.stage().back.raise();
    frames(60);
  }
  template <class T>
  T* popup() const {
    return Injection::Get<MoravelUIPopupController>()->GetPopupOfType<T>();
  }

  struct NewDevice {
    NewDevice() {
      setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
      setenv("LANG", "en_GB.UTF-8", 1);
    }
    ~NewDevice() { unsetenv("XDG_DATA_HOME"); }
    TemporaryFolder folder;
    // What tests put there is published: see ContentNetwork.
    const std::filesystem::path net = folder.path / "net";
  } device;
  // All of the game came with it.
  std::string settings = "delivery.packages=false";
  App app{"Mirrowen", {.window = false, .size = {270, 480}, .touches = {}}};
  std::optional<Game> game;
};

// For players who need no lessons.
class GameWithoutLessons : public InstalledGame {
 protected:
  GameWithoutLessons() {
    settings += "\ntutorials.enabled=false";
    start();
    waitForGreeting();
  }
};

class RunningGame : public InstalledGame {
 protected:
  RunningGame() {
    start();
    waitForGreeting();
  }
};

}  // namespace mirrowen
