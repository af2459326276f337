/*
 * Assigns field numbers to the commands that act on the board during a tutorial. They are mostly
 * object keys; the generation command also carries a list of items, whose concrete kinds come from
 * LevelLayoutItemInheritance.
 */
#include "content/data/tutorials/TutorialBoardCommands.h"

#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Each command counts from 1 for itself, so the same number means a start object here and a charge
// time in TutorialCommandRestrictAndSetChargeTimer.
MIRROWEN_FIELDS(TutorialCommandRestrictDrag, FIELD(1, m_startObjectKey), FIELD(2, m_endObjectKey))

MIRROWEN_FIELDS(TutorialCommandRestrictMerge, FIELD(1, m_startObjectKey), FIELD(2, m_targetObjectKey))

MIRROWEN_FIELDS(TutorialCommandRestrictActivation, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandRestrictSelection, FIELD(1, m_objectKey), FIELD(2, m_forceDeselect))

MIRROWEN_FIELDS(TutorialCommandRestrictStoragePut, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandRestrictChargeTimer, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandRestrictAndSetChargeTimer, FIELD(1, m_chargeTime))

MIRROWEN_FIELDS(TutorialCommandRestrictGeneration,
                FIELD(1, m_objectKey),
                FIELD(2, m_generatedEntities).of(LevelLayoutItemInheritance))

MIRROWEN_FIELDS(TutorialCommandFocusCustomer, FIELD(1, m_objectKey))

MIRROWEN_FIELDS(TutorialCommandSelectBoardItem, FIELD(1, m_objectKey))

}  // namespace mirrowen
