#pragma once

#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/framework/IVeskTableItemInheritance.h"
#include "content/framework/LocString.h"

namespace mirrowen {

// A kind of board item. What it can do, its components say: its own and those of its base.
class GameEntityDefinition : public AbstractEntityDefinition, public IVeskTableItemInheritance {
 public:
  const std::vector<Ref<AbstractComponentDefinition>>& GetComponentDefinitions() const override {
    return m_components;
  }
  AbstractEntityDefinition* GetBaseDefinition() const override { return m_baseDefinition.value(); }
  VeskTableItem* GetBaseItem() const override { return m_baseDefinition.value(); }

  // The layer that the item is drawn in, or null; and that layer's order, 0 without one.
  EntityLayer* GetDepthLayer() const;
  int32_t GetDepth() const;
  // What shows the item, or null.
  ViewTemplateComponent::Definition* GetViewTemplateDefinition() const;

  LocString m_name;
  LocString m_namePlural;
  LocString m_description;
  VeskItemReference<GameEntityDefinition> m_baseDefinition;
  bool m_isAbstract = false;  // only there to be a base
  std::vector<Ref<AbstractComponentDefinition>> m_components;
  MIRROWEN_RECORD(GameEntityDefinition, AbstractEntityDefinition)
};

// Items of which two equal ones merge into the next. The place in the list is the item's level, from 0.
class GameplayMergePathDefinition : public VeskTableItem {
 public:
  // Null when the path has no such level, or its item is missing.
  GameEntityDefinition* GetDefinitionForLevel(int32_t level) const;
  // -1 when the item is not on the path.
  int32_t GetLevelForDefinition(const GameEntityDefinition* definition) const;

  std::vector<VeskItemReference<GameEntityDefinition>> m_items;
  int32_t m_extraCoinSpawnLevel = 0;  // a merge to this level or above also gives a coin; below 0, none does
  LocString m_name;
  MIRROWEN_RECORD(GameplayMergePathDefinition, VeskTableItem)
};

}  // namespace mirrowen
