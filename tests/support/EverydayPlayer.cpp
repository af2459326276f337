/*
 * Plays the whole game without a window, by running frames and touching what a player would touch.
 * startGame() builds the app, the game and the helpers that play it, and waits for the town;
 * playSession() then goes from the town to a board and back to the story's tasks. In between,
 * closePopups() clears the way, since a popup or a lesson can stop nearly any step. What outlasts
 * a start lies in folder, which kill() uses to leave only what had reached the disk. Most waits
 * give up after a number of frames without failing, so a stuck game shows in a later step.
 */
#include "support/EverydayPlayer.h"

#include <chrono>
#include <cstdlib>
#include <thread>

#include "board/BoardEvents.h"
#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "delivery/ContentDownloadPopUp.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Toggle.h"
#include "foundation/MetaBus.h"
#include "meta/hud/MetaHudController.h"
#include "meta/inbox/InboxScreens.h"
#include "meta/story/StoryProgressionNodes.h"
#include "services/ServiceManager.h"
#include "services/SessionTracker.h"
#include "store/bank/BankController.h"
#include "store/bank/MockIAPService.h"
#include "store/screens/GreatDealsPopup.h"
#include "store/screens/MetaHudSaleEntrypoint.h"
#include "support/AlbumPlayer.h"
#include "support/Wish.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

EverydayPlayer::EverydayPlayer(std::string settings, DateTime firstDay) : m_settings(std::move(settings)) {
  // Has to come before the first start, so the game saves into this folder. It holds for the whole
  // process, so two players can't live side by side.
  setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
  board.isRich = false;
  // The boards' dice follow from the moment: another SEED is another game.
  startGame(firstDay + TimeSpan::fromHours(8) + TimeSpan(wish("SEED", 1)));
}

EverydayPlayer::~EverydayPlayer() { unsetenv("XDG_DATA_HOME"); }

void EverydayPlayer::startGame(DateTime now) {
  // These three were made with the old app, so they go before it is replaced.
  game.reset();
  town.reset();
  m_pupil.reset();
  app = make<App>("Mirrowen", App::Options{.window = false, .size = {270, 480}, .touches = {}});
  // Set before the game is made, so its first look at the clock already gives now.
  dynamic_cast<SettableClock&>(*app->clock()).utc = now;
  app->stage().drawInterval = 1'000'000;  // nobody looks
  layOutSometimes();
  town.emplace(*app, 1);
  town->isRich = false;
  m_pupil.emplace(*app);
  game.emplace(*app, Game::Options{{}, "terms.required = false\n" + m_settings});
  waitForTown();
  // Who touches everything comes to the till, too, but has no money.
  dynamic_cast<MockIAPService&>(Injection::Need<IIAPService>()).ask =
      [](const IIAPService::Product&, const MockIAPService::Answer& answer) { answer(false); };
}

void EverydayPlayer::kill() {
  Injection::Need<ServiceManager>().worker().finish();  // or half of its work would be copied
  // The copy is made while the game still runs. What it writes on closing goes into folder and is
  // thrown away when the copy is put back.
  const TemporaryFolder left;
  copyAll(folder, left);
  // Taken from the old app, as startGame() replaces it together with its clock.
  const DateTime now = app->clock()->utcNow();
  game.reset();
  copyAll(left, folder);
  startGame(now);
}

// Empties the target but keeps the folder itself, whose path the game goes on using.
void EverydayPlayer::copyAll(const TemporaryFolder& from, const TemporaryFolder& to) {
  for (const auto& entry : std::filesystem::directory_iterator(to.path))
    std::filesystem::remove_all(entry.path());
  std::filesystem::copy(from.path, to.path, std::filesystem::copy_options::recursive);
}

// For a finger now and then it is enough, and takes a tenth of the time.
void EverydayPlayer::layOutSometimes() {
  Stage& stage = app->stage();
  World& world = app->world();
  // Takes the place of the stage's own layout on every frame. Places on the screen can therefore
  // be nine frames old: let ten frames go by before touching something that has just appeared or
  // moved.
  world.layout.remove(stage);
  world.layout.add(stage, [&stage, &world] {
    if (world.time.frame % 10 == 0) stage.layOut();
  });
}

void EverydayPlayer::frame(int count) {
  frames += count;
  for (; count > 0; --count) app->runFrame();
}

void EverydayPlayer::answerAtStart() {
  const auto* loading = Injection::Get<MoravelLoadingScreenController>();
  const auto* popups = loading ? loading->popupController() : nullptr;
  auto* download = popups ? popups->GetPopupOfType<ContentDownloadPopUp>() : nullptr;
  if (download && download->isShown()) download->OnClickPrompt();
}

