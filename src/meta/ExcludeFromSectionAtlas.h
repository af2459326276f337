#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

// On an object of the map whose picture is not part of its section's atlas.
class ExcludeFromSectionAtlas final : public Component {
 public:
  static const ComponentType Type;
};

}  // namespace mirrowen
