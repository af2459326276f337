#include "board/frame/MetaGameplayTask.h"

#include "board/BoardEvents.h"
#include "board/GameEvents.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Log.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

static GameplayScreenController* screenOf(const BoardManager* board) {
  return board && board->assetManager() ? board->assetManager()->gameplayScreenController() : nullptr;
}

static bool isOpen(const BoardManager* board) {
  const GameplayScreenController* screen = screenOf(board);
  return screen && screen->isShown() && screen->isVisible();
}

// The screen of a board is made when it is opened for the first time.
static Async<GameplayScreenController*> makeScreen(BoardManager& board) {
  const BoardDefinition* definition = board.definition();
  const Ref<AssetLoad> load =
      Injection::Get<Assets>()->load(definition ? assetGuid(definition->m_gamplayScreen) : Guid());
  while (!load->done()) co_await Injection::Get<World>()->nextFrame;
  auto* root = Injection::Get<OstrelUIController>();
  GameplayScreenController* const screen =
      root && load->source()
          ? load->source()->instantiate(root->object(), false).find<GameplayScreenController>()
          : nullptr;
  if (!screen) {
    Log::Error("Tried to show Board Screen for BoardId=" + board.boardId().id +
               " but the asset wasn't loaded.");
    co_return nullptr;
  }
  screen->SetBoardManager(board);
  board.assetManager()->SetGameplayScreenController(*screen);
  co_return screen;
}

void MetaGameplayTask::Enter() {
  auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta);
  if (!bus) return;
  bus->Add<GameEvents::RequestPlayCore>(
      *this, [this](const GameEvents::RequestPlayCore& request) { OnPlayCoreEvent(request.boardId); });
  bus->Add<GameEvents::RequestCloseCore>(*this,
                                         [this](const GameEvents::RequestCloseCore&) { OnCloseCoreEvent(); });
}

void MetaGameplayTask::Exit() {
  auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta);
  if (!bus) return;
  bus->Remove<GameEvents::RequestPlayCore>(*this);
  bus->Remove<GameEvents::RequestCloseCore>(*this);
}

void MetaGameplayTask::OnPlayCoreEvent(const BoardId& id) {
  auto* boards = Injection::Get<MultipleBoardsManager>();
  if (!boards) return;
  BoardManager* const current = boards->currentBoard();
  BoardManager* const wanted = boards->GetBoard(id);
  if (isOpen(current)) {
    if (current == wanted) return;
    GameEvents::SwitchCore event;
    event.previousBoard = current;
    event.newBoard = wanted;
    GameEvents::Raise(event);
  }
  if (!wanted) {
    Log::Error("Unable to show the game board, no BoardManager for id=" + id.id + " found.");
    return;
  }
  (void)show(*wanted);
}

Async<> MetaGameplayTask::show(BoardManager& wanted) {
  const Ref<BoardManager> board(&wanted);
  const Weak<MultipleBoardsManager> boards = Injection::Get<MultipleBoardsManager>();
  for (BoardManager* other : boards->GetAllBoardManagers()) {
    if (other != board.get() && screenOf(other)) co_await screenOf(other)->CloseAsync();
  }
  if (!boards || !board->isInitialized()) co_return;
  boards->SetCurrentBoard(*board);
  GameplayScreenController* screen = screenOf(board.get());
  if (!screen) screen = co_await makeScreen(*board);
  if (!screen) co_return;
  // One that was closed has left its layer.
  if (!screen->parent()) {
    Injection::Get<OstrelUIController>()->AddElement(OstrelUIController::Layers::CoreHUD, *screen);
  }
  co_await screen->ShowAsync();
  GameEvents::Raise(BoardShownEvent(board->boardId()));
}

void MetaGameplayTask::OnCloseCoreEvent() {
  auto* boards = Injection::Get<MultipleBoardsManager>();
  if (!boards) return;
  for (BoardManager* board : boards->GetAllBoardManagers()) {
    if (GameplayScreenController* screen = screenOf(board)) screen->Close();
  }
}

}  // namespace mirrowen
