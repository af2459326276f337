#include "board/hud/LiveOpCustomerDeeplinkItem.h"

#include "board/grid/GridBuyback.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/CoreCustomerController.h"
#include "board/hud/MergerUIGoalsRewardItem.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/UISettings.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/IRewardPresenter.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/rewards/GodRayRewardPopup.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/EndOfContentManager.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {
namespace {

// Grants the reward of a goal. Without it there is nothing to be seen afterwards, and the goal stays.
class AwardGoalQueueItem final : public AbstractQueueItem {
 public:
  AwardGoalQueueItem(ILiveOpFeatureGoalProvider& provider, Ref<MergerRewardUISequenceQueue> flights)
      : m_provider(&provider), m_flights(std::move(flights)) {}

 private:
  void Execute() override {
    if (m_provider && m_provider->AwardCompleteGoal()) return End();
    Log::Error("The reward of an event's goal could not be granted");
    if (m_flights) {
      // So that the counters go on.
      m_flights->Clear();
      m_flights->Start();
    }
    End(ExecutionQueueResult::Fail);
  }

  const Weak<ILiveOpFeatureGoalProvider> m_provider;
  const Ref<MergerRewardUISequenceQueue> m_flights;
};

}  // namespace

COMPONENT_TYPE(LiveOpCustomerDeeplinkItem,
               LiveOpTimerCoreDeeplinkItem,
               (m_animator,
                m_coreCustomerController,
                m_rewardsContainer,
                m_orderReadyContainer,
                m_rewardTemplate,
                m_milestoneTrackBubbleWrapper,
                m_communityGoalBubbleWrapper),
               (OnCollectReward))

IRewardBehaviourLiveOpFeature* LiveOpCustomerDeeplinkItem::feature() const {
  const ILiveOpEvent* event = GetLiveOp();
  return event ? event->TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>() : nullptr;
}

void LiveOpCustomerDeeplinkItem::ActivateListeners() {
  DeactivateListeners();
  ILiveOpEvent* event = GetLiveOp();
  if (!event || !feature()) return;
  event->onPhaseChange.add(*this, [this](ILiveOpPhase&) { CheckVisibility(); });
  for (ILiveOpFeatureGoalProvider* goals : feature()->GoalProviders())
    goals->onGoalProgress.add(*this, [this](ILiveOpGoal*) { UpdateVisuals(); });
}

void LiveOpCustomerDeeplinkItem::DeactivateListeners() {
  trackGoal(nullptr);
  if (ILiveOpEvent* event = GetLiveOp()) event->onPhaseChange.remove(*this);
  if (!feature()) return;
  for (ILiveOpFeatureGoalProvider* goals : feature()->GoalProviders()) goals->onGoalProgress.remove(*this);
}

void LiveOpCustomerDeeplinkItem::DoShow() {
  LiveOpTimerCoreDeeplinkItem::DoShow();
  UpdateVisuals();
}

void LiveOpCustomerDeeplinkItem::DoHide() {
  LiveOpTimerCoreDeeplinkItem::DoHide();
  if (m_coreCustomerController) m_coreCustomerController->Reset();
}

void LiveOpCustomerDeeplinkItem::UpdateVisuals() {
  if (!feature()) return;
  const ILiveOpFeatureGoalProvider* goals = feature()->CurrentGoalProvider();
  const bool hasEnded = !goals || goals->HasCollectedAllGoals();
  if (m_animator) m_animator->setBool("EventEnded", hasEnded);
  if (m_communityGoalBubbleWrapper) {
    m_communityGoalBubbleWrapper->setActive(hasEnded);
    if (m_milestoneTrackBubbleWrapper) m_milestoneTrackBubbleWrapper->setActive(!hasEnded);
  }
  ILiveOpGoal* goal = hasEnded ? nullptr : feature()->GetActiveGoal();
  trackGoal(goal);
  if (m_orderReadyContainer) m_orderReadyContainer->setActive(goal && goal->IsCompleted());
  if (m_rewardsContainer) m_rewardsContainer->setActive(goal);
  if (!goal) {
    if (m_animator) m_animator->setBool("OrderReady", false);
    return;
  }

  if (m_animator) {
    if (goal->GetCompletedAmount() > m_lastAmount) m_animator->setTrigger("CoinFeedback");
    m_animator->setBool("ShowStar", EndOfContentManager::IsAtEndOfContent());
    m_animator->setBool("OrderReady", goal->IsCompleted());
    m_animator->setBool("isBonusBank", goal->isBonusBankGoal());
  }
  m_lastAmount = goal->GetCompletedAmount();
  if (m_coreCustomerController) m_coreCustomerController->SetProgress(goal->GetProgress());
  for (const Weak<MergerUIGoalsRewardItem>& reward : m_rewards) {
    if (reward) reward->SetReady(goal->IsCompleted());
  }
}

