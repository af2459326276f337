/*
 * Switches objects of a scene on and off, with an animation where there is one; a handler on the
 * same object, such as the group toggle, decides instead.
 */
#include "meta/map/MapObjectController.h"

#include "engine/ComponentType.h"
#include "engine/SceneObject.h"
#include "engine/animation/Animator.h"

namespace mirrowen {

COMPONENT_TYPE(MapObjectController, Component, (m_animator), (Appear, Disappear))
COMPONENT_TYPE(MapObjectGroupToggle, Component, (m_shownObjects, m_hiddenObjects))

void MapObjectController::Show(bool animate) {
  if (auto* better = object().find<IMapObjectShowHandler>()) return better->Show(animate);
  object().setActive(true);
  if (!m_animator) return;
  m_animator->setBool("Shown", true);
  if (!animate) m_animator->play("Idle");
}

void MapObjectController::Hide(bool animate) {
  if (auto* better = object().find<IMapObjectShowHandler>()) return better->Hide(animate);
  if (m_animator) m_animator->setBool("Shown", false);
  // An animated hide leaves the object active, so that its clip can be seen.
  if (animate && m_animator) return;
  object().setActive(false);
  if (m_animator) m_animator->play("Hidden");
}

// One call swaps both groups; members that are gone are skipped.
void MapObjectGroupToggle::setShown(bool shown) {
  for (const Weak<SceneObject>& member : m_shownObjects) {
    if (member) member->setActive(shown);
  }
  for (const Weak<SceneObject>& member : m_hiddenObjects) {
    if (member) member->setActive(!shown);
  }
}

}  // namespace mirrowen
