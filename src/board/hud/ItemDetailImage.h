#pragma once

#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class GameEntityDefinition;
class RewardImageDisplay;
class SpawnDefinitionItem;

// Without those that content lacks.
std::vector<const GameEntityDefinition*> ItemsOf(const SpawnDefinitionItem& group);

// Shows an item, or several that a generator gives together, to a player who may not have found them yet.
class ItemDetailImage final : public Component {
 public:
  enum class GameplayItemUIState : int32_t { Unlocked, Current, Locked };

  static const ComponentType Type;

  Weak<RewardImageDisplay> m_rewardImageDisplay;
  // One that is yet to be found; the one that everything is about; one that others follow.
  Weak<SceneObject> m_lockedMark, m_currentMark, m_arrow;
  // One that can be cooked with, as on the board.
  Weak<Image> m_recipeIcon;

  void Initialize(const GameEntityDefinition& item, GameplayItemUIState state, bool showArrow);
  void Initialize(const SpawnDefinitionItem& group, GameplayItemUIState state, bool showArrow);

 private:
  void show(const std::vector<const GameEntityDefinition*>& items, GameplayItemUIState state, bool showArrow);
};

}  // namespace mirrowen
