#include <set>

#include "ConditionTest.h"
#include "board/IBoardItemSolver.h"
#include "board/IMultipleBoardsManager.h"
#include "content/data/conditions/BoardAndOrderConditions.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"

namespace mirrowen {
namespace {

class Solver : public Object, public IBoardItemSolver {
 public:
  bool DoesItemExist(const GameplayMergePathDefinition*, int32_t, bool, bool) const override { return false; }
  bool IsSelectedEntityHighestLevelForMergePathOnBoard(bool) const override { return onBoard; }
  bool IsSelectedEntityHighestLevelForMergePathInStorage(bool) const override { return inStorage; }

  bool onBoard = false, inStorage = false;
};

class Orders : public IOrdersManager, public INarrativeOrderManager, public IGameplayOrderSlot {
 public:
  const INarrativeOrderManager* narrativeOrderManager() const override { return this; }
  const IGameplayOrderSlot* GetSlotById(const std::string& id) const override {
    return id == slot ? this : nullptr;
  }
  bool IsIdentifiedOrderStarted(const std::string& id) const override { return started.contains(id); }
  bool IsIdentifiedOrderCompleted(const std::string& id) const override { return completed.contains(id); }
  bool hasOpenOrder() const override { return true; }
  bool isCoolingDown() const override { return false; }

  std::set<std::string> started, completed;
  std::string slot;
};

class Boards : public Object, public IMultipleBoardsManager {
 public:
  std::vector<const IOrdersManager*> GetAllOrdersManagers() const override {
    return {&market, nullptr, &workshop};
  }
  Orders market, workshop;
};

class BoardAndOrderConditionsTest : public ConditionTest {};

TEST_F(BoardAndOrderConditionsTest, TheStorageIsAskedOnlyForTheHighestOnTheBoard) {
  Solver& solver = put<IBoardItemSolver>(InjectionContext::Gameplay, make<Solver>());
  SelectedItemIsHighestLevelCondition condition;
  condition.m_checkStorage = true;
  solver.inStorage = true;
  EXPECT_FALSE(holds(condition));
  solver.onBoard = true;
  EXPECT_TRUE(holds(condition));
  solver.inStorage = false;
  EXPECT_FALSE(holds(condition));
  condition.m_isNotHighestLevel = true;
  EXPECT_TRUE(holds(condition));
}

TEST_F(BoardAndOrderConditionsTest, OrdersCountOnWhateverBoardTheyAre) {
  Boards& boards = put<IMultipleBoardsManager>(InjectionContext::Meta, make<Boards>());
  boards.market.started = {"bread"};
  boards.workshop.completed = {"kite"};

  struct Case {
    std::vector<const char*> orders;
    bool allStarted, anyStarted, allCompleted, anyCompleted;
  };
  for (const Case& c : {Case{{}, true, false, true, false},
                        Case{{"bread", "kite"}, true, true, false, true},
                        Case{{"bread", "boat"}, false, true, false, false},
                        Case{{"", "kite"}, true, true, true, true}}) {  // the first leads nowhere
    SCOPED_TRACE(c.orders.size());
    CustomerOrderStartedCondition started;
    CustomerOrderCompletedCondition completed;
    for (const char* id : c.orders) {
      const Ref<CustomerOrderDefinition> order = make<CustomerOrderDefinition>();
      order->m_Id = id;
      const Ref<CustomerOrderReferenceDefinition> reference = make<CustomerOrderReferenceDefinition>();
      if (*id) reference->m_orderReference.setValue(order.get());
      started.m_orders.push_back(reference);
      completed.m_orders.push_back(reference);
    }
    EXPECT_EQ(holds(started), c.allStarted);
    EXPECT_EQ(holds(completed), c.allCompleted);
    started.m_logic = completed.m_logic = CustomerOrderCompletedConditionLogic::Any;
    EXPECT_EQ(holds(started), c.anyStarted);
    EXPECT_EQ(holds(completed), c.anyCompleted);
  }
}

TEST_F(BoardAndOrderConditionsTest, SlotsAreThoseOfTheMainBoard) {
  Boards& boards = put<IMultipleBoardsManager>(InjectionContext::Meta, make<Boards>());
  const auto slot = make<CustomerProceduralOrderSlotDefinition>();
  slot->m_Id = "window";
  CustomerOrderSlotPopulatedCondition condition;
  condition.m_slotDefinition.setValue(slot.get());
  boards.workshop.slot = "window";
  EXPECT_FALSE(holds(condition));
  boards.market.slot = "window";
  EXPECT_TRUE(holds(condition));
}

}  // namespace
}  // namespace mirrowen
