/*
 * Turns a grant into steps that play one after another: cutscenes first, then a step in which the
 * rewards fly, then the opening of card packs. TryBuild() takes flights from a pool and sets their
 * delay and start; Execute() lets them go, and each landing leads to handleComplete(), which ends
 * the step once all are done. m_items and m_sources run in parallel, one index for each reward.
 * BlockTouches() has to come before the start, since holding touches and hurrying by a tap are
 * both set up as things begin.
 */
#include "meta/rewards/MergerRewardUISequenceQueue.h"

#include <algorithm>

#include "board/entities/GameEntity.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/ManagedPool.h"
#include "meta/collection/PackOpening.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/map/PrizePreview.h"
#include "meta/rewards/AbstractFlyRewardItem.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

Vector2 randomDirection();

static Vector2 randomOffset() {
  return randomDirection() * Injection::Need<MergerUIRewardController>().ScreenRandomRadius();
}

Ref<MergerRewardFlyQueueItem> MergerRewardFlyQueueItem::TryBuild(const Rewards& rewards,
                                                                 const RewardFlyItemSourceData& source) {
  auto& controller = Injection::Need<MergerUIRewardController>();
  auto& pool = Injection::Need<GenericManagedPool>();
  // Spreads the delays over itemDelay: with 5 rewards and itemDelay 1 the step is 0.25, so they
  // leave at 0, 0.25, 0.5, 0.75 and 1. Below two rewards there is no division, as size() - 1 would
  // be 0 or wrap around.
  const float step = rewards.size() < 2 ? 0 : controller.itemDelay / float(rewards.size() - 1);
  auto flights = make<MergerRewardFlyQueueItem>();
  flights->m_items.resize(rewards.size());  // what doesn't fly keeps its place
  for (size_t i = 0; i < rewards.size(); ++i) {
    // Stored before a check can skip the reward, so that m_sources keeps the same indices as
    // m_items.
    const Vector2 from =
        flights->m_sources.emplace_back(source.GetSourceTransformScreenPositionForRewardItem(i));
    if (!rewards[i]) continue;
    const auto& look = controller.GetFlyItemTemplateForReward(*rewards[i], source);
    if (!look) continue;
    auto* item = pool.Get<AbstractFlyRewardItem>(look, controller.object(), false);
    if (!item) {
      Log::Error("Unable to instantiate AbstractMergerUIRewardItem for type " +
                 std::string(rewards[i]->recordType().name));
      continue;
    }
    item->delay = step * float(i);
    // The first reward leaves from the exact source, later ones are scattered around it.
    item->startScreenPosition = i == 0 ? from : from + randomOffset();
    item->SetReward(rewards[i], source.context());
    flights->m_items[i] = item;
  }
  return std::ranges::any_of(flights->m_items, [](const auto& item) { return item != nullptr; }) ? flights
                                                                                                 : nullptr;
}

MergerRewardFlyQueueItem::~MergerRewardFlyQueueItem() { giveBack(); }

// Others may still fly there, of this grant or of another.
static void tellArrival(IFlyTarget* target) {
  // Searches below the controller's object and not in m_items, since a flight of another sequence
  // may share the target. The target hears of completion only when no playing flight is still
  // heading for it.
  const SceneObject& flights = Injection::Need<MergerUIRewardController>().object();
  const auto isComing = [target](const auto* item) {
    return item->isPlaying() && item->flyTarget() == target;
  };
  if (target &&
      std::ranges::none_of(flights.findAllBelow<AbstractFlyRewardItem>(Inactive::Include), isComing))
    target->OnRewardFlyQueueItemComplete();
}

