/*
 * Registers the tip jar timer's own fields with the content framework.
 */
#include "content/data/settings/TipJarTimerDefinition.h"

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// The duration is missing from this list because m_time is registered with the base class,
// TimerDefinition.
MIRROWEN_FIELDS(TipJarTimerDefinition,
                FIELD(1, m_name),
                FIELD(2, m_description),
                FIELD(6, m_coinText),
                FIELD(3, m_rewardItems).of(RewardItemInheritance),
                FIELD(5, m_noteText),
                FIELD(7, m_prefab),
                FIELD(10, m_hudPrefab),
                FIELD(8, m_emptyIcon),
                FIELD(9, m_fullIcon))

}  // namespace mirrowen
