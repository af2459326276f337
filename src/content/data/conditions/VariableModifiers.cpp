/*
 * Implements how modifiers change a content value. The base class answers for bool, float and
 * TimeSpan by logging an error and returning the value as it came; subclasses override just the
 * types they can handle. IdentifiedVariableModifiersList then hands out the modifiers for one
 * variable as a plain list of pointers.
 */
#include "content/data/conditions/VariableModifiers.h"

#include <cmath>

#include "content/framework/Fields.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractVariableModifier)

MIRROWEN_FIELDS(MultiplyVariableModifier, FIELD(1, m_multiplyValue))

MIRROWEN_FIELDS(AddVariableModifier, FIELD(1, m_addValue))

MIRROWEN_FIELDS(SetBoolVariableModifier, FIELD(1, m_setValue))

MIRROWEN_FIELDS(SetFloatVariableModifier, FIELD(1, m_setValue))

MIRROWEN_UNION(AbstractVariableModifierInheritance,
               {&AbstractVariableModifier::Record, 0},
               {&MultiplyVariableModifier::Record, 1},
               {&AddVariableModifier::Record, 2},
               {&SetBoolVariableModifier::Record, 3},
               {&SetFloatVariableModifier::Record, 4})

MIRROWEN_FIELDS(IdentifiedVariableModifiersList,
                FIELD(0, m_variableIdentifier),
                FIELD(1, m_modifiers).of(AbstractVariableModifierInheritance))

void AbstractVariableModifier::reportUnsupported(std::string_view type) const {
  Log::Error("VariableModifier " + std::string(recordType().name) +
             " does not support modifying values of type " + std::string(type) + ".");
}

bool AbstractVariableModifier::ModifyValue(bool value) const {
  reportUnsupported("bool");
  return value;
}

float AbstractVariableModifier::ModifyValue(float value) const {
  reportUnsupported("float");
  return value;
}

TimeSpan AbstractVariableModifier::ModifyValue(TimeSpan value) const {
  reportUnsupported("TimeSpan");
  return value;
}

TimeSpan MultiplyVariableModifier::ModifyValue(TimeSpan value) const {
  // Rounding takes off the noise of the float factor: 1.1 is stored as about 1.10000002, so 10
  // seconds give about 11000.0002 and end up as 11000 ms.
  const double milliseconds = std::round(value.totalSeconds() * double(m_multiplyValue) * 1000);
  return TimeSpan::fromSeconds(milliseconds / 1000);
}

std::vector<const IVariableModifier*> IdentifiedVariableModifiersList::Modifiers() const {
  std::vector<const IVariableModifier*> modifiers;
  // Order counts: starting from 1, add 2 then multiply by 3 gives 9, the reverse gives 5.
  for (const auto& modifier : m_modifiers) {
    // Empty entries are dropped, so callers get no null. The pointers are borrowed: m_modifiers
    // must keep its entries while they are in use.
    if (modifier) modifiers.push_back(modifier.get());
  }
  return modifiers;
}

}  // namespace mirrowen
