#include "content/data/gameplay/ItemEffortSettings.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(ItemEffortSettings,
                FIELD(0, m_sessionLength),
                FIELD(1, m_effortMultiplier),
                FIELD(2, m_generatorLimits))

MIRROWEN_FIELDS(EffortGeneratorLimitSetting,
                FIELD(0, m_genPath),
                FIELD(1, m_limit))

}  // namespace mirrowen
