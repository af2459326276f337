#include "ui/effects/TransformTweener.h"

#include "engine/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

COMPONENT_TYPE(TransformTweener, AbstractTweener, (m_Settings))

float TransformTweener::canvasScale() const {
  Canvas* canvas = object().findAbove<Canvas>();
  return canvas ? canvas->root().object().place.scale.x : 1;
}

Vector3 TransformTweener::pointOf(const TransformTweenerPosition& position) const {
  const bool isOnScreen =
      m_Settings.m_moveType == MoveType::World || m_Settings.m_moveType == MoveType::WorldJump;
  const Vector2 offset = m_Settings.m_offset * (isOnScreen ? canvasScale() : 1);
  Vector3 point = position.m_WorldPosition;
  if (const SceneObject* target = position.m_Transform.get()) {
    const auto* inner =
        position.m_ignoreMovementTarget ? nullptr : target->findBelow<GenericFlyTargetComponent>();
    if (inner) target = &inner->object();
    if (RectTransform* rect = rectOf(*target)) rect->settle();
    point = target->worldPosition();
  }
  return point + Vector3{offset.x, offset.y, 0};
}

Ref<Tween> TransformTweener::ConstructTween() {
  const Vector3 from = pointOf(m_Settings.m_StartPosition), to = pointOf(m_Settings.m_EndPosition);
  if (m_Settings.m_moveType == MoveType::ScrollNormalizedPosition) {
    ScrollView& view = *object().find<ScrollView>();
    const auto scroll = [&view](Vector2 position) { view.setNormalizedPosition(position); };
    scroll({from.x, from.y});
    return tweenValue(world(), view, Vector2{from.x, from.y}, Vector2{to.x, to.y}, m_duration, scroll);
  }
  if (RectTransform* rect = rectOf(object())) rect->settle();
  Ref<Movement> movement;
  if (m_Settings.m_moveType == MoveType::Local) {
    object().place.position = from;
    movement = tweenMove(object(), to, m_duration);
  } else {
    object().setWorldPosition(from);
    movement = m_Settings.m_moveType == MoveType::WorldJump
                   ? tweenWorldJump(object(), to, m_Settings.m_JumpPower * canvasScale(), 1, m_duration)
                   : tweenWorldMove(object(), to, m_duration);
  }
  m_movement = movement;
  return movement;
}

void TransformTweener::update() {
  if (m_Settings.m_followTransform && m_Settings.m_EndPosition.m_Transform && m_movement) {
    m_movement->setEnd(pointOf(m_Settings.m_EndPosition));
  }
}

}  // namespace mirrowen
