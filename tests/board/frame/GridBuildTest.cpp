#include "support/ConsoleRecorder.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

using GridBuildTest = OpenBoard;

TEST_F(GridBuildTest, WhatAnEarlierBoardHasLeftBehindIsNoPartOfTheNext) {
  const size_t count = contexts().game().count();
  leave();
  contexts().game().CreateEntity();
  ConsoleRecorder console;
  open();
  EXPECT_EQ(contexts().game().count(), count);
  ASSERT_EQ(console.errors.size(), 1u);
  EXPECT_NE(console.errors[0].find("not all entities have been cleaned up"), std::string::npos);
}

}  // namespace
}  // namespace mirrowen
