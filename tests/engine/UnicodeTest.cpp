#include <gtest/gtest.h>

#include "engine/Unicode.h"

namespace engine {

TEST(Unicode, ReadsAndWritesCharacters) {
  const std::string text = "aß€😀";
  EXPECT_EQ(charactersOf(text), U"aß€😀");
  EXPECT_EQ(textOf(U"aß€😀"), text);
  EXPECT_EQ(utf16Length(text), 5u);
  EXPECT_EQ(upperCase(U'é'), U'É');
  EXPECT_EQ(lowerCase(U'Я'), U'я');
}

TEST(Unicode, ReadsDamagedBytesAsOneMark) {
  const struct {
    std::string text;
    std::u32string characters;
  } cases[] = {
      {"\x80", U"\uFFFD"},              // begins in the middle of a character
      {"a\xE2\x82", U"a\uFFFD"},        // ends in one
      {"\xE2\x82z", U"\uFFFDz"},        // goes on with another
      {"\xC0\x80", U"\uFFFD"},          // longer than it need be
      {"\xED\xA0\x80", U"\uFFFD"},      // half a UTF-16 pair
      {"\xF7\xBF\xBF\xBF", U"\uFFFD"},  // beyond the last character
      {"\xFF", U"\uFFFD"},
  };
  for (const auto& c : cases) EXPECT_EQ(charactersOf(c.text), c.characters) << testing::PrintToString(c.text);
}

}  // namespace engine
