#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class EntityLayer;
class ViewEntityDefinition;


// DRAFT nested in ViewEntityComponent
class ViewEntityComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<ViewEntityDefinition> m_viewEntity;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ViewTemplateComponent
class ViewTemplateComponent {
 public:
  class Definition : public VeskItem {
   public:
    Ref<VeskAssetReferenceWrapper> m_template;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in DepthComponent
class DepthComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<EntityLayer> m_layer;
    int32_t m_offset = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in HealthComponent
class HealthComponent {
 public:
  class Definition : public VeskItem {
   public:
    int32_t m_startingHealth = 1;
    int32_t m_maxHealth = 4;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
