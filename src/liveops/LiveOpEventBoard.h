#pragma once

#include "board/managers/AbstractBoardOwner.h"
#include "foundation/Engine.h"

namespace mirrowen {

class CollectionGoalListLiveOpFeature;
class LiveOpEvent;

// The owner of the board that an event brings along. What customers order there, and how many of them come,
// depends on the goal that the player works on.
class LiveOpEventBoard final : public Object, public AbstractBoardOwner {
 public:
  LiveOpEventBoard(LiveOpEvent& event, BoardDefinition& definition);

  // That of the event's run.
  BoardId boardId() const override;
  std::string boardTrackingId() const override;
  BoardDefinition* definition() const override { return m_definition.get(); }
  bool isOpen() const override;

  std::vector<CoreCustomerDefinition*> Customers_GetTimed() const override;
  int32_t GetCurrentActiveOrderLimit() const override;
  PlayerLevelProceduralOrderMode Procedural_OrdersMode() const override;
  int32_t Queue_GetCurrentLevel() const override;
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t level) const override;
  // The story is told on the main board.
  std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const override { return {}; }
  std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const override { return {}; }

 private:
  // Null for an event without goals.
  const CollectionGoalListLiveOpFeature* goals() const;

  LiveOpEvent& m_event;
  const Weak<BoardDefinition> m_definition;
};

// At the start of the meta game: gives the boards that were saved back to the events that are played on them.
// A board whose event is gone goes, too.
void InitialiseEventBoards();

}  // namespace mirrowen
