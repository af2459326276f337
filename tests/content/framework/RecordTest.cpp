#include <gtest/gtest.h>

#include "content/framework/Fields.h"

namespace mirrowen {
namespace {

enum class Mood : int32_t { Calm, Stormy = 7 };

class Shell : public VeskItem {
 public:
  int32_t m_size = -1;
  std::string m_colour;
  MIRROWEN_RECORD(Shell, VeskItem)
};

class Beach : public VeskTableItem {
 public:
  bool m_open = true;
  int32_t m_steps = 0;
  Mood m_mood = Mood::Stormy;
  float m_width = 1;
  std::vector<std::string> m_names;
  std::vector<Ref<Shell>> m_shells;
  Ref<Shell> m_best;
  std::vector<Vector2Int> m_rocks;
  std::vector<VeskItemReference<Beach>> m_next;
  DateTime m_built;
  TimeSpan m_tide;
  MIRROWEN_RECORD(Beach, VeskTableItem)
};

}  // namespace

MIRROWEN_FIELDS(Shell,
                FIELD(0, m_size),
                FIELD(1, m_colour))

MIRROWEN_FIELDS(Beach,
                FIELD(1, m_open),
                FIELD(2, m_steps),
                FIELD(3, m_mood),
                FIELD(4, m_width),
                FIELD(5, m_names),
                FIELD(6, m_shells),
                FIELD(7, m_best),
                FIELD(9, m_rocks),
                FIELD(10, m_next),
                FIELD(8, m_built),
                FIELD(11, m_tide))

TEST(Record, ComesBackAsItWasWritten) {
  Beach beach;
  beach.m_Id = "south";
  beach.m_open = false;
  beach.m_steps = 12;
  beach.m_mood = Mood::Calm;
  beach.m_names = {"a", "", "c"};
  beach.m_shells = {make<Shell>(), nullptr, make<Shell>()};
  beach.m_shells[2]->m_colour = "red";
  beach.m_rocks = {{1, 2}, {0, 0}, {3, 4}};
  beach.m_tide = TimeSpan::fromSeconds(1.2345);
  Beach copy;
  copy.FromBuffer(beach.ToBuffer());
  EXPECT_EQ(copy.m_Id, "south");
  EXPECT_FALSE(copy.m_open);
  EXPECT_EQ(copy.m_steps, 12);
  EXPECT_EQ(copy.m_mood, Mood::Calm);
  EXPECT_EQ(copy.m_names, beach.m_names);
  ASSERT_EQ(copy.m_shells.size(), 3u);
  EXPECT_EQ(copy.m_shells[0]->m_size, -1);
  EXPECT_EQ(copy.m_shells[1], nullptr);
  EXPECT_EQ(copy.m_shells[2]->m_colour, "red");
  EXPECT_EQ(copy.m_rocks, beach.m_rocks);
  EXPECT_EQ(copy.m_tide.totalSeconds(), 1.235);
  EXPECT_EQ(enumName<Mood>(7), "Stormy");
}

}  // namespace mirrowen
