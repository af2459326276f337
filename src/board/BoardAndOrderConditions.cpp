/*
 * Registers the resolvers that answer content's conditions about items on the boards, orders and
 * order slots. They look up the boards and the solver each time they are asked, not when they are
 * registered, and answer false while these don't exist. Conditions about orders share
 * resolveOrders, those about slots share findSlot.
 */
#include "content/data/conditions/BoardAndOrderConditions.h"

#include <algorithm>

#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/rules/BoardItemSolver.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static bool isHighestLevel(const SelectedItemIsHighestLevelCondition& condition) {
  const BoardItemSolver* solver = Injection::Get<BoardItemSolver>();
  if (!solver) return false;
  // With storage checked, the item must be the highest in both places.
  const bool isHighest = solver->IsSelectedEntityHighestLevelForMergePathOnBoard(condition.m_isUnique) &&
                         (!condition.m_checkStorage ||
                          solver->IsSelectedEntityHighestLevelForMergePathInStorage(condition.m_isUnique));
  // The negation applies to the combined answer: highest on the board but not in storage gives
  // false, which a negated condition turns into true. Without a solver the answer is false even
  // then.
  return isHighest != condition.m_isNotHighestLevel;
}

// For the conditions about orders that the story knows: `isMet` answers for one order on one board.
template <class Condition, class F>
static bool resolveOrders(const Condition& condition, F isMet) {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  if (!boards) return false;
  const bool any = condition.m_logic == CustomerOrderCompletedConditionLogic::Any;
  for (const auto& reference : condition.m_orders) {
    const CustomerOrderDefinition* order = reference ? reference->m_orderReference.value() : nullptr;
    if (!order) continue;
    // One board that meets the order is enough; boards without narrative orders are passed over.
    const bool isMetSomewhere = std::ranges::any_of(boards->GetAllBoardManagers(), [&](const auto* board) {
      const auto* orders = board->orders() ? board->orders()->narrativeOrderManager() : nullptr;
      return orders && isMet(*orders, order->id());
    });
    // Stops at the first order that settles it. With A met and B not, Any returns true at A, while
    // All goes past A and returns false at B.
    if (isMetSomewhere == any) return any;
  }
  // Nothing settled it: false for Any, true for All. A list without usable orders ends here as
  // well.
  return !any;
}

// The slot on the main board, or null.
static const GameplayOrderSlot* findSlot(const VeskItemReference<CustomerOrderSlotDefinition>& definition) {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  const BoardManager* board = boards ? boards->defaultBoardManager() : nullptr;
  return board && board->orders() ? board->orders()->GetSlotById(definition.rowId()) : nullptr;
}

void addBoardAndOrderConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<MergePathItemOnBoardCondition>([](const MergePathItemOnBoardCondition& condition) {
    const BoardItemSolver* solver = Injection::Get<BoardItemSolver>();
    const GameplayMergePathDefinition* path = condition.m_path.value();
    // Any logic other than AtLeast passes false to the solver.
    const bool atLeast = condition.m_logic == MergePathItemOnBoardConditionLogic::AtLeast;
    return solver && path &&
           solver->DoesItemExist(path, condition.m_level, atLeast, condition.m_checkStorage);
  });
  resolver.AddResolver<SelectedItemIsHighestLevelCondition>(isHighestLevel);

  resolver.AddResolver<CustomerOrderStartedCondition>([](const CustomerOrderStartedCondition& condition) {
    return resolveOrders(condition, [](const NarrativeOrderManager& orders, const std::string& id) {
      return orders.IsIdentifiedOrderStarted(id);
    });
  });
  resolver.AddResolver<CustomerOrderCompletedCondition>([](const CustomerOrderCompletedCondition& condition) {
    return resolveOrders(condition, [](const NarrativeOrderManager& orders, const std::string& id) {
      return orders.IsIdentifiedOrderCompleted(id);
    });
  });

  resolver.AddResolver<CustomerOrderSlotPopulatedCondition>(
      [](const CustomerOrderSlotPopulatedCondition& condition) {
        // A slot that isn't found makes this condition, and the cooldown one below, false.
        const GameplayOrderSlot* slot = findSlot(condition.m_slotDefinition);
        return slot && slot->hasOpenOrder();
      });
  resolver.AddResolver<CustomerOrderSlotEnteredCooldownCondition>(
      [](const CustomerOrderSlotEnteredCooldownCondition& condition) {
        const GameplayOrderSlot* slot = findSlot(condition.m_slotDefinition);
        return slot && slot->isCoolingDown();
      });
}

}  // namespace mirrowen
