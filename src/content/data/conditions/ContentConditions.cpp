/*
 * Ties the members of the experiment, end-of-content and variable rules to their numbers in
 * content.
 */
#include "content/data/conditions/ContentConditions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The number counts, not the place in the list: m_logic is 2 though it stands last.
MIRROWEN_FIELDS(ABTestCondition, FIELD(1, m_abTestId), FIELD(3, m_abTestVariantId), FIELD(2, m_logic))

MIRROWEN_FIELDS(EndOfContentCondition,
                FIELD(1, m_currentlyAtEndOfContent),
                FIELD(2, m_currentlyAtEndOfContentDay),
                FIELD(3, m_hasSeenEndOfContent),
                FIELD(4, m_negateLogic))

MIRROWEN_FIELDS(IdentifiedVariableCondition, FIELD(1, m_variableIdentifier), FIELD(2, m_logic))

}  // namespace mirrowen
