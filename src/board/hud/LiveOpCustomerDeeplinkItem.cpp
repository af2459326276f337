/*
 * Ties a customer card to the goal that the player works on in a live event. Activation listens to
 * the event's phase and to the progress of its goal providers; progress leads to UpdateVisuals,
 * which picks the active goal, hands it to trackGoal and sets the animator, the containers and the
 * progress from it. trackGoal changes its subscription and the pooled reward views only when the
 * goal is another one. SetLiveOp has to come before ActivateListeners, as without an event nothing
 * is listened to.
 */
#include "board/hud/LiveOpCustomerDeeplinkItem.h"

#include "board/hud/CoreCustomerController.h"
#include "board/hud/LiveOpDeeplinks.h"
#include "board/hud/MergerUIGoalsRewardItem.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/story/EndOfContentManager.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpCustomerDeeplinkItem,
               LiveOpTimerCoreDeeplinkItem,
               (m_animator,
                m_coreCustomerController,
                m_rewardsContainer,
                m_orderReadyContainer,
                m_rewardTemplate,
                m_elsewhere,
                m_milestoneTrackBubbleWrapper,
                m_communityGoalBubbleWrapper),
               (OnCollectReward))

IRewardBehaviourLiveOpFeature* LiveOpCustomerDeeplinkItem::feature() const {
  const ILiveOpEvent* event = GetLiveOp();
  return event ? event->TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>() : nullptr;
}

void LiveOpCustomerDeeplinkItem::ActivateListeners() {
  // Drops the tracked goal and its views first, so that a repeated activation starts with nothing
  // tracked.
  DeactivateListeners();
  ILiveOpEvent* event = GetLiveOp();
  if (!event) return;
  if (!feature()) return Log::Error("DeepLinkItem for " + event->eventDefinition().m_Id + " has no tracker");
  event->onPhaseChange.add(m_changes, [this](ILiveOpPhase&) { CheckVisibility(); });
  for (ILiveOpFeatureGoalProvider* goals : feature()->GoalProviders())
    goals->onGoalProgress.add(m_changes, [this](ILiveOpGoal*) { UpdateVisuals(); });
}

void LiveOpCustomerDeeplinkItem::DeactivateListeners() {
  // The subscription to the goal hangs on this object and not on m_changes, so trackGoal has to
  // end it; it gives the reward views back as well.
  trackGoal(nullptr);
  LiveOpTimerCoreDeeplinkItem::DeactivateListeners();
}

// Answers from the goal that UpdateVisuals tracked last: false before its first pass and after
// deactivation.
bool LiveOpCustomerDeeplinkItem::hasReward() const { return m_trackedGoal && m_trackedGoal->IsCompleted(); }

void LiveOpCustomerDeeplinkItem::DoShow() {
  LiveOpTimerCoreDeeplinkItem::DoShow();
  setActive(m_elsewhere, eventOfOpenBoard() != GetLiveOp());
  UpdateVisuals();
}

void LiveOpCustomerDeeplinkItem::DoHide() {
  LiveOpTimerCoreDeeplinkItem::DoHide();
  if (m_coreCustomerController) m_coreCustomerController->Reset();
}

void LiveOpCustomerDeeplinkItem::UpdateVisuals() {
  if (!feature()) return;
  const ILiveOpFeatureGoalProvider* goals = feature()->CurrentGoalProvider();
  // An event without a current provider counts as ended too, and no goal is asked for then.
  const bool hasEnded = !goals || goals->HasCollectedAllGoals();
  if (m_animator) m_animator->setBool("EventEnded", hasEnded);
  // Only a card with the community bubble swaps the two; without it the milestone bubble stays as
  // it is.
  if (m_communityGoalBubbleWrapper) {
    m_communityGoalBubbleWrapper->setActive(hasEnded);
    setActive(m_milestoneTrackBubbleWrapper, !hasEnded);
  }
  ILiveOpGoal* goal = hasEnded ? nullptr : feature()->GetActiveGoal();
  trackGoal(goal);
  setActive(m_orderReadyContainer, goal && goal->IsCompleted());
  setActive(m_rewardsContainer, goal);
  if (!goal) {
    if (m_animator) m_animator->setBool("OrderReady", false);
    return;
  }

  if (m_animator) {
    // m_lastAmount outlives a change of goal. After a goal that ended at 5, the next one at 0 sets
    // off nothing and stores 0, so its first step to 1 does.
    if (goal->GetCompletedAmount() > m_lastAmount) m_animator->setTrigger("CoinFeedback");
    m_animator->setBool("ShowStar", EndOfContentManager::IsAtEndOfContent());
    m_animator->setBool("OrderReady", goal->IsCompleted());
    m_animator->setBool("isBonusBank", goal->isBonusBankGoal());
  }
  m_lastAmount = goal->GetCompletedAmount();
  if (m_coreCustomerController) m_coreCustomerController->SetProgress(goal->shownProgress());
  for (const Weak<MergerUIGoalsRewardItem>& reward : m_rewards) {
    if (reward) reward->SetReady(goal->IsCompleted());
  }
}

// The next goal comes as soon as the player has the reward of this one.
void LiveOpCustomerDeeplinkItem::trackGoal(ILiveOpGoal* goal) {
  // UpdateVisuals comes here with each progress; without this return the views would go to the
  // pool and back each time.
  if (m_trackedGoal == goal) return;
  if (m_trackedGoal) m_trackedGoal->onRewardCollected.remove(*this);
  m_trackedGoal = goal;
  for (const Weak<MergerUIGoalsRewardItem>& reward : std::exchange(m_rewards, {})) {
    if (reward) reward->ReturnToPool();
  }
  if (!goal) return;
  // Once the reward is collected, UpdateVisuals asks for the active goal again, and trackGoal
  // moves on if that is another.
  goal->onRewardCollected.add(*this, [this](ILiveOpGoal&) { UpdateVisuals(); });
  showRewards(*goal);
}

void LiveOpCustomerDeeplinkItem::showRewards(const ILiveOpGoal& goal) {
  const Ref<RewardDefinition> rewards = goal.reward();
  if (!rewards || !m_rewardsContainer || !m_rewardTemplate) return;
  auto& pool = Injection::Need<GenericManagedPool>();
  for (const Ref<RewardItem>& reward : rewards->m_rewardItems) {
    MergerUIGoalsRewardItem* shown = reward ? pool.Get(m_rewardTemplate, *m_rewardsContainer) : nullptr;
    if (!shown) continue;
    shown->SetReward(*reward);
    m_rewards.emplace_back(shown);
  }
}

void LiveOpCustomerDeeplinkItem::OnDeeplinkButtonClicked() {
  ILiveOpPhase* phase = GetLiveOp() ? GetLiveOp()->GetCurrentPhase() : nullptr;
  if (phase) phase->ShowPhasePopup();
}

void LiveOpCustomerDeeplinkItem::OnCollectReward() {
  if (GetLiveOp()) CollectGoalReward(*GetLiveOp());
}

}  // namespace mirrowen
