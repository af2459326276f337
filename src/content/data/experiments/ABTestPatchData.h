#pragma once

#include "content/framework/VeskItem.h"
#include "engine/Guid.h"

namespace mirrowen {

class ABTestItemPatchData : public VeskItem {
 public:
  Guid m_itemGuid;
  std::string m_jsonPatch;
  MIRROWEN_RECORD(ABTestItemPatchData, VeskItem)
};

class ABTestVariantPatchData : public VeskItem {
 public:
  std::string m_variantId;
  std::vector<Ref<ABTestItemPatchData>> m_items;
  MIRROWEN_RECORD(ABTestVariantPatchData, VeskItem)
};

// What the variants of one A/B test change in the content. The backend delivers it as a text.
class ABTestPatchData : public VeskItem {
 public:
  std::vector<Ref<ABTestVariantPatchData>> m_variants;
  MIRROWEN_RECORD(ABTestPatchData, VeskItem)
};

}  // namespace mirrowen
