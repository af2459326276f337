#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class ViewEntityDefinition;

class ViewEntityDefinition : public VeskTableItem {
 public:
  VeskItemReference<ViewEntityDefinition> m_baseDefinition;
  int32_t m_components = 0;  // DRAFT vector of union values of AbstractComponentDefinition by the component-definition union EcsComponentDefinitionInheritance: the value tables
  MIRROWEN_RECORD(ViewEntityDefinition, VeskTableItem)
};

class AbstractUIContextOverlayDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_overlay;
  MIRROWEN_RECORD(AbstractUIContextOverlayDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractUIContextOverlayDefinitionInheritance;

}  // namespace mirrowen
