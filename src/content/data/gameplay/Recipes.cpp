/*
 * Sets the stored form of recipes, whose outputs may be any kind in the layout item union.
 */
#include "content/data/gameplay/Recipes.h"

#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Base and merge recipe both use number 1, so a number is unique only within its own class.
MIRROWEN_FIELDS(AbstractRecipeDefinition,
                FIELD(1, m_output).of(LevelLayoutItemInheritance),
                FIELD(3, m_highlightColor))

MIRROWEN_FIELDS(MergeRecipeDefinition, FIELD(1, m_first), FIELD(2, m_second))

MIRROWEN_UNION(AbstractRecipeDefinitionInheritance,
               {&AbstractRecipeDefinition::Record, 0},
               {&MergeRecipeDefinition::Record, 1})

}  // namespace mirrowen
