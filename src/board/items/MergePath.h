#pragma once

#include <string>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class GameEntityDefinition;
class GameplayMergePathDefinition;

// The way of an item from a seedling to a bouquet: two of one level merge into one of the next. The first
// level is 0.
class MergePath : public Object {
 public:
  explicit MergePath(GameplayMergePathDefinition& definition);

  const Weak<GameplayMergePathDefinition> definition;
  // What the generators on this path can give. Empty for all other paths.
  std::vector<MergePath*> generatedPaths;
  // Customers may want items of it.
  const bool isCustomerTargetPath;

  const std::string& id() const;
  int32_t LevelCount() const;
  // Null outside the path, and where content lacks the item.
  GameEntityDefinition* GetDefinitionAtLevel(int32_t level) const;
  GameEntityDefinition* GetDefinitionAtRandomLevel() const;
  // -1 for an item that is not on it.
  int32_t GetLevelNumber(const GameEntityDefinition& item) const;
  bool IsMaxLevel(const GameEntityDefinition& item) const { return GetLevelNumber(item) + 1 == LevelCount(); }
  int32_t GetExtraCoinSpawnLevel() const;
  // The first that shops have; 0 also when they have none.
  int32_t StoreFirstProductLevel() const;
};

}  // namespace mirrowen
