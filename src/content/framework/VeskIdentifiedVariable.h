#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class IdentifiedVariablesContext;

// The name that modifiers of a content value go by.
class VeskVariableIdentifier : public VeskTableItem {
  MIRROWEN_RECORD(VeskVariableIdentifier, VeskTableItem)
};

// What all of them have, whatever their value is.
class AbstractVeskIdentifiedVariable {
 public:
  VeskItemReference<VeskVariableIdentifier> m_identifier;
};

// A content value (bool, float or TimeSpan) that running features can modify when it names an identifier: a
// pass that is owned halves the time of a timer.
template <class T>
class VeskIdentifiedVariable : public AbstractVeskIdentifiedVariable {
 public:
  VeskIdentifiedVariable() = default;
  VeskIdentifiedVariable(T value) : m_value(value) {}

  // The value with the modifiers of that context, or of the global one.
  T GetInContext(const IdentifiedVariablesContext* context = nullptr) const;

  T m_value{};  // as authored, without modifiers
};

}  // namespace mirrowen
