#pragma once

#include "content/framework/DefinedComponent.h"
#include "content/framework/VeskAssetReferenceWrapper.h"

namespace mirrowen {

class EntityLayer;
class ViewEntityDefinition;

// What nearly every board item is made of. A component without values is a flag: carrying it is all it says.

// The item takes up its cell.
class GridOccupierComponent : public DefinedComponent<GridOccupierComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// The item merges with an equal one.
class MatchableComponent : public DefinedComponent<MatchableComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

class SelectableComponent : public DefinedComponent<SelectableComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

class DraggableComponent : public DefinedComponent<DraggableComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// The item can be delivered to customers.
class CollectableComponent : public DefinedComponent<CollectableComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };
};

// Lies on a cell with other items and withholds some of their abilities: nothing under a crate merges.
class BlockerComponent : public DefinedComponent<BlockerComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    std::vector<int32_t> m_blockedComponents;  // type ids of EcsComponentDefinitionInheritance
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_blockedComponents> blockedComponents{*this};
};

// Hits that the item can take before it dies.
class HealthComponent : public DefinedComponent<HealthComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    int32_t m_startingHealth = 1;
    int32_t m_maxHealth = 4;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  // Begins as the starting health of the moment in which it is first asked for.
  int32_t currentHealth() const;
  void setCurrentHealth(int32_t health) { m_currentHealth = health; }

  Override<&Definition::m_startingHealth> startingHealth{*this};
  Override<&Definition::m_maxHealth> maxHealth{*this};

 private:
  mutable std::optional<int32_t> m_currentHealth;
};

// Where the item is drawn among those on its cell. Without a layer it takes the default one of the gameplay
// settings.
class DepthComponent : public DefinedComponent<DepthComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<EntityLayer> m_layer;
    int32_t m_offset = 0;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_layer> layer{*this};
  Override<&Definition::m_offset> offset{*this};
};

// The entity that draws the item.
class ViewEntityComponent : public DefinedComponent<ViewEntityComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    VeskItemReference<ViewEntityDefinition> m_viewEntity;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_viewEntity> viewEntity{*this};
};

// The scene object that shows the item, also outside the board.
class ViewTemplateComponent : public DefinedComponent<ViewTemplateComponent> {
 public:
  class Definition : public AbstractComponentDefinition {
   public:
    Ref<VeskAssetReferenceWrapper> m_template;
    MIRROWEN_RECORD(Definition, AbstractComponentDefinition)
  };

  Override<&Definition::m_template> viewTemplate{*this};
};

}  // namespace mirrowen
