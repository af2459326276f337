/*
 * Hands out the component types of the tutorial screens as a span over a static array, so the span
 * stays valid for as long as the program runs.
 */
#include "meta/tutorials/ComponentTypes.h"

#include "meta/tutorials/TutorialConfigurable.h"
#include "meta/tutorials/TutorialWidgets.h"

namespace mirrowen {

std::span<const ComponentType* const> tutorialTypes() {
  static constexpr const ComponentType* types[] = {&TutorialConfigurable::Type,
                                                   &TutorialNotificationUIController::Type,
                                                   &TutorialUITrigger::Type,
                                                   &TutorialVideoPlayer::Type};
  return types;
}

}  // namespace mirrowen
