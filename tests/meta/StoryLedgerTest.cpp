#include <map>
#include <set>

#include "board/BoardEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/hud/InventoryPopup.h"
#include "board/managers/IBoardOwner.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BonusItemSettings.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "economy/RewardEvents.h"
#include "engine/Clock.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Stage.h"
#include "foundation/EventDispatcher.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/bubbles/MapPendingMetaRewards.h"
#include "meta/collection/CollectionManager.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/hud/MetaHudButtons.h"
#include "meta/hud/MetaHudController.h"
#include "meta/story/EndOfContentManager.h"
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

// Lessons, scenes and talks, those of live events too, in any order: begun, left and taken up again, while
// the game is put away, closed, killed or built anew, frames take long, events end, things come up by
// themselves, and energy, cells or cards are gone or come. Whoever then does as they are told gets to the end
// of all that has begun: nothing stays locked, dark or pointed at, events have told and given all they have,
// the story goes on, and has given what it gives once.
//
//   SEED=7 ROUNDS=50 ./test --gtest_filter='StoryLedgerTest.*'
//
// Four rounds are one player's, and the next has the next seed: a failure names the one to repeat.
class StoryLedgerTest : public EverydayPlayer {
 protected:
  StoryLedgerTest() : EverydayPlayer("", anyDay()) { begin(); }

