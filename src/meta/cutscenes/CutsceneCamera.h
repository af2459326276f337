#pragma once

#include "engine/Math.h"
#include "engine/Tween.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Takes the map's camera over for a cutscene, and gives it back where it has led it.
class CutsceneCamera final : public Object {
 public:
  CutsceneCamera();
  ~CutsceneCamera() override;

  // A shot on a place; at once without seconds. It stands over the middle of the screen by so much of its
  // height, to leave room for who speaks below.
  void MoveTo(Vector3 place, float distance, float seconds, Ease ease, float lift = 0);
  // What it looks at goes up by so much at least.
  void MakeRoom(float lift);
  // In steps, less and less.
  void Shake(float strength, float seconds);
  void StopShaking();
  Vector3 lookAt() const { return m_lookAt; }

 private:
  void show(Vector3 lookAt, float distance);

  Vector3 m_lookAt;
  float m_distance;
  Vector3 m_place;
  float m_lift = 0;
  Ref<Tween> m_move, m_shake;
};

}  // namespace mirrowen
