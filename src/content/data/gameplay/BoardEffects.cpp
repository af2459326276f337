/*
 * Numbers the fields of the board effects, of the entries that a spawn effect draws from and of
 * the board areas, and lists in three unions the types that may stand in for each base. A spawn
 * effect's entries go through one of these unions, where the number 1 means an entity entry. A
 * subclass lists only its own fields, and a type without any still gets a table, because the union
 * takes the address of its Record.
 */
#include "content/data/gameplay/BoardEffects.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Fields and union entries are numbered apart: HitBoardEffect is 2 in its union, while its first
// field is 1. The areas with fields of their own begin at 1; 0 is the trigger tile flag in the
// table of their base.
MIRROWEN_FIELDS(AbstractBoardEffect)

MIRROWEN_FIELDS(HitBoardEffect,
                FIELD(1, m_hitBlockers),
                FIELD(5, m_hitPowerups),
                FIELD(2, m_growLevels),
                FIELD(3, m_destroyLevels),
                FIELD(4, m_moveToTopLevels))

MIRROWEN_FIELDS(HammerBoardEffect, FIELD(1, m_hitBlockers), FIELD(2, m_moveToTopLevels))
MIRROWEN_FIELDS(AbstractSpawnOnBoardEffectItem, FIELD(0, m_weight))
MIRROWEN_FIELDS(SpawnOnBoardEffectEntityItem, FIELD(1, m_entity))

MIRROWEN_UNION(AbstractSpawnOnBoardEffectItemInheritance,
               {&AbstractSpawnOnBoardEffectItem::Record, 0},
               {&SpawnOnBoardEffectEntityItem::Record, 1})

MIRROWEN_FIELDS(SpawnOnBoardEffect, FIELD(3, m_entries).of(AbstractSpawnOnBoardEffectItemInheritance))

MIRROWEN_UNION(AbstractBoardEffectInheritance,
               {&AbstractBoardEffect::Record, 0},
               {&HitBoardEffect::Record, 2},
               {&SpawnOnBoardEffect::Record, 3},
               {&HammerBoardEffect::Record, 4})

MIRROWEN_FIELDS(BoardArea, FIELD(0, m_includeTriggerTile))

MIRROWEN_FIELDS(CrossBlastBoardArea,
                FIELD(1, m_horizontalWidth),
                FIELD(2, m_verticalWidth),
                FIELD(3, m_horizontalLength),
                FIELD(4, m_verticalLength))

MIRROWEN_FIELDS(FullBoardBlastBoardArea)
MIRROWEN_FIELDS(RadiusBoardArea, FIELD(1, m_radius), FIELD(2, m_square))
MIRROWEN_FIELDS(LineBlastBoardArea, FIELD(1, m_direction), FIELD(2, m_length), FIELD(3, m_width))
MIRROWEN_FIELDS(SingleTargetBlastBoardArea)

MIRROWEN_UNION(BoardAreaInheritance,
               {&BoardArea::Record, 0},
               {&CrossBlastBoardArea::Record, 1},
               {&FullBoardBlastBoardArea::Record, 2},
               {&RadiusBoardArea::Record, 3},
               {&LineBlastBoardArea::Record, 4},
               {&SingleTargetBlastBoardArea::Record, 5})

}  // namespace mirrowen
