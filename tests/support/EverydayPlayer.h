#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "save/gameplay/BoardId.h"
#include "shell/Game.h"
#include "support/BoardPlayer.h"
#include "support/Pupil.h"
#include "support/TemporaryFolder.h"
#include "support/TownPlayer.h"

namespace mirrowen {

// Somebody who plays the whole game by themselves, from its first start on: comes back some times a day,
// plays a board while there is energy, and does the story's tasks with what customers pay. Nobody looks, so
// days go by in seconds. How they get on is asked of the backend, where all that they do ends up.
class EverydayPlayer : public testing::Test, public PlayableBoard {
 protected:
  static constexpr const char* WithoutLessons = "tutorials.enabled = false";

  explicit EverydayPlayer(std::string settings = WithoutLessons, DateTime firstDay = DateTime(2027, 1, 5));
  ~EverydayPlayer() override;

  // With or without one. From then on whatever the game had in memory is gone.
  void startGame(DateTime now);
  // What isn't on the disk yet is lost; then the game is started again.
  void kill();
  // In place of what is there.
  static void copyAll(const TemporaryFolder& from, const TemporaryFolder& to);
  void playSession(int moves, const BoardId& id = BoardId(BoardId::Default));
  void goAway(double hours);
  // Takes what it is given, and passes over what is for sale. Tells what came up.
  std::vector<std::string> closePopups();
  // Looks behind every button in town, and takes what is ready there: letters, quests, prizes of events,
  // cards.
  void lookAround();

  static bool isOnBoard();
  void openBoard(const BoardId& id);
  void leaveBoard();
  void answerPopups() override;
  void reopen() override;

  void frame(int count = 1) override;
  // It may be built anew at any moment.
  void waitForTown();
  // What the game wants to know before the town opens.
  virtual void answerAtStart();

  TemporaryFolder folder;
  Ref<App> app;
  std::optional<Game> game;
  int64_t frames = 0;  // on boards
  BoardPlayer board{*this, 1};
  std::optional<TownPlayer> town;

 private:
  // Nobody stares at a board for an hour.
  void pass(TimeSpan) override { frame(60); }
  void serve(GameplayOrder& order) override;
  void waitForTill();
  void followLessons();
  // Takes the first of what a present offers.
  bool choosePresent();
  bool pressMain(const SceneObject& popup);
  void layOutSometimes();

  const std::string m_settings;
  BoardId m_openId{BoardId::Default};
  std::optional<Pupil> m_pupil;
};

}  // namespace mirrowen
