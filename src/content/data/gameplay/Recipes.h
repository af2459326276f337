#pragma once

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "engine/Math.h"

namespace mirrowen {

class IVeskUnion;
class LevelLayoutItem;

// Different items that make something new together. Their ingredients carry an icon in the recipe's colour.
class AbstractRecipeDefinition : public VeskTableItem {
 public:
  // The ingredients, null where one is missing.
  virtual std::vector<GameEntityDefinition*> GetRecipeComponents() const { return {}; }

  std::vector<Ref<LevelLayoutItem>> m_output;
  Color m_highlightColor;
  MIRROWEN_RECORD(AbstractRecipeDefinition, VeskTableItem)

 protected:
  AbstractRecipeDefinition() = default;
};

// Merges two items in either order.
class MergeRecipeDefinition : public AbstractRecipeDefinition {
 public:
  std::vector<GameEntityDefinition*> GetRecipeComponents() const override {
    return {m_first.value(), m_second.value()};
  }

  VeskItemReference<GameEntityDefinition> m_first;
  VeskItemReference<GameEntityDefinition> m_second;
  MIRROWEN_RECORD(MergeRecipeDefinition, AbstractRecipeDefinition)
};

extern const IVeskUnion AbstractRecipeDefinitionInheritance;

}  // namespace mirrowen
