/*
 * Numbers the fields of a condition holder and of the error rejection records. The condition list
 * names a union because its elements are held by their base type.
 */
#include "content/data/shared/SharedValueTypes.h"

#include "content/framework/Fields.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

MIRROWEN_FIELDS(ConditionalComponentDataStructure,
                FIELD(0, m_Conditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(ErrorReportingRejectionRules,
                FIELD(0, m_rules),
                FIELD(1, m_fingerprintsToIgnore))

MIRROWEN_FIELDS(ErrorReportingRejectionRule,
                FIELD(0, m_ruleType),
                FIELD(1, m_ruleValue),
                FIELD(2, m_fingerprint))

}  // namespace mirrowen
