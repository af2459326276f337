/*
 * Moves, fades and draws the body of a town person. moveTo and setVisible only note a target and a
 * wish; update then carries them out frame by frame, first any wait, then fading out for a far
 * move, then walking and fading. MapCharacter calls moveTo before setVisible, so that a body knows
 * its place when it appears. Drawing uses shownPlace, which bends the straight path a little,
 * while place gives the unbent one. After dismiss the object destroys itself once it can't be
 * seen.
 */
#include "meta/characters/MapCharacterController.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/ComponentType.h"
#include "engine/Random.h"
#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "meta/characters/CustomerBehavior.h"
#include "meta/characters/SkeletonAnimation.h"
#include "meta/map/MapProjection.h"

namespace mirrowen {

COMPONENT_TYPE(MapCharacterController, Component, (m_characterAnimator, m_customerBehavior, m_bubblePosition))

// Steps, steps a second, seconds.
static constexpr float stride = 1.8f, pace = 1.1f, fading = 0.4f, farthestWalk = 4;

void MapCharacterController::onCreated() {
  if (!m_characterAnimator) m_characterAnimator = object().find<CharacterAnimator>();
  if (!m_customerBehavior) m_customerBehavior = object().find<CustomerBehavior>();
}

void MapCharacterController::onEnabled() {
  m_picture = object().findAbove<MapPicture>();
  if (m_picture) m_picture->add(*this);
}

void MapCharacterController::onDisabled() {
  if (m_picture) m_picture->remove(*this);
}

void MapCharacterController::SetPose(const std::string& pose,
                                     bool oneShot,
                                     const PoseBlend* blend,
                                     bool force) {
  if (m_customerBehavior) m_customerBehavior->setEnabled(false);
  if (m_characterAnimator) m_characterAnimator->SetPose(pose, oneShot, blend, force);
}

void MapCharacterController::ClearPose(const PoseBlend* blend) {
  if (m_characterAnimator && m_characterAnimator->enabled()) m_characterAnimator->SetIdle(blend);
}

void MapCharacterController::play(const std::string& animation, float delay) {
  auto* const figure = m_characterAnimator ? m_characterAnimator->m_skeletonAnimation.get() : nullptr;
  const auto* const known = figure ? figure->data().FindAnimation(animation) : nullptr;
  constexpr int32_t besidesPose = 1;
  // The track time starts below zero: with a delay of 0.3 it is -0.3, so 0.3 seconds pass before
  // the first frame is reached.
  if (known) figure->SetAnimation(besidesPose, *known, false).trackTime = -delay;
}

void MapCharacterController::SetFacing(CharacterFacing facing) {
  if (m_characterAnimator) m_characterAnimator->SetFacing(facing);
}

// A point one stride behind the back: with the target at x = 10, who looks left gets 11.8 and who
// looks right gets 8.2.
Vector3 MapCharacterController::nearby() const {
  const bool looksLeft = m_characterAnimator && m_characterAnimator->facing() == CharacterFacing::Left;
  return m_target + Vector3{looksLeft ? stride : -stride, 0, 0};
}

void MapCharacterController::moveTo(Vector3 place, Way way) {
  // While walking, the same target is not skipped, since a call with AtOnce must still be able to
  // end the walk.
  if (place == m_target && !m_isWalking) return;
  m_target = place;
  const Vector3 path = m_target - m_place;
  const bool isSeen = m_alpha > 0;
  m_isWalking = way == Way::OnFoot;
  m_start = m_place;
  m_isElsewhere = false;
  if (!m_isWalking) {
    // On foot is kept for short, level ways of somebody already seen. A path of (3, 0, 3) is about
    // 4.24 long, more than 4, so they fade out here and walk the last bit from nearby.
    m_place = m_target;
  } else if (!isSeen || path.y != 0 || std::hypot(path.x, path.z) > farthestWalk) {
    m_isElsewhere = true;
  }
}

void MapCharacterController::setVisible(bool visible, Way way) {
  if (m_isVisible == visible) return;
  m_isVisible = visible;
  if (way == Way::AtOnce) {
    m_alpha = visible ? 1.f : 0.f;
    // Already on the spot or on a short walk, so the place is left alone. In the other cases
    // below, the body is put on its target and a pending walk or wait is dropped.
    if (visible && !m_isElsewhere) return;
    m_place = m_target;
    m_isWalking = m_isElsewhere = false;
    m_wait = 0;
  } else if (!visible) {
    // Leaving on foot is a walk to the point behind their back. Coming on foot needs nothing here,
    // as moveTo has set up the walk and fade brings them in.
    m_target = nearby();
    m_start = m_place;
    m_isWalking = true;
  }
}

void MapCharacterController::dismiss() {
  m_isDismissed = true;
  m_isVisible = m_isElsewhere = false;
  m_wait = 0;
  // Without update nobody would end the object later, so a body that is unseen or not running goes
  // at once.
  if (m_alpha <= 0 || !running()) object().destroy();
}

void MapCharacterController::update() {
  const auto seconds = float(world().time.delta);
  if (m_wait > 0) {
    m_wait -= seconds;
    return;
  }
  // Fades out where they were, then starts again one stride from the target. Somebody unseen has
  // no alpha left and gets there in the first frame.
  if (m_isElsewhere) {
    m_alpha = std::max(m_alpha - seconds / fading, 0.f);
    if (m_alpha > 0) return;
    // They don't all come at once.
    Random chance = Random::unpredictable();
    m_isElsewhere = false;
    m_place = m_start = nearby();
    // Nothing moves or fades during the wait, so they stay unseen for up to 1.5 seconds before
    // they set out.
    m_wait = chance.between(0.f, 1.5f);
    return;
  }
  walk(seconds);
  fade(seconds);
  if (m_isDismissed && m_alpha <= 0) object().destroy();
}

void MapCharacterController::walk(float seconds) {
  if (!m_isWalking) return;
  const Vector3 path = m_target - m_place;
  const float length = std::hypot(path.x, path.z), step = pace * seconds;
  m_walked += double(seconds);
  m_looksLeft = MapProjection::ToCanvas(path).x < 0;
  // The last step lands on the target exactly. This also catches a length of 0, which would
  // otherwise be divided by.
  if (length <= step) {
    m_place = m_target;
    m_isWalking = false;
    m_walked = 0;
  } else {
    m_place = m_place + path * (step / length);
  }
}

// Who leaves is seen for as long as they walk.
void MapCharacterController::fade(float seconds) {
  if (m_isVisible) {
    m_alpha = std::min(m_alpha + seconds / fading, 1.f);
  } else {
    // Fading starts when the rest of the way takes less than 0.4 seconds, which is 0.44 steps at
    // 1.1 steps a second, so they are gone about when they arrive.
    const float left = m_isWalking ? std::hypot(m_target.x - m_place.x, m_target.z - m_place.z) / pace : 0;
    if (left < fading) m_alpha = std::max(m_alpha - seconds / fading, 0.f);
  }
}

// Who walks makes way for those who stand, and for who comes towards them.
Vector3 MapCharacterController::shownPlace() const {
  const float whole = std::hypot(m_target.x - m_start.x, m_target.z - m_start.z);
  if (!m_isWalking || whole <= 0) return m_place;
  const float part = std::hypot(m_place.x - m_start.x, m_place.z - m_start.z) / whole;
  // The bow is 0 at both ends and widest half way: 0.5 steps for who goes towards greater x, 1 for
  // the others, so two who meet pass on different lines.
  const float aside = m_target.x > m_start.x ? 0.5f : 1;
  return m_place - Vector3{0, 0, aside * std::sin(std::numbers::pi_v<float> * part)};
}

Vector2 MapCharacterController::mapPlace() const {
  const Vector2 place = MapProjection::ToCanvas(shownPlace());
  return {place.x, -place.y};
}

float MapCharacterController::mapOrder() const {
  const auto* const figure = m_characterAnimator ? m_characterAnimator->m_skeletonAnimation.get() : nullptr;
  // The push counts only for a standing figure; who walks is sorted by depth alone.
  return MapProjection::Depth(shownPlace()) - (figure && !m_isWalking ? figure->push() : 0);
}

void MapCharacterController::watch(Vector2 place, double seconds, bool cheers) {
  m_watched = place;
  m_watchesUntil = world().time.now + seconds;
  // Not all at the same moment.
  Random chance = Random::unpredictable();
  if (cheers) play("cheers", chance.between(0.f, 0.4f));
}

void MapCharacterController::drawOnMap(Painter& painter) const {
  const auto* const figure = m_characterAnimator ? m_characterAnimator->m_skeletonAnimation.get() : nullptr;
  if (!figure || m_alpha <= 0) return;
  const bool isDrawnLeft = m_characterAnimator->m_nativeFacing == CharacterFacing::Left;
  // While something is watched, it decides the side instead of the pose. A figure drawn facing
  // left is mirrored when the watched point is not to its left, and one drawn facing right when it
  // is.
  const bool isMirrored = world().time.now < m_watchesUntil ? isDrawnLeft != (m_watched.x < mapPlace().x)
                                                            : m_characterAnimator->isMirrored();
  constexpr double hop = 0.28;
  // One hop takes 0.28 seconds of walking: the rise is 0 at the start, 5 at 0.14 seconds and 0
  // again at 0.28.
  const auto rise = float(5 * std::abs(std::sin(std::numbers::pi * m_walked / hop)));
  painter.setPlacement(painter.placement(), painter.alpha() * m_alpha);
  figure->draw(painter,
               m_isWalking ? m_looksLeft != isDrawnLeft : isMirrored,
               m_isWalking ? rise : 0,
               m_isWalking ? "walks" : "");
}

}  // namespace mirrowen
