/*
 * Registers the rejection rules' fields with the content framework; matching reports against the
 * rules is not done here.
 */
#include "content/data/shared/ErrorReportingRejectionRules.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ErrorReportingRejectionRule,
                FIELD(0, m_ruleType),
                FIELD(1, m_ruleValue),
                FIELD(2, m_fingerprint))

MIRROWEN_FIELDS(ErrorReportingRejectionRules, FIELD(0, m_rules), FIELD(1, m_fingerprintsToIgnore))

}  // namespace mirrowen
