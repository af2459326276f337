/*
 * Plays one timeline at a time for an event's host, chosen from phase and goals at each Refresh.
 * Popups may also ask for one through SetAnimation, and it lasts until a Refresh picks another.
 */
#include "liveops/screens/LiveOpPopupCharacterController.h"

#include "engine/ComponentType.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpGoal.h"
#include "meta/ITutorialManager.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpPopupCharacterController, LiveOpView, (m_animations))

void LiveOpPopupCharacterController::SetAnimation(LiveOpPopupCharacterAnimation animation) {
  const auto index = size_t(animation);
  const Weak<PlayableDirector> wanted =
      index < m_animations.size() ? m_animations[index] : Weak<PlayableDirector>();
  // The timeline that already plays isn't started again, or each change of the event would throw
  // it back to 0. A missing one leaves the current one running.
  if (!wanted || !object().parent() || wanted == m_playing) return;
  if (m_playing) m_playing->stop();
  m_playing = wanted;
  wanted->bind(object(), object().parent());
  wanted->setTime(0);
  wanted->play();
}

void LiveOpPopupCharacterController::Refresh() {
  using enum LiveOpPopupCharacterAnimation;
  const auto* goals = feature<ILiveOpFeatureGoalProvider>();
  const ILiveOpPhase* phase = liveOp()->GetCurrentPhase();
  if (isLessonOn()) return SetAnimation(Idle);
  if (!goals || !phase || phase->phaseId() < LiveOpPhaseId::Running) return SetAnimation(Idle);
  if (phase->phaseId() != LiveOpPhaseId::Running)
    return SetAnimation(goals->HasCompletedAllGoals() ? EventEndedComplete : EventEndedIncomplete);
  if (goals->GetCompleteUnacknowledgedGoal()) return SetAnimation(MilestoneReached);
  const ILiveOpGoal* goal = goals->CurrentGoal();
  // Exactly 0.5 counts as over 50, and so does having no current goal.
  SetAnimation(goal && goal->GetProgress() < 0.5f ? ProgressBelow50 : ProgressOver50);
}

}  // namespace mirrowen
