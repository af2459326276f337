#pragma once

#include <functional>

#include "foundation/EventDispatcher.h"

namespace mirrowen {

class Contexts;
class GameEntity;
class PlayerMoveEntity;
struct DragDropAction;

struct InventoryPutEvent : IEvent {};
struct InventoryRetrieveEvent : IEvent {};

// What becomes of an item that the player lets go of. The systems are asked one after the other, and the
// first that takes the drop ends it: storage, feeding a blocker or a generator, merging, changing places, and
// last the way back. The item is there when `take` is asked, but it may be dead.
using TakeDrop = std::function<bool(PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item)>;
Ref<System> AbstractDropSystem(Contexts& contexts, TakeDrop take);

// Into the storage, by its button.
Ref<System> InventoryDropSystem(Contexts& contexts);

// Two items become one. The result stands where the target stood, and is selected.
Ref<System> DragDropMergeSystem(Contexts& contexts);

// To a free cell, or in exchange with the item that stands on it.
Ref<System> DragDropSwapSystem(Contexts& contexts);

// Nobody wanted the item: it goes back to its cell, which it has never left.
Ref<System> DragDropReturnSystem(Contexts& contexts);

}  // namespace mirrowen
