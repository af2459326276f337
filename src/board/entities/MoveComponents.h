#pragma once

// What holds the tree of a move together.

#include <cstdint>
#include <vector>

#include "board/entities/EntityList.h"
#include "engine/Math.h"

namespace mirrowen {

class GameEntity;
class PlayerMoveEntity;
class ViewEntity;

struct RootComponent {};
struct ParentComponent {
  Weak<PlayerMoveEntity> entity;
};
// The children, in the order in which they were added.
struct ActionsComponent {
  EntityList<PlayerMoveEntity> entities;
};
// An action of its own right: it is complete when nothing locks it any more, whatever its own actions do.
struct PrimaryComponent {};
struct CompletedComponent {};
// The item that the node is about; its sequence plays there.
struct TargetComponent {
  Weak<GameEntity> entity;
};
// Items that keep cells free for this node.
struct PlaceholdersComponent {
  EntityList<GameEntity> entities;
};
// The cells that an effect has reached, for those who look into what it did.
struct InvolvedTilesComponent {
  std::vector<Vector2Int> tiles;
};
// The sequence that plays the node, which takes no further actions from then on.
struct SequenceOwnerComponent {
  Weak<ViewEntity> entity;
};

// Actions that one check has added to the node. They go together with the checked one when a later check
// refuses it.
struct CompositeCheckAction {
  std::vector<size_t> compositeActions;
};
struct ConsumeTargets {
  EntityList<GameEntity> targets;
};

// The items that a booster may act on.
struct PlayerMoveBoosterQuery {
  EntityList<GameEntity> entities;
};
struct CloneBoosterQueryComponent : PlayerMoveBoosterQuery {};
struct SplitBoosterQueryComponent : PlayerMoveBoosterQuery {};
struct InstantTimeSkipGeneratorQueryComponent : PlayerMoveBoosterQuery {};

}  // namespace mirrowen
