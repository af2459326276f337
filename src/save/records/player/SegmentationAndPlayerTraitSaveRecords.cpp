/*
 * Numbers the fields of the segmentation records, where current traits and their history are
 * separate lists, each with a union of its own.
 */
#include "save/records/player/SegmentationAndPlayerTraitSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// PlayerTraitHistoryDto contributes no fields. The value records begin at 1, and
// SegmentationModelDto skips 2 after m_traits, which goes through a union.
MIRROWEN_FIELDS(PlayerTraitHistoryDto)

MIRROWEN_FIELDS(SegmentationModelDto,
                FIELD(0, m_segments),
                FIELD(1, m_traits).of(PlayerTraitDtoInheritance),
                FIELD(3, m_traitHistory).of(PlayerTraitHistoryDtoInheritance))

MIRROWEN_FIELDS(PlayerTraitDto,
                FIELD(0, m_id))

MIRROWEN_FIELDS(PlayerTraitInt,
                FIELD(1, m_intValue))

MIRROWEN_FIELDS(PlayerTraitIntHistoryDto,
                FIELD(1, m_intValue),
                FIELD(2, m_date))

MIRROWEN_UNION(PlayerTraitHistoryDtoInheritance)  // DRAFT

MIRROWEN_UNION(PlayerTraitDtoInheritance)  // DRAFT

}  // namespace mirrowen
