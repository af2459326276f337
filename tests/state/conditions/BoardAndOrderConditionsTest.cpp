#include "ConditionTest.h"
#include "board/IBoardItemSolver.h"
#include "content/data/conditions/BoardAndOrderConditions.h"

namespace mirrowen {
namespace {

class Solver : public Object, public IBoardItemSolver {
 public:
  bool DoesItemExist(const GameplayMergePathDefinition*, int32_t, bool, bool) const override { return false; }
  bool IsSelectedEntityHighestLevelForMergePathOnBoard(bool) const override { return onBoard; }
  bool IsSelectedEntityHighestLevelForMergePathInStorage(bool) const override { return inStorage; }

  bool onBoard = false, inStorage = false;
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

}  // namespace
}  // namespace mirrowen
