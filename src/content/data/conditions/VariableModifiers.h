#pragma once

#include "content/framework/IdentifiedVariablesContext.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {

// A change to a content value, in force while a feature runs. What a modifier can't change it reports as an
// error and leaves as it was.
class AbstractVariableModifier : public VeskItem, public IVariableModifier {
 public:
  bool ModifyValue(bool value) const override;
  float ModifyValue(float value) const override;
  TimeSpan ModifyValue(TimeSpan value) const override;
  MIRROWEN_RECORD(AbstractVariableModifier, VeskItem)

 protected:
  AbstractVariableModifier() = default;

 private:
  void reportUnsupported(std::string_view type) const;
};

// Times are multiplied to the whole millisecond.
class MultiplyVariableModifier : public AbstractVariableModifier {
 public:
  using AbstractVariableModifier::ModifyValue;
  float ModifyValue(float value) const override { return value * m_multiplyValue; }
  TimeSpan ModifyValue(TimeSpan value) const override;

  float m_multiplyValue = 1;
  MIRROWEN_RECORD(MultiplyVariableModifier, AbstractVariableModifier)
};

class AddVariableModifier : public AbstractVariableModifier {
 public:
  using AbstractVariableModifier::ModifyValue;
  float ModifyValue(float value) const override { return value + m_addValue; }

  float m_addValue = 0;
  MIRROWEN_RECORD(AddVariableModifier, AbstractVariableModifier)
};

class SetBoolVariableModifier : public AbstractVariableModifier {
 public:
  using AbstractVariableModifier::ModifyValue;
  bool ModifyValue(bool) const override { return m_setValue; }

  bool m_setValue = false;
  MIRROWEN_RECORD(SetBoolVariableModifier, AbstractVariableModifier)
};

class SetFloatVariableModifier : public AbstractVariableModifier {
 public:
  using AbstractVariableModifier::ModifyValue;
  float ModifyValue(float) const override { return m_setValue; }

  float m_setValue = 0;
  MIRROWEN_RECORD(SetFloatVariableModifier, AbstractVariableModifier)
};

extern const IVeskUnion AbstractVariableModifierInheritance;

// All that a feature does to one variable, in order.
class IdentifiedVariableModifiersList : public IIdentifiedVariableModifiersList {
 public:
  VeskVariableIdentifier* VariableId() const override { return m_variableIdentifier.value(); }
  std::vector<const IVariableModifier*> Modifiers() const override;

  VeskItemReference<VeskVariableIdentifier> m_variableIdentifier;
  std::vector<Ref<AbstractVariableModifier>> m_modifiers;
  MIRROWEN_RECORD(IdentifiedVariableModifiersList, IIdentifiedVariableModifiersList)
};

}  // namespace mirrowen
