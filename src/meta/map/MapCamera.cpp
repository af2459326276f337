/*
 * Turns touches, the wheel and ordered moves into a target and a distance, and these into the
 * position and scale of m_map. In each frame update pans or lets a throw run out, then lateUpdate
 * calls show, which alone changes m_map. The target and distance are the player's own view; those
 * from SetView cover it without changing it. Converting between screen and map relies on where
 * m_map is now, so zooming calls show halfway through.
 */
#include "meta/map/MapCamera.h"

#include <algorithm>
#include <cmath>

#include "content/CMSService.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

COMPONENT_TYPE(MapCamera, Graphic, (m_map, m_bounds, m_throwInertia, m_throwCutoff))

// The distance at which a unit of the map is one of the canvas.
static constexpr float ownSize = 9.2f;

static const MetaModuleSettings* moduleSettings() {
  const SettingsDatabase* const all = CMS::settings();
  return all ? all->m_metaModule.get() : nullptr;
}

void MapCamera::ResetZoomToDefaults() {
  const MetaModuleSettings* const module = moduleSettings();
  // Without a usable minimum the limits stay as they are.
  if (!module || module->m_cameraMinDistance <= 0) return;
  m_minDistance = module->m_cameraMinDistance;
  m_maxDistance = std::max(module->m_cameraMaxDistance, m_minDistance);
  m_distance = std::clamp(m_distance, m_minDistance, m_maxDistance);
}

void MapCamera::UpdateBounds(const Rect& more) {
  // Encloses both areas, so the bounds can grow but not shrink.
  const float x = std::min(m_bounds.x, more.x), y = std::min(m_bounds.y, more.y);
  m_bounds = {
      x, y, std::max(m_bounds.right(), more.right()) - x, std::max(m_bounds.bottom(), more.bottom()) - y};
}

// At 9.2 a canvas 1920 wide shows 1920 units of the map, at 18.4 twice as many.
Vector2 MapCamera::viewSize(float distance) const { return rect().size() * (distance / ownSize); }

float MapCamera::farthest() const {
  // The view grows evenly with the distance, so the town's size divided by the view at 1 is where
  // both are equal. A canvas 1920 wide sees 208.7 units at 1, and 2780 / 208.7 = 13.3, which then
  // wins over a maximum of 16. The 1 below guards against an empty canvas.
  const Vector2 view = viewSize(1);
  return std::min(
      {m_maxDistance, m_bounds.width / std::max(view.x, 1.f), m_bounds.height / std::max(view.y, 1.f)});
}

Vector2 MapCamera::inTown(Vector2 target, float distance) const {
  const Vector2 half = viewSize(distance) * 0.5f;
  const auto within = [](float at, float low, float high, float half) {
    // Keeps half a view between target and edge: with edges at -880 and 1900 and a half of 500,
    // 1700 becomes 1400. A town smaller than the view is centred, as the limits would otherwise
    // cross.
    return high - low < 2 * half ? (low + high) / 2 : std::clamp(at, low + half, high - half);
  };
  return {within(target.x, m_bounds.x, m_bounds.right(), half.x),
          within(target.y, m_bounds.y, m_bounds.bottom(), half.y)};
}

bool MapCamera::clamp() {
  // On its way back it may still be where the player can't go.
  const float far = farthest(), near = m_move ? 0 : std::min(m_minDistance, far),
              distance = std::clamp(m_distance, near, far);
  const Vector2 target = inTown(m_target, distance);
  const bool isInside = target == m_target && distance == m_distance;
  m_target = target;
  m_distance = distance;
  return isInside;
}

// Comes before a new target is set, for a running tween would write over it. The remembered pans
// go too, so that they can't feed a later throw.
void MapCamera::cancelMove() {
  if (m_move) m_move->kill();
  m_move.reset();
  m_throw = {};
  m_lastPans.clear();
  m_isPanning = false;
}

void MapCamera::onDisabled() {
  m_recognizer.Reset();
  m_isPanning = false;
  m_throw = {};
}

Vector3 MapCamera::lookAt() const { return MapProjection::ToPlace(m_target); }

void MapCamera::WarpToLookAtAndDistance(Vector3 lookAt, float distance) {
  cancelMove();
  m_target = MapProjection::ToCanvas(lookAt);
  m_distance = distance;
  clamp();
  show();
}

