#pragma once

#include <vector>

#include "board/hud/LiveOpTimerCoreDeeplinkItem.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"

namespace mirrowen {

class ILiveOpGoal;
class IRewardBehaviourLiveOpFeature;
class LiveOpCoreCustomerController;
class MergerUIGoalsRewardItem;

// Somebody who came for an event whose goals are reached on the board. They look forward to the goal that the
// player works on, and hand over its reward. A tap on their card tells about the event.
class LiveOpCustomerDeeplinkItem : public LiveOpTimerCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  // Its bools "OrderReady", "ShowStar", "EventEnded" and "isBonusBank", and its trigger "CoinFeedback".
  Weak<Animator> m_animator;
  Weak<LiveOpCoreCustomerController> m_coreCustomerController;
  // What the goal brings, and the button that takes it.
  Weak<SceneObject> m_rewardsContainer, m_orderReadyContainer;
  TemplateOf<MergerUIGoalsRewardItem> m_rewardTemplate;
  // For boards other than the event's own, where more is told of it anyway.
  Weak<SceneObject> m_elsewhere;
  // How far the goal is; after the last one, for events that have it, how far all players are together.
  Weak<SceneObject> m_milestoneTrackBubbleWrapper, m_communityGoalBubbleWrapper;

  void ActivateListeners() override;
  void DeactivateListeners() override;
  bool hasReward() const override;
  // Tells about the event.
  void OnDeeplinkButtonClicked() override;
  void OnCollectReward();

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  IRewardBehaviourLiveOpFeature* feature() const;
  void UpdateVisuals();
  void trackGoal(ILiveOpGoal* goal);
  void showRewards(const ILiveOpGoal& goal);

  Weak<ILiveOpGoal> m_trackedGoal;
  std::vector<Weak<MergerUIGoalsRewardItem>> m_rewards;
  int64_t m_lastAmount = 0;
};

}  // namespace mirrowen
