#include "ui/effects/TransformTweenerExtensions.h"

#include "engine/animation/Animator.h"
#include "engine/canvas/RectTransform.h"
#include "ui/effects/TransformTweener.h"

namespace mirrowen {

COMPONENT_TYPE(TransformTweenerExtension, Component, ())
COMPONENT_TYPE(TransformTweenerAnimateExtension, TransformTweenerExtension, (m_targetAnimator))
COMPONENT_TYPE(TransformTweenerEnableExtension, TransformTweenerExtension, (m_targets))
COMPONENT_TYPE(TransformTweenerAttachExtension,
               TransformTweenerExtension,
               (m_target,
                m_startBehaviour,
                m_container,
                m_worldPositionStays,
                m_worldScaleStays,
                m_endBehaviour,
                m_useEndTargetAsFinelContainer,
                m_finalContainer,
                m_cleanFinalContainer,
                m_finalWorldPositionStays))

void TransformTweenerExtension::onCreated() {
  auto* tweener = object().find<AbstractTweener>();
  if (!tweener) return;
  tweener->onStart.add(*this, [this](AbstractTweener& tweener) { OnStart(tweener); });
  tweener->onComplete.add(*this, [this](AbstractTweener& tweener) { OnComplete(tweener); });
}

void TransformTweenerAnimateExtension::OnStart(AbstractTweener&) {
  if (m_targetAnimator) m_targetAnimator->setEnabled(true);
}

void TransformTweenerAnimateExtension::OnComplete(AbstractTweener&) {
  if (m_targetAnimator) m_targetAnimator->setEnabled(false);
}

static void setActive(const std::vector<Weak<SceneObject>>& objects, bool active) {
  for (const Weak<SceneObject>& object : objects) {
    if (object) object->setActive(active);
  }
}

void TransformTweenerEnableExtension::OnStart(AbstractTweener&) { setActive(m_targets, true); }

void TransformTweenerEnableExtension::OnComplete(AbstractTweener&) { setActive(m_targets, false); }

void TransformTweenerAttachExtension::OnStart(AbstractTweener& tweener) {
  if (!m_target) return;
  m_sourceContainer = m_target->parent();
  if (m_startBehaviour == StartBehaviour::MoveTarget) {
    const bool stays = m_worldPositionStays || m_worldScaleStays;
    m_target->setParent(m_container ? *m_container : object(),
                        stays ? KeepPlace::InWorld : KeepPlace::InParent);
    if (!m_worldPositionStays && m_worldScaleStays) {
      m_target->place.position = {};
      if (RectTransform* rect = rectOf(*m_target)) {
        rect->place();
        rect->m_anchoredPosition = {};
      }
    }
  }
  if (m_useEndTargetAsFinelContainer) {
    const auto* flight = dynamic_cast<TransformTweener*>(&tweener);
    m_finalContainer = flight ? flight->m_settings.m_endPosition.m_transform : nullptr;
  }
  if (m_cleanFinalContainer && m_finalContainer) {
    for (const Ref<SceneObject>& child : std::vector(m_finalContainer->children())) child->destroy();
  }
}

void TransformTweenerAttachExtension::OnComplete(AbstractTweener&) {
  const Weak<SceneObject>& container =
      m_endBehaviour == CompleteBehaviour::PlaceInFinalContainer ? m_finalContainer : m_sourceContainer;
  if (m_endBehaviour == CompleteBehaviour::None || !m_target || !container) return;
  m_target->setParent(*container, m_finalWorldPositionStays ? KeepPlace::InWorld : KeepPlace::InParent);
}

}  // namespace mirrowen
