/*
 * Plays the game's lessons in a temporary folder: a Pupil does what is shown, a TownPlayer deals
 * with popups, and a Finger makes the touches that no lesson asked for. The game moves on only
 * while frames are run, so checks come after a fixed number of them or after a loop with an upper
 * limit. To get at a later lesson, knowAllBut() marks the others as learnt, come() brings it about
 * and goOn() plays until a condition holds. The data folder and the date in `now` outlive a
 * restart, which lets kill() and goTo() show what was kept.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "board/BoardEvents.h"
#include "board/GameEntityDtoUtil.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameMatcherCache.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/hud/InventoryPopup.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/screen/InventoryButtonController.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/tutorials/TutorialConditions.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "debug/DebugOptions.h"
#include "economy/CurrencyManager.h"
#include "engine/Clock.h"
#include "engine/canvas/Button.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpPhase.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/screens/SeasonPassCells.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/chat/ChatDisplay.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "meta/hud/MetaHudController.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/popups/ServerConnectionRequiredPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/tipjar/TipJarScreens.h"
#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "shell/Game.h"
#include "support/Pupil.h"
#include "support/TemporaryFolder.h"
#include "support/TownPlayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// Somebody who does only what lessons show gets through all of them, also when the game is killed in the
// middle of each.
//
//   LESSONS=all build/dev/mirrowen_tests --gtest_filter=LessonsTest.*
//
// goes through all, which takes minutes; otherwise it is the first, and the bell on the board of an event.
// LESSONS=scissors is only that one. With PICTURES=FOLDER there is a picture of each step.
class LessonsTest : public testing::Test {
 protected:
  LessonsTest() {
    // Has to come before start(), whose app and game are to find their data in this folder. It
    // stays the same for every restart within a test.
    setenv("XDG_DATA_HOME", data().c_str(), 1);
    start();
  }
  ~LessonsTest() override { unsetenv("XDG_DATA_HOME"); }

  std::filesystem::path data() const { return folder.path / "data"; }
  void start(int patience = 200) {
    // These three were built on the old app, so they go before it is replaced below.
    game.reset();
    pupil.reset();
    town.reset();
    app = make<App>("Mirrowen", App::Options{.window = false, .size = {540, 960}, .touches = {}});
    // Set before the game is made, so that it already starts on the day in `now`. The cast throws
    // if the app has a clock that can't be set.
    dynamic_cast<SettableClock&>(*app->clock()).utc = now;
    app->stage().drawInterval = 1'000'000;  // nobody looks
    pupil.emplace(*app);
    town.emplace(*app, 1);
    game.emplace(*app, Game::Options{{}, "terms.required = false"});
    // The HUD of the town is the sign that loading is over. `patience` frames follow, in which a
    // first lesson may come up.
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
    frames(patience);
  }
  void startAnew() {
    // start() would end the old game too, but only after the folder was emptied, and anything
    // written on the way out would then turn up in the new game. `pictures` is kept, so no step is
    // taken twice.
    game.reset();
    std::filesystem::remove_all(data());
    now = firstMorning;
    popupsSeen.clear();
    isLookedFor = false;
    start();
  }
  // What had been written by then is all that is left.
  void kill() {
    // The copy is made while the game still runs. Whatever its orderly end writes goes away with
    // the folder, and the copy takes its place. The rename also removes `left`, so the next kill()
    // can copy to the same name.
    const std::filesystem::path left = folder.path / "left";
    std::filesystem::copy(data(), left, std::filesystem::copy_options::recursive);
    game.reset();
    std::filesystem::remove_all(data());
    std::filesystem::rename(left, data());
    start(10);  // a short lesson would be over otherwise
  }

  void frames(int count) {
    for (; count > 0; --count) app->runFrame();
  }
  static void say(const std::string& option) { EXPECT_TRUE(setDebugOption(option)) << option; }
  static bool isOnBoard() {
    const auto* const handler = Injection::Get<IGridHandler>();
    return handler && handler->isReady();
  }
  // Of the first merge.
  static bool isAt(size_t step) {
    // A lesson may be active without a current step. It is then at none of them, so isAt() can be
    // false for every index while the lesson goes on.
    const TutorialState* const lesson = Injection::Need<TutorialManager>().activeTutorial();
    return lesson && lesson->id() == "firstMerge" && lesson->step() && lesson->stepIndex() == step;
  }
  void goTo(DateTime day) {
    const DateTime then = day + TimeSpan::fromHours(8);
    // come() repeats what brings a lesson about, up to six times. Without this return each go
    // would restart the game and lose what the one before had reached. DateTime(2027, 1, 5) stands
    // for eight o'clock on that day.
    if (now == then) return;
    now = then;
    start();
  }
  // A contest asks its server first, and there is none.
  static void takePart() {
    // Only events that are still starting are pushed on, so calling this again doesn't move those
    // that are already under way.
    for (const ILiveOpEvent* event : Injection::Need<ILiveOpsManager>().GetLiveOpEvents()) {
      const ILiveOpPhase* phase = event->GetCurrentPhase();
      if (phase && phase->phaseId() == LiveOpPhaseId::Starting)
        say(event->eventDefinition().id() + "NextPhase");
    }
  }
  static void showSwaps() {
    Injection::Need<MoravelUIPopupController>().ShowPopup(
        assetGuid(CollectionManager::config()->m_collectionStorePopup));
  }
  static void showCard() { CollectionCardInfoPopup::ShowPopup(*CMS::collection()->m_cards->begin()); }
  // What an event has to show, unless a lesson about it comes up before.
  void showPage(const std::string& id) {
    const auto isTaught = [] { return !Pupil::lesson().empty(); };
    // Popups in the way are closed first, for which goOn() must not take them for something looked
    // at. From then on the flag stays set, so that the page opened below isn't closed by the next
    // goOn().
    isLookedFor = false;
    goOn(isTaught, 30);
    isLookedFor = true;
    if (isTaught()) return;
    for (const ILiveOpEvent* event : Injection::Need<ILiveOpsManager>().GetLiveOpEvents()) {
      if (event->eventDefinition().id() == id) event->GetCurrentPhase()->ShowPhasePopup();
    }
  }
  // That of a live event, once the player takes part.
  void openEventBoard() {
    for (const ILiveOpEvent* event : Injection::Need<ILiveOpsManager>().GetLiveOpEvents()) {
      if (event->board() && event->WasEventStartedByPlayer()) openBoard(event->board()->boardId());
    }
  }
  void openBoard(const BoardId& id = BoardId::Default) {
    // Being on any board is enough, whatever the id. To change boards with this, call openTown()
    // first.
    if (isOnBoard()) return;
    tellMeta(GameEvents::RequestPlayCore(id));
    for (int i = 0; i < 1000 && !isOnBoard(); ++i) frames(1);
    frames(60);
  }
  void openTown() {
    // Nothing is asked for when the town is already there, but the 120 frames below pass in any
    // case.
    if (isOnBoard()) tellMeta(GameEvents::RequestCloseCore());
    for (int i = 0; i < 1000 && isOnBoard(); ++i) frames(1);
    frames(120);
  }
  void floatBubble() {
    openBoard();
    GameEntity* sunflower = put("sunflower");
    GameEntity* bubble = put("bubbles");
    // put() gave each of the two a cell of its own, so the board needs two free ones. This moves
    // the bubble onto the sunflower, and both share one position.
    bubble->set<GridPositionComponent>(sunflower->get<GridPositionComponent>().position);
  }
  // The critics' table, for who has no coins.
  void openStarExchange() {
    openTown();
    say("ProgressionStory 99");
    frames(60);
    takePart();
    showPage("criticsDinner");
    // Last of all, with the page already open. The check in the row for starExchange expects stars
    // to come in although nothing could be paid for them.
    say("Coins 0");
  }
  static GameEntity* put(const std::string& id) {
    // Takes the first empty cell and returns null on a full board. The loops that fill the board
    // with herbs end by that, which works because a herb that was just put no longer leaves its
    // cell empty.
    const auto free = Injection::Need<IGridHandler>().gridGraph()->emptyNodes().nodes();
    if (free.empty()) return nullptr;
    GameEntity& item =
        Injection::Need<Contexts>().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById(id));
    item.set<GridPositionComponent>(free.front()->position);
    return &item;
  }
  static void bringHook() {
    // Into the queue beside the board and not onto a cell, which is what tells the row hookWaits
    // from the row fishingRod, where put() lays the hook down.
    Injection::Need<IBoardManager>().itemQueue()->AddItems(
        {GameEntityDtoUtil::CreateGameEntityDto(*CMS::gameplay()->m_gameEntities->GetById("hook"))}, false);
  }
  void serveSomebody() {
    const auto customers = app->world().root().findAllBelow<MergerUIGoalsCustomerItem>();
    // The member itself serves as the test, so this finds the first customer whose order isn't
    // null. If nobody waits, nothing happens, and come() can try again later.
    const auto waiting = std::ranges::find_if(customers, &MergerUIGoalsCustomerItem::gameplayOrder);
    if (waiting == customers.end()) return;
    // One item for each that the order lists. The frames afterwards let the board take notice
    // before the order is completed.
    for (const auto* item : (*waiting)->gameplayOrder()->GetCollectedGameEntityDefinitions()) put(item->id());
    frames(30);
    (*waiting)->AttemptCompletion();
    frames(200);
  }

  // Says yes the first time, and closes what comes again.
  void leave(const PopupBase& popup) {
    // A conversation isn't counted, as it takes many turns to get through.
    if (dynamic_cast<const ChatDisplay*>(&popup)) return town->takeTurn();
    // `seen` is the number before this call: 0 and 1 tap the largest thing, and from 2 on the
    // popup is closed with back. Otherwise one that stays or returns after a tap could use up all
    // of goOn()'s patience. The counts go by name and outlive kill() and goTo(); only startAnew()
    // clears them.
    const int seen = popupsSeen[popup.object().name]++;
    seen < 2 ? void(town->tapLargest(Injection::Need<OstrelUIController>().object()))
             : app->stage().back.raise();
  }
  // Takes what comes up, and follows lessons, until there is nothing more to do.
  void goOn(const std::function<bool()>& isOver, int patience) {
    // Patience is counted in turns, not frames: 30 turns are at least 600 frames. It ends the same
    // way whether the condition came true or the turns ran out, so callers check for themselves.
    for (int i = 0; i < patience && !isOver(); ++i) {
      const auto popup = Injection::Need<MoravelUIPopupController>().GetTopActivePopup();
      // A popup is left alone while a lesson is on, since the lesson may be about it, and while
      // the test wants it open.
      if (Pupil::lesson().empty() && popup && popup->instance() && !isLookedFor) leave(*popup->instance());
      takePicture();
      pupil->doAsShown();
      frames(20);
    }
  }
  void takePicture() {
    const char* const folder = std::getenv("PICTURES");
    const TutorialState* const lesson = Injection::Need<TutorialManager>().activeTutorial();
    if (!folder || !lesson || !lesson->step()) return;
    // One picture for each step, such as bucket-0.png. The set remembers the name, so the many
    // turns that goOn() spends on one step save it once.
    const std::string name = lesson->id() + "-" + std::to_string(lesson->stepIndex()) + ".png";
    if (!pictures.insert(name).second) return;
    frames(30);
    // Frames are otherwise hardly ever drawn, so one has to be drawn now for the picture to show
    // this step. The interval goes up again right after, to keep the remaining frames quick.
    app->stage().drawInterval = 1;
    frames(1);
    app->picture().savePng(std::filesystem::path(folder) / name);
    app->stage().drawInterval = 1'000'000;
  }
  template <class T>
  static T* popup() {
    return Injection::Need<MoravelUIPopupController>().GetPopupOfType<T>();
  }
  static CmsId identifierOf(const char* lesson) {
    // The manager knows lessons by the identifier within the row and not by the row's own id,
    // which is what the tests write. The cast throws for a row of another kind; knowAllBut() looks
    // at the kind before it calls this.
    const auto& row = dynamic_cast<const TutorialDefinition&>(*CMS::content()->m_tutorials->GetById(lesson));
    return CmsId(*row.m_identifier.value());
  }
  static bool isLearnt(const char* lesson) {
    return Injection::Need<TutorialManager>().IsTutorialCompleted(identifierOf(lesson));
  }
  static void knowAllBut(const std::string& id) {
    auto& lessons = Injection::Need<TutorialManager>();
    for (const AbstractTutorialDefinition& row : *CMS::content()->m_tutorials) {
      const auto* lesson = dynamic_cast<const TutorialDefinition*>(&row);
      if (lesson && row.id() != id) lessons.SetTutorialCompleted(identifierOf(row.id().c_str()));
    }
    // One of those just marked may already be running, as the first merge is soon after a start,
    // and would stand in the way of the one that is wanted.
    lessons.ClearActiveTutorial();
  }
  // What comes up on the way may lead elsewhere, so it takes a few goes.
  void come(const char* id, const std::function<void()>& bringAbout) {
    // Being learnt ends this as well as being shown, so callers have to tell which it was.
    // `bringAbout` may run up to six times, with up to 30 turns of goOn() after each, and must
    // bear being repeated.
    for (int i = 0; i < 6 && Pupil::lesson() != id && !isLearnt(id); ++i) {
      bringAbout();
      goOn([id] { return Pupil::lesson() == id || isLearnt(id); }, 30);
    }
  }
  // The button that it shows in town, once the player has been told of it.
  SceneObject* comeToButton(const char* id, const char* said) {
    knowAllBut(id);
    come(id, [&] {
      openTown();
      say(said);
    });
    frames(60);
    const TutorialState* const lesson = Injection::Need<TutorialManager>().activeTutorial();
    // The lesson's own name for what it points at is "it". Without an active lesson the result is
    // null, which the tests check before they tap.
    return lesson ? lesson->FindTutorialObject("it")->GetSceneObject() : nullptr;
  }
  void learn(const char* id,
             const std::function<void()>& bringAbout,
             const std::function<void(bool isOver)>& look) {
    // The lesson is brought about twice. The first time the game is killed in the middle, after
    // which it must not count as learnt and has to come again from what was saved. The second time
    // it is followed to its end.
    come(id, bringAbout);
    // With a look to take there is no such excuse: the lesson has to be seen running, or the
    // assertion below fails.
    if (isLearnt(id) && !look) return;  // it came with another
    ASSERT_EQ(Pupil::lesson(), id) << "doesn't come";
    frames(30);
    kill();
    EXPECT_FALSE(isLearnt(id)) << id << " was never finished";
    come(id, bringAbout);
    frames(30);
    if (look) look(false);
    // Being marked as learnt isn't enough to stop, as the lesson may still be on the screen at
    // that moment.
    goOn([id] { return isLearnt(id) && Pupil::lesson() != id; }, 200);
    EXPECT_TRUE(isLearnt(id)) << id;
    frames(30);
    if (look) look(true);
  }

  // Members are destroyed in reverse order: town and pupil, the game, the app, and this folder
  // last. Keep it above them, so that it is still there while the game ends.
  TemporaryFolder folder;
  const DateTime firstMorning = DateTime(2026, 12, 22) + TimeSpan::fromHours(8);
  // What the clock is set to at each start(). kill() leaves it alone, so the game comes back at
  // the time at which it went.
  DateTime now = firstMorning;
  std::map<std::string, int> popupsSeen;
  bool isLookedFor = false;  // what is on the screen
  std::set<std::string> pictures;
  Ref<App> app;
  std::optional<Game> game;
  std::optional<Pupil> pupil;
  std::optional<TownPlayer> town;
};

TEST_F(LessonsTest, AllAreLearntByDoingWhatTheyShow) {
  // The list is copied into the function that is returned, as that runs long after this call. Each
  // time it runs, it puts the same items once more.
  const auto onBoard = [this](std::vector<const char*> items) {
    return [this, items] {
      openBoard();
      for (const char* item : items) put(item);
    };
  };
  // The order matters. Before a lesson is tried, all rows above it are marked as learnt, so a row
  // belongs below those that would come before it. The loop at the end also counts on firstMerge
  // and firstOrder being the first two.
  const struct {
    const char* id;
    std::function<void()> bringAbout;
    std::function<void(bool isOver)> look = nullptr;  // while it runs, and afterwards
  } lessons[] = {
      {"firstMerge", [] {}},
      {"firstOrder", onBoard({"potted-plant"})},
      {"bucket", [this] { openBoard(); }},
      {"firstTask",
       [this] {
         openBoard();
         say("Coins 100");
       }},
      {"hookWaits",
       [this] {
         say("PlayerLevel 2");
         openBoard();
         bringHook();
       }},
      {"fishingRod",
       [this] {
         say("PlayerLevel 2");
         openBoard();
         put("hook");
       }},
      {"lostProperty", onBoard({"backpack"})},
      {"scissors", onBoard({"scissors"})},
      {"alarmClock", onBoard({"alarm-clock"})},
      {"bubbles", [this] { floatBubble(); }},
      {"storage",
       [this] {
         openBoard();
         say("PlayerLevel 2");
         while (put("herb")) continue;
       }},
      {"storeIntroduction",
       [this] {
         openBoard();
         say("Energy 20");
       }},
      {"outOfEnergy",
       [this] {
         openBoard();
         say("Energy 0");
       }},
      {"adsIntroduction",
       [this] {
         openBoard();
         say("Energy 0");
       }},
      {"tipJarIntroduction",
       [this] {
         openTown();
         say("PlayerLevel 9");
       }},
      {"dailyQuests",
       [this] {
         openTown();
         say("PlayerLevel 9");
       }},
      {"albumIntroduction",
       [this] {
         openTown();
         say("AllCardsOnce");
       }},
      {"cardPoints",
       [this] {
         openTown();
         say("AllCardsOnce");
         say("CollectionPoints 10");
       }},
      {"swapTable",
       [this] {
         openTown();
         say("CollectionPoints 10");
         CollectionPopup::ShowPopup();
       }},
      {"callACustomer",
       [this] {
         openTown();
         say("ProgressionStory 8.1");
         // Does nothing until the player takes part in an event with a board, and serveSomebody()
         // does nothing until a customer has an order. come() follows what comes up in between and
         // then goes through all of this again.
         openEventBoard();
         serveSomebody();
       }},
      {"toyWorkshopIntroduction",
       [this] {
         openTown();
         say("ProgressionStory 8.1");
       }},
      {"sameCardTwice",
       [this] {
         // Keeps goOn() from closing the album, which is opened below and which the lesson is
         // about. startAnew() takes the flag back for the next row.
         isLookedFor = true;
         openTown();
         say("AllCardsFourTimes");
         CollectionPopup::ShowPopup();
       }},
      {"firstSwap",
       [this] {
         isLookedFor = true;
         openTown();
         showSwaps();
       }},
      {"goldForPoints",
       [this] {
         isLookedFor = true;
         openTown();
         say("CollectionPoints 100");
         showCard();
       }},
      {"seasonIntroduction",
       [this] {
         // Restarts the game on the first go only; later ones find the day already right and carry
         // on from where they are.
         goTo(DateTime(2027, 1, 5));
         openTown();
         say("ProgressionStory 8.1");
       }},
      {"seasonPrizes",
       [this] {
         goTo(DateTime(2027, 1, 5));
         openTown();
         say("ProgressionStory 8.1");
         showPage("lanternSeason");
       },
       [this](bool isOver) {
         const auto* first = app->world().root().findBelow<SeasonPassRewardTierCell>();
         ASSERT_TRUE(first);
         // The claim button of the first free prize has to be off while the lesson runs and on
         // once it is over.
         EXPECT_EQ(first->m_freeRewardCell->m_claim->activeSelf(), isOver) << "it can be taken afterwards";
       }},
      {"criticsIntroduction",
       [this] {
         goTo(DateTime(2027, 1, 5));
         openTown();
         say("ProgressionStory 99");
       }},
      {"starExchange",
       [this] {
         goTo(DateTime(2027, 1, 6));
         openStarExchange();
       },
       [](bool isOver) {
         const auto& wallet = Injection::Need<CurrencyManager>();
         EXPECT_EQ(wallet.GetCurrency(CurrencyId::Stars)->GetValue() > 0, isOver) << "without any coins";
       }},
      {"queueIntroduction",
       [this] {
         goTo(DateTime(2027, 1, 22));
         openTown();
         say("ProgressionStory 8.1");
         // Gives the event time to appear after the story has moved on. takePart() only finds what
         // is there and still starting.
         frames(60);
         takePart();
       }},
      {"toyFair",
       [this] {
         goTo(DateTime(2027, 2, 23));
         openTown();
         say("ProgressionStory 8.1");
       }},
  };
  const char* const said = std::getenv("LESSONS");
  const std::string wanted = said ? said : "";
  bool isFirst = true;
  for (const auto& [id, bringAbout, look] : lessons) {
    // True for the first row alone, which can use the game that the fixture has just started.
    // Every later row gets a new one.
    if (id == std::string("firstOrder")) isFirst = false;
    const bool isUsual = isFirst || id == std::string("callACustomer");
    // Without LESSONS only firstMerge and callACustomer run. With LESSONS=scissors all rows are
    // passed over but that one, and a name that no row has runs none at all. The ids are compared
    // as strings, since two `const char*` would compare addresses.
    if (wanted.empty() ? !isUsual : wanted != "all" && wanted != id) continue;
    if (!isFirst || wanted == id) startAnew();
    for (const auto& former : lessons) {
      if (former.id == std::string(id)) break;
      Injection::Need<TutorialManager>().SetTutorialCompleted(identifierOf(former.id));
    }
    // firstMerge comes up by itself after each start and would keep the wanted lesson away, even
    // though it was just marked as learnt.
    if (id != std::string("firstMerge")) Injection::Need<TutorialManager>().ClearActiveTutorial();
    learn(id, bringAbout, look);
  }
}

TEST_F(LessonsTest, AMoveBetweenTwoStepsCountsForTheNext) {
  goOn([] { return isAt(1); }, 30);
  ASSERT_TRUE(isAt(1));
  pupil->doAsShown();
  frames(10);
  // Ten frames after the shown move the lesson is at neither step. The drag below falls into this
  // gap and has to count for step 2 nevertheless, so that the lesson is over without asking for it
  // again.
  ASSERT_FALSE(isAt(1) || isAt(2));
  const auto& board = *Injection::Need<IGridHandler>().gridLayout();
  Finger(*app).drag(board.GridToScreen({4, 4}), board.GridToScreen({5, 4}));
  frames(90);
  EXPECT_TRUE(isLearnt("firstMerge"));
}

TEST_F(LessonsTest, TheFirstSeedlingsMayGoToThoseInTheSand) {
  goOn([] { return isAt(1); }, 30);
  ASSERT_TRUE(isAt(1));
  const auto& board = *Injection::Need<IGridHandler>().gridLayout();
  const auto merge = [&](Vector2 from, Vector2 onto) {
    Finger(*app).drag(board.GridToScreen(from), board.GridToScreen(onto));
    frames(200);
  };
  // This merge ends step 1. The next doesn't count for step 2, but it changes what lies on {4, 5},
  // and the third takes that to {3, 5}, which does count and brings the next lesson.
  merge({2, 4}, {2, 5});
  EXPECT_TRUE(isAt(2));
  merge({4, 4}, {4, 5});
  EXPECT_TRUE(isAt(2)) << "that was no herb";
  merge({4, 5}, {3, 5});
  EXPECT_TRUE(isLearnt("firstMerge"));
  EXPECT_EQ(Pupil::lesson(), "firstOrder");
}

TEST_F(LessonsTest, NothingIsSaidOfStepsThatWereDoneBeforeTheGameWasClosed) {
  goOn([] { return isAt(1); }, 30);
  ASSERT_TRUE(isAt(1));
  pupil->doAsShown();
  frames(200);
  kill();
  // Asked for directly, because openBoard() would run its frames without anybody looking at them,
  // and each one is to be looked at below.
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  int wordy = 0;
  for (int i = 0; i < 1000 && !isAt(2); ++i) {
    // Adds one for every frame that starts with a lesson's words in the scene. If step 1 were
    // shown again, each frame it stayed would count, far beyond the limit.
    wordy += app->world().root().findBelow<TutorialConfigurable>() != nullptr;
    frames(1);
  }
  EXPECT_TRUE(isAt(2));
  EXPECT_LE(wordy, 1);  // its own, in the last frame
}

TEST_F(LessonsTest, WhoHasMadeAFishingRodAlreadyIsNotToldHow) {
  knowAllBut("fishingRod");
  openBoard();
  const auto& board = *Injection::Need<IGridHandler>().gridLayout();
  for (const Vector2Int free : {Vector2Int{2, 2}, Vector2Int{3, 2}}) {
    // put() takes whatever cell is free first, so the hooks are moved to known ones for the drag
    // below to find.
    put("hook")->set<GridPositionComponent>(free);
    frames(60);
  }
  Finger(*app).drag(board.GridToScreen({3, 2}), board.GridToScreen({5, 3}));
  frames(90);
  // Only after the drag come the level and the waiting hook that bring these lessons about, so
  // they find the work already done.
  say("PlayerLevel 2");
  bringHook();
  int wordy = 0;
  for (int i = 0; i < 1000 && !isLearnt("fishingRod"); ++i) {
    wordy += app->world().root().findBelow<TutorialConfigurable>() != nullptr;
    frames(1);
  }
  EXPECT_TRUE(isLearnt("fishingRod"));
  EXPECT_LE(wordy, 2);  // its own, in the last frame of each step
}

TEST_F(LessonsTest, TapsAllOverTheTownDontCostTheFirstMergeItsLesson) {
  for (int i = 0; i < 300 && !isAt(0); ++i) frames(1);
  ASSERT_TRUE(isAt(0));
  // These miss what the lesson shows in town. It must neither be given up for them nor hold on to
  // the touches, and once the board is open it has to go on with step 1.
  for (int taps = 0; taps < 5; ++taps) Finger(*app).tap({200, 500});
  frames(30);
  EXPECT_EQ(Injection::Need<TutorialManager>().ShouldIntercept({}), InputInterceptResult::Ignore)
      << "the town is open";
  openBoard();
  frames(200);
  EXPECT_TRUE(isAt(1));
}

TEST_F(LessonsTest, WhoTouchesOtherThingsMayLeaveTheFirstMergeAndIsTaughtItLater) {
  const auto isTaught = [] { return isAt(1); };
  goOn(isTaught, 30);
  ASSERT_TRUE(isTaught());
  const auto leave = [this] {
    app->stage().back.raise();
    frames(120);
  };
  // Back alone doesn't get out while the lesson holds the board. Only after three touches on
  // something else does the same call lead to the town.
  leave();
  ASSERT_TRUE(isOnBoard());
  const Vector2 other = Injection::Need<IGridHandler>().gridLayout()->GridToScreen({3, 3});
  for (int touches = 0; touches < 3; ++touches) Finger(*app).tap(other);
  frames(30);
  EXPECT_TRUE(isTaught());
  leave();
  EXPECT_FALSE(isOnBoard());
  EXPECT_EQ(Pupil::lesson(), "");
  // The first merge isn't learnt yet, but it belongs to the default board and must keep quiet on
  // this one. `owner` stays alive to the end of the test, as the board was created for it.
  const auto owner = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  Injection::Need<MultipleBoardsManager>().CreateBoard(*owner);
  tellMeta(GameEvents::RequestPlayCore(owner->boardId()));
  frames(200);
  EXPECT_TRUE(isOnBoard());
  EXPECT_EQ(Pupil::lesson(), "") << "there it would keep all touches";
  // Another lesson may come here. When it has passed, the first merge must not take its place
  // either.
  put("alarm-clock");
  frames(60);
  EXPECT_EQ(Pupil::lesson(), "alarmClock");
  frames(700);
  EXPECT_EQ(Pupil::lesson(), "") << "nor once something else was taught there";
  openTown();
  openBoard();
  EXPECT_TRUE(isTaught());
  // The earlier touches no longer count after coming back, so it takes three again to get out.
  for (int touches = 0; touches < 3; ++touches) Finger(*app).tap(other);
  frames(30);
  leave();
  EXPECT_FALSE(isOnBoard());
  Injection::Need<TutorialManager>().SetTutorialCompleted(identifierOf("firstMerge"));
  openBoard();
  EXPECT_EQ(Pupil::lesson(), "") << "it was learnt meanwhile";
}

TEST_F(LessonsTest, TheFirstMergeIsShownForAsLongAsItTakes) {
  const auto isTaught = [] { return isAt(1); };
  goOn(isTaught, 30);
  ASSERT_TRUE(isTaught());
  // 4200 frames without a touch, after which step 1 must still be shown and still work.
  frames(70 * 60);
  EXPECT_TRUE(isTaught());
  pupil->doAsShown();
  frames(200);
  EXPECT_TRUE(isAt(2));
}

TEST_F(LessonsTest, NothingIsTaughtAboutTheBoardOverAPopup) {
  const auto isTaught = [] { return isAt(1); };
  goOn(isTaught, 30);
  ASSERT_TRUE(isTaught());
  InventoryPopup::ShowPopup();
  frames(60);
  EXPECT_EQ(Pupil::lesson(), "");
  app->stage().back.raise();
  frames(200);
  EXPECT_TRUE(isTaught());
}

TEST_F(LessonsTest, WhoIsToldOfTheBasketMayLookIntoItAtOnce) {
  knowAllBut("storage");
  come("storage", [this] {
    openBoard();
    say("PlayerLevel 2");
    while (put("herb")) continue;
  });
  ASSERT_EQ(Pupil::lesson(), "storage");
  frames(60);
  Finger(*app).tap(app->world().root().findBelow<InventoryButtonController>()->object());
  frames(60);
  EXPECT_TRUE(Injection::Need<MoravelUIPopupController>().HasAnyActivePopups());
  // Closes what the tap opened. Having looked inside must not count as having finished the lesson.
  app->stage().back.raise();
  frames(120);
  EXPECT_EQ(Pupil::lesson(), "storage") << "it goes on";
}

TEST_F(LessonsTest, WhoTapsTheVeryThingThatIsShownGetsThere) {
  SceneObject* const button = comeToButton("toyWorkshopIntroduction", "ProgressionStory 8.1");
  ASSERT_TRUE(button);
  const auto morning = make<Object>();
  bool hasComeBetween = false;
  // Stands for anything that waits until the town is quiet. Between the tap and what it opens
  // there must be no moment that counts as such, or this would run and come up over it.
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *morning, 0, MetaIdleFlags::Idle, [&] { hasComeBetween = true; });
  Finger(*app).tap(*button);
  frames(60);
  EXPECT_FALSE(hasComeBetween) << "over the board";
  EXPECT_TRUE(isLearnt("toyWorkshopIntroduction"));
  // The button may lead to a board or to a popup; either shows that the tap got through.
  EXPECT_TRUE(TutorialTriggers::OpenBoard() ||
              Injection::Need<MoravelUIPopupController>().HasAnyActivePopups());
}

TEST_F(LessonsTest, NothingIsTaughtAboutTheTownWhileOneBoardMakesWayForAnother) {
  ASSERT_TRUE(comeToButton("tipJarIntroduction", "PlayerLevel 9"));
  // Dropped but not learnt, so the lesson is free to come whenever the town seems to be open. That
  // is what makes the silence below worth checking, and why it is back at the end.
  Injection::Need<TutorialManager>().ClearActiveTutorial();
  openBoard();
  const auto owner = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  Injection::Need<MultipleBoardsManager>().CreateBoard(*owner);
  // The town is there for a single frame, each time a little later.
  for (int i = 0; i < 20; ++i) {
    // The default board is open at first. Even rounds go to the other one and odd rounds back, so
    // every request is a real change.
    tellMeta(GameEvents::RequestPlayCore(i % 2 ? BoardId(BoardId::Default) : owner->boardId()));
    frames(61);
    ASSERT_EQ(Pupil::lesson(), "") << i;
  }
  openTown();
  EXPECT_EQ(Pupil::lesson(), "tipJarIntroduction");
}

TEST_F(LessonsTest, APrizeOfTheAlbumIsTakenWithoutWordsOverIt) {
  knowAllBut("sameCardTwice");
  come("sameCardTwice", [this] {
    openTown();
    say("AllCardsFourTimes");
    CollectionPopup::ShowPopup();
  });
  ASSERT_EQ(Pupil::lesson(), "sameCardTwice");
  frames(60);
  // Claimed directly, without the lesson's help. The words have to be gone at once, before another
  // frame has run, and return when the prize is through.
  app->world().root().findBelow<CollectionRoomAlbumCoverUI>()->m_total->Claim();
  EXPECT_EQ(Pupil::lesson(), "");
  frames(300);
  EXPECT_EQ(Pupil::lesson(), "sameCardTwice") << "it comes again";
}

TEST_F(LessonsTest, WhoTapsAButtonOfTheTownGetsThereThoughItHasMoved) {
  SceneObject* const button = comeToButton("tipJarIntroduction", "PlayerLevel 9");
  ASSERT_TRUE(button);
  const Vector2 before = Finger::middleOf(*button);
  const auto morning = make<Object>();
  bool hasComeBetween = false;
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *morning, 0, MetaIdleFlags::Idle, [&] { hasComeBetween = true; });
  Finger(*app).tap(before);
  // Moves the button after the tap, before the 60 frames in which the popup opens. The check below
  // makes sure that it did move, as the test would prove nothing otherwise.
  button->setSiblingIndex(0);
  frames(60);
  ASSERT_NE(Finger::middleOf(*button).y, before.y);
  const Ref<PopupInstance> popup = Injection::Need<MoravelUIPopupController>().GetTopActivePopup();
  ASSERT_TRUE(popup && popup->instance());
  EXPECT_TRUE(popup->instance()->object().findBelow<TipJarDisplay>());
  EXPECT_FALSE(hasComeBetween);
}

TEST_F(LessonsTest, WhoIsntServingYetIsShownTheBucketAllTheSame) {
  const auto isAtBucket = [] { return Pupil::lesson() == "bucket"; };
  goOn([] { return Pupil::lesson() == "firstOrder"; }, 60);
  frames(60);
  // Taps that serve nobody. The order stays open, and the lesson about the bucket has to follow
  // all the same.
  for (int taps = 0; taps < 3; ++taps) Finger(*app).tap({270, 160});
  frames(60);
  EXPECT_TRUE(isAtBucket());
  Finger(*app).tap({270, 160});
  EXPECT_EQ(Injection::Need<TutorialManager>().ShouldIntercept({}), InputInterceptResult::Allow);
  // A few tries are allowed, as one shown move may not be enough to finish it.
  for (int taps = 0; taps < 4 && isAtBucket(); ++taps) {
    pupil->doAsShown();
    frames(40);
  }
  EXPECT_TRUE(isLearnt("bucket"));
}

TEST_F(LessonsTest, WhoTapsOnAsTheFirstOrderIsReadyIsToldToServeIt) {
  const auto tapOn = [this] {
    Finger(*app).tap({230, 910});
    frames(12);
  };
  goOn([] { return isAt(2); }, 60);
  pupil->doAsShown();
  for (int taps = 0; taps < 30 && Pupil::lesson() != "firstOrder"; ++taps) tapOn();
  // The same taps go on after the lesson has appeared and must not wave it away.
  for (int taps = 0; taps < 4; ++taps) tapOn();
  EXPECT_EQ(Pupil::lesson(), "firstOrder");
}

TEST_F(LessonsTest, WhoIsBusyWithSomethingElseNeedntTouchItTwice) {
  goOn([] { return isAt(1); }, 60);
  frames(60);
  const auto& board = Injection::Need<IGridHandler>();
  // Found before the tap, so that the check is about the very thing that lay there. A single touch
  // has to select it, without the lesson swallowing the first one.
  const GameEntity* bucket = GameMatcherCache::SelectableFilter().First(*board.grid()->GetNode({3, 3}));
  Finger(*app).tap(board.gridLayout()->GridToScreen({3, 3}));
  frames(10);
  EXPECT_TRUE(bucket->has<SelectedComponent>());
  EXPECT_TRUE(isAt(1)) << "it is still shown";
}

TEST_F(LessonsTest, TheBucketIsStillShownAfterALookElsewhere) {
  const auto isTaught = [] { return Pupil::lesson() == "bucket"; };
  goOn(isTaught, 60);
  ASSERT_TRUE(isTaught());
  // Three ways of looking away follow: a popup, the town, and a game that is killed. The lesson
  // has to be back after each.
  InventoryPopup::ShowPopup();
  frames(60);
  EXPECT_FALSE(isTaught());
  app->stage().back.raise();
  frames(200);
  EXPECT_TRUE(isTaught());
  openTown();
  openBoard();
  frames(60);
  EXPECT_TRUE(isTaught());
  kill();
  openBoard();
  frames(60);
  EXPECT_TRUE(isTaught());
}

TEST_F(LessonsTest, WhoHasTidiedUpOnceIsNotToldTo) {
  knowAllBut("firstTask");
  say("Coins 10");
  // The pupil has no part in this. The town player goes about its own turns, and what it does has
  // to count as the lesson.
  for (int i = 0; i < 200 && !isLearnt("firstTask"); ++i) town->takeTurn();
  EXPECT_TRUE(isLearnt("firstTask"));
}

TEST_F(LessonsTest, TheFirstRefillWaitsForWhoIsBusyElsewhere) {
  const auto isTaught = [] { return Pupil::lesson() == "outOfEnergy"; };
  come("outOfEnergy", [this] {
    openBoard();
    say("Energy 0");
  });
  ASSERT_TRUE(isTaught());
  frames(60);
  for (int taps = 0; taps < 5; ++taps) Finger(*app).tap({200, 500});
  frames(2000);
  const auto& wallet = Injection::Need<CurrencyManager>();
  // Read after the long wait and just before the refill. It has to be exactly the same afterwards,
  // as the lesson's refill costs no gems.
  const float gems = wallet.GetCurrency(CurrencyId::Gems)->GetValue();
  goOn([] { return isLearnt("outOfEnergy"); }, 30);
  EXPECT_GE(wallet.GetCurrency(CurrencyId::Energy)->GetValue(), 100);
  EXPECT_EQ(wallet.GetCurrency(CurrencyId::Gems)->GetValue(), gems);
}

// Such as the one for a lost connection, when the phone was put away for a while.
TEST_F(LessonsTest, WhatALessonGivesStaysFreeThoughAPopupComesOverIt) {
  knowAllBut("outOfEnergy");
  come("outOfEnergy", [this] {
    openBoard();
    say("Energy 0");
  });
  // The popup has to stay open for the rest of the test, so goOn() must not close it while waiting
  // for it to be shown.
  isLookedFor = true;
  goOn([] { return popup<OutOfEnergyPopup>() && popup<OutOfEnergyPopup>()->isShown(); }, 30);
  frames(120);
  ASSERT_EQ(Pupil::lesson(), "outOfEnergy");
  const auto& wallet = Injection::Need<CurrencyManager>();
  const float gems = wallet.GetCurrency(CurrencyId::Gems)->GetValue();
  // Comes over the refill and goes again within the 300 frames. The button pressed afterwards
  // belongs to the popup beneath, and what the lesson gives must still be free.
  BootstrapPopupBase::QueuePopupInMeta<ServerConnectionRequiredPopup>(
      &BootstrapAssetsDefinition::m_serverConnectionRequiredPopup,
      [](ServerConnectionRequiredPopup& lost) { lost.Init({}, {}); });
  frames(300);
  ASSERT_FALSE(popup<ServerConnectionRequiredPopup>()) << "it goes by itself";
  ASSERT_TRUE(popup<OutOfEnergyPopup>());
  popup<OutOfEnergyPopup>()->OnPurchaseButton();
  EXPECT_GE(wallet.GetCurrency(CurrencyId::Energy)->GetValue(), 100);
  EXPECT_EQ(wallet.GetCurrency(CurrencyId::Gems)->GetValue(), gems);
}

// Whoever is quicker than the lesson needn't tap the gift again.
TEST_F(LessonsTest, AnEarlyTapOpensTheFirstBubble) {
  knowAllBut("bubbles");
  come("bubbles", [this] { floatBubble(); });
  const auto* panel = app->world().root().findBelow<CoreInfoPanel>();
  ASSERT_TRUE(panel);
  const SceneObject& open = panel->m_actions[size_t(ItemAction::BurstBubble)]->object();
  const TutorialState* const lesson = Injection::Need<TutorialManager>().activeTutorial();
  // Waits for the moment when the button can be tapped but the lesson has no step yet. A tap then
  // must not finish it at once, but has to count when the lesson gets there.
  for (int i = 0; i < 60 && (!open.activeInHierarchy() || lesson->step()); ++i) frames(1);
  Finger(*app).tap(open);
  EXPECT_FALSE(isLearnt("bubbles"));
  frames(90);
  EXPECT_TRUE(isLearnt("bubbles"));
}

TEST_F(LessonsTest, TheFirstStarsWaitForWhoIsBusyElsewhere) {
  // Restarts the game, so it comes before the lessons are marked and the active one is dropped.
  goTo(DateTime(2027, 1, 6));
  knowAllBut("starExchange");
  come("starExchange", [this] { openStarExchange(); });
  ASSERT_EQ(Pupil::lesson(), "starExchange");
  frames(60);
  for (int taps = 0; taps < 5; ++taps) Finger(*app).tap({200, 500});
  // Neither the taps beside it nor the long wait may end the lesson or use up what it gives; the
  // pupil still has to get the stars afterwards.
  frames(2000);
  goOn([] { return isLearnt("starExchange"); }, 30);
  EXPECT_GT(Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Stars)->GetValue(), 0);
}

// Overnight, the list that was to be taught has become a former day's.
TEST_F(LessonsTest, TheListIsTaughtWithTheQuestsOfTheDay) {
  const auto isTaught = [] { return Pupil::lesson() == "dailyQuests"; };
  knowAllBut("dailyQuests");
  come("dailyQuests", [this] {
    openTown();
    say("PlayerLevel 9");
  });
  ASSERT_TRUE(isTaught());
  const int32_t before = Injection::Need<DailyQuestManager>().GetDaySet();
  // Eight in the morning and 16 hours make midnight, and goTo() adds eight again: the game starts
  // anew exactly a day later, and the set of quests has to be the next one.
  goTo(firstMorning + TimeSpan::fromHours(16));
  come("dailyQuests", [this] { openTown(); });
  ASSERT_TRUE(isTaught());
  EXPECT_EQ(Injection::Need<DailyQuestManager>().GetDaySet(), before + 1);
}

TEST_F(LessonsTest, GoldIsTaughtWithACardThatCanBePaidFor) {
  openTown();
  say("ProgressionStory 8.1");
  frames(60);
  knowAllBut("goldForPoints");
  // Never over, so all 30 turns are spent on clearing away what the story has brought up.
  goOn([] { return false; }, 30);
  ASSERT_TRUE(CollectionManager::IsActive());
  isLookedFor = true;
  showCard();
  frames(120);
  EXPECT_EQ(Pupil::lesson(), "");
  // The card stays open while the points arrive. Their coming alone has to bring the lesson, which
  // must not have shown itself before.
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::CollectionPoints)->SetValue(100, true);
  frames(120);
  EXPECT_EQ(Pupil::lesson(), "goldForPoints");
}

TEST_F(LessonsTest, ASceneThatALessonPlaysIsSeenToItsEnd) {
  auto& lessons = Injection::Need<TutorialManager>();
  lessons.ClearActiveTutorial();
  const auto scene = make<TutorialCommandPlayCutscene>();
  scene->m_cutscene.setValue(
      dynamic_cast<CutsceneDefinition*>(CMS::content()->m_cutscenes->GetById("closingTime")));
  const auto step = make<TutorialStep>();
  step->m_commands = {scene};
  // The step is over as soon as no scene is playing, so the lesson lasts as long as the scene
  // does. If this were asked before the scene had begun, it would end at once.
  step->m_condition = {make<TutorialConditionNoCutscenes>()};
  const auto lesson = make<TutorialDefinition>();
  lesson->m_Id = "withScene";
  lesson->m_steps = {step};
  lessons.RequestTutorial(*lesson);
  frames(300);
  EXPECT_TRUE(app->world().root().findBelow<ChatDisplay>());
  EXPECT_EQ(Pupil::lesson(), "withScene");
  // Only the town player's turns bring the conversation forward, so the lesson can't end before
  // somebody has gone through it.
  for (int i = 0; i < 60 && Pupil::lesson() == "withScene"; ++i) town->takeTurn();
  EXPECT_NE(Pupil::lesson(), "withScene");
  // Nothing may be left running in the town once the scene is over.
  EXPECT_FALSE(Injection::Need<MetaUpdateExecutor>().hasExecutors());
}

}  // namespace
}  // namespace mirrowen
