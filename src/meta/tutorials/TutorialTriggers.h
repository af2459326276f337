#pragma once

#include <string>

#include "foundation/Engine.h"

namespace mirrowen {

class BoardDefinition;
class IGridHandler;
class MergerUIGoalsController;
class TutorialDefinition;
class TutorialTriggerDefinition;
class VeskItem;
enum class TutorialUILayer : int32_t;
struct UILayerDefinition;

// Knows whether the moment for a tutorial has come.
struct TutorialTriggers {
  // All of its triggers hold. Never for a tutorial without any, which only others start.
  static bool CanTutorialTrigger(const TutorialDefinition& tutorial);
  static bool IsAvailable(const TutorialTriggerDefinition& trigger);
  static bool IsPlayed(const VeskItem& trigger);

  // What triggers and conditions both ask. Null while that board, or any, isn't open and ready.
  static const IGridHandler* OpenBoard(const BoardDefinition* wanted = nullptr);
  static bool IsBoardFull(const BoardDefinition* wanted = nullptr);
  // Or a higher one, counted from 0.
  static bool HasPlayerLevel(int32_t least);
  // Nothing happens that the player wants to see to its end: no finger holds anything, no move is being
  // shown, no reward flies, and no other board is on its way.
  static bool IsCalm();

  static const UILayerDefinition& LayerOf(TutorialUILayer layer);
  // Content names objects by a part of their name, in whatever letters. Blanks name any.
  static bool IsNamed(const SceneObject& object, const std::string& part);
  // Those of the open board, or null.
  static MergerUIGoalsController* Customers();
};

}  // namespace mirrowen
