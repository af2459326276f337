/*
 * Hands out a span over a static array, so the view never dangles.
 */
#include "services/ComponentTypes.h"

#include "services/providers/StandInAd.h"

namespace mirrowen {

std::span<const ComponentType* const> serviceTypes() {
  static constexpr const ComponentType* types[] = {&StandInAd::Type};
  return types;
}

}  // namespace mirrowen
