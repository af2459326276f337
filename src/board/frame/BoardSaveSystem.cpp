/*
 * Hands the current board's items to its grid manager. Two entity groups stay up to date: one of
 * what is worth saving, and one of those among them that carry a live event's board id. A change
 * to a saved component or to DeadComponent wakes the system, while two bus events call the same
 * save() directly. It takes the whole group each time, so it doesn't matter what set it off.
 */
#include "board/frame/BoardSaveSystem.h"

#include "board/entities/GameComponents.h"
#include "board/entities/SavedComponents.h"
#include "board/grid/GridEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/GridManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"

namespace mirrowen {

static GameMatcher savedItems() {
  return GameMatcher()
      .AllOf<DefinitionComponent>()
      .AnyOf(SavedComponents())
      .NoneOf<DeadComponent, PlaceholderComponent>();
}

BoardSaveSystem::BoardSaveSystem(Contexts& contexts)
    : m_saveGroup(contexts.game().GetGroup(savedItems())),
      m_liveOpBoardGroup(contexts.game().GetGroup(savedItems().AllOf<LiveOpBoardIdComponent>())) {
  // Watched apart, since NoneOf takes a dead item out of the saved group whether or not a saved
  // component changes with it.
  m_collector.watch(contexts.game().GetGroup(GameMatcher().AllOf<DeadComponent>()),
                    GroupEvent::AddedOrRemoved);
  // An item with two saved components that loses one still matches savedItems(), so membership
  // there wouldn't show the loss. Each saved component has a group of its own for that.
  for (size_t index = 0; index < maxComponents; ++index) {
    if (!SavedComponents()[index]) continue;
    GameMatcher saved;
    saved.all.set(index);
    m_collector.watch(contexts.game().GetGroup(saved), GroupEvent::AddedOrRemoved);
  }
}

void BoardSaveSystem::Initialize() {
  auto& bus = Injection::Need<EventDispatcher>();
  bus.Add<BackToMetaButtonPressedEvent>(*this, [this](const BackToMetaButtonPressedEvent&) { save(); });
  bus.Add<SaveBoardNowEvent>(*this, [this](const SaveBoardNowEvent&) { save(); });
}

void BoardSaveSystem::save() const {
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  const auto& handler = Injection::Need<IGridHandler>();
  const BoardManager* board = boards.currentBoard();
  if (!board || !handler.isReady() || !handler.boardManager()) return;
  // The handler may hold another board than the current one; going on would put the items of one
  // into the grid of the other.
  if (handler.boardManager()->boardId() != board->boardId()) return;

  const size_t items = m_saveGroup.count(), ofLiveOps = m_liveOpBoardGroup.count();
  const bool isMainBoard = board->boardId() == BoardId::Default;
  // Both mismatches are only logged, and the save goes on.
  if (isMainBoard && ofLiveOps > 0) {
    Log::Error("[ToyshopBoardSaveIssue] trying to save " + std::to_string(ofLiveOps) +
               " toyshop items to main board ");
  } else if (!isMainBoard && ofLiveOps == 0 && items > 0) {
    Log::Error("[ToyshopBoardSaveIssue] trying to save a toy shop board with " + std::to_string(items) +
               " items from main board");
  }
  // Sand goes with what lay in it as soon as that merge has been seen. The next start wouldn't know of it.
  std::vector<GameEntity*> lasting = m_saveGroup.GetEntities();
  std::erase_if(lasting, [](const GameEntity* item) {
    const auto* follow = item->find<FollowComponent>();
    return follow && follow->entity && follow->entity->has<DeadComponent>();
  });
  board->grid()->Save(lasting);
}

}  // namespace mirrowen
