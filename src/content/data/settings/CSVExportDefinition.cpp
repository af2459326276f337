/*
 * Binds the container, item type, filter and property list of an export to field numbers 1 to 4.
 */
#include "content/data/settings/CSVExportDefinition.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CSVExportDefinition,
                FIELD(1, m_container),
                FIELD(2, m_itemType),
                FIELD(3, m_itemFilter),
                FIELD(4, m_properties))

}  // namespace mirrowen
