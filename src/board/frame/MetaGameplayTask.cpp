#include "board/frame/MetaGameplayTask.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/grid/GridHandlerManager.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Stage.h"
#include "foundation/InstancePlaceholder.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/ITutorialManager.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/hud/MetaHudController.h"
#include "meta/story/EndOfContentManager.h"
#include "save/CoreEvents.h"
#include "ui/framework/LoadingScreenMonitor.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/DefaultErrorPopup.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

static GameplayScreenController* screenOf(const BoardManager* board) {
  return board && board->assetManager() ? board->assetManager()->gameplayScreenController() : nullptr;
}

static bool isOpen(const BoardManager* board) {
  const GameplayScreenController* screen = screenOf(board);
  return screen && screen->isShown() && screen->isVisible();
}

// When a board is opened for the first time.
static Async<> makeScreen(BoardManager& board) {
  const BoardDefinition* definition = board.definition();
  const Ref<AssetLoad> load =
      Injection::Need<Assets>().load(definition ? assetGuid(definition->m_gamplayScreen) : Guid());
  while (!load->done()) co_await Injection::Need<World>().nextFrame;
  auto& root = Injection::Need<OstrelUIController>();
  GameplayScreenController* const screen =
      load->source() ? load->source()->instantiate(root.object(), false).find<GameplayScreenController>()
                     : nullptr;
  if (!screen) {
    Log::Error("Tried to show Board Screen for BoardId=" + board.boardId().id +
               " but the asset wasn't loaded.");
    co_return;
  }
  screen->SetBoardManager(board);
  board.assetManager()->SetGameplayScreenController(*screen);
}

// What is still being loaded or read would pop in, one thing after the other.
static bool isComplete(const SceneObject& screen) {
  return std::ranges::none_of(screen.findAllBelow<AbstractInstancePlaceholder>(Inactive::Include),
                              &AbstractInstancePlaceholder::IsLoading) &&
         std::ranges::none_of(screen.findAllBelow<AssetImage>(), &AssetImage::isLoading) &&
         Stage::hasPictures(screen);
}

// In place of the screen that the game starts with.
static void coverWithCurtain() {
  auto& loading = Injection::Need<MoravelLoadingScreenController>();
  if (loading.isVisible()) return;
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/board/BoardCurtain"));
  const auto* look = dynamic_cast<const Template*>(source.get());
  if (look) loading.SetCustomLoadingScreen(look->instantiate(loading.object()).find<LoadingScreen>());
}

void MetaGameplayTask::showTownsHud(bool isShown) {
  BaseLayerElement* const parts[] = {Injection::Get<MetaHudController>(),
                                     Injection::Get<WorldBubblesController>()};
  for (BaseLayerElement* part : parts) {
    if (!part) continue;
    isShown ? part->UnregisterInterceptor(*this) : part->RegisterInterceptor(*this);
    isShown ? part->Show() : part->Hide();
  }
}

void MetaGameplayTask::Enter() {
  m_isEntered = true;
  hearMeta<GameEvents::PlayCore>(*this, [this](const GameEvents::PlayCore&) { showTownsHud(false); });
  hearMeta<GameEvents::CloseCore>(*this, [this](const GameEvents::CloseCore&) { showTownsHud(true); });
  hearMeta<GameEvents::RequestPlayCore>(
      *this, [this](const GameEvents::RequestPlayCore& request) { OnPlayCoreEvent(request.boardId); });
  hearMeta<GameEvents::RequestCloseCore>(
      *this, [this](const GameEvents::RequestCloseCore& request) { OnCloseCoreEvent(request.told); });
}

void MetaGameplayTask::Exit() {
  m_isEntered = false;
  m_wanted.reset();
}

// Who has seen all of the story is first told what the event that waits for them has to say, once in each of
// its phases. Null when there is nothing new to tell, or the event is on already: then it is played on the
// board.
static ILiveOpPhase* showEndOfContentEvent() {
  if (!EndOfContentManager::IsAtEndOfContent() || isLessonOn()) return nullptr;
  const auto& liveOps = Injection::Need<ILiveOpsManager>();
  for (const ILiveOpEvent* event : liveOps.GetLiveOpEvents()) {
    if (!event->isEndOfContentEvent()) continue;
    ILiveOpPhase* const phase = event->GetCurrentPhase();
    if (!phase || event->IsRunningEventLogic()) return nullptr;
    if (phase->seenStartPopup() || phase->phasePopup().empty()) return nullptr;
    phase->ShowPhasePopup();
    return phase;
  }
  return nullptr;
}

static bool isTelling(const ILiveOpEvent& event) {
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  return event.HasQueuedPopup() || (phase && phase->HasCurrentAction());
}

// The board that the player tapped, or was called away from, follows all that the event has to say, unless he
// goes to another one from there.
Async<> MetaGameplayTask::openAfter(Weak<ILiveOpEvent> event, BoardId id) {
  const Weak<BoardManager> before = m_wanted;
  const auto mayOpen = [&] { return m_isEntered && (!m_wanted || m_wanted == before); };
  while (event && isTelling(*event) && mayOpen()) co_await Injection::Need<World>().nextFrame;
  // Its own event may have ended meanwhile.
  if (mayOpen() && Injection::Need<MultipleBoardsManager>().GetBoard(id)) openBoard(id);
}

