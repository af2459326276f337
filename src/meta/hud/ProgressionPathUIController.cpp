/*
 * While enabled, waits for the end of a tutorial and then sets off a trigger on the animator of
 * its own object, if there is one; disabling ends the wait.
 */
#include "meta/hud/ProgressionPathUIController.h"

#include "engine/ComponentType.h"
#include "engine/animation/Animator.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "meta/tutorials/TutorialManager.h"

namespace mirrowen {

COMPONENT_TYPE(ProgressionPathUIController, Component, ())

void ProgressionPathUIController::onEnabled() {
  Injection::Need<EventDispatcher>().Add<TutorialFinishedEvent>(*this, [this](const TutorialFinishedEvent&) {
    if (auto* animator = object().find<Animator>()) animator->setTrigger("Special Appear");
  });
}

}  // namespace mirrowen