void MergerRewardFlyQueueItem::Execute() {
  if (std::exchange(m_hasBegun, true)) return;
  holdTouches(true);
  // Walks a copy, because a flight that completes while it is started can reach giveBack() through
  // handleComplete(), which empties m_items.
  for (const auto& item : std::vector(m_items)) {
    if (!item) continue;
    item->startOffset = offsetInPixels;
    item->AcquireFlyTarget();
    if (IFlyTarget* target = item->flyTarget()) target->OnSequenceStart();
    item->onComplete.add(*this, [this](AbstractFlyRewardItem& landed) {
      tellArrival(landed.flyTarget());
      handleComplete();
    });
    item->onInstanceComplete.add(*this, [](AbstractFlyRewardItem& arrived) {
      if (IFlyTarget* target = arrived.flyTarget()) target->OnItemComplete();
    });
    item->Play();
  }
  // Ends the step when there is nothing to wait for, for example when all flights were removed
  // before the start and no landing would do it.
  handleComplete();
}

void MergerRewardFlyQueueItem::handleComplete() {
  if (!isRunning()) return;
  // Null entries count as landed: with {done, null, flying} the step goes on, with {done, null,
  // done} it ends.
  if (!std::ranges::all_of(m_items, [](const auto& item) { return !item || item->isComplete(); })) return;
  holdTouches(false);
  giveBack();
  End();
}

void MergerRewardFlyQueueItem::OnCancel() {
  holdTouches(false);
  giveBack();
}

void MergerRewardFlyQueueItem::Hurry() {
  for (const auto& item : m_items) {
    if (item) item->Hurry();
  }
}

void MergerRewardFlyQueueItem::holdTouches(bool held) {
  // Without BlockTouches() neither holding nor releasing does anything. A missing screen
  // controller is accepted, too, hence Get and not Need.
  const auto* screen = m_blocksTouches ? Injection::Get<OstrelUIController>() : nullptr;
  if (!screen) return;
  held ? screen->inputInterceptor()->InterceptEverything(this)
       : screen->inputInterceptor()->InterceptNothing(this);
}

void MergerRewardFlyQueueItem::giveBack() {
  // Empties m_items first, so a later call, such as the one from the destructor, returns no flight
  // to the pool twice.
  for (const auto& item : std::exchange(m_items, {})) {
    if (item) item->ReturnToPool();
  }
}

void MergerRewardFlyQueueItem::ResetPosition(const std::vector<SceneObject*>& sources, bool randomise) {
  if (m_hasBegun) {
    return Log::MessageRelease(
        "MergerRewardFlyQueueItem:ResetPosition(Transform): State already passed the start.");
  }
  for (size_t i = 0; i < m_items.size(); ++i) {
    if (!m_items[i]) continue;
    // Falls back to the position stored by TryBuild() when the list is too short or has a null:
    // with 3 rewards and 2 sources the third keeps m_sources[2]. With randomise the first flight
    // is scattered, too.
    const Vector2 from =
        i < sources.size() && sources[i] ? RewardFlyItemSourceData::screenPosition(sources[i]) : m_sources[i];
    m_items[i]->startScreenPosition = randomise ? from + randomOffset() : from;
  }
}

void MergerRewardFlyQueueItem::RemoveRewardsFromRewardFlyQueueItem(
    const std::vector<AbstractFlyRewardItem*>& items) {
  for (AbstractFlyRewardItem* item : items) {
    const auto known = std::find(m_items.begin(), m_items.end(), item);
    if (known == m_items.end()) continue;
    // Both lists lose the same index, so later positions still match their flights. m_sources goes
    // first, because erasing from m_items invalidates the iterator the index comes from.
    m_sources.erase(m_sources.begin() + (known - m_items.begin()));
    m_items.erase(known);
    item->ReturnToPool();
  }
}

MergerRewardUISequenceQueue::MergerRewardUISequenceQueue(Rewards rewards, Ref<RewardFlyItemSourceData> source)
    : m_rewardItems(std::move(rewards)), m_source(std::move(source)) {
  // Steps are added in the order they are to play. Popups are closed here, while the sequence is
  // built, and not when it starts.
  for (const Ref<RewardItem>& reward : m_rewardItems) {
    const auto* scene = dynamic_cast<const RewardItemCutscene*>(reward.get());
    if (!scene || !scene->m_cutscene.value()) continue;
    // It has the screen to itself.
    Injection::Need<MoravelUIPopupController>().ForceCloseAllPopups();
    Add(make<CutsceneQueueItem>(*scene->m_cutscene.value()));
  }
  addFlights();
  const auto isPack = [](const Ref<RewardItem>& reward) {
    return dynamic_cast<const AbstractRewardItemCollectionPack*>(reward.get());
  };
  if (!CollectionManager::IsActive() || std::ranges::none_of(m_rewardItems, isPack)) return;
  // Has to follow addFlights(), because only flight steps already in the queue are marked.
  BlockTouches();
  Add(make<OpenPacksQueueItem>());
}

