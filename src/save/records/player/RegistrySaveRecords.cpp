/*
 * Numbers the fields of the registry record and of its live event part, whose results go through a
 * union so that different result types fit in one list.
 */
#include "save/records/player/RegistrySaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/economy/CloudSaveRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/MonetisationRegistryRecords.h"

namespace mirrowen {

// In the live event record below, 1 is skipped after the union list at 0, so m_persistentEventData
// has 2.
MIRROWEN_FIELDS(RegistryModelDto,
                FIELD(0, m_cloudSaveMetadataDto),
                FIELD(1, m_liveOps),
                FIELD(2, m_monetisation))

MIRROWEN_FIELDS(LiveOpsRegistryModelDto,
                FIELD(0, m_eventResults).of(AbstractLiveOpResultDtoInheritance),
                FIELD(2, m_persistentEventData))

}  // namespace mirrowen
