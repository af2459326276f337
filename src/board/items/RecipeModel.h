#pragma once

#include <vector>

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class AbstractRecipeDefinition;
class GameEntityDefinition;
class MergeRecipeDefinition;

// Knows which items make something new together.
class RecipeModel final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  void Initialize() override;
  void Destroy() override { m_allRecipes.clear(); }

  // The first recipe of exactly these two, in either order, or null.
  MergeRecipeDefinition* HasMergePathRecipeForEntities(const GameEntityDefinition& first,
                                                       const GameEntityDefinition& second) const;
  // Those that the item goes into.
  std::vector<AbstractRecipeDefinition*> GetRecipesForEntity(const GameEntityDefinition& item) const;

 private:
  std::vector<Weak<AbstractRecipeDefinition>> m_allRecipes;
};

}  // namespace mirrowen