void EverydayPlayer::waitForTown() {
  const auto isOpen = [] {
    return Injection::Get<MetaHudController>() && !Injection::Need<SessionTracker>().pendingGameRefresh() &&
           !Injection::Need<MoravelLoadingScreenController>().isVisible();
  };
  // The town has to stay open for 300 frames in a row; a refresh or loading screen in between
  // starts the count again. After 50,000 frames it gives up silently.
  for (int i = 0, there = 0; i < 50'000 && there < 300; ++i) {
    frame();
    if (i % 100 == 0) answerAtStart();
    there = isOpen() ? there + 1 : 0;
  }
}

void EverydayPlayer::serve(GameplayOrder& order) {
  auto* const goals = app->world().root().findBelow<MergerUIGoalsController>();
  // An order whose customer isn't on the screen is left alone, and only the frames go by.
  if (auto* const customer = goals ? goals->GetCustomerForOrder(order) : nullptr)
    customer->AttemptCompletion();
  frame(40);
  // What lies in the storage is given, too. The question takes no answer while it comes up.
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  for (int i = 0; i < 5 && popups.GetTopActivePopup() && !order.isCompleted(); ++i) {
    town->tapLargest(Injection::Need<OstrelUIController>().object());
    frame(20);
  }
}

bool EverydayPlayer::isOnBoard() {
  const auto* const handler = Injection::Get<IGridHandler>();
  return handler && handler->isReady();
}

// A popup of an event that comes up in the same moment keeps the player in town: they try again.
void EverydayPlayer::openBoard(const BoardId& id) {
  ASSERT_TRUE(metaBus()) << "The town is not there";
  // The first try only asks for the board, later ones close popups first, and from the twelfth on
  // a turn in town is taken as well. If a board is open already, it stays, whichever it is, and
  // m_openId doesn't change.
  for (int tries = 0; tries < 50 && !isOnBoard(); ++tries) {
    if (tries > 0) closePopups();
    if (tries > 10) town->takeTurn();  // a scene waits for them
    // Events end while somebody plays them.
    m_openId = Injection::Need<MultipleBoardsManager>().GetBoard(id) ? id : BoardId(BoardId::Default);
    tellMeta(GameEvents::RequestPlayCore(m_openId));
    for (int i = 0; i < 300 && !isOnBoard(); ++i) frame();
  }
  ASSERT_TRUE(isOnBoard());
  frame(60);
}

void EverydayPlayer::leaveBoard() {
  tellMeta(GameEvents::RequestCloseCore());
  for (int i = 0; i < 1000 && isOnBoard(); ++i) frame();
  frame(120);
}

void EverydayPlayer::reopen() {
  leaveBoard();
  openBoard(m_openId);
}

void EverydayPlayer::answerPopups() {
  closePopups();
  if (!isOnBoard()) openBoard(m_openId);  // one has led away
}

bool EverydayPlayer::choosePresent() {
  const auto* popup = Injection::Need<MoravelUIPopupController>().GetPopupOfType<ChoiceChestOpenedPopup>();
  const auto* cell = popup && popup->isShown() ? popup->object().findBelow<ChoiceChestOptionCell>() : nullptr;
  // False also when the present can't be reached, so closePopups() goes on with its other ways.
  if (!cell || !Finger(*app).canReach(cell->m_toggle->object())) return false;
  Finger(*app).tap(cell->m_toggle->object());
  frame(20);
  Finger(*app).tap(popup->m_confirmButton->object());
  return true;
}

// It takes no answer before it stands still.
static bool isAtRest(const PopupInstance& popup) {
  return popup.instance() && popup.instance()->state() == UiShowHideState::Shown;
}

// The till answers in its own time, while the player's days go by in seconds.
void EverydayPlayer::waitForTill() {
  using namespace std::chrono_literals;
  const auto* const bank = Injection::Get<BankController>();
  // Sleeps in real time, unlike all other waits here: at least 30 seconds before it gives up.
  for (int i = 0; i < 30'000 && bank && bank->HasPurchaseInProgress(); ++i) {
    std::this_thread::sleep_for(1ms);
    frame();
  }
}