void MergerRewardUISequenceQueue::addFlights() {
  if (const auto flights = MergerRewardFlyQueueItem::TryBuild(m_rewardItems, *m_source)) Add(flights);
}

void MergerRewardUISequenceQueue::OnStart() {
  std::exchange(onStart, {}).raise();
  if (!m_blocksTouches) return;
  // Not by the tap after the one that brought them.
  constexpr float secondsOfTapsBefore = 0.4f;
  tweenWait(Injection::Need<World>(), *this, secondsOfTapsBefore)->unscaled().completed.add(*this, [this] {
    Injection::Need<Stage>().touched.set(*this, [this](const Pointer&) { hurry(); });
  });
}

// Talks, packs and a look at the town wait for the player themselves.
static bool takesTouches(const Ref<AbstractQueueItem>& item) {
  // Only a running step counts: packs still to be opened after the flights must not keep a tap
  // from hurrying them.
  return item->isRunning() && (dynamic_cast<const CutsceneQueueItem*>(item.get()) ||
                               dynamic_cast<const OpenPacksQueueItem*>(item.get()) ||
                               dynamic_cast<const PrizeInTown*>(item.get()));
}

void MergerRewardUISequenceQueue::hurry() {
  const auto items = GetItems();
  if (std::ranges::any_of(items, takesTouches)) return;
  m_isHurried = true;
  for (const Ref<AbstractQueueItem>& item : items) {
    if (auto* flights = dynamic_cast<MergerRewardFlyQueueItem*>(item.get())) flights->Hurry();
  }
}

void MergerRewardUISequenceQueue::ResetPosition(const std::vector<SceneObject*>& sources, bool randomise) {
  for (const Ref<AbstractQueueItem>& item : GetItems()) {
    if (auto* flights = dynamic_cast<MergerRewardFlyQueueItem*>(item.get()))
      flights->ResetPosition(sources, randomise);
  }
}

void MergerRewardUISequenceQueue::LeaveWith(BaseLayerElement& popup, const RewardsPanel* rewards) {
  // Runs for both onHide and onClosed. Once one of them has started the sequence, the other does
  // nothing, since state() is no longer Stopped. The panel is held weakly, as it may be gone by
  // then.
  const auto leave = [this, &popup, rewards = Weak(rewards)](const auto&) {
    const bool isOnlyCovered = popup.isVisible() && !popup.isToClose();
    if (isOnlyCovered || state() != ExecutionQueueState::Stopped) return;
    if (!Injection::Get<MergerUIRewardController>()) return;  // the game is being built anew
    // Has to come before Start(), since flights refuse new positions once they have begun.
    if (rewards) ResetPosition(rewards->cells(), false);
    Start();
  };
  popup.onHide.add(*this, leave);
  // Closed by force, the counters still have to go on.
  popup.onClosed.add(*this, leave);
}

void MergerRewardUISequenceQueue::LeavePacksClosed() {
  for (const Ref<AbstractQueueItem>& item : GetItems()) {
    if (auto* packs = dynamic_cast<OpenPacksQueueItem*>(item.get())) packs->LeaveClosed();
  }
}

void MergerRewardUISequenceQueue::BlockTouches() {
  m_blocksTouches = true;
  for (const Ref<AbstractQueueItem>& item : GetItems()) {
    if (auto* flights = dynamic_cast<MergerRewardFlyQueueItem*>(item.get())) flights->BlockTouches();
  }
}

}  // namespace mirrowen
