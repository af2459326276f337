/*
 * Describes how a live event is saved and finds the phase it is in. The event is the root of a
 * tree of records, and a member that may hold one of several types names a union with .of(), which
 * ties each type to a tag. The header only declares those types, so their headers are included
 * here; GetCurrentPhase needs one as well, since it reads m_state.
 */
#include "save/records/economy/LiveOpEventRecord.h"

#include "content/framework/Fields.h"
#include "save/records/economy/LiveOpFeatureSaveRecords.h"
#include "save/records/economy/LiveOpGoalRecords.h"
#include "save/records/economy/LiveOpLogicRecords.h"
#include "save/records/economy/LiveOpOccurrenceAndExecutionRecords.h"
#include "save/records/economy/LiveOpPhaseRecords.h"
#include "save/records/economy/LiveOpPurchaseRecords.h"
#include "save/records/player/ScheduleSaveRecords.h"

namespace mirrowen {

// The number after a member with .of() is left free: m_occurence has 0 and the next member 2,
// m_phases has 6 and the next 8. By the same pattern a member added after m_featureProcessors
// would get 19.
MIRROWEN_FIELDS(LiveOpEventDto,
                FIELD(0, m_occurence).of(LiveOpOccurenceDtoInheritance),
                FIELD(2, m_dep_phase).deprecated(),
                FIELD(3, m_goalRecords).deprecated().of(LiveOpGoalRecordDtoInheritance),
                FIELD(5, m_dep_instanceId),
                FIELD(6, m_phases).of(LiveOpPhaseDtoInheritance),
                FIELD(8, m_logic).of(AbstractLiveOpLogicDtoInheritance),
                FIELD(10, m_board).of(LiveOpEventBoardDtoInheritance),
                FIELD(12, m_purchaseData),
                FIELD(13, m_dep_logicProcessors).deprecated().of(AbstractLiveOpLogicDtoInheritance),
                FIELD(15, m_iterationData),
                FIELD(16, m_eventDefinition),
                FIELD(17, m_featureProcessors).of(AbstractLiveOpFeatureDtoInheritance))

MIRROWEN_FIELDS(LiveOpIterationDto,
                FIELD(0, m_instanceId),
                FIELD(1, m_startSession).nameless(),
                FIELD(2, m_occurrence))

MIRROWEN_FIELDS(LiveOpEventBoardDto, FIELD(0, m_boardId))

MIRROWEN_UNION(LiveOpEventDtoInheritance, {&LiveOpEventDto::Record, 0})

MIRROWEN_UNION(LiveOpEventBoardDtoInheritance, {&LiveOpEventBoardDto::Record, 0})

LiveOpPhaseDto* LiveOpEventDto::GetCurrentPhase() const {
  constexpr int32_t none = 0, complete = 6;
  // With the states 6, 3, 0 the search starts at the 0, passes over it and returns the phase with
  // 3. The null test has to come before m_state is read.
  for (auto phase = m_phases.rbegin(); phase != m_phases.rend(); ++phase) {
    if (*phase && (*phase)->m_state != none && (*phase)->m_state != complete) return phase->get();
  }
  // An empty list ends here too, so callers must be ready for null.
  return nullptr;
}

}  // namespace mirrowen
