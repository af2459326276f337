/*
 * Registers the fields of the map's entry buttons and the board's shortcuts with the content
 * framework.
 */
#include "content/data/shared/EntrypointDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(EntrypointDefinition, FIELD(1, m_entrypointTemplate), FIELD(2, m_location))

MIRROWEN_FIELDS(DeeplinkDefinition, FIELD(1, m_deeplinkTemplate), FIELD(2, m_sortOrder), FIELD(3, m_location))

}  // namespace mirrowen