Ref<Tween> MapCamera::MoveToLookAtAndDistance(Vector3 lookAt,
                                              float distance,
                                              float speed,
                                              bool canInterrupt) {
  cancelMove();
  const Vector2 from = m_target;
  const float fromDistance = m_distance;
  // The goal is put in place just long enough for clamp to bring it into the town; the exchanges
  // below then restore the start and keep the difference. As cancelMove has run, the usual minimum
  // distance holds for the goal.
  m_target = MapProjection::ToCanvas(lookAt);
  m_distance = distance;
  clamp();
  const Vector2 way = std::exchange(m_target, from) - from;
  const float zoom = std::exchange(m_distance, fromDistance) - fromDistance;
  // Way and zoom add up: going from 16 to 8 on the spot is 8 steps, at a speed of 10 that takes
  // 0.8 seconds.
  const float steps = std::hypot(way.x, way.y) / MapProjection::Step + std::abs(zoom);
  m_canInterrupt = canInterrupt;
  m_comingDistance = fromDistance + zoom;
  m_move = tweenValue(world(),
                      *this,
                      0.f,
                      1.f,
                      std::clamp(steps / std::max(speed, 0.01f), 0.1f, 1.f),
                      [this, from, fromDistance, way, zoom](float part) {
                        m_target = from + way * part;
                        m_distance = fromDistance + zoom * part;
                      });
  m_move->ease(Ease::InOutSine);
  return m_move;
}

float MapCamera::comingScale() const {
  // The limit is asked for anew, since the canvas may have changed its shape since the move began.
  return m_move && m_views.empty() ? ownSize / std::min(m_comingDistance, farthest()) : 0;
}

float MapCamera::GetDistanceFromZoomFactor(float factor) const {
  const MetaModuleSettings* const module = moduleSettings();
  return module ? module->GetCameraDistance(std::clamp(factor, 0.f, 1.f)) : m_minDistance;
}

float MapCamera::CalculateZoom() const {
  const float range = m_maxDistance - m_minDistance;
  // With limits of 8 and 16 a distance of 10 gives 1 - 2 / 8 = 0.75. Equal limits count as
  // nearest.
  return range > 0 ? std::clamp(1 - (m_distance - m_minDistance) / range, 0.f, 1.f) : 1;
}

void MapCamera::SetView(const Object& owner, int32_t priority, Vector3 lookAt, float distance) {
  // An owner has one view at most; a new one replaces it.
  ClearView(owner);
  m_views.push_back({Weak<const Object>(&owner), priority, MapProjection::ToCanvas(lookAt), distance});
}

void MapCamera::ClearView(const Object& owner) {
  // Views whose owner is gone are dropped along the way.
  std::erase_if(m_views, [&](const View& view) { return !view.owner || view.owner == &owner; });
}

void MapCamera::ReturnFrom(Vector3 shown, float distance, Vector3 lookAt) {
  cancelMove();
  // Starts from what was shown and keeps the player's own distance as the goal. The shown one may
  // be nearer than the minimum, which clamp allows while the move runs.
  const float own = std::exchange(m_distance, std::min(distance, farthest()));
  m_target = inTown(MapProjection::ToCanvas(shown), m_distance);
  constexpr float speed = 8;
  MoveToLookAtAndDistance(lookAt, own, speed, false);
}

const MapCamera::View* MapCamera::topView() {
  std::erase_if(m_views, [](const View& view) { return !view.owner; });
  // Among equal priorities the view that was set first wins.
  const auto top = std::max_element(
      m_views.begin(), m_views.end(), [](const View& a, const View& b) { return a.priority < b.priority; });
  return top == m_views.end() ? nullptr : &*top;
}

void MapCamera::update() {
  const auto* stage = Injection::Get<Stage>();
  // Who drags by a bubble while the game is built anew isn't heard of when the finger leaves.
  if (stage && !stage->isTouched()) m_recognizer.AllTouchesEnded();
  const bool isMoved = m_recognizer.Update(), isLeft = m_recognizer.TakeCompletion();
  if (m_move && !m_move->running()) m_move.reset();
  const bool pans = isMoved && !m_disableScrolling && m_views.empty() && (!m_move || m_canInterrupt);
  const FrameTime& time = world().time;
  const auto throwIt = [this](double until) {
    // Speed is the whole way over the time since the oldest remembered pan began: 60 units in 0.1
    // seconds are 10 in each sixtieth. At least one sixtieth is counted. There must be a pan:
    // m_isPanning is true only after one was stored, and cancelMove clears both.
    const double sixtieths = std::max(60 * (until - m_lastPans.front().since), 1.0);
    m_throw = {};
    for (const Pan& pan : m_lastPans) m_throw = m_throw + pan.way * float(1 / sixtieths);
  };
  // Nobody knows for how long the finger was there in its last frame. So that tells how fast it was only when
  // there was no other.
  const bool isFirst = !m_isPanning;
  // Has to come before pan, so that the frame in which the finger left adds nothing; the time ends
  // where that frame began.
  if (isLeft && !isFirst) throwIt(time.unscaledNow - time.unscaledDelta);
  if (pans) pan();
  if (isLeft && isFirst && pans) throwIt(time.unscaledNow);
  if (isLeft) m_isPanning = false;
  if (pans) return;
  if (m_move || (m_throw.x == 0 && m_throw.y == 0)) return;
  // A finger holds the town, also where it means what stands in it.
  if (stage && stage->isTouched()) return void(m_throw = {});
  // Makes a throw independent of the frame rate. With 0.9 and a frame of two sixtieths, 0.81 is
  // left and the way is 0.19 / 0.1 = 1.9 throws, the same as 1 + 0.9 in two short frames. The
  // inertia has to stay below 1.
  const float left = std::pow(m_throwInertia, 60 * float(world().time.unscaledDelta));
  m_target = m_target + m_throw * ((1 - left) / (1 - m_throwInertia));
  m_throw = m_throw * left;
  // Running into an edge ends the throw.
  if (!clamp() || std::hypot(m_throw.x, m_throw.y) <= m_throwCutoff) m_throw = {};
}

