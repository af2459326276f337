#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// What the player sees first: the name of the game over the bay at sunrise, and the flowers that it begins
// with.
class TitleScene final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onCreated() override;
};

}  // namespace mirrowen
