/*
 * Turns the current step of a lesson into one gesture of the finger. doAsShown() looks in the step
 * for a drag, then for a click that it waits for, then for an arrow, and tries the first that it
 * finds. Object keys are resolved through the active tutorial at each try.
 */
#include "support/Pupil.h"

#include "content/data/tutorials/TutorialDefinitions.h"
#include "content/data/tutorials/TutorialScreenCommands.h"
#include "engine/canvas/Button.h"
#include "foundation/Injection.h"
#include "meta/tutorials/TutorialManager.h"
#include "meta/tutorials/TutorialObjectHandler.h"

namespace mirrowen {

static const TutorialState* current() {
  const auto* const lessons = Injection::Get<TutorialManager>();
  return lessons && lessons->hasActiveTutorial() ? lessons->activeTutorial() : nullptr;
}

std::string Pupil::lesson() { return current() ? current()->id() : ""; }

static Vector2 middleOf(const ITutorialObjectHandler& object) {
  const Rect area = object.GetScreenArea();
  return {area.x + area.width / 2, area.y + area.height / 2};
}

// Needs a lesson that is on, which doAsShown() has checked before.
bool Pupil::tap(const std::string& key) {
  const ITutorialObjectHandler* const object = current()->FindTutorialObject(key);
  if (!object) return false;
  const Button* const button = object->GetButton();
  m_finger.tap(button ? Finger::middleOf(button->object()) : middleOf(*object));
  return true;
}

bool Pupil::doAsShown() {
  const TutorialStep* const step = current() ? current()->step() : nullptr;
  if (!step) return false;
  for (const Ref<TutorialCommand>& command : step->m_commands) {
    const auto* const way = dynamic_cast<const TutorialCommandAnimateAcrossGridTiles*>(command.get());
    const auto* const from = way ? current()->FindTutorialObject(way->m_startObjectKey) : nullptr;
    const auto* const to = way ? current()->FindTutorialObject(way->m_endObjectKey) : nullptr;
    // A way with an end that can't be found is passed over, and a later one may still do.
    if (!from || !to) continue;
    m_finger.drag(middleOf(*from), middleOf(*to));
    return true;
  }
  for (const Ref<TutorialCondition>& condition : step->m_condition) {
    // The first click decides: if its object isn't there, the answer is false and no arrow is
    // tried.
    if (const auto* const wanted = dynamic_cast<const TutorialConditionClicked*>(condition.get()))
      return tap(wanted->m_objectKey);
  }
  for (const Ref<TutorialCommand>& command : step->m_commands) {
    if (const auto* const arrow = dynamic_cast<const TutorialCommandShowArrow*>(command.get()))
      return tap(arrow->m_objectKey);
  }
  return false;
}

}  // namespace mirrowen
