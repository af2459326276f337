/*
 * Shows one customer order on the board's bar: what is wanted, what is paid, how far along it is
 * and, for a timed order, when it ends. An order is set first, showing the item then builds the
 * targets and rewards, and from there each change of the order runs through
 * OnGameplayOrderUpdated, which works out one progress value and drives the visuals, outro and
 * reports from it. Popups take a frozen picture through the same path, with reports and outro
 * switched off. ReturnToPool undoes all of this so that the item can serve another order.
 */
#include "board/hud/MergerUIGoalsCustomerItem.h"

#include <algorithm>

#include "board/GameplayItemQueueItem.h"
#include "board/hud/CoreCustomerController.h"
#include "board/hud/MergerUIGoalTargetItem.h"
#include "board/hud/MergerUIGoalsRewardItem.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/orders/GameplayOrderSlot.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/conditions/BoardAndOrderConditions.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"
#include "content/data/orders/ProgressionDatabase.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/canvas/Layout.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/IRewardPresenter.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIGoalsCustomerItem,
               AbstractMergerUIGoalsItem,
               (m_goalPlaceholder,
                m_genericRewardTemplate,
                m_targetItemsContainer,
                m_rewardsContainer,
                m_customerPlaceholder,
                m_paper,
                m_orderReadyContainer,
                m_thanks,
                m_readyFx,
                m_animator,
                m_storyCustomerStar,
                m_timedCustomerTimer),
               (OnPlaceholderInstanceAttached, AttemptCompletion))

void MergerUIGoalsCustomerItem::SetCustomerOrder(const Ref<GameplayOrder>& order) {
  // The old order has to be let go first, because its subscription is removed through
  // m_gameplayOrder, which is overwritten below.
  forgetOrder();
  // A popup picture leaves this set, and the update below would then return without doing
  // anything.
  m_disableUpdates = false;
  m_gameplayOrder = order;
  customer = order->customerDefinition;
  OnGameplayOrderUpdated();
  // Registered under this item, which is how forgetOrder finds it again. The handler holds a bare
  // this, so it must not outlive the item.
  order->onUpdate.add(*this, [this](GameplayOrder&) { OnGameplayOrderUpdated(); });
  showTime();
}

// Does nothing unless the order is timed, its slot carries a timed definition and the item has a
// timer. The null checks run in that order because each cast depends on the one before.
void MergerUIGoalsCustomerItem::showTime() {
  const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(m_gameplayOrder.get());
  const auto* slot =
      timed ? dynamic_cast<const GameplayTimedProceduralOrderSlot*>(timed->orderSlot.get()) : nullptr;
  if (!slot || !slot->timedDefinition || !m_timedCustomerTimer) return;
  m_timedCustomerTimer->object().setActive(true);
  // The timer gets the moment of the end, not the time left: a start of 1000 and a duration of 300
  // give 1300.
  m_timedCustomerTimer->Initialise(timed->startTime + slot->timedDefinition->m_orderDuration);
}

// Draws the order once and then holds still. It doesn't subscribe to the order, and
// m_disableEvents must be set before the drawing, or an order that is ready would be reported from
// a mere picture.
void MergerUIGoalsCustomerItem::SetCustomerOrderForPopupVisuals(const Ref<GameplayOrder>& order) {
  forgetOrder();
  m_gameplayOrder = order;
  m_disableEvents = true;
  m_disableUpdates = false;
  UpdateTargetsAndRewards();
  showTime();
  // Set last, since UpdateTargetsAndRewards ends in an update that this flag would block.
  m_disableUpdates = true;
}

void MergerUIGoalsCustomerItem::UpdateTargetsAndRewards() {
  ResetTargetsAndRewards();
  BuildTargetsAndRewards();
  OnGameplayOrderUpdated();
}

// Until the customer's instance hangs below the placeholder both controllers are null and updates
// pass them by, so the current progress is applied again here, before listeners are told.
void MergerUIGoalsCustomerItem::OnPlaceholderInstanceAttached() {
  if (!m_customerPlaceholder) return;
  m_coreCustomerController =
      m_customerPlaceholder->object().findBelow<CoreCustomerController>(Inactive::Include);
  m_timedCustomerController =
      m_customerPlaceholder->object().findBelow<TimedCustomerController>(Inactive::Include);
  OnGameplayOrderUpdated();
  onInstanceAttached.raise(*this);
}