std::vector<std::string> EverydayPlayer::closePopups() {
  waitForTill();
  followLessons();
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  std::vector<std::string> met;
  Ref<PopupInstance> before;
  // A popup is first answered with back. If it is still on top in the next round, the largest
  // button is tapped, and then back has its turn again. After round 20 only taps are left, for
  // popups that keep coming back.
  for (int i = 0; i < 40 && popups.GetTopActivePopup(); ++i) {
    for (int wait = 0; wait < 30 && popups.GetTopActivePopup() && !isAtRest(*popups.GetTopActivePopup());
         ++wait)
      frame(10);
    const Ref<PopupInstance> top = popups.GetTopActivePopup();
    // The same name twice in a row is noted once, as one popup can take several rounds.
    if (top && top->instance() && (met.empty() || met.back() != top->instance()->object().name))
      met.push_back(top->instance()->object().name);
    // Some want an answer, or ask whether one is sure.
    if (choosePresent()) {
      before.reset();
    } else if (top == before || i > 20) {
      town->tapLargest(Injection::Need<OstrelUIController>().object());
      before.reset();
    } else {
      before = top;
      app->stage().back.raise();
    }
    frame(40);
    followLessons();
  }
  // Back can also ask the app to close, which must not end the game here.
  app->stage().isClosing = false;
  return met;
}

void EverydayPlayer::followLessons() {
  // The limit keeps a lesson that never ends from hanging the test.
  for (int i = 0; i < 200 && !Pupil::lesson().empty(); ++i) {
    m_pupil->doAsShown();
    frame(20);
  }
}

static float valueOf(CurrencyId id) { return Injection::Need<CurrencyManager>().GetCurrency(id)->GetValue(); }

static bool canAffordTask() {
  const auto* const task =
      dynamic_cast<const IGoalChildNode*>(Injection::Need<ProgressionManager>().currentStoryNode());
  return task && valueOf(CurrencyId::Coins) >= float(task->coinCost());
}

void EverydayPlayer::playSession(int moves, const BoardId& id) {
  closePopups();
  openBoard(id);
  // A failed ASSERT leaves only openBoard(), so it has to be asked for here.
  if (HasFatalFailure()) return;
  // Asks the board that is open for its kind of energy, as boards may use different ones.
  const auto hasEnergy = [] { return valueOf(Injection::Need<IBoardManager>().energyType()) >= 1; };
  for (; moves > 0 && hasEnergy() && !HasFailure(); --moves) {
    board.play(1);
    answerPopups();
  }
  leaveBoard();
  closePopups();
  // Paying may take several turns, so the coins are looked at again before each one.
  for (int turn = 0; turn < 60 && canAffordTask(); ++turn) town->takeTurn();
  closePopups();
}

// The button that takes something or goes on; or else a letter.
bool EverydayPlayer::pressMain(const SceneObject& popup) {
  for (Button* button : popup.findAllBelow<Button>()) {
    const std::string& name = button->object().name;
    if (const auto* letter = button->object().find<InboxMessageCell>()) {
      // Also one that is further down in the list.
      if (!letter->m_newTag->activeSelf() && !letter->m_rewardTag->object().activeSelf()) continue;
      // Clicked directly, because a finger couldn't reach a letter outside the visible part of the
      // list.
      button->click();
      return true;
    }
    const bool isWanted = name.starts_with("claim") || name == "main";
    if (!isWanted || !button->interactable() || !Finger(*app).canReach(button->object())) continue;
    Finger(*app).tap(button->object());
    return true;
  }
  return false;
}

void EverydayPlayer::lookAround() {
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  // Collected before the first tap and held weakly, since what a tap opens may rebuild the
  // buttons. Those that are gone by their turn are skipped.
  std::vector<Weak<SceneObject>> buttons;
  for (const auto* item :
       Injection::Need<MetaHudController>().object().findAllBelow<AbstractEntrypointItem>()) {
    const bool isForSale =
        item->object().find<MetaHudSaleEntrypoint>() || item->object().find<MetaHudDailyOffersEntrypoint>();
    const Button* button = item->object().findBelow<Button>();
    if (button && !isForSale) buttons.emplace_back(&button->object());
  }
  for (const Weak<SceneObject>& button : buttons) {
    closePopups();
    if (!button || !Finger(*app).canReach(*button)) continue;
    Finger(*app).tap(*button);
    frame(60);
    // Up to twelve rounds for each button. A popup that is still coming up uses one up as a wait;
    // one with nothing left to take ends them, and is closed before the next button.
    for (int i = 0; i < 12 && popups.GetTopActivePopup() && !isOnBoard(); ++i) {
      const PopupBase* popup = popups.GetTopActivePopup()->instance();
      if (popup && popup->isShown() && !pressMain(popup->object())) break;
      frame(40);
      followLessons();
    }
    if (isOnBoard()) leaveBoard();
  }
  closePopups();
  AlbumPlayer(*app).play();
  closePopups();
}

void EverydayPlayer::goAway(double hours) {
  // Told in minutes: 1.5 hours become "away 90.000000".
  app->said.raise("away " + std::to_string(hours * 60));
  frame(300);
  waitForTown();
}

}  // namespace mirrowen
