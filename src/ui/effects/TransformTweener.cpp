#include "ui/effects/TransformTweener.h"

#include "engine/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

COMPONENT_TYPE(TransformTweener, AbstractTweener, (m_settings))

float TransformTweener::canvasScale() const {
  Canvas* canvas = object().findAbove<Canvas>();
  return canvas ? canvas->root().object().place.scale.x : 1;
}

Vector3 TransformTweener::pointOf(const TransformTweenerPosition& position) const {
  const bool isOnScreen =
      m_settings.m_moveType == MoveType::World || m_settings.m_moveType == MoveType::WorldJump;
  const Vector2 offset = (m_settings.m_offset + position.m_offset) * (isOnScreen ? canvasScale() : 1);
  Vector3 point = position.m_worldPosition;
  if (const SceneObject* target = position.m_transform.get()) {
    const auto* inner =
        position.m_ignoreMovementTarget ? nullptr : target->findBelow<GenericFlyTargetComponent>();
    if (inner) target = &inner->object();
    if (RectTransform* rect = rectOf(*target)) rect->settle();
    point = target->worldPosition();
  }
  return point + Vector3{offset.x, offset.y, 0};
}

Ref<Tween> TransformTweener::ConstructTween() {
  const Vector3 from = pointOf(m_settings.m_startPosition), to = pointOf(m_settings.m_endPosition);
  if (m_settings.m_moveType == MoveType::ScrollNormalizedPosition) {
    ScrollView& view = *object().find<ScrollView>();
    const auto scroll = [&view](Vector2 position) { view.setNormalizedPosition(position); };
    scroll({from.x, from.y});
    return tweenValue(world(), view, Vector2{from.x, from.y}, Vector2{to.x, to.y}, m_duration, scroll);
  }
  if (RectTransform* rect = rectOf(object())) rect->settle();
  Ref<Movement> movement;
  if (m_settings.m_moveType == MoveType::Local) {
    object().place.position = from;
    movement = tweenMove(object(), to, m_duration);
  } else {
    object().setWorldPosition(from);
    movement = m_settings.m_moveType == MoveType::WorldJump
                   ? tweenWorldJump(object(), to, m_settings.m_jumpPower * canvasScale(), 1, m_duration)
                   : tweenWorldMove(object(), to, m_duration);
  }
  m_movement = movement;
  return movement;
}

void TransformTweener::update() {
  if (m_settings.m_followTransform && m_settings.m_endPosition.m_transform && m_movement) {
    m_movement->setEnd(pointOf(m_settings.m_endPosition));
  }
}

}  // namespace mirrowen
