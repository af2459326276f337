/*
 * Lets an event own a board by answering the board's questions about id, level and orders from the
 * event's collection goals. It stores no progress: the level is the goals' milestone index, read
 * at each call, and fixed fallbacks apply where the event has no such goals. InitialiseEventBoards
 * brings loaded boards and running events together, so both must be there before it is called.
 */
#include "liveops/LiveOpEventBoard.h"

#include "board/managers/MultipleBoardsManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/PlayerLevels.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpGameEvents.h"
#include "liveops/LiveOpUtil.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

// The bus carries the goals of all events, so those of others are filtered out. A reached goal
// means a new level because the level is taken from the milestone.
LiveOpEventBoard::LiveOpEventBoard(LiveOpEvent& event, BoardDefinition& definition)
    : m_event(event), m_definition(&definition) {
  hearMeta<LiveOpGameEvents::GoalComplete>(*this, [this](const LiveOpGameEvents::GoalComplete& reached) {
    if (reached.liveOp == &m_event) onLevelChange.raise();
  });
}

// One board per run: a repeat of the event has a new instance id and so a new board.
// InitialiseEventBoards relies on this to find an event's saved record by board id.
BoardId LiveOpEventBoard::boardId() const { return m_event.instanceId(); }

std::string LiveOpEventBoard::boardTrackingId() const {
  return m_event.LiveOpId() ? m_event.LiveOpId()->m_Id : std::string();
}

// Looked up each time and not kept, because LiveOpEvent::Reinitialise replaces the features.
const CollectionGoalListLiveOpFeature* LiveOpEventBoard::goals() const {
  return m_event.TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>();
}

// The time may be up a while before the event ends: that waits until the player is free.
bool LiveOpEventBoard::isOpen() const {
  // The phase is asked for its end only once the event logic is known to run. At the exact end the
  // board is already closed.
  return m_event.IsRunningEventLogic() && m_event.GetCurrentPhase()->endDate() > LiveOpUtil::now();
}

std::vector<CoreCustomerDefinition*> LiveOpEventBoard::Customers_GetTimed() const {
  std::vector<CoreCustomerDefinition*> customers = AbstractBoardOwner::Customers_GetTimed();
  if (customers.empty())
    Log::Error("You are trying to get Timed Customers from a board definition that does not support them.");
  return customers;
}

// Without goals this gives -1, as does Queue_GetCurrentLevel, so callers must not take either for
// a real count or index.
int32_t LiveOpEventBoard::GetCurrentActiveOrderLimit() const {
  return goals() ? goals()->GetConcurrentOrderLimit(Queue_GetCurrentLevel()) : -1;
}

PlayerLevelProceduralOrderMode LiveOpEventBoard::Procedural_OrdersMode() const {
  return goals() ? goals()->GetProceduralOrderMode(Queue_GetCurrentLevel())
                 : PlayerLevelProceduralOrderMode::EnabledPredefinedPriority;
}

int32_t LiveOpEventBoard::Queue_GetCurrentLevel() const {
  return goals() ? goals()->GetMilestoneOrderIndex() : -1;
}

std::vector<AbstractCustomerOrderDefinition*> LiveOpEventBoard::Queue_GetLevelOrders(int32_t level) const {
  return goals() ? goals()->GetMilestoneOrders(level) : std::vector<AbstractCustomerOrderDefinition*>();
}

// Works in two passes that can't be swapped: first the started events claim their boards, then
// boards still without an owner are removed. Without an events manager it returns before either,
// as every event board would otherwise look abandoned.
void InitialiseEventBoards() {
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  if (!liveOps) return;
  for (const ILiveOpEvent* event : liveOps->GetLiveOpEvents()) {
    IBoardOwner* owner = event->board();
    if (!owner || !event->WasEventStartedByPlayer()) continue;
    if (BoardManager* board = boards.GetBoard(owner->boardId())) {
      // The owner comes first, so that the board can already ask it while initialising.
      board->SetBoardOwner(*owner);
      board->Initialize();
    } else {
      Log::Error(
          "MetaStateInitializeLiveOpDependencies: EmergencyBoardCreation, LiveOpEvent with event "
          "definition id: " +
          event->eventDefinition().m_Id +
          " couldn't retrieve a game board, searched id=" + owner->boardId().id);
      // The player has begun this event, so it gets a new board in place of the one that wasn't
      // found.
      boards.CreateBoard(*owner);
    }
  }
  // Some wait with their events: until those are switched on again, or for newer content that knows them.
  const LiveOpsModel& saved = Injection::Need<PlayerModel>().liveOps;
  // The default board stays even without an owner. For the others, the board id leads to the saved
  // event of the same instance id, which is handed to RemoveBoard.
  for (BoardManager* board : boards.GetAllBoardManagers()) {
    if (board != boards.defaultBoardManager() && !board->boardOwner())
      boards.RemoveBoard(*board, saved.GetLiveOpEventDto(board->boardId().id));
  }
}

}  // namespace mirrowen
