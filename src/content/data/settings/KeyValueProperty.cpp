#include "content/data/settings/KeyValueProperty.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(KeyValueProperty,
                FIELD(0, m_key))

MIRROWEN_UNION(KeyValuePropertyInheritance)  // DRAFT

}  // namespace mirrowen
