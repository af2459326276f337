/*
 * Collects the recipes of the content once and searches that list from the front for each
 * question. Items are compared by address, so callers must pass the definitions of the content
 * itself and not copies.
 */
#include "board/items/RecipeModel.h"

#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/Recipes.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

// Adds to the list without clearing it, so Destroy has to come before a second call, or the
// recipes would be there twice.
void RecipeModel::Initialize() {
  const GameplayDatabase* content = CMS::gameplay();
  if (!content) return;
  for (AbstractRecipeDefinition& recipe : *content->m_recipeDefinitions) m_allRecipes.push_back(&recipe);
}

MergeRecipeDefinition* RecipeModel::HasMergePathRecipeForEntities(const GameEntityDefinition& first,
                                                                  const GameEntityDefinition& second) const {
  for (const Weak<AbstractRecipeDefinition>& recipe : m_allRecipes) {
    auto* merge = dynamic_cast<MergeRecipeDefinition*>(recipe.get());
    if (!merge) continue;
    const GameEntityDefinition* a = merge->m_first.value();
    const GameEntityDefinition* b = merge->m_second.value();
    // Both sides must fit: two of the same item match just a recipe that names that item twice.
    if ((a == &first && b == &second) || (a == &second && b == &first)) return merge;
  }
  return nullptr;
}

std::vector<AbstractRecipeDefinition*> RecipeModel::GetRecipesForEntity(
    const GameEntityDefinition& item) const {
  std::vector<AbstractRecipeDefinition*> recipes;
  for (const Weak<AbstractRecipeDefinition>& recipe : m_allRecipes) {
    if (!recipe) continue;
    const std::vector<GameEntityDefinition*> components = recipe->GetRecipeComponents();
    // A recipe that needs the item twice is still given once.
    if (contains(components, &item)) recipes.push_back(recipe.get());
  }
  return recipes;
}

}  // namespace mirrowen
