/*
 * Yields a content value with the modifiers of a context applied. Without a given context the
 * global one is used, and without that the authored value.
 */
#include "content/framework/VeskIdentifiedVariable.h"

#include "content/framework/Fields.h"
#include "content/framework/IdentifiedVariablesContext.h"

namespace mirrowen {

MIRROWEN_FIELDS(VeskVariableIdentifier)

template <class T>
T VeskIdentifiedVariable<T>::GetInContext(const IdentifiedVariablesContext* context) const {
  if (!context) context = IdentifiedVariablesContext::GlobalContext();
  return context ? context->ApplyModifiers(*this) : m_value;
}

// The template's body is visible only here, so a value type missing from this list would fail to
// link.
template class VeskIdentifiedVariable<bool>;
template class VeskIdentifiedVariable<float>;
template class VeskIdentifiedVariable<TimeSpan>;

}  // namespace mirrowen