  static DateTime anyDay() { return DateTime(2026, 12, 22) + TimeSpan::fromDays(any(3) ? any(365) : 0); }
  // Somebody new, who has come as far as may be.
  void beginAnew() {
    chance() = Random(uint64_t(++seed));
    game.reset();
    copyAll(TemporaryFolder(), folder);
    startGame(anyDay() + TimeSpan::fromHours(8));
    begin();
  }
  void begin() {
    diary = "\n  SEED=" + std::to_string(seed);
    auto& lessons = Injection::Need<TutorialManager>();
    if (any(3)) {
      Injection::Need<ProgressionManager>().ForceProgressionToAddress(std::to_string(any(15) + 1));
      for (int i = any(9); i > 0; --i) PlayableBoard::levelUp();
      // Or it would keep all others waiting.
      lessons.SetTutorialCompleted(CmsId(*CMS::content()->m_tutorialIdentifiers->GetById("Game-Intro")));
    }
    const int known = 1 + any(8);
    for (const TutorialIdentifier& lesson : *CMS::content()->m_tutorialIdentifiers) {
      if (any(known)) lessons.SetTutorialCompleted(CmsId(lesson));
    }
    frame(400);  // until it is saved
    isFirstLessonOn = Pupil::lesson() == "firstMerge";
    given.clear();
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
        Injection::Need<EventDispatcher>().Add<CutsceneStartedEvent>(
            *ear, [this](const auto& scene) { diary += "\n    scene: " + scene.runner->definition().id(); });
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
    switch (any(31)) {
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
      case 13:
        note("wants a board");
        return tellMeta(GameEvents::RequestPlayCore(anyBoard()));
      case 14:
        note("wants the town");
        return tellMeta(GameEvents::RequestCloseCore());
      case 15:
      case 16:
      case 17:
        return changePurse();
      case 18:
      case 19:
        return bringSomething();
      case 20:
        note("looks into the basket");
        if (isOnBoard()) InventoryPopup::ShowPopup();
        return;
      case 21:
        note("stutters");
        for (int i = any(5); i >= 0; --i) slowFrame(0.1 + chance().unit());
        return;
      case 22:
        return goAway();
      case 23:
        note("is built anew");
        return app->said.raise("reload");
      case 24:
      case 25:
        return press();
      case 26:
        note("is closed");
        return startGame(app->clock()->utcNow());
      case 27:
        note("is killed");
        return kill();
      case 28:
      case 29:
        return playEvents();
      default:
        note("waits");
        return frame(any(300));
    }
  }
  // In a popup, or of events, quests, letters and cards.
  void press() {
    std::vector<const SceneObject*> buttons;
    if (const auto popup = Injection::Need<MoravelUIPopupController>().GetTopActivePopup()) {
      if (!popup->instance()) return;
      for (const Button* button : popup->instance()->object().findAllBelow<Button>())
        if (button->interactable()) buttons.push_back(&button->object());
    } else {
      for (const auto* item :
           Injection::Need<MetaHudController>().object().findAllBelow<AbstractEntrypointItem>())
        buttons.push_back(&item->object());
    }
    if (buttons.empty()) return;
    const SceneObject& button = *buttons[size_t(any(int(buttons.size())))];
    note("presses " + button.name);
    if (Finger(*app).canReach(button)) Finger(*app).tap(button);
  }
  void changePurse() {
    static constexpr CurrencyId kinds[] = {
        CurrencyId::Coins, CurrencyId::Energy, CurrencyId::CollectionPoints};
    static constexpr float amounts[] = {0, 20, 10'000};
    const int kind = any(3), amount = any(3);
    note("has " + std::to_string(int(amounts[amount])) + " of " + std::to_string(kind));
    BusyPlayer::setValue(kinds[kind], amounts[amount]);
  }
  // A single thing or all over the board, or a pack of cards.
  void bringSomething() {
    static constexpr const char* things[] = {
        "hook", "backpack", "scissors", "alarm-clock", "herb", "potted-plant", "luggage", "bubbles"};
    if (!isOnBoard()) {
      if (!CollectionManager::IsActive()) return;
      note("gets cards");
      return Injection::Need<CollectionManager>().AddPack(*CMS::collection()->m_packs->begin(),
                                                          RewardContext::Debug());
    }
    const std::string thing = things[any(int(std::size(things)))];
    // The first lessons needn't know of bubbles, nor boards without them; and whoever only does as shown taps
    // the first bucket for ever on a full board.
    const bool knowsBoard =
        !isFirstLessonOn && Injection::Need<TutorialManager>().IsTutorialCompleted(
                                CmsId(*CMS::content()->m_tutorialIdentifiers->GetById("Game-Bucket")));
    const BonusItemSettings* bubbles = Injection::Need<IBoardManager>().bubbleSettings();
    const int32_t level = Injection::Need<PlayerModel>().CurrentPlayerLevel();
    if (thing == "bubbles" && (!bubbles || level <= bubbles->m_unlockAtPlayerLevel || !knowsBoard)) return;
    auto free = Injection::Need<IGridHandler>().gridGraph()->emptyNodes().nodes();
    if (any(5) || !knowsBoard) free.resize(std::min<size_t>(free.size(), knowsBoard ? 1 : 0));
    note("gets " + std::to_string(free.size()) + " " + thing);
    for (const auto& node : free) {
      if (thing == "bubbles") put("herb", node->position);
      put(thing, node->position);
    }
  }
  static void put(const std::string& thing, Vector2Int place) {
    GameEntity& item =
        Injection::Need<Contexts>().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById(thing));
    item.set<GridPositionComponent>(place);
  }
  // Also that of an event.
  static BoardId anyBoard() {
    std::vector<BoardId> boards{BoardId(BoardId::Default)};
    for (const auto& event : Injection::Need<LiveOpsManager>().runningEvents())
      if (event->board() && event->IsRunningEventLogic()) boards.push_back(event->board()->boardId());
    return boards[size_t(any(int(boards.size())))];
  }
  void playEvents() {
    note("plays for events");
    for (const Ref<LiveOpEvent>& event : std::vector(Injection::Need<LiveOpsManager>().runningEvents())) {
      if (auto* ranking = event->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()) ranking->Enlist();
      auto* goals = event->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
      for (int i = any(20); i > 0 && event->IsRunningEventLogic() && goals && goals->CurrentGoal(); --i)
        goals->AddProgress(goals->CurrentGoal()->GetRequiredAmount());
    }
  }
  // For minutes or days, or until an event ends.
  void goAway() {
    int minutes = any(any(2) ? 3 : 3000);
    const auto& events = Injection::Need<LiveOpsManager>().runningEvents();
    if (!events.empty() && any(2)) {
      const DateTime end = events[size_t(any(int(events.size())))]->GetEndDate();
      minutes = std::max(0, int((end - app->clock()->utcNow()).totalSeconds() / 60) + any(5) - 2);
    }
    note("is away for " + std::to_string(minutes) + " minutes");
    app->said.raise("away " + std::to_string(minutes));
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
  // What events still have to show, or to give in town.
  static std::string untold() {
    std::string left;
    for (const Ref<LiveOpEvent>& event : Injection::Need<LiveOpsManager>().runningEvents()) {
      const AbstractLiveOpPhase& phase = *event->GetCurrentPhase();
      const bool isOn = event->isForeshadowing() || event->IsRunningEventLogic();
      if (!isOn || phase.hasMoreToShow() || phase.actionControl.HasAnyAction())
        left += event->eventDefinition().id() + " in phase " + std::to_string(int(phase.phaseId())) + " ";
    }
    const bool isGiving = !Injection::Need<PlayerModel>().pendingMetaRewardsModel.Items().empty();
    return isGiving ? left + "a gift in town" : left;
  }
  // Whoever takes part, looks around in town, and takes what waits there has soon seen all that events bring.
  void checkEvents() {
    for (int i = 0; i < 30 && (i == 0 || !untold().empty()) && !HasFailure(); ++i) {
      if (isOnBoard()) leaveBoard();
      for (const Ref<LiveOpEvent>& event : std::vector(Injection::Need<LiveOpsManager>().runningEvents()))
        if (auto* ranking = event->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()) ranking->Enlist();
      if (auto* gift = app->world().root().findBelow<MapPendingMetaRewardBubbleController>())
        gift->object().findBelow<Button>()->click();
      dynamic_cast<SettableClock&>(*app->clock()).advance(TimeSpan::fromSeconds(25));
      frame(60);
      calmDown();
    }
    if (!HasFailure()) EXPECT_EQ(untold(), "") << "never comes to its end" << diary;
  }
  void checkStory() {
    if (isOnBoard()) leaveBoard();
    calmDown();
    if (HasFailure()) return;
    checkEvents();
    if (HasFailure() || EndOfContentManager::IsAtEndOfContent()) return;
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

  int seed = wish("SEED", 1);
  const Ref<Object> ear = make<Object>();
  Weak<App> heard;
  std::map<std::string, int> given;
  bool isFirstLessonOn = false;  // whatever is said of it, it goes on until it is done
  std::string diary;
};

TEST_F(StoryLedgerTest, WhateverHasBegunCanBeBroughtToItsEnd) {
  try {
    for (int round = 0; round < wish("ROUNDS", 1) && !HasFailure(); ++round) {
      if (round > 0 && round % 4 == 0) beginAnew();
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