void MetaGameplayTask::OnPlayCoreEvent(const BoardId& id) {
  if (ILiveOpPhase* const told = showEndOfContentEvent()) {
    (void)openAfter(&told->liveOpEvent(), id);
  } else {
    openBoard(id);
  }
}

void MetaGameplayTask::openBoard(const BoardId& id) {
  auto* boards = Injection::Get<MultipleBoardsManager>();
  const auto* scenes = Injection::Get<MetaUpdateExecutor>();
  // A scene has the screen to itself, and would go on below the board.
  if (!boards || (scenes && scenes->HasExecutors<CutsceneRunner>())) return;
  BoardManager* const current = boards->currentBoard();
  BoardManager* const wanted = boards->GetBoard(id);
  if (isOpen(current) && !screenOf(current)->isToClose()) {
    if (current == wanted) return;
    GameEvents::SwitchCore event;
    event.previousBoard = current;
    event.newBoard = wanted;
    tellMeta(event);
  }
  if (!wanted) {
    Log::Error("Unable to show the game board, no BoardManager for id=" + id.id + " found.");
    return;
  }
  m_wanted = wanted;
  if (!m_isOpening) (void)openWanted();
}

static void tellPlayerThatClosed(const BoardManager& board) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<DefaultErrorPopup>(
      assetGuid(CMS::settings()->m_uiSettings->m_defaultErrorPopup),
      [id = board.boardId().id](DefaultErrorPopup& popup) {
        popup.Init(id, Loc::GetTranslationById("ui-error-board"));
      });
}

// One after the other, since another board may be wanted meanwhile, or none. Whatever becomes of them: the
// loading screen goes away again.
Async<> MetaGameplayTask::openWanted() {
  m_isOpening = true;
  const Ref<LoadingScreenMonitor> monitor(Injection::Get<LoadingScreenMonitor>());
  coverWithCurtain();
  const Async<> covering = showLoadingScreen();
  if (monitor) monitor->GameplayLoadingStarted();
  Ref<BoardManager> board;
  bool isShown = false;
  while (m_wanted && (m_wanted != board || m_wasGivenUp)) {
    m_wasGivenUp = false;
    board = m_wanted.lock();
    try {
      if (!screenOf(board.get())) co_await makeScreen(*board);
      co_await covering;
      const Async<bool> opening = open(board);
      isShown = co_await opening;
    } catch (const std::exception& error) {
      isShown = false;
      Log::Exception("While opening the board " + board->boardId().id, error);
    }
  }
  if (monitor) monitor->GameplayLoadingCompleted();
  m_isOpening = false;
  // Where the meta game ends meanwhile, it needs the loading screen itself.
  if (!m_isEntered) co_return;
  // Who gives it up and wants it again from here on gets an answer of their own.
  const bool isAnswer = board && m_wanted == board;
  co_await hideLoadingScreen();
  if (!isAnswer || m_wanted != board) co_return;
  isShown ? tellMeta(BoardShownEvent(board->boardId())) : tellPlayerThatClosed(*board);
}

Async<bool> MetaGameplayTask::open(Ref<BoardManager> board) {
  const Weak<MultipleBoardsManager> boards = Injection::Get<MultipleBoardsManager>();
  // The meta game may have ended under the loading screen.
  if (!boards) co_return false;
  // A board may go while another one closes, such as that of a live event that ends.
  const auto all = boards->GetAllBoardManagers();
  for (const Weak<BoardManager>& other : std::vector<Weak<BoardManager>>(all.begin(), all.end())) {
    if (other != board && screenOf(other.get())) co_await screenOf(other.get())->CloseAsync();
  }
  if (!boards || !board->isInitialized() || m_wanted != board) co_return false;
  boards->SetCurrentBoard(*board);
  const Weak<GameplayScreenController> screen = screenOf(board.get());
  if (!screen) co_return false;
  // One that was closed has left its layer.
  if (!screen->parent()) {
    Injection::Need<OstrelUIController>().AddElement(OstrelUIController::Layers::CoreHUD, *screen);
  }
  co_await screen->ShowAsync();
  // Its items come with the first frames, which follow each other fast below the loading screen.
  World& world = Injection::Need<World>();
  const double patience = world.time.unscaledNow + 5;
  const Weak<GridHandlerManager> grid = Injection::Get<GridHandlerManager>();
  const auto isThere = [&] { return !grid || !screen || (grid->isReady() && isComplete(screen->object())); };
  while (m_wanted == board && !isThere() && world.time.unscaledNow < patience) co_await world.nextFrame;
  co_return true;
}

void MetaGameplayTask::OnCloseCoreEvent(const Weak<ILiveOpPhase>& told) {
  m_wanted.reset();
  m_wasGivenUp = true;
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  const BoardManager* const left = boards.currentBoard();
  const IBoardOwner* const own = told ? told->liveOpEvent().board() : nullptr;
  // Nobody is led back to the board of an event that itself has news, such as its end.
  if (told && isOpen(left) && !(own && own->boardManagerReference() == left)) {
    (void)openAfter(&told->liveOpEvent(), left->boardId());
  }
  for (BoardManager* board : boards.GetAllBoardManagers()) {
    if (GameplayScreenController* screen = screenOf(board)) screen->Close();
  }
}

}  // namespace mirrowen
