/*
 * Numbers the two skin tables; the definitions go through the union of skin kinds.
 */
#include "content/data/shared/SkinDatabase.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SkinDatabase,
                FIELD(1, m_skinItemIds),
                FIELD(2, m_skinDefinitions).of(SkinObjectDefinitionInheritance))

}  // namespace mirrowen
