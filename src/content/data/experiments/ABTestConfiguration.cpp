#include "content/data/experiments/ABTestConfiguration.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ABTestVariantReRollSettings, FIELD(0, m_rollWeights))

MIRROWEN_FIELDS(ABTestAbstractVariantConfiguration,
                FIELD(0, m_weight),
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_trackingStartConditions).of(DataConditionInheritance),
                FIELD(5, m_reRollSetting))

MIRROWEN_FIELDS(ABTestControlVariantConfiguration)

MIRROWEN_FIELDS(experiments::ABTestVariantConfiguration, FIELD(1, m_variantId))

MIRROWEN_UNION(ABTestAbstractVariantConfigurationInheritance,
               {&ABTestAbstractVariantConfiguration::Record, 0},
               {&ABTestControlVariantConfiguration::Record, 1},
               {&experiments::ABTestVariantConfiguration::Record, 2})

MIRROWEN_FIELDS(ABTestConfiguration,
                FIELD(0, m_testId),
                FIELD(1, m_enabled),
                FIELD(2, m_assignment),
                FIELD(3, m_variantList).of(ABTestAbstractVariantConfigurationInheritance),
                FIELD(5, m_startConditions).of(DataConditionInheritance),
                FIELD(7, m_endConditions).of(DataConditionInheritance),
                FIELD(9, m_trackingStartConditions).of(DataConditionInheritance),
                FIELD(11, m_revision))

MIRROWEN_FIELDS(ABTestManagerConfiguration, FIELD(0, m_testList))

}  // namespace mirrowen
