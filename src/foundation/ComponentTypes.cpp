/*
 * Lists the component types of the foundation in a static array, which the returned span can point
 * to after the call.
 */
#include "foundation/ComponentTypes.h"

#include "foundation/InstancePlaceholder.h"

namespace mirrowen {

std::span<const ComponentType* const> foundationTypes() {
  static constexpr const ComponentType* types[] = {
      &PlaceholderLoadTracker::Type,
      &PooledInstance::Type,
      &SceneObjectInstancePlaceholder::Type,
      &SpriteInstancePlaceholder::Type,
  };
  return types;
}

}  // namespace mirrowen
