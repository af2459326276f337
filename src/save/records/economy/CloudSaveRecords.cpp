/*
 * Numbers the fields of the cloud metadata and of the identity link. In both records the numbers
 * run from 0 without a gap, in the order of the class.
 */
#include "save/records/economy/CloudSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CloudSaveMetadataDto,
                FIELD(0, m_cloudSaveSequenceNumber),
                FIELD(1, m_forceRemoteLoad),
                FIELD(2, m_lastSavedDateTime),
                FIELD(3, m_lastSavedDeviceId))

MIRROWEN_FIELDS(IdentityLinkageDto,
                FIELD(0, m_linkageState),
                FIELD(1, m_needsDeviceIdRegistration),
                FIELD(2, m_providerType))

}  // namespace mirrowen
