#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class ViewEntityDefinition;


// DRAFT nested in PowerupSequenceComponent
class PowerupSequenceComponent {
 public:
  class Definition : public VeskItem {
   public:
    VeskItemReference<ViewEntityDefinition> m_sequenceEntity;
    Ref<VeskAssetReferenceWrapper> m_sequenceTemplate;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in CullingComponent
class CullingComponent {
 public:
  class Definition : public VeskItem {
   public:
    std::string m_layerName;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

// DRAFT nested in ViewPortalComponent
class ViewPortalComponent {
 public:
  class Definition : public VeskItem {
   public:
    Vector3 m_entranceOffset;
    float m_scaleShrink = 0;
    MIRROWEN_RECORD(Definition, VeskItem)
  };
};

}  // namespace mirrowen