// Fills only lists that are empty, so showing an item again keeps what it has. To rebuild for
// changed contents, ResetTargetsAndRewards has to come first.
void MergerUIGoalsCustomerItem::BuildTargetsAndRewards() {
  if (!m_gameplayOrder) return;
  auto& assets = Injection::Need<AddressableManagedPool>();
  if (m_targetItems.empty() && m_targetItemsContainer) {
    for (const Ref<EntityGameplayOrderItem>& item : m_gameplayOrder->GetOrderItems()) {
      GameEntityDefinition* definition = item->gameEntityDefinition.get();
      const auto* view = definition ? definition->GetViewTemplateDefinition() : nullptr;
      if (!view || !view->m_template) {
        // The item is skipped but the order stays usable: whether it is ready is asked of the
        // order itself, not counted from the targets shown.
        Log::Error("An order wants an item that can't be shown: " + (definition ? definition->id() : "none"));
        continue;
      }
      auto* target =
          assets.GetPlaceholder(assetGuid(view->m_template), m_goalPlaceholder, *m_targetItemsContainer);
      if (!target) continue;
      target->Initialise(*definition);
      target->SetBackground(ItemStatus::None, false);
      // Only items with a definition get this far, which is why showTargets may dereference it
      // unchecked.
      m_targetItems.emplace_back(item, target);
    }
  }
  if (!m_rewardItems.empty() || !m_rewardsContainer) return;
  const bool isStory =
      dynamic_cast<const PredefinedNarrativeGameplayOrder*>(m_gameplayOrder.get()) != nullptr;
  auto& pool = Injection::Need<GenericManagedPool>();
  for (const Ref<RewardItem>& reward : m_gameplayOrder->GetPlayerRewardItems()) {
    // The story pays with what it brings forward; its coins are a surprise.
    const bool isPartOfStory = dynamic_cast<const RewardItemShopItem*>(reward.get()) ||
                               dynamic_cast<const RewardItemLiveOpEventPoint*>(reward.get());
    // A story order that pays coins and a shop item shows just the shop item, while another order
    // shows both. Tip jar points are left out for either kind.
    if ((isStory && !isPartOfStory) || dynamic_cast<const RewardItemTipJarPoint*>(reward.get())) continue;
    auto* shown = pool.Get(m_genericRewardTemplate, *m_rewardsContainer);
    if (!shown) continue;
    shown->SetReward(*reward);
    m_rewardItems.push_back(shown);
  }
}

void MergerUIGoalsCustomerItem::ResetTargetsAndRewards() {
  for (const auto& [item, target] : m_targetItems) {
    // Targets are held weakly and may be gone already. What goes back to the pool is the
    // placeholder, not the target inside it.
    if (target && target->Placeholder()) target->Placeholder()->ReturnToPool();
  }
  m_targetItems.clear();
  for (const Weak<MergerUIGoalsRewardItem>& reward : m_rewardItems) {
    if (reward) reward->ReturnToPool();
  }
  m_rewardItems.clear();
}

// Safe to call at any time after an order is set, and repeatedly: what must happen once is guarded
// by the report and outro flags.
void MergerUIGoalsCustomerItem::OnGameplayOrderUpdated() {
  if (m_disableUpdates || !m_gameplayOrder) return;
  if (m_storyCustomerStar) {
    m_storyCustomerStar->setActive(
        dynamic_cast<const PredefinedNarrativeGameplayOrder*>(m_gameplayOrder.get()));
  }
  const Progress progress = showTargets();
  showProgress(progress);
  if (progress == Progress::Completed) {
    // The outro is queued before the completion is reported, so listeners that react to the report
    // find it already in the queue.
    playOutro();
    report(m_reportComplete);
  } else {
    if (progress == Progress::Ready) {
      report(m_reportReady);
    } else {
      // Rearms the report. An order that becomes ready, loses an item and becomes ready again is
      // reported twice, whereas completion is reported once until the item is reset.
      m_reportReady = false;
    }
    // Has to follow showTargets, as a timed-out order clears the backgrounds set there.
    reactToTime();
  }
  onUpdate.raise(*this);
}

static std::vector<Ref<GameplayItemQueueItem>> itemsBesideBoard() {
  const auto* board = Injection::Get<IDefaultBoardManager>();
  return board && board->itemQueue() ? board->itemQueue()->GetAllItems()
                                     : std::vector<Ref<GameplayItemQueueItem>>();
}

