/*
 * Numbers the fields of the trait, history and segmentation records and gives the value types
 * their union tags. A list of base references can thus hold either kind of value: in both unions,
 * tag 1 stands for the integer type and tag 2 for the float type.
 */
#include "save/records/player/SegmentationSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The id belongs to the base records, at 0. The derived ones leave that number free and begin with
// their value at 1, followed in the history types by the date at 2.
MIRROWEN_FIELDS(PlayerTraitHistoryDto, FIELD(0, m_id))

MIRROWEN_FIELDS(SegmentationModelDto,
                FIELD(0, m_segments),
                FIELD(1, m_traits).of(PlayerTraitDtoInheritance),
                FIELD(3, m_traitHistory).of(PlayerTraitHistoryDtoInheritance))

MIRROWEN_FIELDS(PlayerTraitDto, FIELD(0, m_id))

MIRROWEN_FIELDS(PlayerTraitInt, FIELD(1, m_intValue))

MIRROWEN_FIELDS(PlayerTraitFloat, FIELD(1, m_floatValue))

MIRROWEN_FIELDS(PlayerTraitIntHistoryDto, FIELD(1, m_intValue), FIELD(2, m_date))

MIRROWEN_FIELDS(PlayerTraitFloatHistoryDto, FIELD(1, m_floatValue), FIELD(2, m_date))

MIRROWEN_UNION(PlayerTraitHistoryDtoInheritance,
               {&PlayerTraitHistoryDto::Record, 0},
               {&PlayerTraitIntHistoryDto::Record, 1},
               {&PlayerTraitFloatHistoryDto::Record, 2})

MIRROWEN_UNION(PlayerTraitDtoInheritance,
               {&PlayerTraitDto::Record, 0},
               {&PlayerTraitInt::Record, 1},
               {&PlayerTraitFloat::Record, 2})

}  // namespace mirrowen
