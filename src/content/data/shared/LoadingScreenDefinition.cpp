/*
 * Ties field number 1 of the loading screen record to its template.
 */
#include "content/data/shared/LoadingScreenDefinition.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LoadingScreenDefinition, FIELD(1, m_template))

}  // namespace mirrowen
