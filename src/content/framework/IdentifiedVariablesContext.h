#pragma once

#include <vector>

#include "content/framework/VeskIdentifiedVariable.h"
#include "engine/Event.h"

namespace mirrowen {

// Changes the value of an identified variable. A value that it can't change comes back as it was.
class IVariableModifier {
 public:
  virtual bool ModifyValue(bool value) const = 0;
  virtual float ModifyValue(float value) const = 0;
  virtual TimeSpan ModifyValue(TimeSpan value) const = 0;

 protected:
  ~IVariableModifier() = default;
};

// A content record that holds modifiers for one variable.
class IIdentifiedVariableModifiersList : public VeskItem {
 public:
  virtual VeskVariableIdentifier* VariableId() const = 0;
  virtual std::vector<const IVariableModifier*> Modifiers() const = 0;
  MIRROWEN_RECORD(IIdentifiedVariableModifiersList, VeskItem)
};

// The modifiers that are in force. A feature registers its lists while it runs. They apply in the order in
// which they were registered, each to the result of the one before.
class IdentifiedVariablesContext : public Object {
 public:
  // The one that variables are read in unless another is named; null before the meta layer starts.
  static IdentifiedVariablesContext* GlobalContext();
  static IdentifiedVariablesContext& InitializeGlobalContext();
  static void DisposeGlobalContext();

  // Lists that are registered already, or not registered, are passed over.
  template <class List>
  void RegisterModifiers(const std::vector<Ref<List>>& lists) {
    change({lists.begin(), lists.end()}, true);
  }
  template <class List>
  void RemoveModifiers(const std::vector<Ref<List>>& lists) {
    change({lists.begin(), lists.end()}, false);
  }

  std::vector<const IVariableModifier*> GetModifiersForVariable(
      const VeskVariableIdentifier* identifier) const;
  bool HasModifiersForVariable(const VeskVariableIdentifier* identifier) const;

  template <class T>
  T ApplyModifiers(const VeskIdentifiedVariable<T>& variable) const {
    T value = variable.m_value;
    for (const IVariableModifier* modifier : GetModifiersForVariable(variable.m_identifier.value())) {
      value = modifier->ModifyValue(value);
    }
    return value;
  }

  // Raised once for each variable that one call registers or removes modifiers of.
  Event<VeskVariableIdentifier*> onIdentifiedVariableModifiersChanged;

 private:
  void change(const std::vector<Ref<IIdentifiedVariableModifiersList>>& lists, bool isRegistered);

  std::vector<Ref<IIdentifiedVariableModifiersList>> m_allModifiers;
};

}  // namespace mirrowen
