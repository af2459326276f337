#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class EntrypointDefinition : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_entrypointTemplate;
  int32_t m_location = 0;  // DRAFT EntrypointLocation, signed 32-bit
  MIRROWEN_RECORD(EntrypointDefinition, VeskItem)
};

class DeeplinkDefinition : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_deeplinkTemplate;
  float m_sortOrder = 0.0f;
  int32_t m_location = 0;  // DRAFT DeeplinkLocation, signed 32-bit
  MIRROWEN_RECORD(DeeplinkDefinition, VeskItem)
};

}  // namespace mirrowen
