/*
 * Writes more lines to the console than the history holds and checks which remain.
 */
#include <gtest/gtest.h>

#include "debug/ConsoleHistory.h"

namespace mirrowen {

TEST(ConsoleHistory, KeepsTheLastLinesAndWhateverWentWrong) {
  const auto history = make<ConsoleHistory>();
  Console::write(ConsoleLevel::Warning, "early");
  for (int i = 0; i < 600; ++i) Console::write(ConsoleLevel::Log, std::to_string(i));
  Console::write(ConsoleLevel::Warning, "late");
  // Of the 600 log lines those from 101 to 599 remain, 499 of them, and the two warnings stay
  // beside them.
  ASSERT_EQ(history->entries().size(), 1 + 499 + 1u);
  EXPECT_EQ(history->entries().begin()->second.ToString(), "::[WARN] early\n");
  EXPECT_EQ(std::next(history->entries().begin())->second.text, "101");
  EXPECT_EQ(history->GetFirstError(), "");
  Console::error("broken");
  EXPECT_TRUE(history->GetFirstError().starts_with("::[ERROR] broken\n"));
}

}  // namespace mirrowen
