#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class BoardDefinition;
class EntrypointPlaceholder;
class IGridHandler;
class MergerUIGoalsController;
class TutorialDefinition;
class TutorialTriggerDefinition;
class VeskTableItem;

// Knows whether the moment for a tutorial has come.
struct TutorialTriggers {
  // All of its triggers hold. Never for a tutorial without any, which only others start.
  static bool CanTutorialTrigger(const TutorialDefinition& tutorial);
  static bool IsAvailable(const TutorialTriggerDefinition& trigger);

  // What triggers and conditions both ask. Null while that board, or any, isn't open and ready.
  static const IGridHandler* OpenBoard(const BoardDefinition* wanted = nullptr);
  static bool IsBoardFull(const BoardDefinition* wanted = nullptr);
  // Nothing happens that the player wants to see to its end: no finger holds anything, no move is being
  // shown, and no reward flies.
  static bool IsCalm();

  // What stands for a row of content in the running game: the order, the customer. Null for none.
  static const Object* FindContextObject(VeskTableItem* row);
  // Where that stands on the screen, or null.
  static SceneObject* FindElement(VeskTableItem& row);
  // The button in town that opens what the row names, or null.
  static EntrypointPlaceholder* FindEntryPoint(VeskTableItem* row);
  // Those of the open board, or null.
  static MergerUIGoalsController* Customers();
};

}  // namespace mirrowen
