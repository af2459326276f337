/*
 * Gives the effort settings their field numbers, which do not follow the order of the list: the
 * multiplier stands first but has number 1.
 */
#include "content/data/gameplay/ItemEffortSettings.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(EffortGeneratorLimitSetting, FIELD(0, m_genPath), FIELD(1, m_limit))

MIRROWEN_FIELDS(ItemEffortSettings,
                FIELD(1, m_effortMultiplier),
                FIELD(0, m_sessionLength),
                FIELD(2, m_generatorLimits))

}  // namespace mirrowen
