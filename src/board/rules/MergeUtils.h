#pragma once

#include <vector>

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntity;
class GameGridNode;
class LevelLayoutItem;
class MergeRecipeDefinition;

enum class MergeType : int32_t { Normal, Recipe };

// What two items make of each other.
struct MergeResultData {
  bool success = false;
  MergeType type = MergeType::Normal;
  GameEntity* sourceEntity = nullptr;
  GameEntity* targetEntity = nullptr;
  std::vector<Ref<LevelLayoutItem>> resultEntity;
  GameGridNode* nodeTarget = nullptr;             // the target's cell, where the result will stand
  MergeRecipeDefinition* mergePayload = nullptr;  // of a recipe
};

// Which items merge: two equal ones into the next of their path, or the two ingredients of a recipe.
class MergeUtils {
 public:
  // What a drop of the item at that point (in cells) merges with: the item on the cell itself, or else the
  // first of its eight neighbours whose centre is near enough.
  static MergeResultData FindNodeMergeInRange(GameEntity& source,
                                              GameGridNode& node,
                                              Vector2 currentPosition);
  static MergeResultData EvaluateNodeMerge(GameEntity& source, GameGridNode& node);

  static MergeResultData CanEntitiesMerge(GameEntity& lhs, GameEntity& rhs);
  static bool CanEntitiesNormalMerge(const GameEntity& lhs, const GameEntity& rhs);
  // What is left in it stays in it: it no longer merges.
  static bool IsOpenedChest(const GameEntity& item);
  // They are alike, but one of them is a chest that has been opened.
  static bool IsKeptByOpenedChest(const GameEntity& lhs, const GameEntity& rhs);
  // The recipe that takes both, or null.
  static MergeRecipeDefinition* CanEntitiesRecipeMerge(const GameEntity& lhs, const GameEntity& rhs);

  // The bubble around an item, or null.
  static GameEntity* IsItemInBubble(const GameEntity& item);
};

}  // namespace mirrowen
