#include <gtest/gtest.h>

#include <cmath>

#include "content/framework/ContentError.h"
#include "support/Beach.h"

namespace mirrowen {

static Ref<Beach> beachWithEverything() {
  auto beach = make<Beach>();
  beach->m_Guid = guidOfPath("south");
  beach->m_Id = "south";
  beach->m_open = false;
  beach->m_steps = -12;
  beach->m_mood = Mood::Stormy;
  beach->m_grains = 4'000'000'000;
  beach->m_waves = -9'000'000'000;
  beach->m_width = 2.5f;
  beach->m_song = "Sea — 海";
  beach->m_owner = CmsId("anna", guidOfPath("anna"));
  beach->m_built = DateTime(2026, 5, 1, 9, 30);
  beach->m_tide = TimeSpan::fromSeconds(1.235);
  beach->m_key = guidOfPath("key");
  beach->m_next.setGuid(guidOfPath("north"));
  beach->m_sand = {0.5f, 0, 0, 1};
  beach->m_area = {-1, 0, 3, 4};
  beach->m_best = make<Shell>();
  beach->m_find = make<Pearl>();
  beach->m_hasShade.m_value = true;
  beach->m_price = 3.5f;
  beach->m_season = TimeSpan::fromDays(90);
  beach->m_season.m_identifier.setGuid(guidOfPath("season"));
  beach->m_flags = {1, 0, 1};
  beach->m_moods = {Mood::Stormy, Mood::Calm};
  beach->m_heights = {1, -0.5f};
  beach->m_names = {"a", "", "c"};
  beach->m_shells = {make<Shell>(), nullptr, make<Shell>()};
  beach->m_shells[2]->m_colour = "red";
  beach->m_finds = {make<Pearl>(), nullptr, make<Shell>()};
  beach->m_rocks = {{1, 2}, {0, 0}, {3, 4}};
  beach->m_paths.resize(3);
  beach->m_paths[0].setGuid(guidOfPath("west"));
  beach->m_visitors = {CmsId("bob", Guid()), CmsId()};
  beach->m_floods = {DateTime(2020, 1, 1), DateTime(1, DateTimeKind::Local), DateTime()};
  beach->m_breaks = {TimeSpan(), TimeSpan::fromSeconds(-0.5)};
  return beach;
}

TEST(Record, ComesBackAsItWasWritten) {
  const Ref<Beach> beach = beachWithEverything();
  Beach copy;
  copy.FromBuffer(beach->ToBuffer());
  EXPECT_EQ(describeRecord(copy), describeRecord(*beach));
  EXPECT_EQ(copy.m_shells[1], nullptr);
  EXPECT_EQ(copy.m_finds[1], nullptr);
  EXPECT_TRUE(dynamic_cast<Pearl*>(copy.m_finds[0].get()));
  EXPECT_EQ(copy.m_season.m_identifier.guid(), guidOfPath("season"));
  EXPECT_EQ(copy.m_floods[1].kind(), DateTimeKind::Local);

  // Everything that was there before is replaced.
  copy.FromBuffer(Beach().ToBuffer());
  EXPECT_EQ(describeRecord(copy), describeRecord(Beach()));
}

TEST(Record, StoresOnlyWhatDiffersFromANewOne) {
  Shell shell;
  const size_t plain = shell.ToBuffer().size();
  shell.m_size = 0;  // new ones have -1
  EXPECT_GT(shell.ToBuffer().size(), plain);
  Shell copy;
  copy.FromBuffer(shell.ToBuffer());
  EXPECT_EQ(copy.m_size, 0);
}

TEST(Record, KeepsDatesAndSpansAsTheFormatDoes) {
  Beach beach;
  // A single date becomes UTC with the same clock value; spans have whole milliseconds.
  beach.m_built = DateTime(TimeSpan::TicksPerDay, DateTimeKind::Local);
  beach.m_breaks = {
      TimeSpan::fromSeconds(0.0004), TimeSpan::fromSeconds(0.0006), TimeSpan::fromSeconds(-0.0006)};
  Beach copy;
  copy.FromBuffer(beach.ToBuffer());
  EXPECT_EQ(copy.m_built.kind(), DateTimeKind::Utc);
  EXPECT_EQ(copy.m_built.ticks(), TimeSpan::TicksPerDay);
  const std::vector<TimeSpan> expected = {TimeSpan(), TimeSpan(10'000), TimeSpan(-10'000)};
  EXPECT_EQ(copy.m_breaks, expected);
}

// Save files end in zeros, and what a missing element points at then lies inside the file.
TEST(Record, ReadsMissingElementsInAPaddedFile) {
  std::vector<uint8_t> file = beachWithEverything()->ToBuffer();
  file.resize(file.size() + 1000);
  Beach copy;
  copy.FromBuffer(file);
  EXPECT_EQ(describeRecord(copy), describeRecord(*beachWithEverything()));
}

TEST(Record, RefusesToStoreAClassThatItsFieldCanNotHold) {
  Beach beach;
  beach.m_finds = {make<Pebble>()};
  EXPECT_THROW(beach.ToBuffer(), ContentError);
  beach.m_finds.clear();
  beach.m_find = make<Pebble>();
  EXPECT_THROW(beach.ToBuffer(), ContentError);
}

// Each of these once could have read astray or taken the memory of the machine.
TEST(Record, RefusesDamage) {
  const auto read = [](std::vector<uint8_t> bytes) {
    Beach beach;
    beach.FromBuffer(bytes);
  };
  const std::vector<std::vector<uint8_t>> damaged = {
      {},
      {4, 0, 0, 0},
      {255, 255, 255, 255, 0, 0, 0, 0},                               // the root lies outside
      {4, 0, 0, 0, 100, 0, 0, 0},                                     // its layout lies before the data
      {8, 0, 0, 0, 3, 0, 4, 0, 4, 0, 0, 0},                           // a layout too short to be one
      {12, 0, 0, 0, 8, 0, 8, 0, 0, 0, 8, 0, 8, 0, 0, 0, 1, 0, 0, 0},  // a field that reaches out of its table
  };
  for (const auto& bytes : damaged) EXPECT_THROW(read(bytes), ContentError) << testing::PrintToString(bytes);

  // A list that says it has a billion elements.
  std::vector<uint8_t> buffer = beachWithEverything()->ToBuffer();
  for (size_t at = 0; at + 4 <= buffer.size(); at += 4) {
    std::vector<uint8_t> changed = buffer;
    changed[at + 3] = 0x3F;
    try {
      read(changed);
    } catch (const ContentError&) {
    }
  }
}

TEST(Record, ReadsNoDeeperThanContentNests) {
  Nest deep;
  Nest* inner = &deep;
  for (int i = 0; i < 100; ++i) {
    inner->m_inner = make<Nest>();
    inner = inner->m_inner.get();
  }
  EXPECT_THROW(Nest().FromBuffer(deep.ToBuffer()), ContentError);
}

// Ten lists, each with a hundred times the next one: a few kilobytes that stand for more nests than there are
// atoms.
TEST(Record, EndsWhereOffsetsShareWithoutEnd) {
  std::vector<uint32_t> words = {
      12, 8 | 8 << 16, 0 | 4 << 16};  // the root, then a layout with the eggs in slot 1
  for (uint32_t level = 0; level < 10; ++level) {
    words.push_back(uint32_t(4 * words.size()) - 4);  // back to the layout
    words.push_back(4);                               // to the list behind
    words.push_back(100);
    for (uint32_t i = 100; i > 0; --i) words.push_back(4 * i + 4);  // all to the table of the next level
    words.push_back(0);
  }
  words.push_back(uint32_t(4 * words.size()) - 4);
  words.push_back(0);
  const auto* bytes = reinterpret_cast<const uint8_t*>(words.data());
  EXPECT_THROW(Nest().FromBuffer({bytes, 4 * words.size()}), ContentError);
}

TEST(Record, GivesItsFieldsByName) {
  Beach beach;
  ASSERT_TRUE(beach.TryGet<int32_t>("m_steps"));
  *beach.TryGet<int32_t>("m_steps") = 3;
  EXPECT_EQ(beach.m_steps, 3);
  EXPECT_FALSE(beach.TryGet<float>("m_steps"));
  EXPECT_FALSE(beach.TryGet<int32_t>("steps"));
}

}  // namespace mirrowen
