#include "content/data/conditions/VariableModifiers.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractVariableModifier)

MIRROWEN_FIELDS(IdentifiedVariableModifiersList,
                FIELD(0, m_variableIdentifier),
                FIELD(1, m_modifiers).of(AbstractVariableModifierInheritance))

MIRROWEN_UNION(AbstractVariableModifierInheritance)  // DRAFT

}  // namespace mirrowen
