#include <map>
#include <set>

#include "board/BoardEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/hud/InventoryPopup.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/RewardEvents.h"
#include "engine/Clock.h"
#include "engine/canvas/Stage.h"
#include "foundation/EventDispatcher.h"
#include "foundation/MetaBus.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/hud/MetaHudButtons.h"
#include "meta/hud/MetaHudController.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryProgressionNodes.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/player/PlayerModel.h"
#include "support/BusyPlayer.h"
#include "support/CuriousPlayer.h"
#include "support/Wish.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// Lessons, scenes and talks in any order, begun, left and taken up again, while the game is put away, closed,
// killed or built anew, frames take long, and things come up by themselves. Whoever then does as they are
// told gets to the end of all that has begun: nothing stays locked, dark or pointed at, the story goes on,
// and has given what it gives once.
//
//   SEED=7 ROUNDS=50 ./test --gtest_filter='StoryLedgerTest.*'
class StoryLedgerTest : public EverydayPlayer {
 protected:
  StoryLedgerTest() : EverydayPlayer("", DateTime(2026, 12, 22) + TimeSpan::fromDays(any(3) ? any(365) : 0)) {
    if (any(2)) {
      Injection::Need<ProgressionManager>().ForceProgressionToAddress(std::to_string(any(9) + 1) + ".1");
      for (int i = any(9); i > 0; --i) PlayableBoard::levelUp();
    }
    // Or the first would keep all others waiting.
    for (const TutorialIdentifier& lesson : *CMS::content()->m_tutorialIdentifiers) {
      if (any(2)) Injection::Need<TutorialManager>().SetTutorialCompleted(CmsId(lesson));
    }
    frame(400);  // until it is saved
    for (const std::string& gift : due()) given[gift] = 1;
  }

  static int any(int count) { return chance().between(0, count); }
  static Random& chance() {
    static Random random{uint64_t(wish("SEED", 1))};
    return random;
  }
  void note(const std::string& deed) {
    const std::string lesson = Pupil::lesson();
    const auto* scenes = Injection::Get<MetaUpdateExecutor>();
    diary += "\n  " + deed + (lesson.empty() ? "" : " (" + lesson + ")") + " at " + story() + ", " +
             CuriousPlayer::place() + (scenes && scenes->hasExecutors() ? ", in a scene" : "");
  }
  static std::string story() {
    const auto* player = Injection::Get<PlayerModel>();
    return player ? player->CurrentStoryAddress() : "";
  }

  // Hears of each gift of the story and of levels from the moment on at which the game knows how far the
  // player is. What came after that was lost, and comes again.
  void frame(int count = 1) override {
    for (; count > 0; --count) {
      if (heard.get() != app.get() && Injection::Get<ProgressionManager>()) {
        heard = app.get();
        const std::set<std::string> kept = due();
        std::erase_if(given, [&](const auto& gift) { return !kept.contains(gift.first); });
        Injection::Need<EventDispatcher>().Add<GameEvents::RewardsClaimed>(*ear, [this](const auto& gift) {
          if (gift.context == RewardContext::Progression()) ++given[gift.reason.value + " " + gift.rewardId];
        });
      }
      EverydayPlayer::frame();
    }
  }

  // ---- What happens

  void step() {
    if (!Injection::Get<MetaHudController>()) return waitForTown();
    switch (any(24)) {
      case 0:
      case 1:
      case 2:
      case 3:
      case 4:
        note("does as shown");
        Pupil(*app).doAsShown();
        return frame(any(40));
      case 5:
      case 6:
      case 7:
      case 8:
        note("goes on");
        return town->takeTurn();
      case 9:
      case 10: {
        note("taps anywhere");
        const Vector2 size = app->stage().size();
        return Finger(*app).tap({size.x * chance().unit(), size.y * chance().unit()});
      }
      case 11:
        note("goes back");
        return app->stage().back.raise();
      case 12:
        note("wants the board");
        return tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
      case 13:
        note("wants the town");
        return tellMeta(GameEvents::RequestCloseCore());
      case 14:
        note("has coins");
        return BusyPlayer::setValue(CurrencyId::Coins, any(2) ? 10'000 : 20);
      case 15:
        return bringSomething();
      case 16:
        note("looks into the basket");
        if (isOnBoard()) InventoryPopup::ShowPopup();
        return;
      case 17:
        note("stutters");
        for (int i = any(5); i >= 0; --i) slowFrame(0.1 + chance().unit());
        return;
      case 18:
        note("is away");
        return app->said.raise("away " + std::to_string(any(2) ? any(3) : any(3000)));
      case 19:
        note("is built anew");
        return app->said.raise("reload");
      case 20:
        note("looks behind a button");
        return pressEntrypoint();
      case 21:
        note("is closed");
        return startGame(app->clock()->utcNow());
      case 22:
        note("is killed");
        return kill();
      default:
        note("waits");
        return frame(any(300));
    }
  }
  // Of events, quests, letters and cards.
  void pressEntrypoint() {
    const auto buttons = Injection::Need<MetaHudController>().object().findAllBelow<AbstractEntrypointItem>();
    if (buttons.empty()) return;
    const SceneObject& button = buttons[size_t(any(int(buttons.size())))]->object();
    if (Finger(*app).canReach(button)) Finger(*app).tap(button);
  }
  void bringSomething() {
    static constexpr const char* things[] = {
        "hook", "backpack", "scissors", "alarm-clock", "herb", "potted-plant", "luggage"};
    if (!isOnBoard()) return BusyPlayer::setValue(CurrencyId::Energy, float(any(2) * 20));
    const std::string thing = things[any(int(std::size(things)))];
    const auto free = Injection::Need<IGridHandler>().gridGraph()->emptyNodes().nodes();
    if (free.empty()) return;
    note("gets " + thing);
    GameEntity& item =
        Injection::Need<Contexts>().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById(thing));
    item.set<GridPositionComponent>(free.front()->position);
  }
  void slowFrame(double seconds) {
    dynamic_cast<SettableClock&>(*app->clock()).advance(TimeSpan::fromSeconds(seconds));
    app->stage().update(float(seconds));
    app->world().runFrame(TimeSpan::fromSeconds(seconds));
  }

