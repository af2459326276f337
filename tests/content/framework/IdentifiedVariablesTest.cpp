/*
 * Checks how modifiers registered in a global context change what a variable reads as, while its
 * stored value stays the same. Variable and modifiers meet through a shared identifier, and
 * GetInContext finds the context by itself, giving the plain value before the context is set up
 * and after it is disposed of.
 */
#include <gtest/gtest.h>

#include "content/framework/ContentError.h"
#include "content/framework/IdentifiedVariablesContext.h"

namespace mirrowen {
namespace {

class Times : public IIdentifiedVariableModifiersList, public IVariableModifier {
 public:
  Times(VeskVariableIdentifier* identifier, float factor, float addend)
      : identifier(identifier), factor(factor), addend(addend) {}

  VeskVariableIdentifier* VariableId() const override { return identifier; }
  // Hands out itself as a plain pointer, so the object has to outlive its use by the context; the
  // test's vector of Refs sees to that.
  std::vector<const IVariableModifier*> Modifiers() const override { return {this}; }
  bool ModifyValue(bool value) const override { return value; }
  float ModifyValue(float value) const override { return value * factor + addend; }
  TimeSpan ModifyValue(TimeSpan value) const override { return value; }

  VeskVariableIdentifier* identifier;
  float factor, addend;
};

}  // namespace

TEST(IdentifiedVariables, ApplyModifiersInTheOrderOfTheirRegistration) {
  const auto speed = make<VeskVariableIdentifier>();
  const auto other = make<VeskVariableIdentifier>();
  VeskIdentifiedVariable<float> variable(10);
  variable.m_identifier.setValue(speed.get());
  EXPECT_EQ(variable.GetInContext(), 10);

  IdentifiedVariablesContext& context = IdentifiedVariablesContext::InitializeGlobalContext();
  std::vector<VeskVariableIdentifier*> changes;
  context.onIdentifiedVariableModifiersChanged.add(
      *speed, [&](VeskVariableIdentifier* id) { changes.push_back(id); });
  // Order shows in the result: (10 * 1 + 5) * 2 = 30, while the reverse would give 10 * 2 + 5 =
  // 25. The third list would turn the value into 0 if identifiers were ignored.
  const std::vector<Ref<Times>> lists = {
      make<Times>(speed.get(), 1, 5), make<Times>(speed.get(), 2, 0), make<Times>(other.get(), 0, 0)};
  context.RegisterModifiers(lists);
  context.RegisterModifiers(lists);  // already there
  // One notice per identifier, although speed has two lists, and none for the repeated
  // registration.
  EXPECT_EQ(changes, (std::vector<VeskVariableIdentifier*>{speed.get(), other.get()}));
  EXPECT_EQ(variable.GetInContext(), 30);
  EXPECT_EQ(variable.m_value, 10);
  EXPECT_EQ(VeskIdentifiedVariable<float>(10).GetInContext(), 10);  // goes by no name

  // Only the doubling is left for speed: 10 * 2 + 0 = 20.
  context.RemoveModifiers(std::vector<Ref<Times>>{lists[0]});
  EXPECT_EQ(variable.GetInContext(), 20);
  EXPECT_TRUE(context.HasModifiersForVariable(speed.get()));
  EXPECT_FALSE(context.HasModifiersForVariable(nullptr));
  IdentifiedVariablesContext::DisposeGlobalContext();
  EXPECT_EQ(variable.GetInContext(), 10);
}

}  // namespace mirrowen
