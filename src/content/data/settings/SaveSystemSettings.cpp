/*
 * Ties the save settings to field numbers 0 to 4, which belong to the members and not to their
 * position here.
 */
#include "content/data/settings/SaveSystemSettings.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(SaveSystemSettings,
                FIELD(0, m_failedSaveVerificationPopup),
                FIELD(1, m_requiredSizeLabel),
                FIELD(2, m_saveBufferTimeInMS),
                FIELD(3, m_maxSaveBufferTimeInMS),
                FIELD(4, m_cloudSaveSizeThresholdInKB))

}  // namespace mirrowen
