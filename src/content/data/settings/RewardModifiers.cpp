#include "content/data/settings/RewardModifiers.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/settings/RewardConversions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(RewardModifierDefinition,
                FIELD(6, m_modifierType),
                FIELD(1, m_rewardSource),
                FIELD(7, m_rewardQueuePriority),
                FIELD(2, m_conditions).of(DataConditionInheritance),
                FIELD(4, m_conversion).of(RewardConversionInheritance))

MIRROWEN_FIELDS(GlobalRewardModifiers, FIELD(0, m_endOfContentModifiers))

}  // namespace mirrowen
