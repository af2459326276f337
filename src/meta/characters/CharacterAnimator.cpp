/*
 * Plays poses on the main track of a SkeletonAnimation as a small state machine. StartPose() picks
 * the first state from the animation's LoopStart and LoopEnd events, and onLocalUpdate(), called
 * through the skeleton's updateLocal, moves it on from there. A SetPose() with a blend time stores
 * the new pose as pending and calls EndPose(), which lets an outro play if there is one;
 * FinalizePose() then starts the pending pose, or the idle one. Bounce and blink run on tracks of
 * their own beside the pose.
 */
#include "meta/characters/CharacterAnimator.h"

#include <algorithm>

#include "engine/EnumNames.h"
#include "engine/SceneObject.h"
#include "foundation/Log.h"
#include "meta/characters/SkeletonAnimation.h"

namespace mirrowen {

COMPONENT_TYPE(CharacterAnimator,
               Component,
               (m_skeletonAnimation,
                m_idleAnimation,
                m_bounceNormalAnimation,
                m_bounceFastAnimation,
                m_poseStartTransitionAlpha,
                m_blinkAnimation,
                m_nativeFacing,
                m_defaultBlend,
                m_overrideBlends,
                IsCustomAnimationControl))

const PoseBlend CharacterAnimator::s_NoBlend{PoseBounceTransition::NoBounce, false, 0};

enum AnimTrack : int32_t { Main, Bounce, Blink };

void CharacterAnimator::onCreated() {
  if (!m_skeletonAnimation) m_skeletonAnimation = object().find<SkeletonAnimation>();
  m_facing = m_nativeFacing;
  // If an animation is listed twice, the later entry wins.
  for (const AnimPoseBlend& entry : m_overrideBlends) m_blendMap[entry.m_animation] = entry.m_blend;
  if (m_skeletonAnimation) m_skeletonAnimation->updateLocal.add(*this, [this] { onLocalUpdate(); });
}

void CharacterAnimator::onStarted() {
  // A pose that was set before the start is kept.
  if (m_poseState == PoseState::None) SetIdle(nullptr);
}

const PoseBlend& CharacterAnimator::GetPoseBlendForPose(const std::string& pose) const {
  const auto own = m_blendMap.find(pose);
  return own == m_blendMap.end() ? m_defaultBlend : own->second;
}

void CharacterAnimator::SetPose(const std::string& pose, bool oneShot, const PoseBlend* blend, bool force) {
  const PoseBlend used = blend ? *blend : GetPoseBlendForPose(pose);
  const bool hasPose = m_poseState != PoseState::None;
  // Asking again for the pose that plays doesn't restart it unless forced. m_pose only changes in
  // StartPose(), so a pending pose doesn't count as the current one.
  if (hasPose && !force && pose == m_pose) return;
  if (!hasPose || used.m_blendTime <= 0) return StartPose(pose, oneShot, &used);
  m_hasPendingPose = true;
  m_pendingPose = pose;
  m_pendingPoseBlend = used;
  m_pendingOneShot = oneShot;
  EndPose();
}

void CharacterAnimator::EndPose() {
  auto* const track = m_skeletonAnimation ? m_skeletonAnimation->GetCurrent(Main) : nullptr;
  // Nothing is left to play out without a track, without a LoopEnd or with one at the animation's
  // end, so the next pose starts at once. The same happens when this is called while an outro
  // runs: the rest of it is skipped.
  if (!track || m_poseLoopEndTime < 0 || m_poseState == PoseState::Outro ||
      m_poseLoopEndTime >= track->animationEnd()) {
    return FinalizePose();
  }
  // The outro is what follows LoopEnd. With LoopEnd at 2, a track at 1.2 jumps ahead to 2, while
  // one already at 2.1 goes on from there and isn't set back.
  track->trackTime = std::max(track->trackTime, m_poseLoopEndTime);
  m_poseState = PoseState::Outro;
}

void CharacterAnimator::FinalizePose() {
  // The flag is cleared as it is read, so a pending pose is started once and the following end
  // leads back to idle.
  if (!std::exchange(m_hasPendingPose, false)) return StartPose(m_idleAnimation, false, nullptr);
  StartPose(std::exchange(m_pendingPose, {}), m_pendingOneShot, &m_pendingPoseBlend);
}

void CharacterAnimator::StartPose(const std::string& pose, bool oneShot, const PoseBlend* blend) {
  if (!m_skeletonAnimation) return;
  SkeletonAnimation& skeleton = *m_skeletonAnimation;
  const PoseBlend& used = blend ? *blend : GetPoseBlendForPose(pose);
  const SkeletonData::Animation* const animation = skeleton.data().FindAnimation(pose);
  // Stands before any change to the state, so an unknown name leaves the current pose and its loop
  // times as they are.
  if (!animation) return Log::Error(object().name + " Animation not found: " + pose);

  // -1 means that the event isn't there. A one-shot ignores the events and leaves both at -1,
  // which is why EndPose() finds no outro for it.
  m_poseLoopStartTime = m_poseLoopEndTime = -1;
  for (const auto& [event, time] : animation->events) {
    if (oneShot) break;
    if (event == "LoopStart") m_poseLoopStartTime = time;
    if (event == "LoopEnd") m_poseLoopEndTime = time;
  }
  const bool hasStart = m_poseLoopStartTime >= 0, hasEnd = m_poseLoopEndTime >= 0;
  // LoopStart at 0.5 and LoopEnd at 2 begin with Intro. LoopEnd at 2 alone begins in Loop, and at
  // 0 the whole animation is an outro that plays once and then finalises. With neither event the
  // track itself repeats the animation.
  m_poseState = oneShot                  ? PoseState::OneShot
                : hasStart               ? PoseState::Intro
                : !hasEnd                ? PoseState::CompleteLoop
                : m_poseLoopEndTime == 0 ? PoseState::Outro
                                         : PoseState::Loop;
  // No blend time means a hard cut, so the old state is cleared before the new animation is set.
  if (used.m_blendTime <= 0) skeleton.ClearState();
  skeleton.SetAnimation(Main, *animation, m_poseState == PoseState::CompleteLoop).mixDuration =
      used.m_blendTime;

  const std::string bounce = used.m_bounce == PoseBounceTransition::Normal ? m_bounceNormalAnimation
                             : used.m_bounce == PoseBounceTransition::Fast ? m_bounceFastAnimation
                                                                           : std::string();
  if (const auto* known = skeleton.data().FindAnimation(bounce))
    skeleton.SetAnimation(Bounce, *known, false).alpha = m_poseStartTransitionAlpha;
  // Bounce and blink are extras: a name that the skeleton doesn't have is passed over without an
  // error, unlike a missing pose.
  if (const auto* known = skeleton.data().FindAnimation(m_blinkAnimation); known && used.m_blinkTransition)
    skeleton.SetAnimation(Blink, *known, false);
  m_pose = pose;
}

void CharacterAnimator::onLocalUpdate() {
  auto* const track = m_skeletonAnimation->GetCurrent(Main);
  if (!track) return;
  if (m_poseState == PoseState::Outro) {
    if (track->trackTime >= track->animationEnd()) FinalizePose();
  } else if (m_poseState == PoseState::Loop) {
    // The track isn't set to repeat in this state, so the loop is made by hand. With LoopStart at
    // 0.5 and LoopEnd at 2, a time of 2.1 goes back to exactly 0.5; without a LoopStart it goes
    // back to 0.
    if (track->trackTime > m_poseLoopEndTime) track->trackTime = std::max(m_poseLoopStartTime, 0.f);
  } else if (m_poseState == PoseState::Intro && track->trackTime >= m_poseLoopStartTime) {
    // Without a LoopEnd there is nothing to repeat: the track is set to LoopStart and its time
    // scale to 0, which holds the figure in that position.
    m_poseState = m_poseLoopEndTime >= 0 ? PoseState::Loop : PoseState::LoopPaused;
    if (m_poseState == PoseState::LoopPaused) {
      track->trackTime = m_poseLoopStartTime;
      track->timeScale = 0;
    }
  }
}

bool CharacterAnimator::IsOneShotDone() const {
  // A one-shot that still waits for the current pose to end hasn't played yet. Where no one-shot
  // is involved the answer is true, so waiting for it can't hang.
  if (m_hasPendingPose && m_pendingOneShot) return false;
  if (m_poseState != PoseState::OneShot) return true;
  const auto* const track = m_skeletonAnimation ? m_skeletonAnimation->GetCurrent(Main) : nullptr;
  return !track || track->isComplete();
}

bool CharacterAnimator::IsIntroActive() const {
  // A pending pose still has its beginning ahead of it, whatever kind it is.
  if (m_hasPendingPose) return true;
  return m_poseState == PoseState::OneShot ? !IsOneShotDone() : m_poseState == PoseState::Intro;
}

void CharacterAnimator::JumpToIntroEnd() {
  auto* const track = m_skeletonAnimation ? m_skeletonAnimation->GetCurrent(Main) : nullptr;
  if (!track) return;
  // Only the time is moved. The state follows at the next onLocalUpdate(), which finds LoopStart
  // reached and goes on to Loop or LoopPaused.
  if (m_poseState == PoseState::Intro) track->trackTime = m_poseLoopStartTime;
  if (m_poseState == PoseState::OneShot) track->trackTime = track->animationEnd();
}

std::string CharacterAnimator::GetStateString() const {
  const auto* const track = m_skeletonAnimation ? m_skeletonAnimation->GetCurrent(Main) : nullptr;
  return object().name + " | " + m_pose + " | " + std::string(enumName<PoseState>(int32_t(m_poseState))) +
         " : " + std::to_string(track ? track->trackTime : 0);
}

// The pose goes no further, also where somebody else moves the figure.
void CharacterAnimator::Pause() {
  if (!m_skeletonAnimation) return;
  m_skeletonAnimation->updateLocal.remove(*this);
  // Under custom control the skeleton component stays enabled, and only the state machine here
  // stops.
  if (!IsCustomAnimationControl) m_skeletonAnimation->setEnabled(false);
}

void CharacterAnimator::Unpause() {
  if (!m_skeletonAnimation) return;
  m_skeletonAnimation->updateLocal.set(*this, [this] { onLocalUpdate(); });
  if (!IsCustomAnimationControl) m_skeletonAnimation->setEnabled(true);
}

void CharacterAnimator::RefreshGraphic() {
  if (m_skeletonAnimation) m_skeletonAnimation->Update(0);
}

}  // namespace mirrowen