  // ---- What must be

  static bool isAnythingOn() {
    return Injection::Need<MetaUpdateExecutor>().hasExecutors() || !Pupil::lesson().empty() ||
           Injection::Need<MoravelUIPopupController>().HasAnyActivePopups();
  }
  static bool isLocked() { return Injection::Need<IBoardRestrictions>().HasInputRestrictions(); }

  // Does as it is told until nobody wants anything more.
  void calmDown() {
    note("calms down");
    for (int i = 0; i < 60; ++i) {
      if (!Injection::Get<MetaHudController>()) waitForTown();
      ASSERT_TRUE(Injection::Get<MetaHudController>()) << "the town never opens" << diary;
      // A tool that waits for its target is put away.
      if (isOnBoard() && Pupil::lesson().empty()) app->stage().back.raise();
      closePopups();
      if (!Injection::Get<MetaHudController>()) continue;  // they had kept the game from being built anew
      if (i > 3 && !isAnythingOn() && !isLocked()) break;
      isAnythingOn() ? town->takeTurn() : frame(60);
    }
    note("is calm");
    EXPECT_EQ(Pupil::lesson(), "") << "never ends" << diary;
    EXPECT_FALSE(Injection::Need<MetaUpdateExecutor>().hasExecutors()) << "a scene never ends" << diary;
    EXPECT_FALSE(isLocked()) << "the board is locked" << diary;
    const Weak<TutorialConfigurable> words = app->world().root().findBelow<TutorialConfigurable>();
    for (int i = 0; i < 60 && words && words->isToClose(); ++i) frame(1);
    EXPECT_FALSE(words) << "words of a lesson are left" << diary;
  }
  void checkStory() {
    if (isOnBoard()) leaveBoard();
    calmDown();
    if (HasFailure()) return;
    const std::string before = story();
    BusyPlayer::setValue(CurrencyId::Coins, 10'000);
    for (int i = 0; i < 200 && story() == before; ++i) {
      // Who only ever presses the largest button goes round in circles.
      if (i % 20 == 19) closePopups();
      if (Pupil::lesson().empty()) {
        if (isOnBoard()) leaveBoard();
        town->takeTurn();
      } else {
        Pupil(*app).doAsShown();
        frame(20);
      }
    }
    note("has gone on");
    EXPECT_NE(story(), before) << "the story doesn't go on" << diary;
    calmDown();
    for (const std::string& gift : due()) EXPECT_EQ(given[gift], 1) << gift << diary;
    EXPECT_EQ(given.size(), due().size()) << "something came too early" << diary;
  }
  // What the player must have been given by now.
  static std::set<std::string> due() {
    std::set<std::string> gifts;
    auto& progress = Injection::Need<ProgressionManager>();
    for (const Ref<ProgressionNode>& node : progress.storyProgressionPath()->nodeIndex.GetAllNodes()) {
      const auto* task = dynamic_cast<const IGoalChildNode*>(node.get());
      if (!task || !task->isCompleted() || task->rewardItems().empty()) continue;
      gifts.insert(RewardReasonProgression::Task().value + " " + std::to_string(task->gameDay()) + "_" +
                   std::to_string(task->index));
    }
    for (const Ref<ProgressionNode>& node : progress.playerLevel()->nodeIndex.GetAllNodes()) {
      const auto& level = dynamic_cast<const ExperienceProgressionNode&>(*node);
      if (!level.HasCompletedStep(ProgressionStep::Started)) continue;
      if (!level.rewardItems().empty())
        gifts.insert(RewardReasonProgression::LevelUp().value + " " + std::to_string(level.playerLevel()));
    }
    return gifts;
  }

  const Ref<Object> ear = make<Object>();
  Weak<App> heard;
  std::map<std::string, int> given;
  std::string diary;
};

TEST_F(StoryLedgerTest, WhateverHasBegunCanBeBroughtToItsEnd) {
  try {
    for (int round = wish("ROUNDS", 1); round > 0 && !HasFailure(); --round) {
      for (int i = any(30); i >= 0 && !HasFailure(); --i) {
        step();
        frame(any(any(2) ? 3 : 60));
      }
      checkStory();
    }
  } catch (const std::exception& error) {
    ADD_FAILURE() << error.what() << diary;
  }
}

}  // namespace
}  // namespace mirrowen
