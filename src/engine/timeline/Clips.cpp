/*
 * Lets timeline clips act on their target or on a director as they start, run, end or are passed.
 * The animating clips compute the whole state from a point in time on each call and keep no
 * progress, so any moment can be shown directly. Clips that work on a target do nothing when it is
 * missing.
 */
#include "engine/timeline/Clips.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/RectTransform.h"

namespace engine {

COMPONENT_TYPE(AnimateClip, TimelineClip, (m_value, m_start, m_end, m_ease))
COMPONENT_TYPE(ActivateClip, TimelineClip, ())
COMPONENT_TYPE(DirectorClip, TimelineClip, ())
COMPONENT_TYPE(CallClip, TimelineClip, (m_calls))
COMPONENT_TYPE(TimeControlClip, TimelineClip, (m_action))
COMPONENT_TYPE(CascadeClip, TimelineClip, (m_wait, m_apart, m_each))

void AnimateClip::clipEnded() {
  // A clip that ends before its time is up leaves the value where the last update put it.
  if (director().time() >= m_to) show(1);
}

void AnimateClip::show(float at) {
  SceneObject* const object = target();
  if (!object) return;
  // Not clamped: from 0 to 10, an eased value of 1.1 gives 11.
  const Vector3 now = m_start + (m_end - m_start) * at;
  switch (m_value) {
    case AnimatedValue::Position:
      if (RectTransform* rect = rectOf(*object)) {
        rect->place();  // takes notice of a move before this one
        rect->m_anchoredPosition = {now.x, now.y};
      } else {
        object->place.position = now;
      }
      break;
    case AnimatedValue::Scale:
      object->place.scale = now;
      break;
    case AnimatedValue::Angle:
      object->place.rotation = turnedBy(now.x);
      break;
    case AnimatedValue::Alpha: {
      CanvasGroup* group = object->find<CanvasGroup>();
      (group ? *group : object->add<CanvasGroup>()).m_alpha = now.x;
      break;
    }
  }
}

void CascadeClip::show(float seconds) {
  SceneObject* const object = target();
  if (!object) return;
  std::vector<SceneObject*> members;
  for (SceneObject* child : object->activeChildren()) {
    const LayoutElement* element = child->find<LayoutElement>();
    // Children outside the layout keep their scale and take no turn in the cascade.
    if (!element || !element->m_ignoreLayout) members.push_back(child);
  }
  // Long lists hurry, so that all are there when the clip ends.
  const float apart =
      std::min(m_apart, (m_to - m_from - m_wait - m_each) / std::max(float(members.size()) - 1, 1.f));
  // Child i starts at i * apart. With a clip of 1 s, no wait, 0.25 s each and 31 children, apart
  // shrinks from 0.05 to 0.75 / 30 = 0.025, so the last starts at 0.75 and is done at 1. The huge
  // time given at the end clamps every way to 1.
  for (size_t i = 0; i < members.size(); ++i) {
    const float way = std::clamp((seconds - float(i) * apart) / m_each, 0.f, 1.f);
    const float size = eased(Ease::OutBack, way);
    members[i]->place.scale = {size, size, 1};
  }
}

void ActivateClip::setActive(bool active) {
  if (SceneObject* object = target()) object->setActive(active);
}

PlayableDirector* DirectorClip::nested() const {
  SceneObject* const object = target();
  PlayableDirector* const nested = object ? object->find<PlayableDirector>() : nullptr;
  // A clip whose target carries its own director would otherwise rewind and stop the timeline it
  // is part of.
  return nested == &director() ? nullptr : nested;
}

void DirectorClip::clipStarted() {
  if (PlayableDirector* director = nested()) {
    director->setTime(0);
    director->play();
  }
}

void DirectorClip::clipEnded() {
  if (PlayableDirector* director = nested()) director->stop();
}

void DirectorClip::clipPassed() {
  if (PlayableDirector* director = nested()) director->skipToEnd();
}

void CallClip::clipStarted() {
  // Runs from a copy, so a call may change m_calls.
  for (const ComponentCall& call : std::vector(m_calls)) call();
}

void TimeControlClip::clipStarted() {
  if (m_action == Action::SkipToEnd) director().setTime(m_to);
}

void TimeControlClip::clipEnded() {
  // A director that no longer plays is not sent back.
  if (m_action == Action::Loop && director().playing()) director().setTime(m_from);
}

}  // namespace engine
