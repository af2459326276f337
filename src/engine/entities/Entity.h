#pragma once

#include "engine/Event.h"

namespace engine {

// What all entities have in common, whichever context they live in. Their memory is used again for others, so
// whoever keeps one past a call listens for its end.
class Entity : public Object {
 public:
  // Raised once for each life, while the entity can still be read.
  Event<Entity&> onDestroyed;
};

}  // namespace engine
