/*
 * Plays fingers on an opened board and checks what the touch rules make of them: selections, taps,
 * drags and merges. Pointer events go to the stage at the screen place of a cell, the following
 * frames turn them into input entities and player moves, and the tests read the cells, events and
 * contexts afterwards. Several pointer events without a frame in between stand for a slow device,
 * and none of them may be lost or swapped.
 */
#include <gtest/gtest.h>

#include <functional>

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GridEvents.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/GridManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class BoardTouchTest : public OpenBoard {
 protected:
  // An empty cell and an item without a definition both give an empty string.
  std::string nameAt(Vector2Int cell) const {
    const GameEntity* item = at(cell);
    return item && item->definition() ? item->definition()->id() : "";
  }
  // Counts from the moment it is called. The listener sees each tap action as it is added, so
  // onTap runs in the middle of the rules' work, before later taps of the same frame are handled.
  void countTaps() {
    contexts()
        .playerMove()
        .GetGroup(PlayerMoveMatcher().AllOf<TapAction>())
        .onEntityAdded.add(*world, [this](PlayerMoveEntity&, const ComponentChange&) {
          ++taps;
          onTap();
        });
  }
  // All in one frame.
  void tapThreeTimes(Vector2Int cell) {
    for (int i = 0; i < 3; ++i) {
      stage->pointerDown(0, place(cell));
      stage->pointerUp(0, place(cell));
    }
  }

  int taps = 0;
  // Does nothing by default, because calling an empty std::function would throw.
  std::function<void()> onTap = [] {};
};

constexpr Vector2Int free1{3, 4};

TEST_F(BoardTouchTest, WhoHasSeenTheBoardIsNoStrangerAnyMore) {
  EXPECT_TRUE(player->behaviour.properties().m_playerSeenCore);
}

TEST_F(BoardTouchTest, APressSelectsAndASecondOneTaps) {
  int selections = 0, repetitions = 0;
  metaBus->Add<GridSelectionEvent>(*this->world, [&](const GridSelectionEvent&) { ++selections; });
  metaBus->Add<GridRepeatedSelectionEvent>(*this->world,
                                           [&](const GridRepeatedSelectionEvent&) { ++repetitions; });
  countTaps();
  // The first press only selects. Pressing the selected item again is a tap and raises the
  // repeated event, while pressing another item moves the selection; that makes two selections and
  // one repetition in all.
  press(seedling);
  EXPECT_TRUE(at(seedling)->has<SelectedComponent>());
  EXPECT_FALSE(at(seedling)->has<SelectionInput>());
  EXPECT_EQ(taps, 0);
  press(seedling);
  EXPECT_EQ(taps, 1);
  press(otherSeedling);
  EXPECT_FALSE(at(seedling)->has<SelectedComponent>());
  press(free1);  // nothing to select keeps what is selected
  EXPECT_TRUE(at(otherSeedling)->has<SelectedComponent>());
  EXPECT_EQ(selections, 2);
  EXPECT_EQ(repetitions, 1);
  // Every finger's entity is gone once it has been lifted.
  EXPECT_EQ(contexts().input().count(), 0u);
}

TEST_F(BoardTouchTest, ASlowFrameLosesNothingThatFingersDidInIt) {
  countTaps();
  // Selected beforehand, so that each of the three presses that follow counts as a tap. The drag
  // after them comes in the same frame and must still be carried out last.
  press(seedling);
  tapThreeTimes(seedling);
  stage->pointerDown(0, place(seedling));
  stage->pointerMove(0, place(free1));
  stage->pointerUp(0, place(free1));
  frame(6);
  EXPECT_EQ(taps, 3);
  EXPECT_EQ(nameAt(free1), "seedling");
  EXPECT_EQ(contexts().input().count(), 0u);
}

TEST_F(BoardTouchTest, NoTapGoesThroughWhatTheFirstOneHasBroughtUp) {
  // Covers the whole board with an image during the first tap. The two taps still waiting have to
  // hit that image and not the seedling below it.
  onTap = [this] {
    SceneObject& popup = screen->object().parent()->createChild("popup");
    needRect(popup).fillParent();
    popup.add<Image>().m_color = {};
  };
  countTaps();
  press(seedling);
  tapThreeTimes(seedling);
  frame(6);
  EXPECT_EQ(taps, 1);
}

TEST_F(BoardTouchTest, WhoIsCalledAwayWithAFingerOnAnItemHasNotTappedIt) {
  countTaps();
  press(seedling);
  stage->pointerDown(0, place(seedling));
  frame();
  // Ends the touch without a pointer-up, as when the app loses the screen. That counts as no tap,
  // but the seedling stays selected, so the next press is one.
  stage->releaseAll();
  frame(3);
  EXPECT_EQ(taps, 0);
  press(seedling);
  EXPECT_EQ(taps, 1);
}

