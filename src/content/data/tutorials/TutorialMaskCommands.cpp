/*
 * Binds the members of the arrow and mask commands to numbered fields.
 */
#include "content/data/tutorials/TutorialMaskCommands.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The numbers do not follow the order of the list: 6 and 7 stand beside the anchor, before 4 and
// 5.
MIRROWEN_FIELDS(TutorialCommandShowArrow,
                FIELD(1, m_template),
                FIELD(2, m_objectKey),
                FIELD(3, m_anchor),
                FIELD(6, m_pixelOffset),
                FIELD(7, m_rotation),
                FIELD(4, m_flip),
                FIELD(5, m_settingsLayer))

MIRROWEN_FIELDS(TutorialCommandMask,
                FIELD(1, m_objectKey),
                FIELD(5, m_secondaryObject),
                FIELD(4, m_overlayInsteadBorder),
                FIELD(3, m_settingsLayer),
                FIELD(2, m_persistBeyondStep))

}  // namespace mirrowen
