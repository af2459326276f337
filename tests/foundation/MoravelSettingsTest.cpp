/*
 * Checks how settings are read from lines of text, turned into numbers, truth values and lists,
 * and written out again. Load adds to what is there, the getters convert on each request, and
 * ToText gives text that Load can read back.
 */
#include <gtest/gtest.h>

#include "foundation/MoravelSettings.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

TEST(MoravelSettings, ReadsLinesOfKeysAndValues) {
  engine::ConsoleRecorder console;
  MoravelSettings settings;
  // Only the first equals sign splits, so b is "x = y". A backslash at the end of a line joins the
  // next one to it, which makes the list 1, 2.
  settings.Load("a = 1\n b= x = y \n# note\n\nlist = 1,\\\n 2\nnone =\r\non = True\nhalf = 0.5\nbad = abc");
  EXPECT_EQ(settings.GetInt("a"), 1);
  EXPECT_EQ(settings.GetText("b"), "x = y");
  EXPECT_EQ(settings.GetText("# note", "?"), "?");
  EXPECT_EQ(settings.GetList("list"), (std::vector<std::string>{"1", "2"}));
  // The key is there with an empty value, so the default is not used.
  EXPECT_EQ(settings.GetText("none", "?"), "");
  EXPECT_TRUE(settings.GetList("none").empty());
  EXPECT_TRUE(settings.GetBool("on"));
  // A value that cannot be read counts as false or 0. The default is only for keys that are
  // missing, as in the last check.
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

TEST(MoravelSettings, WritesWhatItReadsBack) {
  MoravelSettings settings, copy;
  settings.Load("folder = C:\\games\\\r\nbits = 1, 2.5 ,x\nempty =\non = True,no, false\na = b = c");
  // The lines come out sorted by key, and the empty one is left out. The space after the folder's
  // last backslash keeps it from joining the next line when the text is read again.
  EXPECT_EQ(settings.ToText(), "a = b = c\nbits = 1, 2.5 ,x\nfolder = C:\\games\\ \non = True,no, false\n");
  copy.Load(settings.ToText());
  EXPECT_EQ(copy.ToText(), settings.ToText());

  engine::ConsoleRecorder console;
  // Each entry is converted by itself: 2.5 is cut to 2, and x becomes 0.
  EXPECT_EQ(copy.GetList<int32_t>("bits"), (std::vector<int32_t>{1, 2, 0}));
  EXPECT_EQ(copy.GetList<float>("bits"), (std::vector<float>{1, 2.5f, 0}));
  EXPECT_EQ(copy.GetList<bool>("on"), (std::vector<bool>{true, false, false}));
  EXPECT_EQ(console.errors.size(), 1u);
}

}  // namespace
}  // namespace mirrowen
