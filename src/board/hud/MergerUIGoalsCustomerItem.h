#pragma once

#include <utility>
#include <vector>

#include "board/hud/AbstractMergerUIGoalsItem.h"
#include "board/orders/GameplayOrder.h"
#include "foundation/ManagedPool.h"

namespace mirrowen {

class CoreCustomerController;
class MergerUIGoalTargetItem;
class MergerUIGoalsRewardItem;
class StoryCustomerOrderDefinition;
class TimedCustomerController;
class LiveOpsTimer;

// The card of a customer: who it is, what they want, what of it is there, and what they pay. A tap serves
// them once all is there.
class MergerUIGoalsCustomerItem final : public AbstractMergerUIGoalsItem {
 public:
  static const ComponentType Type;

  TemplateOf<MergerUIGoalTargetItem> m_goalPlaceholder;
  TemplateOf<MergerUIGoalsRewardItem> m_genericRewardTemplate;
  Weak<SceneObject> m_targetItemsContainer, m_rewardsContainer;
  Weak<SceneObjectInstancePlaceholder> m_customerPlaceholder;
  // Below what is paid, until the button that serves the order is there.
  Weak<SceneObject> m_paper;
  // Holds that button.
  Weak<SceneObject> m_orderReadyContainer;
  // On it, where nothing else is paid.
  Weak<SceneObject> m_thanks;
  // Shines around the card meanwhile.
  Weak<SceneObject> m_readyFx;
  // Moves the card itself: its bools "OrderReady" and "OrderComplete".
  Weak<Animator> m_animator;
  Weak<SceneObject> m_storyCustomerStar;
  // Only on the cards of timed customers.
  Weak<LiveOpsTimer> m_timedCustomerTimer;

  // When the customer themselves has come; their picture may take longer to load than the card.
  Event<MergerUIGoalsCustomerItem&> onInstanceAttached;

  // Whose order this was when they came: the story may send somebody else.
  Weak<CoreCustomerDefinition> customer;
  // Who stands there: somebody else where critics have come.
  Weak<const CoreCustomerDefinition> guest;

  void SetCustomerOrder(const Ref<GameplayOrder>& order);
  // A still picture of the order, for a popup.
  void SetCustomerOrderForPopupVisuals(const Ref<GameplayOrder>& order);
  void UpdateTargetsAndRewards();
  void OnPlaceholderInstanceAttached();
  void AttemptCompletion();
  void ReturnToPool() override;

  GameplayOrder* gameplayOrder() const { return m_gameplayOrder.get(); }
  int32_t retainCount() const { return m_gameplayOrder ? m_gameplayOrder->retainCount() : 0; }
  CoreCustomerController* coreCustomerController() const { return m_coreCustomerController.get(); }
  TimedCustomerController* timedCustomerController() const { return m_timedCustomerController.get(); }

 protected:
  void DoShow() override;
  void DoHide() override;
  void onDestroyed() override;

 private:
  enum class Progress { Waiting, Partial, Ready, Completed };

  void BuildTargetsAndRewards();
  void ResetTargetsAndRewards();
  void OnGameplayOrderUpdated();
  // How long a timed customer will wait.
  void showTime();
  Progress showTargets();
  void showProgress(Progress progress);
  void reactToTime();
  // Once the order has been served for all to see.
  void playOutro();
  void report(bool& reported);
  void forgetOrder();
  void resetReports();
  // Serving this order brings the next of the story, which may be missing on the device.
  bool isSequelOnDevice(const StoryCustomerOrderDefinition& order) const;

  Ref<GameplayOrder> m_gameplayOrder;
  std::vector<std::pair<Ref<EntityGameplayOrderItem>, Weak<MergerUIGoalTargetItem>>> m_targetItems;
  std::vector<Weak<MergerUIGoalsRewardItem>> m_rewardItems;
  Weak<CoreCustomerController> m_coreCustomerController;
  Weak<TimedCustomerController> m_timedCustomerController;
  bool m_disableUpdates = false, m_disableEvents = false;
  bool m_reportReady = false, m_reportComplete = false, m_hasPlayedOutro = false;
};

}  // namespace mirrowen
