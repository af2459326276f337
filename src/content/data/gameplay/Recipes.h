#pragma once

#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class GameEntityDefinition;
class LevelLayoutItem;


class AbstractRecipeDefinition : public VeskTableItem {
 public:
  std::vector<Ref<LevelLayoutItem>> m_output;
  Color m_highlightColor;  // DRAFT absent: (0, 0, 0, 0)
  MIRROWEN_RECORD(AbstractRecipeDefinition, VeskTableItem)
};

class MergeRecipeDefinition : public VeskTableItem {
 public:
  VeskItemReference<GameEntityDefinition> m_first;
  VeskItemReference<GameEntityDefinition> m_second;
  MIRROWEN_RECORD(MergeRecipeDefinition, VeskTableItem)
};

extern const IVeskUnion AbstractRecipeDefinitionInheritance;

}  // namespace mirrowen
