#include "content/data/gameplay/LevelLayoutItems.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(LevelLayoutItem,
                FIELD(0, m_position))

MIRROWEN_FIELDS(MergePathLevelLayoutItem,
                FIELD(1, m_level),
                FIELD(2, m_mergePath))

MIRROWEN_FIELDS(SkinnedMergePathLevelLayoutItem,
                FIELD(1, m_mergePathId),
                FIELD(2, m_level))

MIRROWEN_FIELDS(GameEntityLevelLayoutItem,
                FIELD(1, m_entity),
                FIELD(2, m_health))

MIRROWEN_FIELDS(SpriteChooserLevelLayoutItem,
                FIELD(1, m_entity),
                FIELD(2, m_spriteIndex))

MIRROWEN_UNION(LevelLayoutItemInheritance)  // DRAFT

}  // namespace mirrowen
