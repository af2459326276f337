/*
 * Plays the whole game without a window, by frames, taps and text messages, and checks which
 * popup, board or town an event leads to. The fixture sets the clock, starts a Game and waits for
 * the town; deliver then hands in an event's schedule, and event(), phase() and place() tell where
 * things stand. One parameterised test presses its way through an event until it is gone, while
 * the others go straight to a chosen phase with goTo and look at a single case. The helpers find
 * their event by the name that deliver has kept, so deliver comes before them, and after two
 * deliveries they speak of the later event.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

#include "board/BoardEvents.h"
#include "board/GameEntityDtoUtil.h"
#include "board/GameplayItemQueueItem.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CoreInfoPanel.h"
#include "board/hud/EndOfContentDeeplinkItem.h"
#include "board/hud/LiveOpTimerCoreDeeplinkItem.h"
#include "board/managers/CallACustomerManager.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/quests/DailyQuestContent.h"
#include "content/data/quests/QuestDatabase.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/RewardModifiers.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/store/StoreOfferId.h"
#include "content/framework/VeskJson.h"
#include "debug/DebugOptions.h"
#include "economy/AdsManager.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardModifierManager.h"
#include "engine/EnumNames.h"
#include "engine/Random.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Toggle.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/QuestFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/screens/CommunityGoalStories.h"
#include "liveops/screens/GoalScreens.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "liveops/screens/ProfilePopups.h"
#include "liveops/screens/SeasonPassPopups.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/bubbles/MapPendingMetaRewards.h"
#include "meta/hud/LiveOpsEntryPoint.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/map/MapManager.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/quests/DailyQuestScreens.h"
#include "meta/quests/Quest.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/story/MetaEndOfContent.h"
#include "meta/story/ProgressionManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/player/PlayerModel.h"
#include "shell/Game.h"
#include "state/features/FeatureModel.h"
#include "store/IBank.h"
#include "store/framework/StoreManager.h"
#include "store/screens/EventOfferPopups.h"
#include "support/Calendar.h"
#include "support/ConsoleRecorder.h"
#include "support/Finger.h"
#include "support/PlayableBoard.h"
#include "support/TemporaryFolder.h"
#include "ui/input/UILayerUtil.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// Somebody curious looks at all that an event shows, from its first day to its end: presses its buttons in
// town, on boards and in its popups, each as often as the others, and earns some points now and then.
//
//   PICTURES=FOLDER [SCREEN_LANGUAGE=ja] build/dev/mirrowen_tests --gtest_filter=*EventScreensTest*
//
// takes a picture of every screen, as phones of three shapes show it.
class EventScreens : public testing::Test {
 protected:
  void SetUp() override {
    // Done before the Game is constructed below. The folder belongs to the fixture, and gtest
    // builds a new fixture for each test, so one test's data does not reach the next.
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    // SCREEN_LANGUAGE=ja makes LANG "ja_XX.UTF-8"; without the variable LANG stays as it was.
    if (const char* language = std::getenv("SCREEN_LANGUAGE"))
      setenv("LANG", (std::string(language) + "_XX.UTF-8").c_str(), 1);
    // Drawing is put off for as good as the whole run, which keeps the many thousand frames cheap.
    // look() turns it on for as long as it takes pictures.
    app->stage().drawInterval = nobodyLooks;
    // The date is fixed before the Game exists, so that it starts on this day whatever the real
    // one is. The cast is to a reference, so a clock of another type throws here instead of
    // letting the tests run on real time.
    dynamic_cast<SettableClock&>(*app->clock()).utc = DateTime(2027, 1, 5, 10);
    game.emplace(*app, Game::Options{{}, "terms.required = false\ntutorials.enabled = false"});
    waitForTown();
    // A player with some levels and plenty of money, so that what an event shows isn't held back
    // by an empty purse.
    for (int i = 0; i < 6; ++i) PlayableBoard::levelUp();
    for (const CurrencyId currency : {CurrencyId::Coins, CurrencyId::Gems, CurrencyId::Energy})
      Injection::Get<CurrencyManager>()->GetCurrency(currency)->SetValue(10'000, true);
  }
  // The environment belongs to the process and not to the fixture, so a language or folder set
  // here would otherwise last into the next test.
  void TearDown() override {
    unsetenv("XDG_DATA_HOME");
    setenv("LANG", "en_GB.UTF-8", 1);
  }

  // Returns quietly when the town hasn't come after 20,000 frames; what follows then fails on its
  // own checks. The loop ends at once if a MetaHudController is already there, which matters after
  // a reload: the old one must be gone before this is called.
  void waitForTown() {
    for (int i = 0; i < 20'000 && !Injection::Get<MetaHudController>(); ++i) app->runFrame();
    finger.wait(120);
  }

  // As the backend would: announced now and open in an hour, or open now.
  void deliver(const std::string& name) {
    // From here on event() looks for this name, also in the loop at the end of this function that
    // waits for the event to run.
    delivered = name;
    ScheduleDeliveryData schedule = calendarDate(name);
    CMSService::SharedRegistry().PropagateRegistry(schedule);
    const DateTime now = app->clock()->utcNow();
    const auto& dates = static_cast<const LiveOpScheduleTemplateDefinition&>(*schedule.m_template);
    const LiveOpEventDefinition* content = dates.m_eventSegmentation[0]->m_eventDefinition.value();
    // An event with a foreshadowing phase is placed an hour ahead so that this phase can be seen;
    // one without it, or without a definition, opens at once. Delivered at 10:00, the first opens
    // at 11:00, and both close five days later at 10:00.
    const bool isAnnounced = content && content->HasForeshadowingPhase() && !name.starts_with("critics");
    if (name.starts_with("critics")) {
      const auto atTheEnd = make<EndOfContentScheduleOccurrenceDefinition>();
      // The calendar's occurrence gives way to one that hangs on the content gate, under the same
      // id. This has to happen before the times are set below, as they are written into whichever
      // occurrence is first by then.
      atTheEnd->m_id = schedule.m_occurrences[0]->m_id;
      atTheEnd->m_contentGate = 100;
      schedule.m_occurrences = {atTheEnd};
    }
    schedule.m_occurrences[0]->m_startTime = now + TimeSpan::fromHours(isAnnounced ? 1 : 0);
    schedule.m_occurrences[0]->m_endTime = now + TimeSpan::fromDays(5);
    // The schedule travels as text, so changes made to the object after this line would not
    // arrive.
    app->said.raise("title liveOpSchedule:" + name + "=" + VeskJson::Write(schedule));
    if (name.starts_with("critics")) {
      // Only these, and they come to who has seen all of the story.
      for (const std::string other : {"critics", "criticsDinner", "criticsVisit"}) {
        if (other == name) continue;
        // The two siblings are delivered as well, but as long over: with the clock on 5 January
        // they ran from 27 to 28 December. Otherwise one of them could run in place of the wanted
        // one.
        ScheduleDeliveryData past = calendarDate(other);
        past.m_occurrences[0]->m_startTime = now - TimeSpan::fromDays(9);
        past.m_occurrences[0]->m_endTime = now - TimeSpan::fromDays(8);
        app->said.raise("title liveOpSchedule:" + other + "=" + VeskJson::Write(past));
      }
    }
    finger.wait(60);
    // Raised after the schedules were sent and had a moment to arrive, so that the game starts
    // again with them in place.
    app->said.raise("reload");
    if (name.starts_with("critics")) {
      // The pause lets the old town go, since waitForTown would otherwise be content with it. The
      // story is moved on afterwards, in the game that has come up anew.
      finger.wait(30);
      waitForTown();
      setDebugOption("ProgressionStory 99");
    }
    // It waits for whoever still has to be greeted. A present would be over once its popup is closed.
    for (int i = 0; i < 200 && !event(); ++i) closeTop();
  }

  // Others of the year may run beside it.
  LiveOpEvent* event() const {
    // Null while there is no manager, and also while no running event has the delivered name. The
    // pointer is borrowed from the manager, so callers ask again after frames have passed rather
    // than keep it: a reload or the event's end would leave it dangling.
    const auto* liveOps = Injection::Get<LiveOpsManager>();
    for (const Ref<LiveOpEvent>& running :
         liveOps ? liveOps->runningEvents() : std::vector<Ref<LiveOpEvent>>())
      if (running->schedule().TemplateId() == delivered) return running.get();
    return nullptr;
  }
  // Differs from event() being null, which may also mean that the event is over. goOn waits for
  // this, so that a new session isn't taken for the end of the event.
  static bool areEventsKnown() {
    const auto* liveOps = Injection::Get<LiveOpsManager>();
    return liveOps && liveOps->areEventsLoaded();
  }
  // Can be asked at any time: without an event, or without a current phase, the answer is "None".
  // The other answers are the enum's own names, such as "Running", and the tests compare with
  // those.
  std::string phase() const {
    const ILiveOpPhase* phase = event() ? event()->GetCurrentPhase() : nullptr;
    return phase ? std::string(enumName<LiveOpPhaseId>(int32_t(phase->phaseId()))) : "None";
  }
  static const SceneObject* topPopup() {
    const auto* popups = Injection::Get<MoravelUIPopupController>();
    const Ref<PopupInstance> popup = popups ? popups->GetTopActivePopup() : nullptr;
    // A popup that is on the stack but has no instance yet counts as none, since there is nothing
    // in it to search or press.
    return popup && popup->instance() ? &popup->instance()->object() : nullptr;
  }
  // Of a popup with several pages, also which one is open.
  static std::string place() {
    // The open page becomes part of the name: popup "Shop" with its toggle "OffersTab" on gives
    // "Shop OffersTab". Comparing with the bare popup name therefore fails for a popup with tabs,
    // and starts_with is needed there. Toggles whose names don't end in "Tab" are taken for
    // settings and left out.
    if (const SceneObject* popup = topPopup()) {
      for (const Toggle* tab : popup->findAllBelow<Toggle>())
        if (tab->m_on && tab->object().name.ends_with("Tab")) return popup->name + " " + tab->object().name;
      return popup->name;
    }
    // A popup comes before the board beneath it, and a board before the town. An empty answer
    // means that none of them is ready, as during a reload.
    const auto* board = Injection::Get<IGridHandler>();
    if (board && board->isReady()) return "board " + board->boardManager()->trackingId();
    return Injection::Get<MetaHudController>() ? "town" : "";
  }

  // What leads to the event, in town and on boards. Whatever else there is only when that isn't.
  std::vector<const SceneObject*> buttons() const {
    std::vector<const SceneObject*> all, leading;
    // What can be pressed while people talk doesn't stand in their popup.
    const SceneObject* popup = place() == "ChatDisplay" ? nullptr : topPopup();
    // With a popup open just its own buttons count, as it covers the rest. Without one, or while
    // people talk, the search goes through the whole scene.
    for (const Button* button : (popup ? *popup : app->world().root()).findAllBelow<Button>()) {
      // A button that something else covers is left out, because a tap on it would land on
      // whatever lies above.
      if (!button->interactable() || !finger.canReach(button->object())) continue;
      all.push_back(&button->object());
      // The search goes upwards because the button sits somewhere below the entry point or the
      // board's link, and it is these that know their event. Entries of other events running
      // beside it stay in the general list.
      const auto* entry = button->object().findAbove<LiveOpsEntryPoint>();
      const auto* link = button->object().findAbove<LiveOpTimerCoreDeeplinkItem>();
      if ((entry && entry->liveOpEvent() == event()) || (link && link->GetLiveOp() == event()))
        leading.push_back(&button->object());
    }
    // Tabs are offered as well, but not the one that is on, since pressing it would show nothing
    // new.
    for (const Toggle* tab : popup ? popup->findAllBelow<Toggle>() : std::vector<Toggle*>())
      if (tab->m_interactable && !tab->m_on && finger.canReach(tab->object())) all.push_back(&tab->object());
    // Reads as (popup or nothing leading) ? all : leading. Inside a popup the choice is free,
    // while outside the walk keeps to the event as long as there is a way to it.
    return popup || leading.empty() ? all : leading;
  }

  // The path from below the root down to the button, by which presses are counted and press()
  // searches. Parents called "object" are left out, and so is the root, which has no parent: root,
  // "Offer", "object", "main" gives "Offer/main". Buttons with the same path share one count.
  static std::string nameOf(const SceneObject& button) {
    std::string name = button.name;
    for (const SceneObject* above = button.parent(); above && above->parent(); above = above->parent())
      if (above->name != "object") name = above->name + "/" + name;
    return name;
  }

  void pressLeastKnown() {
    // Picks the button with the lowest score, where the score is its count of presses so far plus
    // a bit of chance. Nothing is returned; the caller lets time pass and then looks at where this
    // has led.
    std::vector<const SceneObject*> all = buttons();
    // Who is asked for his name has one.
    const auto* asked = topPopup() ? topPopup()->findBelow<InputField>() : nullptr;
    // An empty name field becomes the one candidate, because the popup's other buttons may lead
    // nowhere until it is filled.
    if (asked && asked->m_text.empty()) all = {&asked->object()};
    const SceneObject* least = nullptr;
    float fewest = 0;
    for (const SceneObject* button : all) {
      // A button pressed three times scores 3 to 5 and one pressed once 1 to 3, so a lead of two
      // decides it, while with a lead of one the better known button can still win. Without the
      // chance, equal counts would fall to whichever comes first in the scene. A button not met
      // before is entered with 0 by the lookup.
      const float count = float(presses[nameOf(*button)]) + chance.between(0.f, 2.f);
      if (least && count >= fewest) continue;
      least = button;
      fewest = count;
    }
    // Nothing can be reached, so back is the way out that is left.
    if (!least) return app->stage().back.raise();
    // Counted before the tap, which may close the popup and with it the button whose name is read
    // here.
    ++presses[nameOf(*least)];
    finger.tap(*least);
    // The tap may have put the cursor into a field, and an empty one gets a name. One that has
    // text already isn't added to.
    if (InputField* name = app->stage().focus(); name && name->m_text.empty()) name->type("Fenna");
  }

  // A picture of each screen as it is seen first in each phase.
  bool look() {
    // The return value tells the walk whether there is something new: true for a first sight or
    // when the screen changed during the wait, false for what has been seen or has no name yet.
    // The key joins both parts, as in "Running town", so the same town counts again in the next
    // phase.
    const std::string screen = phase() + " " + place();
    if (place().empty() || seen.contains(screen)) return false;
    // Time for a popup to finish opening. Since frames pass here, the key is compared once more
    // before the screen counts as seen.
    finger.wait(60);
    if (phase() + " " + place() != screen) return true;  // something else has come
    seen.insert(screen);
    if (!pictures) return true;
    // Drawing is needed from here until the pictures are saved.
    app->stage().drawInterval = 1;
    // The last shape is also the size the app starts with, so the walk goes on afterwards in the
    // window it had before. Another order would leave the taps that follow in another layout.
    for (const Vector2Int size : {Vector2Int{1080, 2340}, Vector2Int{768, 1024}, Vector2Int{540, 960}}) {
      app->resize(size);
      finger.wait(20);  // until the town is sharp again
      const auto shape = std::filesystem::path(pictures) / std::to_string(size.x);
      std::filesystem::create_directories(shape);
      // The number counts from 1, because the screen has been inserted by now: the third screen of
      // "gift" could be "gift 3 Running town.png", in the folder "1080". It keeps the files in the
      // order of the walk.
      const std::string file = delivered + " " + std::to_string(seen.size()) + " " + screen;
      EXPECT_TRUE(app->picture().savePng(shape / (file + ".png")));
    }
    app->stage().drawInterval = nobodyLooks;
    return true;
  }

  void doQuests() const {
    // Needs a running event. Features of other kinds give an empty list, and quests that aren't
    // active are passed over, so calling this again does no harm.
    for (const Ref<AbstractLiveOpFeature>& feature : event()->features().all()) {
      auto* quests = dynamic_cast<QuestsLiveOpFeature*>(feature.get());
      // The loop goes over a copy of the list, which stays whole even if finishing a quest changes
      // the feature's own. Adding the full target finishes a quest however far it had come.
      for (const Ref<Quest>& quest : quests ? std::vector(quests->quests()) : std::vector<Ref<Quest>>())
        if (quest->state() == QuestState::Active) quest->AddProgress(quest->target());
    }
  }

  // To the end of the phase, with looks on the way; where it waits for the player, he has done what it waits
  // for.
  void goOn() {
    // Who has everything gets no last chance.
    if (event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>())
      setDebugOption(event()->eventDefinition().m_Id + "Pass off");
    // Needs an event with a current phase. The time left is worked out before the steps below,
    // which let time pass.
    const ILiveOpPhase& now = *event()->GetCurrentPhase();
    const double minutes = (now.GetTimerDate() - app->clock()->utcNow()).totalSeconds() / 60;
    // An invitation waits for the player and not for the clock, so the phase is pushed on by the
    // debug option. A ranking without a leaderboard is joined first, since it needs one to run.
    if (now.phaseId() == LiveOpPhaseId::Starting) {
      auto* ranking = event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
      if (ranking && !ranking->leaderboard()) (void)ranking->Enlist();
      finger.wait(60);
      setDebugOption(event()->eventDefinition().m_Id + "NextPhase");
    } else {
      // Long phases are crossed by halves, so that there is something to look at on the way. With
      // 7140 minutes left the steps are 3572, 1786, 893 and then, below the 1000, the remaining
      // 889 plus 2, which lands two minutes past the end. A phase that is overdue gives a negative
      // number, which becomes 0, so at least two minutes pass.
      app->said.raise("away " + std::to_string(std::max(minutes > 1000 ? minutes / 2 : minutes, 0.0) + 2));
    }
    // The game may begin a new session, and know no events for a moment.
    finger.wait(10);
    for (int i = 0; i < 20'000 && !areEventsKnown(); ++i) app->runFrame();
  }

  // The first that can be reached and has that in its name.
  bool press(const std::string& part) {
    // Looks for the part anywhere in the path that nameOf makes, case included, among buttons but
    // not toggles. True says that a button was tapped and 90 waited, not that the tap had an
    // effect. False comes back without letting time pass, so loops that poll with it have to run
    // the frames themselves.
    const SceneObject* popup = place() == "ChatDisplay" ? nullptr : topPopup();
    for (const Button* button : (popup ? *popup : app->world().root()).findAllBelow<Button>()) {
      if (nameOf(button->object()).find(part) == std::string::npos) continue;
      if (!button->interactable() || !finger.canReach(button->object())) continue;
      finger.tap(button->object());
      finger.wait(90);
      return true;
    }
    return false;
  }
  // People who talk are left by a button of their own.
  void closeTop() {
    // Does no more than wait when there is no popup, which lets closeAll use it to pass quiet
    // time.
    if (place() == "ChatDisplay") {
      press("CutsceneOverlay");
    } else if (topPopup())
      app->stage().back.raise();
    // A back press may ask the app to close, and the test still needs it.
    app->stage().isClosing = false;
    finger.wait(40);
  }
  // Until nothing is shown by itself any more.
  void closeAll() {
    // One gap between two popups isn't the end, so four rounds in a row without a popup are asked
    // for: one popup and then silence takes five rounds. Talking people count as a popup here.
    // After 60 rounds it gives up without a failure.
    for (int i = 0, quiet = 0; i < 60 && quiet < 4; ++i) {
      quiet = topPopup() ? 0 : quiet + 1;
      closeTop();
    }
  }

  static constexpr int nobodyLooks = 1'000'000;
  // Null when the variable isn't set, and then look() just keeps its list of screens.
  const char* const pictures = std::getenv("PICTURES");
  // Members are destroyed in reverse order, so the folder outlives the app and the game that may
  // write to it. For the same reason app stands before finger, which is built from it, and before
  // game.
  TemporaryFolder folder;
  Ref<App> app = make<App>("Mirrowen", App::Options{.window = false, .size = {540, 960}, .touches = {}});
  const Finger finger{*app};
  // Optional because it must not exist before SetUp has set the folder, the language and the
  // clock.
  std::optional<Game> game;
  // A fixed seed makes the walk take the same chances in each run, so a failure can be repeated.
  Random chance{20261224};
  // Keys of phase and place. Its size also numbers the pictures.
  std::set<std::string> seen;
  // Kept for the whole test and not per screen, so a button met again in a later phase starts with
  // its old count.
  std::map<std::string, int> presses;
  std::string delivered;
};

// The parameter is the name of the event to deliver. It is joined on here so that the tests of
// single cases can share the fixture without having one.
class EventScreensTest : public EventScreens, public testing::WithParamInterface<std::string> {};

// Walks until the event is gone. The idle count rises while nothing new turns up: at 4 and 14 the
// quests are done, at 9 and 19 come 45 and 95 points, and at 21 the time is moved on. A new screen
// sets it back to 0, so time waits while there is still something to see.
TEST_P(EventScreensTest, AllCanBeReachedAndLeft) {
  // Stands before deliver, so that errors during the delivery and the reload are recorded too.
  const ConsoleRecorder console;
  deliver(GetParam());
  ASSERT_TRUE(event());
  // A copy, because the definition is reached through the event, which goes away during the loop.
  const std::string name = event()->eventDefinition().m_Id;
  for (int step = 0, idle = 0; step < 1500 && event(); ++step) {
    idle = look() ? 0 : idle + 1;
    if (idle % 10 == 9) setDebugOption(name + "Score " + std::to_string(idle * 5));
    if (idle % 10 == 4) doQuests();
    if (idle > 20) {
      goOn();
      idle = 0;
    }
    // One press per step, followed by a short wait, so that the next look() finds what it has led
    // to.
    pressLeastKnown();
    finger.wait(30);
    // The back press for want of a button may have asked the app to close.
    app->stage().isClosing = false;
  }
  // The 1500 steps are a limit, not a goal: if they run out, the event never ended, and the
  // message tells where the walk was caught.
  EXPECT_FALSE(event()) << "stuck in " << phase() << " at " << place();
  for (const std::string& error : console.errors) ADD_FAILURE() << error;
  if (!pictures) return;
  for (const std::string& screen : seen) std::printf("%s\n", screen.c_str());
}
// A walk through most of them takes a minute and more.
std::vector<std::string> eventsToSee() {
  // Asked while gtest registers its tests, before the first one runs, so PICTURES has to be in the
  // environment when the program starts. Without it the single event "gift" stands for the rest.
  return std::getenv("PICTURES") ? deliveredEvents() : std::vector<std::string>{"gift"};
}
// The name of the event becomes the end of the test's name, as in
// Year/EventScreensTest.AllCanBeReachedAndLeft/gift. gtest wants these names unique and made of
// letters, digits and underscores, and that holds for the event names as well.
INSTANTIATE_TEST_SUITE_P(Year, EventScreensTest, testing::ValuesIn(eventsToSee()), [](const auto& event) {
  return event.param;
});

// Where the others hardly ever come.
class EventCornersTest : public EventScreens {
 protected:
  // Moves forward only, so several phases have to be asked for in the order in which they come. If
  // the event is already in the wanted phase nothing is done, not even its popups are closed.
  void goTo(const std::string& wanted) {
    for (int i = 0; i < 20 && event() && phase() != wanted; ++i) {
      goOn();
      closeAll();
    }
    // In a helper a failed ASSERT leaves just the helper. The test goes on, with the failure
    // noted.
    ASSERT_EQ(phase(), wanted);
  }
  // Leaves event() speaking of the ranking, as it is delivered last. The points decide what the
  // callers look at: 1 isn't enough to win, 9000 is.
  void endIslandAndRanking(float points) {
    for (const char* name : {"island", "longQueue"}) {
      deliver(name);
      goTo("Running");
      closeAll();
    }
    Injection::Get<CurrencyManager>()
        ->GetCurrency(CurrencyId::LiveOpCustomerClashPoints)
        ->SetValue(points, true);
    finger.wait(60);
    // 10,000 minutes are nearly seven days, more than the five for which deliver plans an event,
    // so both end during the same absence.
    app->said.raise("away 10000");
  }
  // The player closes what comes before that popup.
  void expectPrizesAfter(const std::string& popup) {
    // Passes if the popup comes and no prize was in flight before it while the screen was free. A
    // flight beneath an open popup isn't held against it.
    bool hasFlown = false;
    for (int i = 0; i < 3000 && place() != popup; ++i) {
      // Every 60th frame closes a popup, which gives the player's pace. The loop's condition has
      // been checked just before, so the awaited popup itself stays open for the caller.
      if (i % 60 == 59 && topPopup()) closeTop();
      app->runFrame();
      const auto* rewards = Injection::Get<MergerUIRewardController>();
      hasFlown |= !topPopup() && rewards && rewards->IsPlaying();
    }
    EXPECT_EQ(place(), popup);
    EXPECT_FALSE(hasFlown) << "they came before anybody spoke of them";
  }
  // Stops at the first screen of the ranking, be it the ceremony or the podium, and hands back its
  // name so that the caller can tell which came.
  std::string reachRanking() {
    for (int i = 0; i < 60 && !place().starts_with("Leaderboard"); ++i) {
      if (topPopup()) closeTop();
      finger.wait(60);
    }
    return place();
  }
  void takePrizeOfRanking() {
    deliver("longQueue");
    goTo("Running");
    closeAll();
    Injection::Need<CurrencyManager>()
        .GetCurrency(CurrencyId::LiveOpCustomerClashPoints)
        ->SetValue(9000, true);
    finger.wait(60);
    app->said.raise("away 10000");
    ASSERT_EQ(reachRanking(), "LeaderboardLiveOpCompletedPopup");
    // The button can't be pressed until the result has arrived, and press() lets no time pass when
    // it finds nothing, so a frame is run between the tries.
    for (int i = 0; i < 3000 && !press("main"); ++i) app->runFrame();  // until the result is there
  }
};

TEST_F(EventCornersTest, AQuietDayAfterTheStory) {
  // Nothing is delivered here; the name goes into the file names of the pictures.
  delivered = "quietDay";
  setDebugOption("ProgressionStory 99");
  closeAll();
  // Most days of the year have an event.
  const auto& settings = *CMS::liveOps()->m_settings;
  // Opened directly from the settings, so the test doesn't depend on the calendar having a free
  // day.
  Injection::Get<MoravelUIPopupController>()->ShowPopup<PopupBase>(assetGuid(settings.m_notLivePopup));
  finger.wait(60);
  EXPECT_EQ(place(), "LiveOpNotLivePopup");
  look();
}

TEST_F(EventCornersTest, TheStorageOffersThePass) {
  deliver("lanternSeason");
  goTo("Running");
  tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
  finger.wait(300);
  closeAll();
  // The first letters are left out because the search minds case: "torage" is found in "Storage"
  // and in "storage". The second name is tried if the first isn't there.
  EXPECT_TRUE(press("torage") || press("nventory")) << place();
  look();
  // Asks for a button "pass" below something whose name ends in "lock", so that another pass
  // button isn't taken for it.
  EXPECT_TRUE(press("lock/pass")) << place();
  look();
}

// Something for the town among them, which no goal of the year has.
static void addTownPrize(const Ref<RewardDefinition>& reward) {
  // Changes the definition itself and not a copy, so it has to be called before the screen that is
  // to show the prize is built.
  const auto prize = make<RewardItemShopItem>();
  prize->m_shopItem.setValue(CMS::content()->m_shopItems->GetById("cupCounter"));
  reward->m_rewardItems.push_back(prize);
}

TEST_F(EventCornersTest, AGoalShowsItsPrizeInTown) {
  deliver("toyWorkshop");
  goTo("Running");
  const auto* goals = event()->TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>();
  addTownPrize(goals->Goals()[0]->reward());
  closeAll();
  // The popup is looked for by way of the event's own buttons, since pressLeastKnown keeps to
  // those in town. Six tries are enough, as there are few of them.
  for (int i = 0; i < 6 && place() != "ToyWorkshopGoalsPopup"; ++i) pressLeastKnown(), finger.wait(120);
  look();
  // The icon with the index 0 belongs to the goal that was given the town prize above.
  EXPECT_TRUE(press("GoalIcon_0")) << place();
  finger.wait(120);
  look();
  closeAll();
  setDebugOption(event()->eventDefinition().m_Id + "Score 100");
  for (int i = 0; i < 12; ++i) {
    finger.wait(90);
    look();
    pressLeastKnown();
  }
}

TEST_F(EventCornersTest, ARankThatIsReachedIsShownWithItsPrize) {
  deliver("toyWorkshopRanks");
  goTo("Running");
  closeAll();
  setDebugOption(event()->eventDefinition().m_Id + "Score 30");
  // Nothing is pressed here: the rank has to show itself.
  for (int i = 0; i < 10 && place() != "ToyWorkshopRanksPopup"; ++i) finger.wait(60);
  ASSERT_EQ(place(), "ToyWorkshopRanksPopup");
  finger.wait(180);
  const auto& earned = topPopup()->findBelow<LiveOpsRunningPopup_TierProgression>()->m_rewardPool->cells();
  ASSERT_EQ(earned.size(), 2u) << "energy and a croissant";
  // A prize that is still growing or shrinking has another scale, so this also says that the
  // animation has come to rest after the wait.
  for (const SceneObject* prize : earned) EXPECT_EQ(prize->place.scale.x, 1);
}

TEST_F(EventCornersTest, TheDaysListLeadsToTheEventThatItSpeaksOf) {
  deliver("toyWorkshop");
  setDebugOption("ProgressionStory 5");
  finger.wait(60);
  Injection::Need<DailyQuestManager>().BeginDay();
  // The same button has to lead to the invitation before the event opens and to its board
  // afterwards. "Starting" stands first because goTo can't go back.
  for (const auto& [wanted, screen] :
       {std::pair("Starting", "LiveOpsStartPopup"), {"Running", "board Toyshop"}}) {
    goTo(wanted);
    DailyQuestPopup::ShowPopup();
    finger.wait(60);
    ASSERT_EQ(place(), "DailyQuestPopup");
    // Made by hand and put into the first cell, so the test doesn't hang on which quests the day
    // happens to bring.
    const auto quest = make<Quest>(*CMS::quests()->m_dailyQuestDefinintions->GetById("workshopToys"),
                                   make<DailyQuestDto>(),
                                   CurrencyId::Coins);
    auto* const cell = topPopup()->findBelow<DailyQuestCell>();
    cell->Initialise(*quest);
    cell->OnClickGoButton();
    finger.wait(120);
    EXPECT_EQ(place(), screen);
  }
}

TEST_F(EventCornersTest, TheSeasonHasAStoryNewQuestsAndALastChance) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  // What was done is paid the next day.
  doQuests();
  closeAll();
  // 1500 minutes are 25 hours, which lands on the next day whatever the time is now.
  app->said.raise("away 1500");
  for (int i = 0; i < 12; ++i) {
    finger.wait(90);
    look();
    // Prizes are accepted where there is a button for it, and anything else is left by back.
    if (topPopup() && !press("main")) app->stage().back.raise();
  }
  closeAll();
  EXPECT_TRUE(event()->TryGetFeatureProcessor<DailyQuestsLiveOpFeature>()->GetCompleteQuests().empty());

  setDebugOption(event()->eventDefinition().m_Id + "Score 100000");
  closeAll();
  const auto* season = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  // Looks the feature up anew in each call, because it is used again after the reload below, when
  // a pointer kept from before would be stale.
  const auto isPassForSale = [this] {
    const auto& pass = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->definition();
    const AbstractStoreProduct* product =
        Injection::Need<StoreManager>().Products.GetOfferProduct(*pass.m_seasonPass.value());
    return product && product->PresentationRule()->IsActive();
  };
  EXPECT_TRUE(isPassForSale());
  // A tier with a story on the free side gets a prize for the town as well, so that one
  // confirmation has to deal with both.
  for (const RewardTierGoal* tier : season->AllGoals()) {
    const auto reward = season->rewardOf(*tier, SeasonPassSide::Free);
    const auto isStory = [](const auto& item) { return dynamic_cast<RewardItemCutscene*>(item.get()); };
    if (reward && std::ranges::any_of(reward->m_rewardItems, isStory)) addTownPrize(reward);
  }
  for (RewardTierGoal* tier : season->AllGoals())
    for (const SeasonPassSide side : {SeasonPassSide::Premium, SeasonPassSide::Free})
      showItemConfirmation(*event(), *tier, side, app->world().root());
  finger.wait(60);
  look();
  EXPECT_TRUE(press("preview")) << place();
  finger.wait(120);
  look();
  closeAll();

  // Gives up after twelve rounds without a failure, because it is called after steps that don't
  // have to bring the popup yet. The check for it stands after the last call.
  const auto waitForLastChance = [this] {
    for (int i = 0; i < 12 && place() != "LastChancePopup"; ++i) {
      if (topPopup()) app->stage().back.raise();
      finger.wait(60);
    }
  };
  // Ends also when the event is gone, which the assertion further down then reports.
  while (event() && place() != "LastChancePopup") {
    goOn();
    waitForLastChance();
  }
  // Who is called away there has it once more.
  app->said.raise("reload");
  finger.wait(60);
  waitForLastChance();
  look();
  ASSERT_EQ(place(), "LastChancePopup");
  EXPECT_FALSE(isPassForSale()) << "in the shop, as if the season went on";
  // The button for the contents can't be reached before that.
  finger.wait(240);  // until the prizes have passed by
  EXPECT_TRUE(press("contents")) << "what does the prize for the town look like?";
  finger.wait(120);
  EXPECT_EQ(place(), "SeasonPrizePreviewPopup");
  app->stage().back.raise();
  finger.wait(120);
  // Three popups in a row, each answered by one press. The two presses of "main" go to different
  // popups, since press() waits before it returns.
  for (const char* button : {"buy", "main", "main"}) EXPECT_TRUE(press(button)) << place();
  finger.wait(60);
  EXPECT_EQ(place(), "LiveOpMissedRewardsPopup") << "what was paid for comes at once";
  EXPECT_TRUE(press("main"));
  finger.wait(300);
  const auto gifts = app->world().root().findAllBelow<MapPendingMetaRewardBubbleController>();
  // The gift has to be active and also within reach: one lying outside the view would mean that
  // the camera hasn't gone there.
  EXPECT_TRUE(std::ranges::any_of(gifts, [this](const auto* gift) {
    return gift->m_gift->activeSelf() && finger.canReach(gift->m_button->object());
  })) << "the player is led to what waits in town";
}

TEST_F(EventCornersTest, TheSeasonsPageComesAfterThatOfItsQuests) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  doQuests();
  event()->GetCurrentPhase()->ShowPhasePopup();
  // Searches the whole scene and not just the top popup, so a page that lies beneath the one with
  // the quests is noticed too.
  const auto isPageSeen = [this] {
    return app->world().root().findBelow<LiveOpsRunningPopup_SeasonPass>() != nullptr;
  };
  // Frame by frame, because a page that flashes up for a single frame would slip through a longer
  // wait.
  for (int i = 0; i < 60; ++i) {
    app->runFrame();
    ASSERT_FALSE(isPageSeen()) << "in frame " << i;
  }
  EXPECT_TRUE(press("main")) << place();
  EXPECT_TRUE(isPageSeen()) << place();
}

// A tap finds the page ready. It never shows what is gone.
TEST_F(EventCornersTest, TheSeasonsPageIsKeptForAsLongAsItsSteps) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  // Opens the page as a tap on the event's button would and returns whichever popup is on top
  // afterwards.
  const auto open = [this] {
    event()->GetCurrentPhase()->ShowPhasePopup();
    finger.wait(90);
    return topPopup();
  };
  // A weak reference, so that the test itself doesn't keep the page alive. That is what makes the
  // check after Reinitialise mean something.
  const Weak<const SceneObject> page(open());
  ASSERT_TRUE(page && page->find<LiveOpsRunningPopup_SeasonPass>()) << place();
  const std::string prizes = place();
  // Another tab is opened before closing, so that the next opening has something to set back.
  for (const Toggle* tab : page->findAllBelow<Toggle>())
    if (!tab->m_on) finger.tap(tab->object());
  finger.wait(60);
  EXPECT_NE(place(), prizes);
  closeTop();
  IFlyTarget* lights = Injection::Need<RewardSettingsController>().GetCurrencyFlyTargetForCurrencyId(
      CurrencyId::SeasonPassPoint);
  EXPECT_TRUE(lights && lights->GetTarget().activeInHierarchy()) << "what flies meanwhile can be seen";
  // The same object, not just one of the same name: it was kept and not built a second time.
  EXPECT_EQ(open(), page.get());
  EXPECT_EQ(place(), prizes) << "as when it was new";
  closeTop();
  // The steps belong to the event and are made anew here, so a page that still points at the old
  // ones has to go.
  event()->Reinitialise();
  EXPECT_FALSE(page);
  const auto cells = open()->findAllBelow<SeasonPassRewardTierCell>();
  EXPECT_GT(cells.size(), 5u);
  // A cell without a tier would be one that was left over or not yet filled.
  for (const SeasonPassRewardTierCell* cell : cells) EXPECT_TRUE(cell->tier());
}

TEST_F(EventCornersTest, ALevelComesAfterTheSeasonsQuestsThatBringIt) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  for (const bool isNextDay : {false, true}) {
    doQuests();
    // The player is put one point short of the next level, so whatever the quests bring is enough
    // for it. With a level at 500 that means 499. It is done in both rounds, as the first one has
    // used up its level.
    const auto* level = Injection::Need<ProgressionManager>().playerLevel()->path().currentNode();
    Injection::Need<CurrencyManager>()
        .GetCurrency(CurrencyId::Experience)
        ->SetValue(float(level->experience() - 1), true);
    // The first round is paid when the page is opened, the second by an absence of 25 hours.
    isNextDay ? app->said.raise("away 1500") : event()->GetCurrentPhase()->ShowPhasePopup();
    std::vector<std::string> told;
    for (int i = 0; i < 900; ++i) {
      app->runFrame();
      const std::string now = place();
      const bool isNews = now.starts_with("SeasonPassQuest") || now.starts_with("SeasonPassReward") ||
                          now == "PlayerLevelUpPopup";
      // Notes a popup when it differs from the last one noted, so one that stays open for many
      // frames is written down once. Popups that have nothing to do with the quests are not noted.
      if (isNews && (told.empty() || told.back() != now)) told.push_back(now);
      // Leaves a popup standing long enough to be noted, then answers it: at the frames 149, 299
      // and so on, six times in all.
      if (i % 150 == 149 && topPopup() && !press("main")) closeTop();
    }
    std::vector<std::string> expected{"SeasonPassQuestCompletePopup", "PlayerLevelUpPopup"};
    // The popup for a new tier belongs to the quests that are paid at once; after a night it isn't
    // expected.
    if (!isNextDay) expected.emplace_back("SeasonPassRewardTierUnlockedPopup");
    EXPECT_EQ(told, expected) << (isNextDay ? "the next day" : "at once");
    closeAll();
  }
}

TEST_F(EventCornersTest, YesterdaysQuestsOfASeasonArePromisedNoOtherDay) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  app->said.raise("connection offline");
  // The clock alone moves on, without the message for an absence. Together with the lost
  // connection this leaves yesterday's quests in place.
  dynamic_cast<SettableClock&>(*app->clock()).advance(TimeSpan::fromDays(1));
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(90);
  // Inactive cells are included, so that a hidden page doesn't make the list empty and the loop
  // below meaningless.
  const auto quests = topPopup()->findAllBelow<SeasonPassQuestCell>(Inactive::Include);
  EXPECT_FALSE(quests.empty());
  for (const SeasonPassQuestCell* quest : quests) EXPECT_FALSE(quest->m_timer->object().activeSelf());
}

TEST_F(EventCornersTest, APageThatOutlivesItsSeasonSellsNoPass) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(120);
  const std::string page = place();
  // First the button is shown to work while the season runs. Without this the last two checks
  // would also pass for a button that does nothing.
  ASSERT_TRUE(press("main"));
  const std::string pass = place();
  ASSERT_NE(pass, page);
  app->stage().back.raise();
  finger.wait(60);
  ASSERT_EQ(place(), page);
  auto& clock = dynamic_cast<SettableClock&>(*app->clock());
  // Lands one second past the end: if it is 09:00 and the phase ends at 10:00, the clock moves by
  // 1:00:01. No frame is run before the press, so the page is still open when the time is up.
  clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() + TimeSpan::fromSeconds(1));
  ASSERT_TRUE(press("main"));
  EXPECT_NE(place(), pass);
  EXPECT_NE(place(), page);
}

TEST_F(EventCornersTest, APageThatOutlivesItsEventOpensNoBoard) {
  deliver("toyWorkshop");
  goTo("Running");
  closeAll();
  // The player starts from a board here, so that there is a place to return to when the event's
  // own board can't open any more.
  tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
  finger.wait(300);
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(120);
  auto& clock = dynamic_cast<SettableClock&>(*app->clock());
  clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() + TimeSpan::fromSeconds(1));
  // Starts after the opening, so that what it records comes from the press and what follows.
  const ConsoleRecorder console;
  ASSERT_TRUE(press("main"));
  finger.wait(300);
  EXPECT_EQ(place(), "board default") << "where the player was";
  for (const std::string& error : console.errors) ADD_FAILURE() << error;
}

TEST_F(EventCornersTest, WhoIsCutOffLeavesABoardOnWhichNothingCountsAnyMore) {
  deliver("island");
  goTo("Running");
  closeAll();
  tellMeta(GameEvents::RequestPlayCore(event()->board()->boardId()));
  finger.wait(300);
  ASSERT_EQ(place(), "board Island");
  // Offline, so the end has to be noticed by the game's own clock. Nothing is pressed from here
  // on: the board has to close by itself.
  app->said.raise("connection offline");
  auto& clock = dynamic_cast<SettableClock&>(*app->clock());
  clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() + TimeSpan::fromSeconds(1));
  finger.wait(300);
  EXPECT_EQ(place(), "town");
}

TEST_F(EventCornersTest, TheRowOfTheBasketThatASeasonBroughtClosesOnceItIsEmpty) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  InventoryManager& basket = *Injection::Need<IDefaultBoardManager>().inventory();
  event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->SetExtraStorageBought();
  EXPECT_TRUE(basket.IsExtraStorageActive());
  // One thing in the row that the season lent. It is written straight into the slot, which is why
  // the change has to be registered by hand.
  basket.GetExtraSlots()[0]->m_storedEntity = GameEntityDtoUtil::CreateGameEntityDto("tulip");
  basket.RegisterChange();
  const TimeSpan left = event()->GetCurrentPhase()->endDate() - app->clock()->utcNow();
  // One minute past the end and no more, because the event has to be there still with prizes to
  // give. The 10,000 minutes used elsewhere would go far beyond that.
  app->said.raise("away " + std::to_string(left.totalSeconds() / 60 + 1));
  for (int i = 0; i < 60 && place() != "InventoryReturnItemsPopup"; ++i) {
    if (topPopup()) closeTop();
    finger.wait(60);
  }
  ASSERT_EQ(place(), "InventoryReturnItemsPopup");
  ASSERT_TRUE(event()) << "still has prizes to give";
  // Fetched again, since the game may have begun a new session during the absence, and basket
  // would then belong to the old one.
  const auto& board = Injection::Need<IDefaultBoardManager>();
  EXPECT_FALSE(board.inventory()->IsExtraStorageOffered());
  const auto* returned = board.itemQueue()->GetNextItem();
  ASSERT_TRUE(returned);
  EXPECT_TRUE(returned->ContainsGameEntity(*CMS::gameplay()->m_gameEntities->GetById("tulip")));
}

TEST_F(EventCornersTest, NothingIsStoredInTheRowOfASeasonThatIsOver) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  InventoryManager& basket = *Injection::Need<IDefaultBoardManager>().inventory();
  event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->SetExtraStorageBought();
  // The ordinary slots are filled and the season's row is left empty, so whether the basket is
  // full depends on that row alone.
  for (InventorySlot* slot : basket.GetStandardSlots())
    slot->m_storedEntity = GameEntityDtoUtil::CreateGameEntityDto("tulip");
  EXPECT_FALSE(basket.IsInventoryFull());
  auto& clock = dynamic_cast<SettableClock&>(*app->clock());
  clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() + TimeSpan::fromSeconds(1));
  finger.wait(240);
  ASSERT_EQ(phase(), "CollectRewards");
  // The row is still empty, but it no longer counts as room. Something put there would be out of
  // sight.
  EXPECT_TRUE(basket.IsInventoryFull()) << "nobody would see it there";
}

TEST_F(EventCornersTest, AStoryOfTheSeasonIsKeptUntilItIsTold) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  setDebugOption(event()->eventDefinition().m_Id + "Score 1200");
  closeAll();
  // With Bram's.
  RewardTierGoal& tier = *event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->AllGoals().at(10);
  const auto& kept = Injection::Need<PlayerModel>().pendingMetaRewardsModel;
  // The story is put away before it is told, which the next check sees as one entry. It is taken
  // out after it was shown, so a player who leaves in between doesn't lose it.
  collectReward(*event(), tier, SeasonPassSide::Free, app->world().root());
  finger.wait(120);
  EXPECT_EQ(kept.Items().size(), 1U) << "for whoever is called away";
  closeAll();
  EXPECT_TRUE(kept.Items().empty());
}

TEST_F(EventCornersTest, TheSeasonLeadsToPrizesThatWereLeftBehind) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  setDebugOption(event()->eventDefinition().m_Id + "Score 1200");
  closeAll();
  const auto tiers = event()->TryGetFeatureProcessor<SeasonPassLiveOpFeature>()->AllGoals();
  // Three prizes are left behind, at the indexes 1, 2 and 6; the others are marked as collected.
  // Index 11 has to be completed, which shows that the points reach beyond all three.
  const RewardTierGoal *left = tiers.at(6), *farther = tiers.at(2), *farthest = tiers.at(1);
  ASSERT_TRUE(tiers.at(11)->IsCompleted());
  for (RewardTierGoal* tier : tiers) {
    // Marked as acknowledged, so that the page has no news to show first and opens straight on its
    // list.
    tier->SetRewardAsAcknowledged();
    if (tier != left && tier != farther && tier != farthest) tier->SetRewardAsCollected();
  }
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(120);
  // Finds the cell of this tier and asks whether its centre lies inside the viewport of the list.
  // A cell that is half cut off can count as seen, and one that doesn't exist counts as not seen.
  const auto isSeen = [&](const RewardTierGoal* tier) {
    const auto cells = app->world().root().findAllBelow<SeasonPassRewardTierCell>();
    const auto cell = std::ranges::find(cells, tier, &SeasonPassRewardTierCell::tier);
    if (cell == cells.end()) return false;
    RectTransform& seen = (*cell)->object().findAbove<ScrollView>()->viewport();
    return seen.rect().contains(seen.toLocal(UILayerUtil::CalculateScreenCenter((*cell)->object())));
  };
  // The page opens at index 6, the one of the three that is nearest to where the player stands,
  // and index 1 is out of view by then.
  EXPECT_TRUE(isSeen(left)) << place();
  EXPECT_FALSE(isSeen(farthest));
  // Who begins at the top goes on there.
  app->world().root().findBelow<SeasonPassPopup_RewardTierController>()->m_scrollRect->setNormalizedPosition(
      {0, 1});
  // A moment for the list to take up its new position, as press() passes over buttons that can't
  // be reached.
  finger.wait(2);
  // From the top the first claim takes index 1, after which the page moves to 2; the second takes
  // 2 and moves on to 6.
  EXPECT_TRUE(press("claim"));
  finger.wait(120);
  EXPECT_TRUE(isSeen(farther)) << place();
  EXPECT_FALSE(isSeen(left));
  EXPECT_TRUE(press("claim"));
  finger.wait(120);
  EXPECT_TRUE(isSeen(left)) << place();
}

TEST_F(EventCornersTest, EventsThatEndTogetherShareAScreen) {
  // Both have points for prizes when they end, so the shared screen has gifts to show. The score
  // has to be given inside the loop, while event() still means the event just delivered.
  for (const char* name : {"toyWorkshop", "island"}) {
    deliver(name);
    goTo("Running");
    closeAll();
    setDebugOption(event()->eventDefinition().m_Id + "Score 1200");
    closeAll();
  }
  app->said.raise("away 10000");
  for (int i = 0; i < 40 && place() != "LiveOpFarewellsPopup"; ++i) {
    if (topPopup()) closeTop();
    finger.wait(60);
  }
  ASSERT_EQ(place(), "LiveOpFarewellsPopup");
  look();
  EXPECT_TRUE(topPopup()->find<LiveOpFarewellsPopup>()->m_gifts->activeSelf())
      << "with what both still bring";
  // The story for the goodbye isn't played on this screen. It is put with the rewards that wait in
  // town.
  const auto& waiting = Injection::Need<PlayerModel>().pendingMetaRewardsModel.Items();
  EXPECT_TRUE(std::ranges::any_of(waiting, [](const auto& item) {
    return item->m_cutscene.Equals(CmsId(*CMS::content()->m_cutscenes->GetById("oneMore")));
  })) << "who has the last word waits in town";
}

TEST_F(EventCornersTest, ARankingThatIsNotWonEndsWithOthers) {
  endIslandAndRanking(1);
  expectPrizesAfter("LiveOpFarewellsPopup");
}

// By the time its place is known, the season has gone on to its last chance.
TEST_F(EventCornersTest, ARankingThatIsNotWonEndsWithTheSeason) {
  // The season is delivered second, so the score below goes to it and not to the ranking.
  for (const char* name : {"longQueue", "lanternSeason"}) {
    deliver(name);
    goTo("Running");
    closeAll();
  }
  setDebugOption(event()->eventDefinition().m_Id + "Score 100000");
  closeAll();
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::LiveOpCustomerClashPoints)->SetValue(1, true);
  finger.wait(60);
  // 7220 minutes are five days and 20 minutes: past the planned end, but close enough to find the
  // season at its last chance. A longer absence could skip that.
  app->said.raise("away 7220");
  for (int i = 0; i < 40 && place() != "LastChancePopup"; ++i) {
    if (topPopup()) closeTop();
    finger.wait(60);
  }
  ASSERT_EQ(place(), "LastChancePopup");
  finger.wait(120);
  // As long as the last chance is open the goodbye can't be told. Closing it lets both events end
  // on one screen.
  closeTop();
  expectPrizesAfter("LiveOpFarewellsPopup");
}

// Its place was still being asked for.
TEST_F(EventCornersTest, WhoLeavesWhileEventsEndHearsOfAllOfThem) {
  endIslandAndRanking(1);
  // True from the moment the game has begun to gather the goodbyes, before the popup is there.
  // That is the gap in which the player leaves.
  const auto isBegun = [] {
    const auto* liveOps = Injection::Get<LiveOpsManager>();
    return liveOps && liveOps->farewells.HaveBegun();
  };
  for (int i = 0; i < 3000 && !isBegun(); ++i) {
    if (i % 60 == 59 && topPopup()) closeTop();
    app->runFrame();
  }
  tellMeta(GameEvents::RequestPlayCore(BoardId(BoardId::Default)));
  expectPrizesAfter("LiveOpFarewellsPopup");
}

TEST_F(EventCornersTest, WhoeverWonARankingIsCelebratedWhateverElseEnds) {
  endIslandAndRanking(9000);
  for (int i = 0; i < 60 && place() != "LeaderboardLiveOpCompletedPopup"; ++i) {
    if (topPopup()) closeTop();
    finger.wait(60);
  }
  EXPECT_EQ(place(), "LeaderboardLiveOpCompletedPopup");
}

TEST_F(EventCornersTest, WhoeverIsServedBringsARankingItsPoints) {
  deliver("longQueue");
  goTo("Running");
  std::vector<RewardModifierDefinition*> onTop;
  // The list is filled by the call, and the answer that it returns isn't needed here.
  Injection::Need<RewardModifierManager>().IsModifierActiveForSource(RewardSource::ProceduralCustomer, onTop);
  EXPECT_TRUE(std::ranges::any_of(onTop, [](const auto* added) { return added->id() == "queuePoints"; }));
}

TEST_F(EventCornersTest, AfterTheCeremonyARestartGoesOnAtThePodium) {
  takePrizeOfRanking();
  // Whether the prize was taken has to outlast the restart. If it didn't, the ceremony would come
  // a second time.
  app->said.raise("reload");
  finger.wait(30);
  waitForTown();
  EXPECT_EQ(reachRanking(), "LeaderboardPodiumPopup") << "the prize was taken";
}

// It was about to begin when the player pressed the event's button.
TEST_F(EventCornersTest, WhoAsksForTheEndOfARankingSeesThePodium) {
  deliver("longQueue");
  goTo("Running");
  closeAll();
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::LiveOpCustomerClashPoints)->SetValue(9000, true);
  finger.wait(60);
  auto& lessons = Injection::Need<TutorialManager>();
  lessons.SetBlockingLiveOps({});
  // The clock is moved and the event evaluated by hand, which brings it to the point where the
  // ceremony is queued but not yet shown. The assertion on the pending action makes sure that the
  // press really falls into that gap.
  dynamic_cast<SettableClock&>(*app->clock()).advance(TimeSpan::fromDays(7));
  finger.wait(600);
  closeAll();
  Injection::Need<LiveOpsManager>().EvaluateEvents(*event());
  finger.wait(60);
  ASSERT_TRUE(event()->GetCurrentPhase()->actionControl.HasPendingAction());
  event()->Open();
  finger.wait(60);
  ASSERT_EQ(place(), "LeaderboardLiveOpCompletedPopup");
  for (int i = 0; i < 3000 && !press("main"); ++i) app->runFrame();
  for (int i = 0; i < 20 && place() != "LeaderboardPodiumPopup"; ++i) {
    // Talk is skipped and other popups are left alone, so one that stood in the way of the podium
    // would make the test fail.
    if (place() == "ChatDisplay") closeTop();
    finger.wait(60);
  }
  EXPECT_EQ(place(), "LeaderboardPodiumPopup");
}

// Others end with it, and its place was being asked for already.
TEST_F(EventCornersTest, ARankingThatIsAskedForEndsByItself) {
  endIslandAndRanking(1);
  // Complete means that the place is known and the ceremony could start. Opening the event now has
  // to bring its own popup and not the one shared with the island.
  const auto isReady = [] {
    const ILiveOpEvent* ranking = RunningEventWith<LocalLeaderboardLiveOpFeature>();
    return ranking && ranking->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Complete;
  };
  for (int i = 0; i < 3000 && !isReady(); ++i) {
    if (i % 60 == 59 && topPopup()) closeTop();
    app->runFrame();
  }
  finger.wait(5);
  RunningEventWith<LocalLeaderboardLiveOpFeature>()->Open();
  finger.wait(120);
  EXPECT_EQ(place(), "LeaderboardLiveOpCompletedPopup");
  for (int i = 0; i < 3000 && !press("main"); ++i) app->runFrame();
  finger.wait(300);
  EXPECT_EQ(place(), "LeaderboardPodiumPopup");
}

TEST_F(EventCornersTest, WhoAsksForTheEndOfAnEventSeesItsLastScene) {
  deliver("toyWorkshop");
  goTo("Running");
  closeAll();
  setDebugOption(event()->eventDefinition().m_Id + "Score 1200");
  closeAll();
  while (event()->TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>()->AwardCompleteGoal()) closeAll();
  app->said.raise("away 10000");
  // Waits for the phase and not for a popup, as the event has to be opened by hand before the
  // goodbye comes by itself.
  for (int i = 0; i < 3000 && phase() != "Complete"; ++i) {
    if (i % 60 == 59 && topPopup()) closeTop();
    app->runFrame();
  }
  ASSERT_EQ(phase(), "Complete");
  event()->Open();
  finger.wait(60);
  EXPECT_EQ(place(), "LiveOpsCompletedPopup");
  EXPECT_TRUE(press("main"));
  for (int i = 0; i < 20 && place() != "ChatDisplay"; ++i) finger.wait(60);
  EXPECT_EQ(place(), "ChatDisplay");
}

TEST_F(EventCornersTest, ThePrizeOfARankingLandsWhateverElseTheEventShows) {
  takePrizeOfRanking();
  const auto& prizes = Injection::Need<MergerUIRewardController>();
  // The event is opened while the prize is still in flight, which is the moment when another
  // screen could stop it. Afterwards no sequence may be left over.
  for (int i = 0; i < 120 && !prizes.IsPlaying(); ++i) finger.wait(1);
  ASSERT_TRUE(prizes.IsPlaying());
  event()->Open();
  finger.wait(600);
  EXPECT_FALSE(prizes.HasSequences()) << "the town waits for it";
}

TEST_F(EventCornersTest, ARankingThatIsOverKeepsItsButtonWhileOthersTell) {
  deliver("longQueue");
  goTo("Running");
  closeAll();
  app->said.raise("away 10000");
  for (int i = 0; i < 600 && !topPopup(); ++i) app->runFrame();
  // Three times over, one popup is closed and the daily list is put in its place, which keeps the
  // ranking waiting for its turn.
  for (int i = 0; i < 3; ++i) {
    finger.wait(60);
    app->stage().back.raise();
    finger.wait(20);
    DailyQuestPopup::ShowPopup();
  }
  finger.wait(60);
  // Inactive ones are included, since the button may be hidden behind a popup; what matters is
  // that it hasn't been removed.
  EXPECT_TRUE(app->world().root().findBelow<LiveOpsEntryPoint>(Inactive::Include));
  app->stage().back.raise();
  finger.wait(300);
  EXPECT_EQ(place(), "LeaderboardLiveOpCompletedPopup") << "however much there was to tell";
}

TEST_F(EventCornersTest, PrizesOfTheWorkshopWaitForItsGoodbye) {
  deliver("toyWorkshopRanks");
  goTo("Running");
  setDebugOption(event()->eventDefinition().m_Id + "Score 60");
  closeAll();
  app->said.raise("away 10000");
  // On a morning with other news.
  for (int i = 0; i < 600 && !topPopup(); ++i) app->runFrame();
  finger.wait(60);
  app->stage().back.raise();
  // Opened right after back, before the goodbye can take the free moment.
  DailyQuestPopup::ShowPopup();
  finger.wait(60);
  expectPrizesAfter("ToyWorkshopRanksCompletedPopup");
  finger.wait(60);
  // Tapped directly and not through press(), which would wait 90 and might miss the flight of the
  // prizes.
  finger.tap(*topPopup()->child("main"));
  finger.wait(20);
  EXPECT_TRUE(Injection::Need<MergerUIRewardController>().IsPlaying());
}

// It ends with its last prize.
TEST_F(EventCornersTest, NobodyTalksOfTheEndBeforeItsPrizesHaveLanded) {
  deliver("toyWorkshopRanks");
  goTo("Running");
  // Enough points to reach the last prize, which ends the event without the clock being moved.
  setDebugOption(event()->eventDefinition().m_Id + "Score 100000");
  for (int i = 0; i < 60 && place() != "ToyWorkshopRanksCompletedPopup"; ++i) {
    if (topPopup()) closeTop();
    finger.wait(60);
  }
  ASSERT_TRUE(press("main")) << place();
  const auto& prizes = Injection::Need<MergerUIRewardController>();
  const auto& talks = Injection::Need<MetaUpdateExecutor>();
  ASSERT_TRUE(prizes.IsPlaying());
  // Goes in steps of one, so that the checks below look at the first moment in which somebody has
  // something to tell. Later the prizes would have landed anyway.
  for (int i = 0; i < 600 && !talks.hasExecutors(); ++i) finger.wait(1);
  EXPECT_TRUE(talks.hasExecutors());
  EXPECT_FALSE(prizes.IsPlaying());
}

TEST_F(EventCornersTest, TheCriticsStayUntilTheirLastPrizeWasSeen) {
  deliver("critics");
  goTo("Running");
  closeAll();
  MetaEndOfContent::ShowAppropriatePopup();  // by their button in town
  finger.wait(60);
  EXPECT_EQ(place(), "CriticsRunningPopup");
  closeAll();
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  finger.wait(300);
  setDebugOption(event()->eventDefinition().m_Id + "Score 100000");
  int prizes = 0;
  // CollectGoalReward hands out one prize per call and is false when none is left, so prizes
  // counts those that were shown. Closing the popup between the calls is part of the test, as each
  // prize has to appear by itself.
  for (; CollectGoalReward(*event()); ++prizes) {
    finger.wait(200);
    ASSERT_EQ(place(), "GodRayRewardPopup") << prizes;
    closeTop();
    finger.wait(60);
  }
  EXPECT_EQ(prizes, 8);
  finger.wait(120);
  EXPECT_EQ(phase(), "CollectRewards");
  // The goodbye waits for the town: while the player is on the board, the phase stays at
  // CollectRewards.
  tellMeta(GameEvents::RequestCloseCore());
  finger.wait(120);
  EXPECT_EQ(place(), "CriticsCompletedPopup");
}

TEST_F(EventCornersTest, TheBoardThatWasAskedForFollowsAnInvitation) {
  // Used for three ways of meeting the invitation: on the way from town to a board, on the
  // ordinary board, and on another one. Closing it has to lead to a board in each case.
  const auto closeInvitation = [this] {
    finger.wait(120);
    EXPECT_EQ(place(), "CriticsStartingPopup");
    closeTop();
    finger.wait(300);
    EXPECT_TRUE(place().starts_with("board")) << place();
  };
  deliver("criticsDinner");
  ASSERT_EQ(phase(), "Starting");
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  closeInvitation();
  event()->GetCurrentPhase()->ShowPhasePopup();  // by its button at the market
  closeInvitation();
  // A board without its event, so that there is a second one to stand on. The last check compares
  // the ids, because being on some board would also be true of the ordinary one.
  const auto workshop = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  Injection::Need<MultipleBoardsManager>().CreateBoard(*workshop);
  tellMeta(GameEvents::RequestPlayCore(workshop->boardId()));
  finger.wait(300);
  event()->GetCurrentPhase()->ShowPhasePopup();
  closeInvitation();
  EXPECT_EQ(Injection::Need<IBoardManager>().boardId(), workshop->boardId());
}

TEST_F(EventCornersTest, TheBoardThatWasAskedForFollowsThePageBehindAnInvitation) {
  deliver("critics");
  ASSERT_EQ(phase(), "Starting");
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  // Both popups come one after the other without a press between them, and the board that was
  // asked for first has to wait until the second is closed.
  for (const char* told : {"CriticsStartPopup", "CriticsRunningPopup"}) {
    finger.wait(300);
    EXPECT_EQ(place(), told);
    closeTop();
  }
  finger.wait(300);
  EXPECT_TRUE(place().starts_with("board")) << place();
  const auto* trophy = app->world().root().findBelow<EndOfContentDeeplinkItem>(Inactive::Include);
  EXPECT_TRUE(trophy && !trophy->isShown()) << "beside the critic's own card";
}

TEST_F(EventCornersTest, AnInvitationAtTheMarketLeadsToTheEventsBoard) {
  deliver("toyWorkshop");
  goTo("Starting");
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  finger.wait(300);
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(120);
  // Closes the invitation and what follows until the page with the goals is there. The check in
  // each round would catch a board that opens for a moment and gives way to it.
  for (int i = 0; i < 60 && place() != "ToyWorkshopGoalsPopup"; ++i) {
    closeTop();
    EXPECT_FALSE(place().starts_with("board")) << "only to close again";
  }
  EXPECT_TRUE(press("main")) << place();
  finger.wait(300);
  EXPECT_EQ(place(), "board Toyshop");
}

TEST_F(EventCornersTest, TheInvitationToLanternNightTellsWhatTheLightIsFor) {
  deliver("lanternNight");
  goTo("Starting");
  closeAll();
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(120);
  EXPECT_TRUE(press("info")) << place();
  ASSERT_EQ(place(), "CommunityGoalMissionPopup");
  EXPECT_FALSE(topPopup()->findAllBelow<GoodCauseRewardCell>().empty()) << "nor what there is to earn";
}

TEST_F(EventCornersTest, ALetterOfLanternNightCanBeReadAgain) {
  deliver("lanternNight");
  goTo("Running");
  closeAll();
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  finger.wait(300);
  setDebugOption("lanternNightScore 2300");
  while (CollectGoalReward(*event())) closeAll();
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(120);
  // The third icon is tapped below, hence more than two are needed. The tap goes to the picture of
  // the reward and not to the whole icon.
  const auto goals = topPopup()->findAllBelow<LiveOpGoalTierIcon>();
  ASSERT_GT(goals.size(), 2u) << place();
  finger.tap(goals[2]->object().findBelow<RewardImageDisplay>()->object());
  finger.wait(120);
  EXPECT_EQ(place(), "CommunityGoalPlayerStoryPopup");
}

TEST_F(EventCornersTest, LanternNightLetsASandbankComeToLight) {
  deliver("lanternNight");
  goTo("Running");
  // Time is moved on while the event runs. Once it has left that phase, popups are just closed, as
  // another jump could skip the one that is wanted.
  for (int i = 0; i < 200 && phase() != "UnlockNewMapArea"; ++i) {
    if (phase() == "Running") goOn();
    closeTop();
  }
  for (int i = 0; i < 600 && place() != "ChatDisplay"; ++i) app->runFrame();
  EXPECT_EQ(place(), "ChatDisplay");
  const MapAreaDefinition& sandbank = *CMS::map()->m_mapAreas->GetById("sandbank");
  // The talk alone could come without the change on the map, so the area itself is asked.
  EXPECT_FALSE(Injection::Need<MapManager>().areaIndex().GetObject(sandbank)->isLocked());
}

TEST_F(EventCornersTest, ASeasonsPageThatIsStillOpeningLetsTheGameBeBuiltAnew) {
  deliver("lanternSeason");
  goTo("Running");
  closeAll();
  const ConsoleRecorder console;
  event()->GetCurrentPhase()->ShowPhasePopup();
  // Short enough that the page hasn't finished opening when the reload takes the scene away.
  finger.wait(10);
  app->said.raise("reload");
  finger.wait(300);
  // Compared with an empty list, so that gtest prints the errors if there are some.
  EXPECT_EQ(console.errors, std::vector<std::string>());
}

TEST_F(EventCornersTest, AnInvitationWaitsForWhoHasGoneToPlay) {
  deliver("longQueue");
  closeAll();
  goOn();
  for (int i = 0; i < 600 && !event()->HasPendingAction(); ++i) {
    app->runFrame();
    // Evaluated by hand after each frame, so that the loop stops as soon as the invitation is
    // queued and before it opens.
    Injection::Need<LiveOpsManager>().EvaluateEvents(*event());
  }
  ASSERT_TRUE(event()->HasPendingAction()) << phase();
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  finger.wait(300);
  EXPECT_TRUE(place().starts_with("board")) << place();
  tellMeta(GameEvents::RequestCloseCore());
  finger.wait(300);
  // The shop may have something new first.
  while (place() == "GreatDealsPopup" || place() == "ProductPopup") {
    closeTop();
    finger.wait(120);
  }
  EXPECT_EQ(place(), "LeaderboardLiveOpStartingPopup");
}

TEST_F(EventCornersTest, ThePageOfAnEventWaitsForWhoHasGoneToPlay) {
  deliver("biscuitTin");
  closeAll();
  ASSERT_EQ(phase(), "Running");
  tellMeta(GameEvents::RequestPlayCore(BoardId::Default));
  finger.wait(300);
  // Queued while the player is on the board. It has to stay queued there and open after the return
  // to town.
  event()->GetCurrentPhase()->QueueStartPopup();
  finger.wait(300);
  EXPECT_TRUE(place().starts_with("board")) << place();
  tellMeta(GameEvents::RequestCloseCore());
  finger.wait(300);
  EXPECT_TRUE(event()->GetCurrentPhase()->seenStartPopup()) << place();
}

TEST_F(EventCornersTest, NothingComesBetweenAnInvitationAndItsPage) {
  deliver("critics");
  ASSERT_EQ(phase(), "Starting");
  event()->GetCurrentPhase()->ShowPhasePopup();  // by its button
  finger.wait(120);
  EXPECT_EQ(place(), "CriticsStartPopup");
  app->stage().back.raise();
  for (int i = 0; i < 600 && place() != "CriticsRunningPopup"; ++i) {
    finger.wait(1);
    // Checked at each step between the two popups, because a gap of a moment would be enough for
    // something else to start.
    ASSERT_TRUE(Injection::Need<ILiveOpsManager>().IsProcessingEvent()) << "a lesson could, for one";
  }
  EXPECT_EQ(place(), "CriticsRunningPopup");
}

TEST_F(EventCornersTest, WhoIsCutOffJoinsARankingLater) {
  deliver("longQueue");
  for (int i = 0; i < 20 && phase() != "Starting"; ++i) goOn();
  closeAll();
  event()->GetCurrentPhase()->ShowPhasePopup();
  finger.wait(90);
  // Remembered so that the end of the test can tell whether the invitation flashes up again.
  const std::string invitation = place();
  app->said.raise("connection offline");
  EXPECT_TRUE(press("main")) << place();
  const auto* profile = app->world().root().findBelow<ProfilePopup>();
  EXPECT_FALSE(profile->m_validNameIndicator->activeSelf());
  // Letters other than Latin ones and an emoji are a name like any other. The indicator changes
  // with the text, before anything is sent.
  profile->m_inputField->setText("ゆき🌸");
  EXPECT_TRUE(profile->m_validNameIndicator->activeSelf());
  EXPECT_TRUE(press("main")) << place();
  EXPECT_EQ(place(), "LiveOpOfflinePopup");
  look();
  // Still offline, so trying again has to lead back to the same popup and not let the player
  // through.
  press("main");
  EXPECT_EQ(place(), "LiveOpOfflinePopup");
  app->said.raise("connection online");
  press("main");
  for (int i = 0; i < 90; ++i) {
    finger.wait(1);
    EXPECT_NE(place(), invitation) << "only to close again";
  }
  EXPECT_TRUE(event()->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>()->leaderboard()) << place();
  look();
}

// An event whose time runs out while the player has something open on its board waits until that is closed.
class LastMinuteTest : public EventCornersTest {
 protected:
  // Opens something on the event's board, lets the time run out and then presses the button that
  // costs something. The clock stops a second past the end, and the popup has to be still open for
  // the press. The amount of gems is read after that, so nothing spent earlier counts; what is
  // missing afterwards goes into paid.
  void payTooLate(const char* name, const std::function<void()>& open, const char* button = "main") {
    deliver(name);
    goTo("Running");
    closeAll();
    tellMeta(GameEvents::RequestPlayCore(event()->board()->boardId()));
    finger.wait(300);
    open();
    finger.wait(120);
    ASSERT_TRUE(topPopup());
    const std::string opened = place();
    auto& clock = dynamic_cast<SettableClock&>(*app->clock());
    clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() + TimeSpan::fromSeconds(1));
    finger.wait(60);
    const CurrencyStat& gems = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems);
    const float before = gems.GetValue();
    ASSERT_TRUE(press(button));
    paid = before - gems.GetValue();
    // Whether or not something was paid, the popup must not stay open as if nothing had happened.
    EXPECT_NE(place(), opened);
  }

  // A failed ASSERT leaves payTooLate but not the test. The -1 then fails both kinds of check, for
  // 0 and for more than 0, so a payment that wasn't tried can't pass for one that was refused.
  float paid = -1;
};

TEST_F(LastMinuteTest, NobodyPaysForACustomerWhoWontCome) {
  payTooLate("toyWorkshop", [] {
    // The feature is switched on and its lesson marked as done, so that the popup opens directly.
    FeatureModel::GetFeature(GameFeature::CallACustomer_Feature)->SetActive(true);
    Injection::Need<TutorialManager>().SetTutorialCompleted(CmsId::parse("Game-CallACustomer"));
    Injection::Need<IBoardManager>().callACustomerManager()->ShowCallACustomerPopup();
  });
  EXPECT_EQ(paid, 0);
}

TEST_F(LastMinuteTest, NobodyPaysForEnergyThatGoesWithTheEvent) {
  payTooLate("toyFair", [] { OutOfEnergyPopup::Show(CurrencyId::ArcadeEnergy); });
  EXPECT_EQ(paid, 0);
}

TEST_F(LastMinuteTest, NobodyWatchesAnAdForEnergyThatGoesWithTheEvent) {
  // Presses the button for the ad, which costs no gems; so the ads manager is asked instead of
  // paid.
  payTooLate(
      "toyFair", [] { OutOfEnergyPopup::Show(CurrencyId::ArcadeEnergy); }, "ads/refill");
  EXPECT_FALSE(Injection::Need<AdsManager>().HasAdShown());
}

TEST_F(LastMinuteTest, EnergyThatStaysIsSoldToTheLast) {
  // The counterpart to the arcade energy: ordinary energy can be used after the island is gone, so
  // here the sale has to go through.
  payTooLate("island", [] { OutOfEnergyPopup::Show(CurrencyId::Energy); });
  EXPECT_GT(paid, 0);
}

// Whatever the player looks at meanwhile.
TEST_F(EventCornersTest, WhatAnEventNeedsIsSoldWhileItIsPlayed) {
  for (const auto& [name, offer] :
       {std::pair("toyWorkshop", "lateNight"), {"lanternSeason", "lanternPassUpgrade"}}) {
    deliver(name);
    goTo("Running");
    closeAll();
    // The name is copied into the lambda as a string, and the product is looked up again at each
    // call.
    const auto isForSale = [row = std::string(offer)] {
      return Injection::Need<StoreManager>().Products.GetProduct(row)->IsActive();
    };
    EXPECT_TRUE(isForSale()) << offer;
    // The shop stays open across the end of the event, so the offer has to go while the player
    // looks at it.
    Injection::Need<IBank>().ShowBank();
    finger.wait(60);
    auto& clock = dynamic_cast<SettableClock&>(*app->clock());
    clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() + TimeSpan::fromSeconds(1));
    finger.wait(120);
    EXPECT_FALSE(isForSale()) << offer;
    closeAll();
  }
}

TEST_F(EventCornersTest, TheFairSellsForADayLonger) {
  deliver("toyFair");
  goTo("Running");
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::LiveOpArcadePoints)->SetValue(1000, true);
  // Each call goes half of a long way or all of a short one, so it takes several to leave the
  // phase. The loop stops at the first phase after it, which has to be the one for spending.
  for (int i = 0; i < 8 && phase() == "Running"; ++i) goOn();
  for (int i = 0; i < 20 && place() != "ToyFairLastDayPopup"; ++i) {
    if (topPopup()) app->stage().back.raise();
    finger.wait(60);
  }
  EXPECT_EQ(phase(), "SpendBuffer");
  EXPECT_EQ(place(), "ToyFairLastDayPopup");
  look();
  // Nobody earns the rest any more.
  Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::LiveOpArcadePoints)->SetValue(200, true);
  // The points were set from outside, so the event is told to announce a change, and the page can
  // follow.
  event()->onChange.raise(*event());
  int tooDear = 0;
  for (EventShopPrize* prize : app->world().root().findAllBelow<EventShopPrize>()) {
    // With 200 points, a prize for 200 can still be bought and is passed over, while one for 201
    // is too dear and has to say so.
    if (std::stoi(prize->m_cost->m_text) <= 200) continue;
    prize->OnBuy();
    EXPECT_EQ(prize->m_tooltipText->m_text, "That one comes with the next event.");
    ++tooDear;
  }
  // Without this the test would pass when no prize was too dear and the loop had checked nothing.
  EXPECT_GT(tooDear, 0);
}

// Its board closes a moment later.
TEST_F(EventCornersTest, NobodyPaysForAGeneratorThatGoesWithTheFair) {
  deliver("toyFair");
  goTo("Running");
  closeAll();
  tellMeta(GameEvents::RequestPlayCore(event()->board()->boardId()));
  finger.wait(300);
  auto& clock = dynamic_cast<SettableClock&>(*app->clock());
  // Stops one minute before the end, so that the button is there to be found while the fair still
  // runs.
  clock.advance(event()->GetCurrentPhase()->endDate() - clock.utcNow() - TimeSpan::fromMinutes(1));
  const GameMatcher full = GameMatcher().AllOf<GeneratorInventoryComponent>();
  GameEntity& generator = *Injection::Need<Contexts>().game().GetGroup(full).GetEntities().front();
  // Taking the component away leaves the generator with nothing to give, and selecting it makes
  // the panel offer to speed it up.
  generator.remove<GeneratorInventoryComponent>();
  generator.set<SelectedComponent>();
  finger.wait(90);
  const auto& actions = app->world().root().findBelow<CoreInfoPanel>()->m_actions;
  const SceneObject& speedup = actions[size_t(ItemAction::Speedup)]->object();
  ASSERT_TRUE(finger.canReach(speedup));
  const CurrencyStat& gems = *Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems);
  const float before = gems.GetValue();
  // The last minute passes and the tap follows without a wait between them, so the press falls on
  // a board that is still open though its time is up. The gems have to be the same as before.
  clock.advance(TimeSpan::fromMinutes(1));
  finger.tap(speedup);
  EXPECT_EQ(gems.GetValue(), before);
}

}  // namespace
}  // namespace mirrowen
