#pragma once

#include "board/view/GridDecorators.h"
#include "foundation/InstancePlaceholder.h"

namespace mirrowen {

class GameEntityDefinition;

// One item that a customer wants. Its colour says whether the player has it.
class MergerUIGoalTargetItem final : public Component {
 public:
  static const ComponentType Type;

  Weak<Panel> m_backgroundImage;
  Weak<SceneObject> m_tick;
  // Seen when the item lies in the storage.
  Weak<CanvasGroup> m_storageCanvas;

  void Initialise(GameEntityDefinition& item);
  // The board's own for what is wanted and what is ready.
  void LoadColours();
  void SetBackground(ItemStatus status, bool inStorage);
  // Tells how the item is made.
  void OnItemClick();

  AbstractInstancePlaceholder* Placeholder() const { return object().find<AbstractInstancePlaceholder>(); }

 private:
  Weak<GameEntityDefinition> m_itemDefinition;
  Color m_partialColor, m_readyColor;
};

}  // namespace mirrowen
