#include "content/data/gameplay/ViewEntityDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ViewEntityDefinition,
                FIELD(1, m_baseDefinition),
                FIELD(2, m_components))

MIRROWEN_FIELDS(AbstractUIContextOverlayDefinition,
                FIELD(1, m_overlay))

MIRROWEN_UNION(AbstractUIContextOverlayDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
