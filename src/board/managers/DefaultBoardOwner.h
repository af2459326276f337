/*
 * Connects the main board to the player's progression and the shared content, with no data members
 * of its own. Initialize has to run before level changes are passed on; UnsubscribeFromEvents
 * drops those who listen to them, and Destroy then lets go of the board.
 */
#pragma once

#include "board/managers/AbstractBoardOwner.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// The owner of the main board: its customers order by the player's level and the story.
class DefaultBoardOwner final : public IManager, public AbstractBoardOwner {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  // The reference is cleared so that the board can't be reached through its owner any more.
  void Destroy() override { SetBoardManagerReference(nullptr); }

  BoardId boardId() const override { return BoardId::Default; }
  std::string boardTrackingId() const override { return BoardId::Default; }
  BoardDefinition* definition() const override;

  int32_t GetCurrentActiveOrderLimit() const override;
  PlayerLevelProceduralOrderMode Procedural_OrdersMode() const override;
  int32_t Queue_GetCurrentLevel() const override;
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t level) const override;
  std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const override;
  std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const override;
};

}  // namespace mirrowen
