/*
 * Closes a cutscene's objects once their animator reaches a named state, and passes taps on to it
 * as a counter. Updates poll that state through closeAt; the intro also sums its watch time and
 * reports it in OnFinalize.
 */
#include "meta/cutscenes/CutsceneObjects.h"

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

COMPONENT_TYPE(CutsceneObject, Component, ())
COMPONENT_TYPE(CutsceneObjectCloseAfterAnimation, CutsceneObject, (m_animator, m_completeState))
COMPONENT_TYPE(CutsceneObjectCloseAfterCutsceneFinishes, CutsceneObject, ())
COMPONENT_TYPE(CutsceneObjectSelfClosing, CutsceneObject, (m_animator, m_completeState))
COMPONENT_TYPE(CutsceneObjectSkippableAnimation,
               CutsceneObject,
               (m_animator, m_counterParam, m_completeState, m_closesSelf),
               (OnClickSkip))
COMPONENT_TYPE(IntroCutsceneObject, CutsceneObjectSkippableAnimation, ())

bool CutsceneObject::isAt(const Weak<Animator>& animator, const std::string& state) {
  // A missing animator, or one without a current state, counts as not there yet.
  return animator && animator->state() && animator->state()->m_name == state;
}

void CutsceneObject::closeAt(const Weak<Animator>& animator, const std::string& state) const {
  BaseLayerElement* const shown = element();
  // Updates poll this, so the Hiding check keeps Close from being called again once hiding has
  // begun.
  if (shown && shown->state() < UiShowHideState::Hiding && isAt(animator, state)) shown->Close();
}

void CutsceneObjectCloseAfterCutsceneFinishes::OnCutsceneCompleted() {
  if (element()) element()->Close();
}

void CutsceneObjectSkippableAnimation::OnClickSkip() {
  if (m_animator) m_animator->setInteger(m_counterParam, m_animator->getInteger(m_counterParam) + 1);
}

void CutsceneObjectSkippableAnimation::update() {
  if (m_closesSelf) closeAt(m_animator, m_completeState);
}

void IntroCutsceneObject::OnClickSkip() {
  CutsceneObjectSkippableAnimation::OnClickSkip();
  m_skipped = true;
}

void IntroCutsceneObject::update() {
  CutsceneObjectSkippableAnimation::update();
  // The first tap stops the clock for good, even if the animation plays on.
  if (!m_skipped && !IsCompleted()) m_timeElapsed += float(world().time.delta);
}

// The cast drops the fraction: 12.9 seconds are sent as 12.
void IntroCutsceneObject::OnFinalize() { track(IntroCutsceneEvent{m_skipped, int32_t(m_timeElapsed)}); }

}  // namespace mirrowen
