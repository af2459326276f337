/*
 * Assigns slots to the saved state of the store. Both state lists name a union, as their elements
 * can be of different subclasses.
 */
#include "save/records/player/MonetisationModelDto.h"

#include "content/framework/Fields.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/StorePlacementStateRecords.h"

namespace mirrowen {

// Slot 0 is deprecated but still listed; 2 and 4 are unassigned.
MIRROWEN_FIELDS(MonetisationModelDto,
                FIELD(0, m_registry).deprecated(),
                FIELD(1, m_presentationRuleStates).of(StorePresentationRuleStateDTOInheritance),
                FIELD(3, m_placementStates).of(StorePlacementStateDTOInheritance),
                FIELD(5, m_grantedTransactions))

}  // namespace mirrowen
