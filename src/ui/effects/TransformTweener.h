#pragma once

#include "engine/ComponentType.h"
#include "ui/effects/AbstractTweener.h"

namespace mirrowen {

// An end of a flight: an object, or a place in the window, in pixels.
struct TransformTweenerPosition {
  TransformTweenerPosition() = default;
  explicit TransformTweenerPosition(SceneObject& object) : m_Transform(&object) {}
  explicit TransformTweenerPosition(Vector2 place) : m_WorldPosition{place.x, place.y, 0} {}

  Weak<SceneObject> m_Transform;
  Vector3 m_WorldPosition;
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
  TransformTweenerPosition m_StartPosition, m_EndPosition;
  // Moves both ends. In units of the canvas, like the height of a jump.
  Vector2 m_offset;
  MoveType m_moveType = MoveType::World;
  float m_JumpPower = 0;
  // Keeps aiming at an end that moves itself.
  bool m_followTransform = false;
};

// Lets its object fly across the screen: a coin from a popup to the counter in the corner.
class TransformTweener final : public AbstractTweener {
 public:
  static const ComponentType Type;

  TransformTweenerSettings m_Settings;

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
COMPONENT_STRUCT(mirrowen::TransformTweenerPosition, m_Transform, m_WorldPosition, m_ignoreMovementTarget)
COMPONENT_STRUCT(mirrowen::TransformTweenerSettings,
                 m_StartPosition,
                 m_EndPosition,
                 m_offset,
                 m_moveType,
                 m_JumpPower,
                 m_followTransform)
}  // namespace engine
