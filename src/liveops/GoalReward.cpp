/*
 * Hands out the reward of a goal that the player has reached but not been told of, and shows it.
 * CollectGoalReward picks the goal, splits its reward into items to display and a cutscene, and
 * builds one queue for the current phase: stories, grant, reward popup, cutscene. The flights are
 * queued with the presenter up front and shared by the grant step and the popup, so that a failed
 * grant can drop them.
 */
#include <algorithm>

#include "board/grid/GridBuyback.h"
#include "board/grid/IGridHandler.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/ILiveOpGoal.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/IRewardPresenter.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/rewards/GodRayRewardPopup.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"

namespace mirrowen {
namespace {

// Grants the reward of a goal. Without it there is nothing to be seen afterwards, and the goal stays.
class AwardGoalQueueItem final : public AbstractQueueItem {
 public:
  AwardGoalQueueItem(ILiveOpFeatureGoalProvider& provider, Ref<MergerRewardUISequenceQueue> flights)
      : m_provider(&provider), m_flights(std::move(flights)) {}

 private:
  void Execute() override {
    // The provider is held weakly, as it may be gone by the time the stories before this step have
    // been read; that counts as a failed grant.
    if (m_provider && m_provider->AwardCompleteGoal()) return End();
    Log::Error(
        "AwardCompletedGoal inside OnCollectReward: the reward of an event's goal could not be granted");
    if (m_flights) Injection::Need<IRewardPresenter>().Drop(m_flights);
    End(ExecutionQueueResult::Fail);
  }

  const Weak<ILiveOpFeatureGoalProvider> m_provider;
  const Ref<MergerRewardUISequenceQueue> m_flights;
};

}  // namespace

bool CollectGoalReward(ILiveOpEvent& event) {
  ILiveOpPhase* phase = event.GetCurrentPhase();
  const auto* goals = event.TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>();
  // A phase that is busy with an action is refused here, before the buyback is cleared or flights
  // are queued.
  if (!goals || !phase || phase->HasCurrentAction()) return false;
  const auto& all = goals->GoalProviders();
  const auto provider =
      std::ranges::find_if(all, [](const auto* one) { return one->GetCompleteUnacknowledgedGoal(); });
  if (provider == all.end()) return false;

  // The board has no time for what was sold.
  const auto& board = Injection::Need<IGridHandler>();
  if (board.buyback()) board.buyback()->Clear();

  const ILiveOpGoal& goal = *(*provider)->GetCompleteUnacknowledgedGoal();
  const Ref<RewardDefinition> reward = goal.reward();
  const auto* scene = reward ? reward->GetRewardItemType<RewardItemCutscene>() : nullptr;
  // Shapes the display alone; the grant goes through the provider. A reward of coins, a cutscene
  // and a good cause item leaves the coins, and when nothing is left there are neither flights nor
  // a popup.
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
  AddStories(event, goal, *stories);
  if (!stories->empty()) queue->Add(stories);
  // Comes before the popup and the cutscene, which show the player something that must have been
  // granted by then.
  queue->Add(make<AwardGoalQueueItem>(**provider, flights));
  if (!shown.empty())
    queue->Add(GodRayRewardPopup::MakeStep(shown, flights, event.LiveOpId(), goal.goalIndex()));
  if (scene && scene->m_cutscene.value()) queue->Add(make<CutsceneQueueItem>(*scene->m_cutscene.value()));
  phase->TryImmediateProcessAction(queue);
  return true;
}

}  // namespace mirrowen
