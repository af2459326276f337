/*
 * Checks how moves keep cells of the grid with placeholders. A cell may have several owners and
 * becomes free when the last one lets go, be it by cell, by action, by entity or by the end of the
 * move. The tests read the result as a text of four characters for the lowest row.
 */
#include <gtest/gtest.h>

#include "support/BoardGame.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

class PlaceholderSolverTest : public BoardGame {
 protected:
  // "x" where a cell is kept, in the lowest row.
  std::string kept() const {
    std::string all;
    for (int32_t x = 0; x < 4; ++x) {
      all += handler->grid()->GetEntity({x, 0}, GameMatcher().AllOf<PlaceholderComponent>()) ? 'x' : '.';
    }
    return all;
  }
  PlayerMoveEntity& makeMove() {
    return contexts->playerMove().entityFactory().CreateAction<TapAction>(nullptr);
  }
};

TEST_F(PlaceholderSolverTest, ACellIsKeptUntilItsLastOwnerLetsGo) {
  GameEntity& item = put("rose", {1, 0});
  PlayerMoveEntity &one = makeMove(), &other = makeMove();
  // The cell (-1, 0) lies outside the grid and is passed over without stopping the rest.
  PlaceholderSolver::CreatePlaceholder(one, std::vector<Vector2Int>{{0, 0}, {1, 0}, {-1, 0}});
  PlaceholderSolver::CreatePlaceholder(other, std::vector{&item});
  EXPECT_EQ(kept(), "xx..");
  PlaceholderSolver::RemovePlaceholder(one, std::vector<Vector2Int>{{0, 0}, {1, 0}});
  // The first move has let go of both cells, but (1, 0) is also kept by the other one through its
  // item.
  EXPECT_EQ(kept(), ".x..");
  // Only what the actions name.
  PlaceholderSolver::CreatePlaceholder(other, std::vector<Vector2Int>{{3, 0}});
  other.get<TapAction>().entity = &item;
  // The other move keeps (1, 0) and (3, 0). Its tap names the rose at (1, 0), so only that cell is
  // released.
  PlaceholderSolver::RemovePlaceholder(other, other.all<IMoveAction>());
  EXPECT_EQ(kept(), "...x");
  PlayerMoveEntity& idle = makeMove();
  PlaceholderSolver::CreatePlaceholder(idle, std::vector<Vector2Int>{{-1, 0}});
  // With no cell on the grid to keep, the move doesn't get an empty component either.
  EXPECT_FALSE(idle.has<PlaceholdersComponent>());
}

TEST_F(PlaceholderSolverTest, OnlyPlaceholdersAreReleased) {
  PlayerMoveEntity &one = makeMove(), &other = makeMove();
  for (PlayerMoveEntity* owner : {&one, &other})
    PlaceholderSolver::CreatePlaceholder(*owner, std::vector<Vector2Int>{{2, 0}});
  // The same pointers serve both calls below, which works because the placeholder outlives the
  // first: one of its two owners remains.
  std::vector<GameEntity*> entities = handler->grid()->GetEntities({2, 0});
  entities.push_back(&put("rose", {1, 0}));
  ConsoleRecorder console;
  PlaceholderSolver::ReleasePlaceholders(entities, one);
  EXPECT_EQ(kept(), "..x.");
  PlaceholderSolver::ReleasePlaceholders(entities, std::vector<Object*>{&one, &other});
  EXPECT_EQ(kept(), "....");
  EXPECT_EQ(at({1, 0}), "rose");
  // The rose is no placeholder. It is reported in both calls and stays where it is, while the rest
  // of the list is still handled.
  EXPECT_EQ(console.errors.size(), 2u);
}

TEST_F(PlaceholderSolverTest, AMoveThatIsDestroyedKeepsNothing) {
  PlayerMoveEntity& move = makeMove();
  PlaceholderSolver::CreatePlaceholder(move, std::vector<Vector2Int>{{0, 0}, {2, 0}});
  move.Destroy();
  // Nobody released the cells by hand, so destroying the move has to do it.
  EXPECT_EQ(kept(), "....");
}

}  // namespace
}  // namespace mirrowen
