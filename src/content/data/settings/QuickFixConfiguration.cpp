/*
 * Numbers the fields of a content correction and of its single row changes.
 */
#include "content/data/settings/QuickFixConfiguration.h"

#include "content/data/conditions/DataCondition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// One patch pairs a row's Guid with its JSON change.
MIRROWEN_FIELDS(QuickFixPatchData, FIELD(0, m_itemGuid), FIELD(1, m_jsonPatch))

MIRROWEN_FIELDS(QuickFixConfiguration,
                FIELD(0, m_id),
                FIELD(1, m_conditions).of(DataConditionInheritance),
                FIELD(3, m_items),
                FIELD(4, m_csvData))

}  // namespace mirrowen
