/*
 * Opens, leaves and reopens a board and checks what becomes of its items. The tests start from a
 * board that is already open, act on it with drag() or an event, let frame() carry the result out,
 * and then read cells through at() or count the game's entities. Dragging {2, 4} onto {4, 4} shows
 * that a board can still be played, as it must leave a herb there.
 */
#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "board/grid/GridEvents.h"
#include "board/managers/GridManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/rules/FollowUtility.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class BoardOpeningTest : public OpenBoard {};

// Whoever forgot it: the player finds the board as it was left, and goes on playing.
TEST_F(BoardOpeningTest, WhatWasLeftOverGoesBeforeTheItemsCome) {
  const size_t items = contexts().game().count();
  leave();
  // Made after leave() and before open(), so only the opening can remove it. If it stayed, the
  // count below would be items + 1.
  contexts().game().CreateEntity();
  open();
  EXPECT_EQ(contexts().game().count(), items);
  drag({2, 4}, Vector2Int{4, 4});
  frame(90);
  EXPECT_EQ(at({4, 4})->definitionId(), "herb");
}

TEST_F(BoardOpeningTest, ASecondBoardIsRefusedAndLeavesTheFirstAlone) {
  const size_t items = contexts().game().count();
  makeScreen();
  ConsoleRecorder console;
  screen->Show();
  frame(60);
  EXPECT_TRUE(console.errors.back().starts_with("Active Grid Handler is already set"));
  leave();
  frame(60);
  EXPECT_EQ(contexts().game().count(), items);
  drag({2, 4}, Vector2Int{4, 4});
  frame(90);
  EXPECT_EQ(at({4, 4})->definitionId(), "herb");
}

// While one board gives way to another, the items of the first must not become those of the second.
TEST_F(BoardOpeningTest, ItemsAreSavedWithNoOtherBoardThanTheirs) {
  auto& boards = *Injection::Get<MultipleBoardsManager>();
  const auto workshop = make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
  BoardManager& next = *boards.CreateBoard(*workshop);
  next.Initialize();
  boards.SetCurrentBoard(next);
  // The second board is already current when this item of the first moves, so a save that simply
  // went to the current board would show up in next.
  drag({2, 4}, Vector2Int{3, 4});
  Injection::Get<EventDispatcher>()->Dispatch(BackToMetaButtonPressedEvent());
  EXPECT_TRUE(next.grid()->GetEntityDto().empty());
}

TEST_F(BoardOpeningTest, WhatWasMergedOutOfTheSandStaysOutHoweverSoonThePlayerLeaves) {
  drag({2, 4}, Vector2Int{4, 4});
  frame(90);
  drag({4, 4}, Vector2Int{5, 4});
  // Far shorter than the 90 given to the first merge: the player leaves right after the herb is
  // dropped on {5, 4}.
  frame(5);
  Injection::Get<EventDispatcher>()->Dispatch(BackToMetaButtonPressedEvent());
  reopen();
  frame(90);
  ASSERT_EQ(at({5, 4})->definitionId(), "potted-plant");
  EXPECT_FALSE(FollowUtility::IsInBlocker(*at({5, 4})));
}

TEST_F(BoardOpeningTest, TheDeadLeaveWhateverTheirEndBrings) {
  GameEntity* const dying[] = {at({2, 4}), at({4, 4}), at({3, 3})};
  for (GameEntity* item : dying) item->set<DeadComponent>();
  // The first death destroys the second item while that one is itself marked dead, so its end
  // comes from two sides in the same frame.
  dying[0]->onDestroyed.add(*world, [&](Entity&) { dying[1]->Destroy(); });
  ConsoleRecorder console;
  frame();
  EXPECT_FALSE(at({2, 4}) || at({4, 4}) || at({3, 3}));
  EXPECT_EQ(console.errors.size(), 1u);
}

}  // namespace
}  // namespace mirrowen
