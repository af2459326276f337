#include <gtest/gtest.h>

#include "foundation/MoravelSettings.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

TEST(MoravelSettings, ReadsLinesOfKeysAndValues) {
  engine::ConsoleRecorder console;
  MoravelSettings settings;
  settings.Load("a = 1\n b= x = y \n# note\n\nlist = 1,\\\n 2\nnone =\r\non = True\nhalf = 0.5\nbad = abc");
  EXPECT_EQ(settings.GetInt("a"), 1);
  EXPECT_EQ(settings.GetText("b"), "x = y");
  EXPECT_EQ(settings.GetText("# note", "?"), "?");
  EXPECT_EQ(settings.GetList("list"), (std::vector<std::string>{"1", "2"}));
  EXPECT_EQ(settings.GetText("none", "?"), "");
  EXPECT_TRUE(settings.GetList("none").empty());
  EXPECT_TRUE(settings.GetBool("on"));
  EXPECT_FALSE(settings.GetBool("bad", true));
  EXPECT_EQ(
      console.errors,
      (std::vector<std::string>{"The setting bad can be true or false, not \"abc\", which counts as false"}));
  EXPECT_EQ(settings.GetFloat("half"), 0.5f);
  EXPECT_EQ(settings.GetFloat("bad", 3), 0);
  EXPECT_EQ(settings.GetInt("missing", 4), 4);
}

TEST(MoravelSettings, KeepsTheFirstValueOfAKey) {
  engine::ConsoleRecorder console;
  MoravelSettings settings;
  settings.Load("a = 1");
  settings.Load("a = 2\nb = 3");
  EXPECT_EQ(settings.GetInt("a"), 1);
  EXPECT_EQ(settings.GetInt("b"), 3);
  EXPECT_EQ(console.errors,
            (std::vector<std::string>{"Property a has been defined multiple times. Skipping"}));
}

}  // namespace
}  // namespace mirrowen
