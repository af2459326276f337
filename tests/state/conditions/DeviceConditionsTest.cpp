/*
 * Checks conditions on the device and the app: model and name lists, memory, version and language.
 * A default Device is registered for each test and adjusted where the conditions read from it. The
 * tests fix how lists are split, where case matters and which side of a comparison the device's
 * value is on.
 */
#include "ConditionTest.h"
#include "content/data/conditions/DeviceConditions.h"
#include "engine/Device.h"

namespace mirrowen {
namespace {

class DeviceConditionsTest : public ConditionTest {
 protected:
  Device& device = put<Device>(InjectionContext::Shell, make<Device>());
};

TEST_F(DeviceConditionsTest, ModelsMatchInAnyCaseAndNamesDoNot) {
  device.model = "Heron X2";
  using enum StringMatchMethod;
  struct Case {
    const char* models;
    StringMatchMethod method;
    bool holds;
  };
  // Entries are separated by ';', and one match is enough. The trailing ';' in "finch;" leaves an
  // empty entry, which is a substring of the model but not equal to it; an entirely empty list
  // matches nothing.
  for (const Case& c : {Case{"finch;HERON X2", Exact, true},
                        Case{"heron", Exact, false},
                        Case{"finch;ron", Substring, true},
                        Case{"ron", StartsWith, false},
                        Case{"heron", StartsWith, true},
                        Case{"x2;x3", EndsWith, true},
                        Case{"finch;", Substring, true},
                        Case{"finch;", Exact, false},
                        Case{"", Substring, false}}) {
    DeviceModelCondition condition;
    condition.m_modelName = c.models;
    condition.m_matchMethod = c.method;
    EXPECT_EQ(holds(condition), c.holds) << c.models;
  }

  device.name = "Ada's phone";
  DeviceNameCondition condition;
  condition.m_deviceName = "tablet;Ada's phone";
  EXPECT_TRUE(holds(condition));
  condition.m_deviceName = "ada's phone";
  EXPECT_FALSE(holds(condition));
}

TEST_F(DeviceConditionsTest, ReadTheDeviceOnTheLeft) {
  device.systemMemoryMB = 2048;
  DeviceSystemMemoryCondition small;
  small.m_compareMethod = ConditionComparison::LowerOrEqual;
  // 2048 <= 3000 holds; with the sides swapped it would not.
  small.m_systemMemoryMB = 3000;
  EXPECT_TRUE(holds(small));
  AppVersionCondition newer;
  newer.m_compare = ConditionComparison::Higher;
  newer.m_version = "0.0.1";
  EXPECT_TRUE(holds(newer));
  newer.m_version = "999";
  EXPECT_FALSE(holds(newer));
}

TEST_F(DeviceConditionsTest, TheLanguageMustBeEqualWhateverTheComparison) {
  ChangedLanguageCondition condition;
  // If NotEquals were applied, "en" would fail and "EN" would pass.
  condition.m_compare = ConditionComparison::NotEquals;
  condition.m_languageCode = "en";
  EXPECT_TRUE(holds(condition)) << "what the game speaks before a language is chosen";
  condition.m_languageCode = "EN";
  EXPECT_FALSE(holds(condition));
}

}  // namespace
}  // namespace mirrowen
