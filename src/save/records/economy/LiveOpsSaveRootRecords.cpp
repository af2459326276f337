/*
 * Maps the root of the event save to its slots. Lists typed by a base class name a union, so that
 * their elements can come back as the subclasses they were.
 */
#include "save/records/economy/LiveOpsSaveRootRecords.h"

#include "content/framework/Fields.h"
#include "save/records/economy/LiveOpEventRecord.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"

namespace mirrowen {

// Slot 0 is the one still current; 2, 4, 5 and 7 are deprecated, and 1, 3 and 6 are unassigned. A
// new field fits best at 8 or higher, clear of them all.
MIRROWEN_FIELDS(LiveOpsModelDto,
                FIELD(0, m_activeEvents).of(LiveOpEventDtoInheritance),
                FIELD(2, m_executedEvents).deprecated().of(LiveOpExecutionRecordInheritance),
                FIELD(4, m_hasSeenTutorial).deprecated(),
                FIELD(5, m_eventResults).deprecated().of(AbstractLiveOpResultDtoInheritance),
                FIELD(7, m_persistentEventData).deprecated())

MIRROWEN_FIELDS(LiveOpsPersistentDataDto, FIELD(0, m_eventId), FIELD(1, m_cutsceneData))

}  // namespace mirrowen
