/*
 * Leads the map's camera through a cutscene by setting a view of its own on MapCamera. MoveTo,
 * SetFraming and ShowTalk settle the shot and the framing, glide works out where to look, and show
 * passes it on and remembers it for the next move.
 */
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

// How far above the middle of the screen what is shown stands, as a part of its height; for each framing.
static constexpr float lifts[] = {0, 0.24f, -0.12f};
// In talks the camera comes at least this near; a shot that is nearer still keeps its distance.
static constexpr float nearestTalk = 6;

static MapCamera& map() { return Injection::Need<MapCamera>(); }

// m_lookAt and m_distance are read from m_shot, which therefore has to be declared before them.
CutsceneCamera::CutsceneCamera()
    : m_shot{map().lookAt(), map().lookAt(), map().distance()},
      m_lookAt(m_shot.place),
      m_distance(m_shot.distance) {
  map().BlockScrolling();
  show(m_lookAt, m_distance);
}

CutsceneCamera::~CutsceneCamera() {
  // The camera may be gone before the cutscene is, hence Get and not map().
  auto* const camera = Injection::Get<MapCamera>();
  if (!camera) return;
  camera->ClearView(*this);
  camera->shake = {};
  camera->UnblockScrolling();
  camera->ReturnFrom(m_lookAt, m_distance, m_shot.place);
}

void CutsceneCamera::show(Vector3 lookAt, float distance) {
  constexpr int32_t priority = 100;
  m_lookAt = lookAt;
  m_distance = distance;
  map().SetView(*this, priority, lookAt, distance);
}

void CutsceneCamera::MoveTo(const Shot& shot, Framing framing, float seconds, Ease ease) {
  m_shot = shot;
  m_framing = framing;
  glide(seconds, ease);
}

void CutsceneCamera::SetFraming(Framing framing) {
  constexpr float seconds = 0.6f;
  // Asking for the framing that is set already starts no move.
  if (std::exchange(m_framing, framing) != framing) glide(seconds, Ease::InOutSine);
}

void CutsceneCamera::ShowTalk(Vector3 people) {
  const Vector2 view = map().viewSize(std::min(m_shot.distance, nearestTalk));
  const Vector2 apart = MapProjection::ToCanvas(people) - MapProjection::ToCanvas(m_shot.subject);
  // Seen together means less than half the width and 0.24 of the height apart.
  const bool areSeen =
      std::abs(apart.x) < view.x / 2 && std::abs(apart.y) < view.y * lifts[size_t(Framing::Talk)];
  if (m_framing != Framing::Talk && !areSeen) m_shot.subject = people;
  SetFraming(Framing::Talk);
}

void CutsceneCamera::glide(float seconds, Ease ease) {
  const bool isTalk = m_framing == Framing::Talk;
  const float near = isTalk ? std::min(m_shot.distance, nearestTalk) : m_shot.distance;
  const Vector3 seen = isTalk ? m_shot.subject : m_shot.place, from = m_lookAt;
  const float lift = lifts[size_t(m_framing)] * map().viewSize(near).y;
  // At a view height of 10, Talk aims 2.4 below the subject, which so stands 2.4 above the middle.
  const Vector3 to = MapProjection::ToPlace(MapProjection::ToCanvas(seen) - Vector2{0, lift}, seen.y);
  if (m_move) m_move->kill();
  if (seconds <= 0) return show(to, near);
  m_move = tweenValue(Injection::Need<World>(),
                      *this,
                      0.f,
                      1.f,
                      seconds,
                      [this, from, to, far = m_distance, near](float part) {
                        show(from + (to - from) * part, far + (near - far) * part);
                      });
  m_move->ease(ease);
}

void CutsceneCamera::Shake(float strength, float seconds) {
  StopShaking();
  // The swing fades along a cosine: strength 2 gives up to 1 at the start, about 0.71 halfway and
  // 0 at the end, where the view is back at centre.
  m_shake = tweenValue(
      Injection::Need<World>(),
      *this,
      0.f,
      1.f,
      seconds,
      [this, strength, centre = m_lookAt, random = Random::unpredictable()](float part) mutable {
        const float now = part < 1 ? strength * 0.5f * std::cos(part * std::numbers::pi_v<float> / 2) : 0;
        map().shake = {now * random.between(-1.f, 1.f), 0, now * random.between(-1.f, 1.f)};
        show(centre + map().shake, m_distance);
      });
  m_shake->ease(Ease::Linear);
}

void CutsceneCamera::StopShaking() {
  if (m_shake && m_shake->running()) m_shake->complete();
}

}  // namespace mirrowen
