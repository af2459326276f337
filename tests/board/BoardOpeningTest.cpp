#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class BoardOpeningTest : public OpenBoard {};

// Whoever forgot it: the player finds the board as it was left, and goes on playing.
TEST_F(BoardOpeningTest, WhatWasLeftOverGoesBeforeTheItemsCome) {
  const size_t items = contexts().game().count();
  leave();
  contexts().game().CreateEntity();
  open();
  EXPECT_EQ(contexts().game().count(), items);
  drag({2, 4}, Vector2Int{4, 4});
  frame(90);
  EXPECT_EQ(at({4, 4})->definitionId(), "herb");
}

}  // namespace
}  // namespace mirrowen
