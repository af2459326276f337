/*
 * Numbers the fields of view entities and of interface overlays. The overlay union gives the
 * abstract overlay tag 0 and the concrete one, which adds no fields of its own, tag 1.
 */
#include "content/data/gameplay/ViewEntityDefinitions.h"

#include "content/data/gameplay/ComponentDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ViewEntityDefinition,
                FIELD(1, m_baseDefinition),
                FIELD(2, m_components).of(EcsComponentDefinitionInheritance))

MIRROWEN_FIELDS(AbstractUIContextOverlayDefinition, FIELD(1, m_overlay))
MIRROWEN_FIELDS(UIContextOverlayDefinition)

MIRROWEN_UNION(AbstractUIContextOverlayDefinitionInheritance,
               {&AbstractUIContextOverlayDefinition::Record, 0},
               {&UIContextOverlayDefinition::Record, 1})

}  // namespace mirrowen
