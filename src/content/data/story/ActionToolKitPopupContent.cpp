/*
 * Puts the text of one popup item and the image of the other in slot 1; their common base has no
 * fields.
 */
#include "content/data/story/ActionToolKitPopupContent.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ActionToolKitPopupContent)

MIRROWEN_FIELDS(ActionToolKitPopupTextItem,
                FIELD(1, m_text))

MIRROWEN_FIELDS(ActionToolKitPopupImageItem,
                FIELD(1, m_image))

MIRROWEN_UNION(ActionToolKitPopupContentInheritance)  // DRAFT

}  // namespace mirrowen