// Each waiting item can cover one wanted item. If an order wants two of a kind and one waits, the
// first target takes it and the second stays unmarked. Only the caller's list shrinks, not the
// queue itself.
static bool takeFrom(std::vector<Ref<GameplayItemQueueItem>>& waiting, const GameEntityDefinition& wanted) {
  const auto found =
      std::ranges::find_if(waiting, [&](const auto& item) { return item->ContainsGameEntity(wanted); });
  if (found == waiting.end()) return false;
  waiting.erase(found);
  return true;
}

// Sets each target's background and returns the progress of the whole. Completed outranks ready,
// and ready outranks partial: with one of two items on the board the result is Partial, with none
// it is Waiting.
MergerUIGoalsCustomerItem::Progress MergerUIGoalsCustomerItem::showTargets() {
  const bool isCompleted = m_gameplayOrder->isCompleted(), isReady = m_gameplayOrder->isOrderReady();
  // Who doesn't see the board would buy it once more.
  auto waiting = m_disableEvents ? itemsBesideBoard() : std::vector<Ref<GameplayItemQueueItem>>();
  bool isPartlyThere = false;
  for (const auto& [item, target] : m_targetItems) {
    if (!target) continue;
    // The queue is tried last, so an item already on the board or in storage doesn't use up a
    // waiting one that another target needs.
    const bool isThere =
        item->isOnBoard || item->isInStorage || takeFrom(waiting, *item->gameEntityDefinition);
    isPartlyThere |= isThere;
    target->SetBackground(isCompleted || isReady ? ItemStatus::ReadyOrder
                          : isThere              ? ItemStatus::PartialOrder
                                                 : ItemStatus::None,
                          item->isInStorage && !isCompleted);
  }
  return isCompleted     ? Progress::Completed
         : isReady       ? Progress::Ready
         : isPartlyThere ? Progress::Partial
                         : Progress::Waiting;
}

void MergerUIGoalsCustomerItem::showProgress(Progress progress) {
  const bool isReady = progress == Progress::Ready;
  if (m_animator) {
    m_animator->setBool("OrderReady", isReady);
    m_animator->setBool("OrderComplete", progress == Progress::Completed);
  }
  setActive(m_readyFx, isReady);
  // A popup still plays the ready effect, but keeps the paper in place of the collect button.
  const bool canCollect = isReady && !m_disableEvents;
  setActive(m_orderReadyContainer, canCollect);
  setActive(m_paper, !canCollect);
  // Who pays with nothing but the story has nothing to show there but thanks.
  setActive(m_rewardsContainer, !m_rewardItems.empty());
  setActive(m_thanks, m_rewardItems.empty());
  for (const Weak<MergerUIGoalsRewardItem>& reward : m_rewardItems) {
    if (reward) reward->SetReady(canCollect);
  }
  if (m_coreCustomerController) {
    // The customer keeps the ready state through completion, although the animator's OrderReady is
    // switched off by then.
    m_coreCustomerController->SetReadyOrder(isReady || progress == Progress::Completed);
    m_coreCustomerController->SetPartialOrder(progress == Progress::Partial);
  }
}

void MergerUIGoalsCustomerItem::playOutro() {
  const auto* story = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(m_gameplayOrder.get());
  const auto* definition =
      story ? dynamic_cast<const StoryCustomerOrderDefinition*>(story->definition.get()) : nullptr;
  CutsceneDefinition* const outro = definition ? definition->m_outroCutscene.value() : nullptr;
  // The exchange stands last so that the outro counts as played only once nothing else holds it
  // back. While the item is retained, a later update may still start it.
  if (!outro || m_disableEvents || retainCount() > 0 || std::exchange(m_hasPlayedOutro, true)) return;
  auto* const queue = Injection::Get<ProgressionHandlingQueue>();
  if (!queue) return;
  queue->Add(make<CutsceneQueueItem>(*outro));
  // The story pointer can't be null here, since the outro was reached through it. The rewards are
  // queued behind the cutscene, without the money.
  if (auto* presenter = Injection::Get<IRewardPresenter>())
    queue->Add(presenter->QueueRewards(story->GetRewardsBesideMoney(), {}, FlySourceType::Core));
}

void MergerUIGoalsCustomerItem::reactToTime() {
  const auto* order = dynamic_cast<const TimedProceduralGameplayOrder*>(m_gameplayOrder.get());
  if (!order || !m_timedCustomerController) return;
  if (order->timedOut()) {
    m_timedCustomerController->AnimateOrderNotComplete();
    for (const auto& [item, target] : m_targetItems) {
      if (target) target->SetBackground(ItemStatus::None, false);
    }
    // Running out of time shares its flag with completion, so an order is reported as over only
    // once, whichever comes first.
    report(m_reportComplete);
  } else if (order->lowOnTime()) {
    m_timedCustomerController->SetLowOnTime(true);
  }
}

