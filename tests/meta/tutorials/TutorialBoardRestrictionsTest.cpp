/*
 * Adds restrictions to a real board one at a time and asks it what the player may still do. Three
 * items and a free cell are enough to tell the kinds of restriction apart, and allowedBy turns the
 * board's answers into one line of text. Item and Cell stand in for the objects of a lesson. The
 * last test covers another kind, which prescribes what a generator gives.
 */
#include <gtest/gtest.h>

#include "meta/tutorials/TutorialBoardRestrictions.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

// Points at an item without keeping it alive. The tile is read from the item's position when asked
// for, so it follows the item when that moves, and the item has to exist at that moment.
struct Item final : ITutorialObjectHandler {
  explicit Item(GameEntity& item) : item(&item) {}
  GameEntity* GetGameEntity() const override { return item.get(); }
  std::vector<Vector2Int> GetTiles() const override { return {item->get<GridPositionComponent>().position}; }
  Weak<GameEntity> item;
};
// A place with no item on it, as the target of a drag to a free cell.
struct Cell final : ITutorialObjectHandler {
  explicit Cell(Vector2Int cell) : cell(cell) {}
  std::vector<Vector2Int> GetTiles() const override { return {cell}; }
  Vector2Int cell;
};

class TutorialBoardRestrictionsTest : public BoardGame {
 protected:
  void SetUp() override {
    // The base sets up the board, so it has to come before the items. a and b are of the same kind
    // and can merge; c is another and can't merge with a. The frame lets the board take them in
    // before it is asked.
    BoardGame::SetUp();
    a = &put("seedling", {1, 1});
    b = &put("seedling", {2, 1});
    c = &put("herb", {3, 1});
    frame();
  }
  // What the player may do, on the items a, b and c and the free cell 5.
  std::string allowedBy(const Ref<AbstractBoardRestriction>& restriction) {
    const BoardRestrictions& board = *restrictions;
    GameGridNode& free = *handler->grid()->GetNode({5, 5});
    std::string all;
    // Takes the board's answer, which is true for forbidden, and writes down what isn't. A comma
    // goes before every entry but the first.
    const auto note = [&](bool isRestricted, const std::string& what) {
      if (!isRestricted) all += (all.empty() ? "" : ", ") + what;
    };
    restrictions->AddBoardRestriction(restriction);
    for (const auto& [item, name] : {std::pair(a, "a"), std::pair(b, "b"), std::pair(c, "c")}) {
      note(board.IsSelectionRestricted(*item), std::string("select ") + name);
      note(board.IsDragStartRestricted(*item), std::string("drag ") + name);
      note(board.IsActivationRestricted(*item), std::string("tap ") + name);
      note(board.IsStoragePutRestricted(*item), std::string("store ") + name);
      // Drags and merges are tried with a as the dragged item, so a itself is left out as the
      // target.
      if (item != a) note(board.IsDragEndRestricted(*a, *item), std::string("a on ") + name);
      if (item != a) note(board.IsMergeEndRestricted(*a, *item), std::string("a with ") + name);
    }
    note(board.IsDragEndRestricted(*a, free), "a to 5");
    // Taken away again, so that several calls in one test don't add up.
    restrictions->RemoveBoardRestriction(*restriction);
    return all;
  }

  GameEntity *a = nullptr, *b = nullptr, *c = nullptr;
};

TEST_F(TutorialBoardRestrictionsTest, EachLetsThePlayerDoItsOneThing) {
  const auto first = make<Item>(*a), second = make<Item>(*b), third = make<Item>(*c);
  const auto free = make<Cell>(Vector2Int{5, 5});
  // One allowed thing brings along what it needs: a tap needs the item selected, and a drag, a
  // merge or storing needs it selected and picked up.
  EXPECT_EQ(allowedBy(make<BoardSelectionRestriction>(first)), "select a");
  EXPECT_EQ(allowedBy(make<BoardObjectActivationRestriction>(first)), "select a, tap a");
  EXPECT_EQ(allowedBy(make<BoardObjectStoragePutRestriction>(first)), "select a, drag a, store a");
  EXPECT_EQ(allowedBy(make<BoardDragRestriction>(first, free)), "select a, drag a, a to 5");
  EXPECT_EQ(allowedBy(make<BoardMergeRestriction>(first, second)), "select a, drag a, a on b, a with b");
  // The seedling may still be picked up, but the herb isn't opened as a target, neither to drop on
  // nor to merge with.
  EXPECT_EQ(allowedBy(make<BoardMergeRestriction>(first, third)), "select a, drag a") << "they don't merge";
  // Where a step names no object, any will do.
  EXPECT_EQ(allowedBy(make<BoardObjectActivationRestriction>(nullptr)),
            "select a, tap a, select b, tap b, select c, tap c");
}

// A press on an item in a bubble meets the item, a lesson on bubbles points at the bubble.
TEST_F(TutorialBoardRestrictionsTest, WhatFollowsAnItemIsSelectedWithIt) {
  // b now follows a, as a bubble follows its item. The restriction names b, yet a is opened as
  // well, while c stays closed.
  b->set<FollowComponent>(a);
  EXPECT_EQ(allowedBy(make<BoardSelectionRestriction>(make<Item>(*b))), "select a, select b");
}

TEST_F(TutorialBoardRestrictionsTest, AGeneratorGivesWhatTheLessonNeeds) {
  const auto lesson =
      make<GeneratorObjectRestriction>(make<Item>(*a), std::deque{definition("tulip"), definition("herb")});
  restrictions->AddBoardRestriction(lesson);
  EXPECT_FALSE(restrictions->IsGeneratorRestricted(*b));
  // Peeking leaves the tulip in the queue, so the first pop gives it once more. Then comes the
  // herb, and an empty queue gives null.
  EXPECT_EQ(restrictions->PeekGeneratorRestriction(*a), definition("tulip"));
  EXPECT_EQ(restrictions->PopGeneratorRestriction(*a), definition("tulip"));
  EXPECT_EQ(restrictions->PopGeneratorRestriction(*a), definition("herb"));
  EXPECT_EQ(restrictions->PopGeneratorRestriction(*a), nullptr);
  // Once the queue is used up, the generator is free again, though nobody removed the restriction.
  EXPECT_FALSE(restrictions->IsGeneratorRestricted(*a) || restrictions->HasInputRestrictions());
}

}  // namespace
}  // namespace mirrowen