// What lay under the fingers stays there.
void MapCamera::pan() {
  // A new drag takes over from a move, which may have been nearer than the minimum; clamp corrects
  // that before the way is measured. As cancelMove clears m_isPanning, the flag is set afterwards.
  if (!m_isPanning || m_move) {
    cancelMove();
    clamp();
  }
  m_isPanning = true;
  const Vector2 before = m_target;
  // Taken at the old scale. After show the same finger lies over another point, say 320 instead of
  // 300, and the target moves by the -20 between them.
  const Vector2 grasped = ToMap(m_recognizer.location - m_recognizer.deltaTranslation);
  const float far = farthest();
  m_distance = std::clamp(m_distance / m_recognizer.spread, std::min(m_minDistance, far), far);
  show();
  m_target = m_target + grasped - ToMap(m_recognizer.location);
  clamp();
  constexpr double remembered = 0.105;
  const FrameTime& time = world().time;
  std::erase_if(m_lastPans, [&](const Pan& pan) { return pan.since < time.unscaledNow - remembered; });
  // The way is measured after clamp, so pushing against an edge gives no throw.
  m_lastPans.push_back({m_target - before, time.unscaledNow - time.unscaledDelta});
}

void MapCamera::wheelTurned(Vector2 position, Vector2 turns) {
  if (m_disableScrolling || !m_views.empty() || (m_move && !m_canInterrupt)) return;
  cancelMove();
  m_throw = {};
  const Vector2 grasped = ToMap(position);
  const float far = farthest();
  // One turn brings 16 to 14.08, a turn back brings it to 16 again.
  m_distance = std::clamp(m_distance * std::pow(0.88f, turns.y), std::min(m_minDistance, far), far);
  show();
  m_target = m_target + grasped - ToMap(position);
  clamp();
}

void MapCamera::show() {
  if (!m_map) return;
  const View* const other = topView();
  // A window that changes its shape shows another part of the town, and the same again when it changes back.
  const float distance = std::min(other ? other->distance : m_distance, farthest()),
              scale = ownSize / distance;
  // Limits are applied to copies, so the player's view survives a narrow window.
  const Vector2 target = inTown(other ? other->target : m_target, distance);
  m_map->object().place.scale = {scale, scale, 1};
  m_map->m_anchoredPosition = target * -scale;
  m_map->settle();
}

Vector2 MapCamera::ShakeOnCanvas() const {
  return m_map ? MapProjection::ToCanvas(shake) * m_map->object().place.scale.x : Vector2();
}

Vector2 MapCamera::ToScreen(Vector3 place) const {
  if (!m_map) return {};
  const Vector2 at = MapProjection::ToCanvas(place);
  const Vector3 screen = m_map->object().worldPlace().apply({at.x, at.y, 0});
  return {screen.x, screen.y};
}

// The inverse of the placement that ToScreen applies after its projection; without a map both give
// zero.
Vector2 MapCamera::ToMap(Vector2 screen) const {
  if (!m_map) return {};
  const Vector3 at = m_map->object().worldPlace().undo({screen.x, screen.y, 0});
  return {at.x, at.y};
}

Rect MapCamera::visibleArea() const {
  const auto corners = rect().worldCorners();
  // Two opposite corners are enough, since show scales and moves the map but doesn't turn it.
  const Vector2 low = ToMap({corners[0].x, corners[0].y}), high = ToMap({corners[2].x, corners[2].y});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace mirrowen
