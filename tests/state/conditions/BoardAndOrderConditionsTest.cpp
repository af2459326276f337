/*
 * Asks whether a selected tulip is the highest while a rose that outranks it lies first on the
 * board and then in the storage.
 */
#include "board/managers/InventoryManager.h"
#include "content/data/conditions/BoardAndOrderConditions.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class BoardAndOrderConditionsTest : public BoardGame {
 protected:
  static bool holds(const SelectedItemIsHighestLevelCondition& condition) {
    return DataConditionalResolver::Instance().Resolve(condition);
  }
};

TEST_F(BoardAndOrderConditionsTest, TheStorageIsAskedOnlyForTheHighestOnTheBoard) {
  SelectedItemIsHighestLevelCondition condition;
  condition.m_checkStorage = true;
  put("tulip", {1, 1}).set<SelectedComponent>();
  GameEntity& rose = put("rose", {3, 3});
  frame();
  EXPECT_FALSE(holds(condition));
  // From here on the rose counts only through the storage, so the answer depends on m_checkStorage
  // alone. The negated condition then turns the last true into false.
  board->inventory()->StoreGameEntity(rose);
  rose.Destroy();
  frame();
  EXPECT_FALSE(holds(condition));
  condition.m_checkStorage = false;
  EXPECT_TRUE(holds(condition));
  condition.m_isNotHighestLevel = true;
  EXPECT_FALSE(holds(condition));
}

}  // namespace
}  // namespace mirrowen
