/*
 * Checks how a StatValue keeps, rounds and reports its number under a StatConfig, and how a
 * StatValueWithOffset holds back what is shown. The fixture's config is read through a getter, so
 * each test sets it up before using a stat. For the offset, value plus offset is what the player
 * sees: while somebody holds a lock, an added amount is balanced by a negative offset, which
 * shrinks as parts arrive and goes with the last lock.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "content/data/conditions/StatConfig.h"
#include "state/models/StatValue.h"

namespace mirrowen {
namespace {

using Changes = std::vector<std::pair<float, float>>;

class StatValueTest : public testing::Test {
 protected:
  StatValueTest() {
    config.m_hasMax = config.m_hasMin = true;
    config.m_maxValue = 100;
  }

  // Called after the starting value is loaded, so that loading isn't among the recorded changes.
  void listen(StatValue& stat) {
    stat.changeCallback.add(
        owner, [this](StatValue&, float before, float now) { changes.emplace_back(before, now); });
  }

  StatValue::ConfigGetter getter = [this]() -> const StatConfig& { return config; };
  StatConfig config;
  Object owner;
  Changes changes;
};

TEST_F(StatValueTest, StaysWithinItsBounds) {
  struct Case {
    bool mayPass;
    float before, request;
    bool overflow;
    float result;
  };
  // Without leave from the config, the request ends at 0 or 100 even if overflow is asked for.
  // With leave, a value already outside may come back or stay, but goes no further out unless
  // overflow is set: 130 to 140 stays 130. With overflow set, a value outside isn't drawn back:
  // 130 to 120 stays 130, and -5 to -3 stays -5.
  for (const Case& c : {Case{false, 80, 130, true, 100},
                        Case{false, 80, -5, true, 0},
                        Case{true, 80, 130, true, 130},
                        Case{true, 80, 130, false, 100},
                        Case{true, 130, 120, true, 130},
                        Case{true, 130, 120, false, 120},
                        Case{true, 130, 140, false, 130},
                        Case{true, 10, -5, true, -5},
                        Case{true, 10, -5, false, 0},
                        Case{true, -5, -3, false, -3},
                        Case{true, -5, -3, true, -5}}) {
    config.m_canOverflow = config.m_canUnderflow = c.mayPass;
    StatValue stat(getter);
    stat.LoadValue(c.before);
    listen(stat);
    // The list belongs to the fixture and still holds the change of the case before.
    changes.clear();
    stat.SetValue(c.request, c.overflow);
    EXPECT_EQ(stat.GetValue(), c.result) << c.before << " to " << c.request << " overflow " << c.overflow;
    // A request that leaves the value as it was must raise no event.
    EXPECT_EQ(changes, c.result == c.before ? Changes{} : (Changes{{c.before, c.result}}));
  }
}

TEST_F(StatValueTest, RoundsAsContentSays) {
  config.m_hasMin = false;
  const auto rounded = [this](StatRounding rounding, float value) {
    config.m_rounding = rounding;
    StatValue stat(getter);
    stat.SetValue(value, false);
    return stat.GetValue();
  };
  // Halves go to the even neighbour: 2.5 becomes 2 and -3.5 becomes -4.
  EXPECT_EQ(rounded(StatRounding::Round, 2.5f), 2);
  EXPECT_EQ(rounded(StatRounding::Round, -3.5f), -4);
  EXPECT_EQ(rounded(StatRounding::Floor, -2.5f), -3);
  EXPECT_EQ(rounded(StatRounding::Ceil, 2.1f), 3);
  // A rounding that the enum doesn't know leaves the number alone.
  EXPECT_EQ(rounded(StatRounding(7), 2.4f), 2.4f);
}

TEST_F(StatValueTest, ResetsToTheDefaultEvenAboveTheMaximum) {
  config.m_canOverflow = true;
  config.m_defaultValue = 120;
  StatValue stat(getter);
  stat.Reset();
  EXPECT_EQ(stat.GetValue(), 120);
}

TEST_F(StatValueTest, TakesNoBrokenNumberOutOfADamagedSave) {
  config.m_defaultValue = 20;
  StatValue stat(getter);
  stat.LoadValue(std::nanf(""));
  EXPECT_EQ(stat.GetValue(), 20);
}

// 50 coins fly to their counter in two parts.
TEST_F(StatValueTest, ShowsARewardAsItArrives) {
  StatValueWithOffset coins(getter);
  coins.LoadValue(10);
  listen(coins);
  const auto shown = [&] { return coins.GetValue() + coins.GetOffsetValue(); };

  Object stranger;
  coins.Lock(owner);
  // The value is 60 at once and the offset -50, so 10 is still shown.
  coins.AddToValue(50, false);
  EXPECT_EQ(shown(), 10);
  coins.SetOffset(-30, owner);
  EXPECT_EQ(shown(), 30);
  // Holds no lock, so its call changes nothing.
  coins.Unlock(30, stranger);
  EXPECT_EQ(shown(), 30);
  coins.Unlock(30, owner);
  EXPECT_EQ(shown(), 60);
  // The first entry tells of the value itself, the later ones of what is shown: 60 - 30 = 30, then
  // 60.
  EXPECT_EQ(changes, (Changes{{10, 60}, {60, 30}, {30, 60}}));
}

TEST_F(StatValueTest, AFlightThatEndsEarlyTakesNothingAway) {
  StatValueWithOffset coins(getter);
  coins.LoadValue(10);
  {
    Object flight;
    coins.Lock(flight);
    coins.AddToValue(50, false);
  }
  // The first holder is gone without unlocking. Its -50 must not live on under the new lock.
  coins.Lock(owner);
  EXPECT_EQ(coins.GetValue() + coins.GetOffsetValue(), 60);
}

TEST_F(StatValueTest, EachFlightShowsWhatItBrings) {
  StatValueWithOffset coins(getter);
  Object other;
  coins.Lock(owner);
  coins.Lock(other);
  coins.SetValue(50, false);
  // 20 of the 50 have arrived, and the other lock keeps the remaining 30 back.
  coins.Unlock(20, owner);
  EXPECT_EQ(coins.GetOffsetValue(), -30);
}

TEST_F(StatValueTest, OtherProgressIsShownWhateverStillFlies) {
  StatValueWithOffset coins(getter);
  coins.Lock(owner);
  coins.SetValue(50, false);
  // A loaded value ends the offset of -50, or 7 would be shown as -43.
  coins.LoadValue(7);
  EXPECT_EQ(coins.GetValue() + coins.GetOffsetValue(), 7);
}

TEST_F(StatValueTest, TheLastFlightShowsEverything) {
  StatValueWithOffset coins(getter);
  Object other;
  coins.Lock(owner);
  coins.Lock(other);
  coins.SetValue(50, false);
  // Unlocking without an amount while another lock is left shows nothing yet.
  coins.Unlock(owner);
  EXPECT_EQ(coins.GetOffsetValue(), -50);
  listen(coins);
  coins.Unlock(other);
  EXPECT_EQ(changes, (Changes{{0, 50}}));
}

}  // namespace
}  // namespace mirrowen
