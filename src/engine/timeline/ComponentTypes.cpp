/*
 * Lists the component types of the timeline in a static array, so the span handed out stays valid
 * after the call.
 */
#include "engine/timeline/ComponentTypes.h"

#include "engine/timeline/Clips.h"

namespace engine {

std::span<const ComponentType* const> timelineTypes() {
  static constexpr const ComponentType* types[] = {
      &ActivateClip::Type,
      &AnimateClip::Type,
      &CallClip::Type,
      &CascadeClip::Type,
      &DirectorClip::Type,
      &PlayableDirector::Type,
      &TimeControlClip::Type,
  };
  return types;
}

}  // namespace engine
