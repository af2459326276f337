/*
 * Numbers the stored members of a phase record from 0 to 3, so that saves can find them.
 */
#include "save/records/economy/LiveOpPhaseDto.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(LiveOpPhaseDto,
                FIELD(0, m_dep_phaseType),
                FIELD(1, m_state),
                FIELD(2, m_startPopupSeen),
                FIELD(3, m_startTime))

MIRROWEN_UNION(LiveOpPhaseDtoInheritance)  // DRAFT

}  // namespace mirrowen
