#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "content/data/map/CharacterDefinitions.h"
#include "engine/Component.h"
#include "engine/ComponentType.h"
#include "foundation/Engine.h"

namespace mirrowen {

class SkeletonAnimation;

enum class PoseBounceTransition : int32_t { Normal, Fast, NoBounce };

// How one pose goes over into the next.
struct PoseBlend {
  PoseBounceTransition m_bounce = PoseBounceTransition::Normal;
  bool m_blinkTransition = false;
  float m_blendTime = 0.2f;
};

struct AnimPoseBlend {
  std::string m_animation;
  PoseBlend m_blend;
};

// Lets somebody on the map take poses. A pose is an animation of their figure, and may have a beginning and
// an end of its own around what repeats, set apart by the events "LoopStart" and "LoopEnd": who sits gets up
// before they walk. One-shot poses play once and hold their end.
class CharacterAnimator final : public Component {
 public:
  static const ComponentType Type;
  static const PoseBlend s_NoBlend;

  Weak<SkeletonAnimation> m_skeletonAnimation;
  std::string m_idleAnimation = "idle", m_bounceNormalAnimation, m_bounceFastAnimation;
  float m_poseStartTransitionAlpha = 1;
  std::string m_blinkAnimation;
  // How the figure is drawn.
  CharacterFacing m_nativeFacing = CharacterFacing::Left;
  PoseBlend m_defaultBlend;
  std::vector<AnimPoseBlend> m_overrideBlends;
  // Somebody else moves the figure, also while it is paused.
  bool IsCustomAnimationControl = false;

  // Without a blend the pose's own one holds. The pose that is taken already goes on, unless forced.
  void SetPose(const std::string& pose, bool oneShot, const PoseBlend* blend, bool force);
  void SetIdle(const PoseBlend* blend) { SetPose(m_idleAnimation, false, blend, false); }
  bool IsOneShotDone() const;
  bool IsIntroActive() const;
  void JumpToIntroEnd();
  // For testers: who is in which pose, and since when.
  std::string GetStateString() const;

  CharacterFacing facing() const { return m_facing; }
  void SetFacing(CharacterFacing facing) { m_facing = facing; }
  bool isMirrored() const { return m_facing != m_nativeFacing; }

  void Pause();
  void Unpause();
  // For somebody who is shown in this frame, to be drawn in their pose at once.
  void RefreshGraphic();

 protected:
  void onCreated() override;
  void onStarted() override;

 private:
  enum class PoseState { None, Intro, Loop, LoopPaused, Outro, CompleteLoop, OneShot };

  const PoseBlend& GetPoseBlendForPose(const std::string& pose) const;
  void StartPose(const std::string& pose, bool oneShot, const PoseBlend* blend);
  void EndPose();
  void FinalizePose();
  void onLocalUpdate();

  CharacterFacing m_facing = CharacterFacing::Left;
  std::string m_pose;
  PoseState m_poseState = PoseState::None;
  float m_poseLoopStartTime = -1, m_poseLoopEndTime = -1;
  bool m_hasPendingPose = false, m_pendingOneShot = false;
  std::string m_pendingPose;
  PoseBlend m_pendingPoseBlend;
  std::unordered_map<std::string, PoseBlend> m_blendMap;
};

}  // namespace mirrowen

namespace engine {
COMPONENT_STRUCT(mirrowen::PoseBlend, m_bounce, m_blinkTransition, m_blendTime)
COMPONENT_STRUCT(mirrowen::AnimPoseBlend, m_animation, m_blend)
}  // namespace engine