void MergerUIGoalsCustomerItem::report(bool& reported) {
  if (reported || m_disableEvents) return;
  // Marked before dispatching, so a listener that causes another update doesn't set off the same
  // report again.
  reported = true;
  Injection::Need<EventDispatcher>().Dispatch(CustomerOrderUpdated(*m_gameplayOrder));
}

void MergerUIGoalsCustomerItem::AttemptCompletion() {
  const auto* story = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(m_gameplayOrder.get());
  const auto* definition =
      story ? dynamic_cast<const StoryCustomerOrderDefinition*>(story->definition.get()) : nullptr;
  // A story order can't be handed in while the assets of what follows are lacking. Other orders go
  // straight through.
  if (definition && !isSequelOnDevice(*definition)) return;
  onInvoke.raise(*this);
}

// The first story order that waits for this one decides, and later ones aren't looked at. Without
// any such order the answer is true.
bool MergerUIGoalsCustomerItem::isSequelOnDevice(const StoryCustomerOrderDefinition& order) const {
  for (const CustomerOrderDefinition& row : *CMS::progression()->m_orders) {
    const auto* sequel = dynamic_cast<const StoryCustomerOrderDefinition*>(&row);
    if (!sequel) continue;
    auto others = sequel->m_startConditions;
    const auto awaitsOrder = std::ranges::find_if(others, [&](const Ref<DataCondition>& condition) {
      const auto* completed = dynamic_cast<const CustomerOrderCompletedCondition*>(condition.get());
      return completed && std::ranges::any_of(completed->m_orders, [&](const auto& entry) {
               return entry && entry->m_orderReference.value() == &order;
             });
    });
    if (awaitsOrder == others.end()) continue;
    // This condition can't hold yet, as the order is still to be completed, so only the rest is
    // tested. The list is a copy, and the definition stays untouched.
    others.erase(awaitsOrder);
    auto& resolver = DataConditionalResolver::Instance();
    // If something else holds the sequel back, it wouldn't start now anyway, and its assets
    // needn't delay the player.
    if (!resolver.ResolveNotEmpty(others, ResolveLogic::All, ResolveOptions::OptionalServerTime)) return true;
    if (RequireAssets(*sequel)) return true;
    Log::Message("Story order " + sequel->id() + " requires package download.");
    return false;
  }
  return true;
}

void MergerUIGoalsCustomerItem::DoShow() {
  AbstractMergerUIGoalsItem::DoShow();
  BuildTargetsAndRewards();
  OnGameplayOrderUpdated();
  if (RectTransform* rect = rectOf(object())) rect->layOutNow();
  if (m_gameplayOrder)
    Injection::Need<EventDispatcher>().Dispatch(CustomerOrderInitialisedEvent(*m_gameplayOrder));
}

void MergerUIGoalsCustomerItem::DoHide() {
  // Targets, rewards and the order stay for the next DoShow; only the customer is reset.
  AbstractMergerUIGoalsItem::DoHide();
  if (m_coreCustomerController) m_coreCustomerController->Reset();
}

void MergerUIGoalsCustomerItem::ReturnToPool() {
  ResetTargetsAndRewards();
  forgetOrder();
  // Reset while the pointer is still known, then dropped, because the next order may bring another
  // customer instance.
  if (m_coreCustomerController) m_coreCustomerController->Reset();
  m_coreCustomerController = nullptr;
  m_timedCustomerController = nullptr;
  if (m_timedCustomerTimer) m_timedCustomerTimer->Cleanup();
  m_disableUpdates = false;
  resetReports();
  AbstractMergerUIGoalsItem::ReturnToPool();
}

void MergerUIGoalsCustomerItem::onDestroyed() {
  forgetOrder();
  resetReports();
  AbstractMergerUIGoalsItem::onDestroyed();
}

void MergerUIGoalsCustomerItem::forgetOrder() {
  // Without this the order would go on calling an item that shows something else or no longer
  // exists.
  if (m_gameplayOrder) m_gameplayOrder->onUpdate.remove(*this);
  m_gameplayOrder = nullptr;
}

void MergerUIGoalsCustomerItem::resetReports() {
  // Clearing m_disableEvents too turns a popup's item back into one that reports.
  m_reportComplete = m_reportReady = m_hasPlayedOutro = m_disableEvents = false;
}

}  // namespace mirrowen
