/*
 * Answers questions about one merge path from its content definition, which is held weakly. Once
 * the definition has gone, the path acts as an empty one: no id, no levels, null items and -1 for
 * level numbers. MergeLevelComponent ties an item to its path and level, and asks the path where
 * it ends and what comes next.
 */
#include "board/items/MergePath.h"

#include <algorithm>

#include "board/RandomNumberGenerators.h"
#include "board/entities/GameComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "foundation/Injection.h"

namespace mirrowen {

static bool hasCustomerTarget(const GameplayMergePathDefinition& path) {
  return std::ranges::any_of(path.m_items, [](const auto& reference) {
    const GameEntityDefinition* item = reference.value();
    return item && item->HasComponentDefinition<CustomerTargetComponent::Definition>();
  });
}

// Inside the initialisers the name means the parameter, not the weak member. The customer flag is
// worked out once here and does not follow later changes of the content.
MergePath::MergePath(GameplayMergePathDefinition& definition)
    : definition(&definition), isCustomerTargetPath(hasCustomerTarget(definition)) {}

const std::string& MergePath::id() const {
  static const std::string none;
  return definition ? definition->id() : none;
}

int32_t MergePath::LevelCount() const { return definition ? int32_t(definition->m_items.size()) : 0; }

GameEntityDefinition* MergePath::GetDefinitionAtLevel(int32_t level) const {
  return definition ? definition->GetDefinitionForLevel(level) : nullptr;
}

GameEntityDefinition* MergePath::GetDefinitionAtRandomLevel() const {
  return GetDefinitionAtLevel(Injection::Need<RandomNumberGenerators>().misc.GetInt(LevelCount()));
}

int32_t MergePath::GetLevelNumber(const GameEntityDefinition& item) const {
  return definition ? definition->GetLevelForDefinition(&item) : -1;
}

int32_t MergePath::GetExtraCoinSpawnLevel() const {
  return definition ? definition->m_extraCoinSpawnLevel : -1;
}

// With products at levels 3 and 5 this gives 3.
int32_t MergePath::StoreFirstProductLevel() const {
  for (int32_t level = 0; level < LevelCount(); ++level) {
    const GameEntityDefinition* item = GetDefinitionAtLevel(level);
    if (item && item->HasComponentDefinition<StoreProductComponent::Definition>()) return level;
  }
  return 0;
}

// Levels start at 0, so level 7 is the last of a path with 8.
bool MergeLevelComponent::IsMaxLevel() const { return path && level + 1 == path->LevelCount(); }

// From level 7 of 8 this asks for level 8, which is outside the path and gives null.
GameEntityDefinition* MergeLevelComponent::GetNextLevel() const {
  return path ? path->GetDefinitionAtLevel(level + 1) : nullptr;
}

}  // namespace mirrowen
