#include "content/data/conditions/BoardAndOrderConditions.h"

#include <algorithm>

#include "board/IBoardItemSolver.h"
#include "board/IMultipleBoardsManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static bool isHighestLevel(const SelectedItemIsHighestLevelCondition& condition) {
  const IBoardItemSolver* solver = Injection::Get<IBoardItemSolver>();
  if (!solver) return false;
  const bool isHighest = solver->IsSelectedEntityHighestLevelForMergePathOnBoard(condition.m_isUnique) &&
                         (!condition.m_checkStorage ||
                          solver->IsSelectedEntityHighestLevelForMergePathInStorage(condition.m_isUnique));
  return isHighest != condition.m_isNotHighestLevel;
}

// For the conditions about orders that the story knows: `isMet` answers for one order on one board.
template <class Condition, class F>
static bool resolveOrders(const Condition& condition, F isMet) {
  const auto* boards = Injection::Get<IMultipleBoardsManager>();
  if (!boards) return false;
  const std::vector<const IOrdersManager*> managers = boards->GetAllOrdersManagers();
  const bool any = condition.m_logic == CustomerOrderCompletedConditionLogic::Any;
  for (const auto& reference : condition.m_orders) {
    const CustomerOrderDefinition* order = reference ? reference->m_orderReference.value() : nullptr;
    if (!order) continue;
    const bool isMetSomewhere = std::ranges::any_of(managers, [&](const IOrdersManager* manager) {
      const INarrativeOrderManager* orders = manager ? manager->narrativeOrderManager() : nullptr;
      return orders && isMet(*orders, order->id());
    });
    if (isMetSomewhere == any) return any;
  }
  return !any;
}

// The slot on the main board, or null.
static const IGameplayOrderSlot* findSlot(const VeskItemReference<CustomerOrderSlotDefinition>& definition) {
  const auto* boards = Injection::Get<IMultipleBoardsManager>();
  if (!boards || !definition.value()) return nullptr;
  const std::vector<const IOrdersManager*> managers = boards->GetAllOrdersManagers();
  return managers.empty() || !managers[0] ? nullptr : managers[0]->GetSlotById(definition.rowId());
}

void addBoardAndOrderConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<MergePathItemOnBoardCondition>([](const MergePathItemOnBoardCondition& condition) {
    const IBoardItemSolver* solver = Injection::Get<IBoardItemSolver>();
    const GameplayMergePathDefinition* path = condition.m_path.value();
    const bool atLeast = condition.m_logic == MergePathItemOnBoardConditionLogic::AtLeast;
    return solver && path &&
           solver->DoesItemExist(path, condition.m_level, atLeast, condition.m_checkStorage);
  });
  resolver.AddResolver<SelectedItemIsHighestLevelCondition>(isHighestLevel);

  resolver.AddResolver<CustomerOrderStartedCondition>([](const CustomerOrderStartedCondition& condition) {
    return resolveOrders(condition, [](const INarrativeOrderManager& orders, const std::string& id) {
      return orders.IsIdentifiedOrderStarted(id) || orders.IsIdentifiedOrderCompleted(id);
    });
  });
  resolver.AddResolver<CustomerOrderCompletedCondition>([](const CustomerOrderCompletedCondition& condition) {
    return resolveOrders(condition, [](const INarrativeOrderManager& orders, const std::string& id) {
      return orders.IsIdentifiedOrderCompleted(id);
    });
  });

  resolver.AddResolver<CustomerOrderSlotPopulatedCondition>(
      [](const CustomerOrderSlotPopulatedCondition& condition) {
        const IGameplayOrderSlot* slot = findSlot(condition.m_slotDefinition);
        return slot && slot->hasOpenOrder();
      });
  resolver.AddResolver<CustomerOrderSlotEnteredCooldownCondition>(
      [](const CustomerOrderSlotEnteredCooldownCondition& condition) {
        const IGameplayOrderSlot* slot = findSlot(condition.m_slotDefinition);
        return slot && slot->isCoolingDown();
      });
}

}  // namespace mirrowen
