#include "save/OstrelDefaultVersionWrapper.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(OstrelDefaultVersionWrapper,
                FIELD(1, m_modelName).deprecated(),
                FIELD(2, m_cloudSaveSequenceNumber).deprecated(),
                FIELD(3, m_forceRemoteLoad).deprecated(),
                FIELD(4, m_lastSavedDateTime).deprecated(),
                FIELD(5, m_lastSavedDeviceId).deprecated())

}  // namespace mirrowen