TEST_F(BoardTouchTest, WhatIsTakenUpRightAfterAMergeStaysInTheHand) {
  constexpr Vector2Int free2{3, 2};
  const auto& croissant = *CMS::gameplay()->m_gameEntities->GetById("croissant");
  SpawnSolver::SpawnGameEntityDefinition(free1, croissant);
  SpawnSolver::SpawnGameEntityDefinition(free2, croissant);
  frame(30);
  // A frame is about as long as the pause between two quick moves.
  for (const auto& [from, to] : {std::pair(seedling, otherSeedling), std::pair(free1, free2)}) {
    stage->layOut();
    stage->pointerDown(0, place(from));
    stage->pointerMove(0, place(to));
    frame(1);
    stage->pointerUp(0, place(to));
    frame(1);
  }
  frame(60);
  EXPECT_EQ(nameAt(otherSeedling), "herb");
  EXPECT_EQ(nameAt(free2), "sandwich");
}

TEST_F(BoardTouchTest, AnItemGoesWhereItIsDraggedAndComesBackFromBesideTheBoard) {
  drag(seedling, free1);
  EXPECT_EQ(nameAt(free1), "seedling");
  EXPECT_EQ(at(seedling), nullptr);
  // Beyond the top row, so there is no cell to drop on and the item returns to where it was taken
  // from.
  drag(free1, Vector2{3, 11});
  EXPECT_EQ(nameAt(free1), "seedling");
  EXPECT_FALSE(at(free1)->has<GridDragPosition>());
  frame(15);  // until it is home
  drag(free1, otherSeedling);
  frame(90);  // until the merge has been shown
  EXPECT_EQ(nameAt(otherSeedling), "herb");
}

TEST_F(BoardTouchTest, FoodIsNotEatenByATapRightAfterItsMerge) {
  constexpr Vector2Int free2{3, 2};
  const auto& croissant = *CMS::gameplay()->m_gameEntities->GetById("croissant");
  SpawnSolver::SpawnGameEntityDefinition(free1, croissant);
  SpawnSolver::SpawnGameEntityDefinition(free2, croissant);
  frame(30);
  drag(free1, free2);
  frame(20);
  ASSERT_EQ(nameAt(free2), "sandwich");
  // Only 20 frames after the drop the press must not eat the sandwich. After 60 more the same
  // press does.
  press(free2);
  frame(60);
  ASSERT_EQ(nameAt(free2), "sandwich");
  press(free2);
  frame(60);
  EXPECT_EQ(nameAt(free2), "");
}

TEST_F(BoardTouchTest, SecondFingersAndFingersFromNowhereDoNothing) {
  stage->pointerDown(0, place(seedling));
  frame();
  stage->pointerDown(1, place(otherSeedling));
  stage->pointerUp(1, place(otherSeedling));
  frame(3);
  EXPECT_TRUE(at(seedling)->has<SelectedComponent>());
  // Only the first finger has an entity. The second went down and up without being taken in, and
  // the seedling that the first one holds stays selected.
  EXPECT_EQ(contexts().input().count(), 1u);
  stage->pointerUp(0, place(seedling));
  frame(3);
  EXPECT_EQ(contexts().input().count(), 0u);
}

TEST_F(BoardTouchTest, TheBoardIsTheSameWhenItIsOpenedAgain) {
  drag(seedling, free1);
  frame(3);
  // Taken before the drag that follows, to compare with the board after it is opened again.
  const size_t count = contexts().game().count();
  const Vector2 from = place(otherSeedling), to = place(seedling);
  stage->pointerDown(0, from);
  frame();
  stage->pointerMove(0, to);
  frame();
  EXPECT_TRUE(at(otherSeedling)->has<GridDragPosition>());
  // The screen goes while an item hangs from the finger, and the finger is lifted and put down
  // again during that. Leaving must still empty all four contexts.
  screen->Hide();
  frame();
  stage->pointerUp(0, to);
  stage->pointerDown(0, from);
  leave();
  EXPECT_EQ(contexts().game().count() + contexts().input().count() + contexts().view().count() +
                contexts().playerMove().count(),
            0u);
  stage->pointerUp(0, {1, 1});
  open();
  EXPECT_EQ(contexts().game().count(), count);
  EXPECT_EQ(nameAt(free1), "seedling");
  // The interrupted drag was not carried out: the item is back on its own cell.
  EXPECT_EQ(nameAt(otherSeedling), "seedling");
  int selections = 0;
  metaBus->Add<GridSelectionEvent>(*this->world, [&](const GridSelectionEvent&) { ++selections; });
  press(otherSeedling);
  // One press gives one event, so nothing from the first opening still listens or holds a finger.
  EXPECT_EQ(selections, 1);
}

}  // namespace
}  // namespace mirrowen
