#pragma once

#include "content/framework/DefinedComponent.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Math.h"

namespace mirrowen {

class ViewEntityDefinition;

// How the item fires and how it is collected, where it has a sequence of its own for that.
class PowerupSequenceComponent : public DefinedComponent<PowerupSequenceComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<ViewEntityDefinition> m_sequenceEntity;
    Ref<VeskAssetReferenceWrapper> m_sequenceTemplate;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_sequenceEntity> sequenceEntity{*this};
  Override<&Definition::m_sequenceTemplate> sequenceTemplate{*this};
};

class CollectionSequenceComponent : public DefinedComponent<CollectionSequenceComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<ViewEntityDefinition> m_sequenceEntity;
    Ref<VeskAssetReferenceWrapper> m_sequenceTemplate;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_sequenceEntity> sequenceEntity{*this};
  Override<&Definition::m_sequenceTemplate> sequenceTemplate{*this};
};

// The item attaches itself to the first fitting one on its cell and follows it; with none there, it dies.
class FollowAttachComponent : public DefinedComponent<FollowAttachComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// Which of its pictures the item shows.
class SpriteChooserComponent : public DefinedComponent<SpriteChooserComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  int32_t spriteIndex = 0;
};

enum class PortalFunction : int32_t {
  Entrance = 0,
  Exit = 1,
};

class PortalComponent : public DefinedComponent<PortalComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    PortalFunction m_function = PortalFunction::Entrance;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_function> function{*this};
};

// Items that move into the portal's cell shrink on the way, to the given scale.
class ViewPortalComponent : public DefinedComponent<ViewPortalComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    Vector3 m_entranceOffset;
    float m_scaleShrink = 0;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_entranceOffset> entranceOffset{*this};
  Override<&Definition::m_scaleShrink> scaleShrink{*this};
};

// Nothing reads it.
class CullingComponent : public DefinedComponent<CullingComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::string m_layerName;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_layerName> layerName{*this};
};

// The item stays where it is when a merge beside it pushes others away.
class IgnoreImpulseComponent : public DefinedComponent<IgnoreImpulseComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

}  // namespace mirrowen
