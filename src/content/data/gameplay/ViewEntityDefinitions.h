#pragma once

#include "content/framework/EntityDefinitions.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class IVeskUnion;

// What is seen on a board beside its items: a sequence, an effect, the view of an item.
class ViewEntityDefinition : public AbstractEntityDefinition {
 public:
  const std::vector<Ref<AbstractComponentDefinition>>& GetComponentDefinitions() const override {
    return m_components;
  }
  AbstractEntityDefinition* GetBaseDefinition() const override { return m_baseDefinition.value(); }

  VeskItemReference<ViewEntityDefinition> m_baseDefinition;
  std::vector<Ref<AbstractComponentDefinition>> m_components;
  MIRROWEN_RECORD(ViewEntityDefinition, AbstractEntityDefinition)
};

// A scene object that lies over parts of the interface. All are loaded when the game starts.
class AbstractUIContextOverlayDefinition : public VeskTableItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_overlay;
  MIRROWEN_RECORD(AbstractUIContextOverlayDefinition, VeskTableItem)

 protected:
  AbstractUIContextOverlayDefinition() = default;
};

class UIContextOverlayDefinition : public AbstractUIContextOverlayDefinition {
  MIRROWEN_RECORD(UIContextOverlayDefinition, AbstractUIContextOverlayDefinition)
};

extern const IVeskUnion AbstractUIContextOverlayDefinitionInheritance;

}  // namespace mirrowen
