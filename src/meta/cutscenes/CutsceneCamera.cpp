#include "meta/cutscenes/CutsceneCamera.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Random.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

static MapCamera& map() { return *Injection::Get<MapCamera>(); }

CutsceneCamera::CutsceneCamera() : m_lookAt(map().lookAt()), m_distance(map().distance()), m_place(m_lookAt) {
  map().BlockScrolling();
  show(m_lookAt, m_distance);
}

CutsceneCamera::~CutsceneCamera() {
  auto* const camera = Injection::Get<MapCamera>();
  if (!camera) return;
  camera->ClearView(*this);
  camera->UnblockScrolling();
  camera->WarpToPosition(m_lookAt);
}

void CutsceneCamera::show(Vector3 lookAt, float distance) {
  constexpr int32_t priority = 100;
  m_lookAt = lookAt;
  m_distance = distance;
  map().SetView(*this, priority, lookAt, distance);
}

void CutsceneCamera::MoveTo(Vector3 place, float distance, float seconds, Ease ease, float lift) {
  if (m_move) m_move->kill();
  m_place = place;
  m_lift = lift;
  const float height = map().visibleArea().height * distance / m_distance;
  const Vector2 middle = MapProjection::ToCanvas(place) - Vector2{0, lift * height};
  const Vector3 target = MapProjection::ToPlace(middle, place.y), from = m_lookAt;
  if (seconds <= 0) return show(target, distance);
  m_move = tweenValue(*Injection::Get<World>(),
                      *this,
                      0.f,
                      1.f,
                      seconds,
                      [this, from, target, near = m_distance, far = distance](float part) {
                        show(from + (target - from) * part, near + (far - near) * part);
                      });
  m_move->ease(ease);
}

// From far away there is no room below the town.
void CutsceneCamera::MakeRoom(float lift) {
  constexpr float seconds = 0.5f, farthest = 11.5f;
  if (m_lift >= lift && m_distance <= farthest) return;
  MoveTo(m_place, std::min(m_distance, farthest), seconds, Ease::InOutSine, std::max(m_lift, lift));
}

void CutsceneCamera::Shake(float strength, float seconds) {
  StopShaking();
  m_shake =
      tweenValue(*Injection::Get<World>(),
                 *this,
                 0.f,
                 1.f,
                 seconds,
                 [this, strength, centre = m_lookAt, random = Random::unpredictable()](float part) mutable {
                   const float now = strength * 0.5f * std::cos(part * std::numbers::pi_v<float> / 2);
                   show(centre + Vector3{now * random.between(-1.f, 1.f), 0, now * random.between(-1.f, 1.f)},
                        m_distance);
                   if (part >= 1) show(centre, m_distance);
                 });
  m_shake->ease(Ease::Linear);
}

void CutsceneCamera::StopShaking() {
  if (m_shake && m_shake->running()) m_shake->complete();
}

}  // namespace mirrowen
