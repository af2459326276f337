/*
 * Numbers the fields of a nested patch: variants, their items, and each item's GUID and JSON text.
 */
#include "content/data/experiments/ABTestPatchData.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(ABTestItemPatchData, FIELD(0, m_itemGuid), FIELD(1, m_jsonPatch))

MIRROWEN_FIELDS(ABTestVariantPatchData, FIELD(0, m_variantId), FIELD(1, m_items))

MIRROWEN_FIELDS(ABTestPatchData, FIELD(0, m_variants))

}  // namespace mirrowen
