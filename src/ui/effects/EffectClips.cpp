/*
 * Timeline clips that act on a component of their target: one launches a tweener, the other
 * scrolls a view itself from update to update. Both look their component up afresh at each call
 * and do nothing when it is missing.
 */
#include "ui/effects/EffectClips.h"

#include "engine/ComponentType.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "ui/effects/AbstractTweener.h"
#include "ui/effects/ScrollUtilities.h"

namespace mirrowen {

COMPONENT_TYPE(TweenerClip, TimelineClip, (m_tweenEase, m_keepEase, m_ignoreWhenDisabled))
COMPONENT_TYPE(ScrollRectScrollClip, TimelineClip, (m_targetTransform, m_easing))

template <class T>
static T* targetOf(const TimelineClip& clip) {
  const SceneObject* object = clip.target();
  return object ? object->find<T>() : nullptr;
}

// Tries again at each update until the tweener can be launched, then m_executed bars it until the
// clip next starts.
void TweenerClip::clipUpdated() {
  auto* tweener = targetOf<AbstractTweener>(*this);
  if (m_executed || !tweener) return;
  if (m_ignoreWhenDisabled && !tweener->object().activeInHierarchy()) return;
  m_executed = true;
  tweener->m_delay = 0;
  // Overwrites the tweener's own settings, and they stay so afterwards. A clip from 2 to 3.5 gives
  // a flight of 1.5 seconds.
  tweener->m_duration = m_to - m_from;
  if (!m_keepEase) tweener->m_ease = m_tweenEase;
  tweener->StartFly();
}

void TweenerClip::clipPassed() {
  if (auto* tweener = targetOf<AbstractTweener>(*this)) tweener->SetProgress(1);
}

void ScrollRectScrollClip::clipStarted() {
  const auto* view = targetOf<ScrollView>(*this);
  if (view && view->m_content) m_sourcePosition = view->m_content->m_anchoredPosition.x;
}

void ScrollRectScrollClip::clipEnded() {
  // Only a clip that reached its end jumps to the goal; one broken off earlier leaves the content
  // where it is.
  if (director().time() >= m_to) show(1);
}

void ScrollRectScrollClip::clipPassed() { show(1); }

void ScrollRectScrollClip::show(float at) {
  auto* view = targetOf<ScrollView>(*this);
  if (!view || !view->m_content || !m_targetTransform) return;
  const float end = scrollPositionOf(*view, *m_targetTransform).x;
  // From 100 to 300, at 0.25 gives 150. At 1 the source cancels out, so clipPassed needs no
  // clipStarted before it.
  view->m_content->m_anchoredPosition.x = m_sourcePosition + (end - m_sourcePosition) * at;
}

}  // namespace mirrowen
