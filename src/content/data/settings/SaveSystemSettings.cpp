#include "content/data/settings/SaveSystemSettings.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

MIRROWEN_FIELDS(SaveSystemSettings,
                FIELD(0, m_failedSaveVerificationPopup),
                FIELD(1, m_requiredSizeLabel),
                FIELD(2, m_saveBufferTimeInMS),
                FIELD(3, m_maxSaveBufferTimeInMS),
                FIELD(4, m_cloudSaveSizeThresholdInKB))

MIRROWEN_FIELDS(ForceUpdateSettings,
                FIELD(0, m_playStoreLink),
                FIELD(1, m_appStoreLink),
                FIELD(2, m_promotedUpdateReminderInterval),
                FIELD(3, m_thoubleshootLink),
                FIELD(4, m_thoubleshootLinkConditions).of(DataConditionInheritance))

}  // namespace mirrowen
