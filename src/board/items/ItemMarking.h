#pragma once

#include "board/entities/Contexts.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// What is known of an item from the moment in which it comes: its place on its merge path, and whether a
// recipe takes it.

// Gives every item that merges its place on its merge path, in the moment in which it comes.
class MergeLevelSystem final : public System {
 public:
  explicit MergeLevelSystem(Contexts& contexts);
  void Activate() override;
  void Deactivate() override { stopListening(); }

 private:
  const Group<GameEntity>& m_matchablesWithoutAPath;
};

// Marks the items that a recipe takes, so that nothing else is ever looked up in the recipes.
Ref<System> RecipeMarkingSystem(Contexts& contexts);

// Items at the end of their merge path.
Ref<System> MaxLevelMarkingSystem(Contexts& contexts);

}  // namespace mirrowen
