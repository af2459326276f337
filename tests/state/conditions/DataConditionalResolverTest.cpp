/*
 * Checks how DataConditionalResolver turns single answers into the answer of a list or a nested
 * group, and which kinds of condition it can store and answer. A test condition with a preset
 * answer is registered once for the suite; the tests build lists of it from short strings, resolve
 * them, and read back the answer, the logged errors and what the conditions recorded about being
 * asked. The resolver is one shared instance, so a registration outlives the test that made it.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "content/data/conditions/DateConditions.h"
#include "content/data/conditions/LiveOpConditions.h"
#include "content/framework/Fields.h"
#include "state/conditions/DataConditionalResolver.h"
#include "support/ConsoleRecorder.h"
#include "support/FilledRecord.h"

namespace mirrowen {

// Answers what it was told to and counts how often it was asked.
class TestCondition : public DataCondition {
 public:
  TestCondition() = default;
  explicit TestCondition(bool holds) : holds(holds) {}
  bool holds = false, fails = false;
  // Mutable, since a resolver receives its condition as const and still has to leave its trace
  // here.
  mutable int asked = 0;
  mutable ResolveOptions options = ResolveOptions::None;
  MIRROWEN_RECORD(TestCondition, DataCondition)
};
MIRROWEN_FIELDS(TestCondition)

namespace {

class DataConditionalResolverTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    DataConditionalResolver::Instance().AddResolver<TestCondition>([](const TestCondition& condition) {
      ++condition.asked;
      if (condition.fails) throw std::out_of_range("no such comparison");
      condition.options = DataConditionalResolver::Instance().CurrentResolveOptions();
      return condition.holds;
    });
  }

  // 't' and 'f' answer true and false, '!' fails, '0' is a missing condition, '?' a kind that nobody answers.
  static std::vector<Ref<DataCondition>> list(std::string_view signs) {
    std::vector<Ref<DataCondition>> conditions;
    for (const char sign : signs) {
      if (sign == '0') {
        conditions.emplace_back();
      } else if (sign == '?') {
        // Must stay a kind without a resolver, or '?' loses its meaning; EveryKindIsAnswered
        // checks that it has none.
        conditions.push_back(make<NumberOfTimesPlayedLopOpCondition>());
      } else {
        const auto condition = make<TestCondition>(sign == 't');
        condition->fails = sign == '!';
        conditions.push_back(condition);
      }
    }
    return conditions;
  }

  static Ref<GroupCondition> group(ConditionLogic logic, std::vector<Ref<DataCondition>> conditions) {
    Ref<GroupCondition> result = make<GroupCondition>();
    result->m_logic = logic;
    result->m_conditions = std::move(conditions);
    return result;
  }

  DataConditionalResolver& resolver = DataConditionalResolver::Instance();
  ConsoleRecorder console;
};

TEST_F(DataConditionalResolverTest, CombinesTheAnswersOfAList) {
  struct Case {
    std::string_view signs;
    bool any, all, none;
    size_t errors;
  };
  // Missing and unanswered entries are logged and left out, so "0t" is true for All, yet "0" alone
  // is false. A failing one counts as false for Any and All and also spoils None, as "f!" shows,
  // without an entry in console.errors.
  for (const Case& c : {Case{"", true, true, true, 0},
                        Case{"tft", true, false, false, 0},
                        Case{"ff", false, false, true, 0},
                        Case{"tt", true, true, false, 0},
                        Case{"0t", true, true, false, 1},
                        Case{"t?", true, true, false, 1},
                        Case{"!t", true, false, false, 0},
                        Case{"f!", false, false, false, 0},
                        Case{"0", false, false, true, 1}}) {
    SCOPED_TRACE(c.signs);
    const auto conditions = list(c.signs);
    EXPECT_EQ(resolver.Resolve(conditions, ResolveLogic::Any), c.any);
    // Drops what Any logged, so that the count below belongs to All alone.
    console.errors.clear();
    EXPECT_EQ(resolver.Resolve(conditions, ResolveLogic::All), c.all);
    EXPECT_EQ(console.errors.size(), c.errors);
    EXPECT_EQ(resolver.Resolve(conditions, ResolveLogic::None), c.none);
    // ResolveNotEmpty differs from Resolve just for the empty list, which is false here.
    EXPECT_EQ(resolver.ResolveNotEmpty(conditions, ResolveLogic::Any), c.any && !c.signs.empty());
  }
}

TEST_F(DataConditionalResolverTest, AsksNoFurtherThanItMust) {
  const auto asked = [this](std::string_view signs, ResolveLogic logic) {
    const auto conditions = list(signs);
    resolver.Resolve(conditions, logic);
    int count = 0;
    // The cast fits as long as signs holds only 't', 'f' or '!'; '0' would be null and '?' another
    // type.
    for (const auto& condition : conditions) count += static_cast<const TestCondition&>(*condition).asked;
    return count;
  };
  // All stops at the first false and Any at the first true, while None asks all three even after
  // the true second one.
  EXPECT_EQ(asked("tft", ResolveLogic::All), 2);
  EXPECT_EQ(asked("ftf", ResolveLogic::Any), 2);
  EXPECT_EQ(asked("ftf", ResolveLogic::None), 3);
}

TEST_F(DataConditionalResolverTest, GroupsNestWithTheirOwnLogic) {
  EXPECT_TRUE(resolver.Resolve(*group(ConditionLogic::AnyOf, list("ft"))));
  EXPECT_TRUE(resolver.Resolve(
      *group(ConditionLogic::AllOf,
             {group(ConditionLogic::AnyOf, list("ft")), group(ConditionLogic::NoneOf, list("ff"))})));
  EXPECT_FALSE(resolver.Resolve(*group(ConditionLogic::NoneOf, {group(ConditionLogic::AllOf, list("tt"))})));
  // Nothing inside is no answer, unlike in a list itself.
  EXPECT_FALSE(resolver.Resolve(*group(ConditionLogic::AllOf, {})));
  EXPECT_FALSE(resolver.Resolve(*group(ConditionLogic::AllOf, list("?"))));

  const auto unasked = list("t");
  // ConditionLogic(3) stands for a logic that is not among the three used above: the group is
  // false without asking its member.
  EXPECT_FALSE(resolver.Resolve(*group(ConditionLogic(3), unasked)));
  EXPECT_EQ(static_cast<const TestCondition&>(*unasked[0]).asked, 0);
}

TEST_F(DataConditionalResolverTest, OptionsHoldWithinGroupsAndEndWithTheList) {
  // One sits in a group and one after it, so that a group that reset the options on its way out
  // would be noticed.
  const Ref<TestCondition> inside = make<TestCondition>(true), behind = make<TestCondition>(true);
  const std::vector<Ref<DataCondition>> conditions = {group(ConditionLogic::AllOf, {inside}), behind};
  resolver.Resolve(conditions, ResolveLogic::All, ResolveOptions::RequireServerTime);
  EXPECT_EQ(inside->options, ResolveOptions::RequireServerTime);
  EXPECT_EQ(behind->options, ResolveOptions::RequireServerTime);
  EXPECT_EQ(resolver.CurrentResolveOptions(), ResolveOptions::None);
}

TEST_F(DataConditionalResolverTest, TheFirstResolverOfAKindStays) {
  resolver.AddResolver<TestCondition>([](const TestCondition& condition) { return !condition.holds; });
  EXPECT_EQ(console.errors,
            std::vector<std::string>{"Condition resolver for type TestCondition already registered."});
  // Under the rejected resolver, which negates, this would be false.
  EXPECT_TRUE(resolver.Resolve(TestCondition(true)));
}

// Every kind, in a group and so in a list, comes back as it was written.
TEST_F(DataConditionalResolverTest, EveryKindIsStored) {
  const Ref<VeskItem> written = filledRecord(GroupCondition::Record);
  GroupCondition read;
  read.FromBuffer(written->ToBuffer());
  EXPECT_EQ(describeRecord(read), describeRecord(*written));

  EXPECT_EQ(DataConditionInheritance.GetTypeFromIdentifier(104), nullptr);
  EXPECT_EQ(DataConditionInheritance.GetIdentifierForType(RepeatingTimeSpanCondition::Record), -1);
}

// Before the game is there, as it is when the first content is read.
TEST_F(DataConditionalResolverTest, EveryKindIsAnswered) {
  for (const IVeskUnion::Member& member : DataConditionInheritance.members) {
    // Kinds without a create function cannot be built, so there is nothing to ask.
    if (!member.type->create) continue;
    const Ref<VeskItem> condition = member.type->create();
    console.errors.clear();
    resolver.Resolve(static_cast<const DataCondition&>(*condition));
    // Other errors may be logged, since nothing the conditions read from has been set up; just
    // this message counts.
    const std::string unanswered =
        "Condition " + std::string(member.type->name) + " has no way of being resolved.";
    const bool isAnswered = std::ranges::count(console.errors, unanswered) == 0;
    EXPECT_EQ(isAnswered, member.type != &NumberOfTimesPlayedLopOpCondition::Record) << member.type->name;
  }
}

}  // namespace
}  // namespace mirrowen