// The next goal comes as soon as the player has the reward of this one.
void LiveOpCustomerDeeplinkItem::trackGoal(ILiveOpGoal* goal) {
  if (m_trackedGoal == goal) return;
  if (m_trackedGoal) m_trackedGoal->onRewardCollected.remove(*this);
  m_trackedGoal = goal;
  for (const Weak<MergerUIGoalsRewardItem>& reward : std::exchange(m_rewards, {})) {
    if (reward) reward->ReturnToPool();
  }
  if (!goal) return;
  goal->onRewardCollected.add(*this, [this](ILiveOpGoal&) { UpdateVisuals(); });
  showRewards(*goal);
}

void LiveOpCustomerDeeplinkItem::showRewards(const ILiveOpGoal& goal) {
  auto& pool = Injection::Need<GenericManagedPool>();
  const Ref<RewardDefinition> rewards = goal.reward();
  if (!rewards || !m_rewardsContainer || !m_rewardTemplate) return;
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
  ILiveOpPhase* phase = GetLiveOp() ? GetLiveOp()->GetCurrentPhase() : nullptr;
  if (!feature() || !phase || phase->HasCurrentAction()) return;
  const auto& all = feature()->GoalProviders();
  const auto provider =
      std::ranges::find_if(all, [](const auto* goals) { return goals->GetCompleteUnacknowledgedGoal(); });
  if (provider == all.end()) return;

  // The board has no time for what was sold.
  const auto& board = Injection::Need<IGridHandler>();
  if (board.buyback()) board.buyback()->Clear();

  const ILiveOpGoal& goal = *(*provider)->GetCompleteUnacknowledgedGoal();
  const Ref<RewardDefinition> reward = goal.reward();
  const auto* scene = reward ? reward->GetRewardItemType<RewardItemCutscene>() : nullptr;
  Rewards shown;
  for (const Ref<RewardItem>& item : reward ? reward->m_rewardItems : Rewards()) {
    if (item && item != scene && !dynamic_cast<const AbstractGoodCauseRewardItem*>(item.get()))
      shown.push_back(item);
  }
  IRewardPresenter* presenter = Injection::Get<IRewardPresenter>();
  const Ref<MergerRewardUISequenceQueue> flights =
      presenter && !shown.empty() ? presenter->QueueRewards(shown, {}, FlySourceType::UI) : nullptr;

  const auto queue = make<CancellableExecutionQueue>();
  // The player reads first what came with it. A letter that got lost keeps nothing from them.
  const auto stories = make<CancellableExecutionQueue>();
  stories->ignoreFailedItems = true;
  AddStories(*GetLiveOp(), goal, *stories);
  if (!stories->empty()) queue->Add(stories);
  queue->Add(make<AwardGoalQueueItem>(**provider, flights));
  if (!shown.empty()) {
    queue->Add(make<ShowPopupQueueItem<GodRayRewardPopup>>(
        assetGuid(CMS::settings()->m_uiSettings->m_godRayRewardPopup),
        [shown, flights, event = Weak(GetLiveOp()->LiveOpId()), index = goal.goalIndex()](
            GodRayRewardPopup& popup) { popup.Setup(shown, flights, event.get(), index); }));
  }
  if (scene && scene->m_cutscene.value()) queue->Add(make<CutsceneQueueItem>(*scene->m_cutscene.value()));
  phase->TryImmediateProcessAction(queue);
}

}  // namespace mirrowen
