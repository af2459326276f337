/*
 * Ties the members of the hit, hammer and spawn effects, of the spawn entries and of the board
 * areas to field numbers. The numbers are unique within a table and listed in rising order. The
 * spawn effect's list also names a union for its elements, since it holds references to a base
 * type.
 */
#include "content/data/gameplay/BoardEffectsAndAreas.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

// A member added to one of these classes needs a line here, with a number that its table does not
// have yet; in this table 6 is the first one above those in use.
MIRROWEN_FIELDS(HitBoardEffect,
                FIELD(1, m_hitBlockers),
                FIELD(2, m_growLevels),
                FIELD(3, m_destroyLevels),
                FIELD(4, m_moveToTopLevels),
                FIELD(5, m_hitPowerups))

MIRROWEN_FIELDS(HammerBoardEffect,
                FIELD(1, m_hitBlockers),
                FIELD(2, m_moveToTopLevels))

MIRROWEN_FIELDS(SpawnOnBoardEffect,
                FIELD(3, m_entries).of(AbstractSpawnOnBoardEffectItemInheritance))

MIRROWEN_FIELDS(AbstractSpawnOnBoardEffectItem,
                FIELD(0, m_weight))

MIRROWEN_FIELDS(SpawnOnBoardEffectEntityItem,
                FIELD(1, m_entity))

MIRROWEN_FIELDS(BoardArea,
                FIELD(0, m_includeTriggerTile))

MIRROWEN_FIELDS(CrossBlastBoardArea,
                FIELD(1, m_horizontalWidth),
                FIELD(2, m_verticalWidth),
                FIELD(3, m_horizontalLength),
                FIELD(4, m_verticalLength))

MIRROWEN_FIELDS(LineBlastBoardArea,
                FIELD(1, m_direction),
                FIELD(2, m_length),
                FIELD(3, m_width))

MIRROWEN_FIELDS(RadiusBoardArea,
                FIELD(1, m_radius),
                FIELD(2, m_square))

MIRROWEN_UNION(BoardAreaInheritance)  // DRAFT

MIRROWEN_UNION(AbstractSpawnOnBoardEffectItemInheritance)  // DRAFT

}  // namespace mirrowen
