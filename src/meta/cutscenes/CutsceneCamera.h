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

  // How a place is seen: in the middle; from near, above the lines of those who talk; or with all that stands
  // around it.
  enum class Framing { Place, Talk, Area };

  struct Shot {
    Vector3 place;
    // What people there would talk about.
    Vector3 subject;
    float distance;
  };
  // At once without seconds.
  void MoveTo(const Shot& shot, Framing framing, float seconds, Ease ease);
  void SetFraming(Framing framing);
  // With those who talk: where their subject is too far away to be seen with them, it leaves that for them.
  void ShowTalk(Vector3 people);
  bool isMoving() const { return m_move && m_move->running(); }
  // In steps, less and less.
  void Shake(float strength, float seconds);
  void StopShaking();
  Vector3 lookAt() const { return m_shot.place; }

 private:
  void glide(float seconds, Ease ease);
  void show(Vector3 lookAt, float distance);

  Shot m_shot;
  Framing m_framing = Framing::Place;
  // What is seen of it now.
  Vector3 m_lookAt;
  float m_distance;
  Ref<Tween> m_move, m_shake;
};

}  // namespace mirrowen
