#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// No database holds loading screens yet.
class LoadingScreenDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  MIRROWEN_RECORD(LoadingScreenDefinition, VeskTableItem)
};

}  // namespace mirrowen
