#include "content/data/gameplay/BoardItemDefinitions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(GameEntityDefinition,
                FIELD(1, m_baseDefinition),
                FIELD(2, m_components),
                FIELD(4, m_isAbstract),
                FIELD(5, m_name),
                FIELD(6, m_description),
                FIELD(7, m_namePlural))

MIRROWEN_FIELDS(GameplayMergePathDefinition,
                FIELD(1, m_items),
                FIELD(3, m_extraCoinSpawnLevel),
                FIELD(4, m_name))

}  // namespace mirrowen
