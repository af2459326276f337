/*
 * Sends values through lists of modifiers and checks their order, the rounding of times and what
 * happens when a modifier does not suit the type. Each call of modified() builds a fresh context,
 * so the modifiers kept in the fixture can be used again in any combination.
 */
#include <gtest/gtest.h>

#include "content/data/conditions/VariableModifiers.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// Makes a modifier with one field set. Value is deduced from the field and from the argument, so
// both must have exactly the same type: 5.f fits a float, 5 does not compile.
template <class Modifier, class Value>
Ref<Modifier> modifier(Value Modifier::*member, Value value) {
  Ref<Modifier> result = make<Modifier>();
  result.get()->*member = value;
  return result;
}

class VariableModifiersTest : public testing::Test {
 protected:
  template <class T>
  T modified(T value, std::vector<Ref<AbstractVariableModifier>> modifiers) {
    const Ref<IdentifiedVariableModifiersList> list = make<IdentifiedVariableModifiersList>();
    // The list and the variable below must carry the same identifier, or the modifiers would not
    // be meant for this variable.
    list->m_variableIdentifier.setValue(identifier.get());
    list->m_modifiers = std::move(modifiers);
    IdentifiedVariablesContext context;
    context.RegisterModifiers(std::vector{list});
    VeskIdentifiedVariable<T> variable(value);
    variable.m_identifier.setValue(identifier.get());
    return variable.GetInContext(&context);
  }

  Ref<VeskVariableIdentifier> identifier = make<VeskVariableIdentifier>();
  ConsoleRecorder console;
  Ref<AbstractVariableModifier> add5 = modifier(&AddVariableModifier::m_addValue, 5.f);
  Ref<AbstractVariableModifier> twice = modifier(&MultiplyVariableModifier::m_multiplyValue, 2.f);
  Ref<AbstractVariableModifier> half = modifier(&MultiplyVariableModifier::m_multiplyValue, 0.5f);
  Ref<AbstractVariableModifier> set7 = modifier(&SetFloatVariableModifier::m_setValue, 7.f);
  Ref<AbstractVariableModifier> setTrue = modifier(&SetBoolVariableModifier::m_setValue, true);
};

TEST_F(VariableModifiersTest, ApplyInOrder) {
  // (10 + 5) * 2 is 30, while 10 * 2 + 5 is 25. Setting 7 drops the 20 reached before it, which
  // leaves 7 + 5.
  EXPECT_EQ(modified(10.f, {add5, twice}), 30);
  EXPECT_EQ(modified(10.f, {twice, add5}), 25);
  EXPECT_EQ(modified(10.f, {twice, set7, add5}), 12);
  EXPECT_TRUE(modified(false, {setTrue}));
}

TEST_F(VariableModifiersTest, MultiplyTimesToTheMillisecond) {
  EXPECT_EQ(modified(TimeSpan::fromSeconds(90), {half}), TimeSpan::fromSeconds(45));
  // Half a millisecond is rounded away from zero: 0.5 becomes 1, 1.5 becomes 2 and -0.5 becomes
  // -1. Doubling the longest time stays at the longest instead of overflowing.
  EXPECT_EQ(modified(TimeSpan::fromSeconds(0.001), {half}), TimeSpan::fromSeconds(0.001));
  EXPECT_EQ(modified(TimeSpan::fromSeconds(0.003), {half}), TimeSpan::fromSeconds(0.002));
  EXPECT_EQ(modified(TimeSpan::fromSeconds(-0.001), {half}), TimeSpan::fromSeconds(-0.001));
  EXPECT_EQ(modified(TimeSpan::max(), {twice}), TimeSpan::max());
}

TEST_F(VariableModifiersTest, LeaveWhatTheyCannotChange) {
  // An unsuitable modifier is passed over with an error, and the others still count.
  EXPECT_EQ(modified(10.f, {add5, setTrue}), 15);
  EXPECT_EQ(modified(TimeSpan::fromSeconds(9), {add5}), TimeSpan::fromSeconds(9));
  EXPECT_EQ(console.errors,
            (std::vector<std::string>{
                "VariableModifier SetBoolVariableModifier does not support modifying values of type float.",
                "VariableModifier AddVariableModifier does not support modifying values of type TimeSpan."}));
}

}  // namespace
}  // namespace mirrowen
