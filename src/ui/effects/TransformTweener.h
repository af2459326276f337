#pragma once

#include "engine/ComponentType.h"
#include "ui/effects/AbstractTweener.h"

namespace mirrowen {

// An end of a flight: an object, or a place in the window, in pixels.
struct TransformTweenerPosition {
  TransformTweenerPosition() = default;
  explicit TransformTweenerPosition(SceneObject& object) : m_transform(&object) {}
  explicit TransformTweenerPosition(Vector2 place) : m_worldPosition{place.x, place.y, 0} {}

  Weak<SceneObject> m_transform;
  Vector3 m_worldPosition;
  // Beside it, in units of the canvas.
  Vector2 m_offset;
  // The object itself is meant, not the GenericFlyTargetComponent in it.
  bool m_ignoreMovementTarget = false;
};

enum class MoveType : int32_t {
  World,
  WorldJump,
  // Both ends are places within the parent.
  Local,
  // Both ends are normalised positions of the ScrollView on the object.
  ScrollNormalizedPosition,
};

struct TransformTweenerSettings {
  TransformTweenerPosition m_startPosition, m_endPosition;
  // Moves both ends. In units of the canvas, like the height of a jump.
  Vector2 m_offset;
  MoveType m_moveType = MoveType::World;
  float m_jumpPower = 0;
  // Keeps aiming at an end that moves itself.
  bool m_followTransform = false;
};

// Lets its object fly across the screen: a coin from a popup to the counter in the corner.
class TransformTweener final : public AbstractTweener {
 public:
  static const ComponentType Type;

  TransformTweenerSettings m_settings;

 protected:
  Ref<Tween> ConstructTween() override;
  void update() override;

 private:
  Vector3 pointOf(const TransformTweenerPosition& position) const;
  float canvasScale() const;

  Weak<Movement> m_movement;
};

}  // namespace mirrowen

namespace engine {
COMPONENT_STRUCT(
    mirrowen::TransformTweenerPosition, m_transform, m_worldPosition, m_offset, m_ignoreMovementTarget)
COMPONENT_STRUCT(mirrowen::TransformTweenerSettings,
                 m_startPosition,
                 m_endPosition,
                 m_offset,
                 m_moveType,
                 m_jumpPower,
                 m_followTransform)
}  // namespace engine
