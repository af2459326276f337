/*
 * Builds reward sequences, keeps track of them and picks the object that flies for a reward.
 * build() puts a new sequence into m_queuedSequences; its start moves it to m_playingSequences and
 * its completion takes it out, while KeepForLater() parks it in m_keptSequences, which
 * HasSequences() doesn't count. DoPlace() registers fly targets for currencies, and
 * ArrivalQueueItem waits until the playing list is empty.
 */
#include "meta/rewards/MergerUIRewardController.h"

#include "board/entities/GameEntity.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/Tween.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/rewards/RewardSettingsController.h"
#include "save/CoreEvents.h"
#include "ui/effects/UIFlyTargetComponent.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIRewardController,
               BaseLayerElement,
               (currencyRewardCore,
                currencyRewardUI,
                tipJarRewardUI,
                genericRewardCore,
                genericRewardCoreNoScale,
                genericRewardUI,
                liveOpGenericRewardCore,
                core,
                xp,
                coin,
                energy,
                gem,
                cardPack,
                collectionPoints,
                itemDelay,
                randomPlacementRadius))

using Sequence = MergerRewardUISequenceQueue;

Ref<Sequence> MergerUIRewardController::Queue(const Rewards& rewards, Ref<RewardFlyItemSourceData> source) {
  return Injection::Need<MergerUIRewardController>().build(rewards, std::move(source));
}

Ref<Sequence> MergerUIRewardController::Queue(const Rewards& rewards, RewardFlyContext context) {
  return Queue(rewards,
               make<RewardFlyItemSourceData>(
                   rewards, std::vector<SceneObject*>(), FlySourceType::Core, std::move(context)));
}

Ref<Sequence> MergerUIRewardController::QueueRewards(const Rewards& rewards,
                                                     const std::vector<SceneObject*>& sources,
                                                     FlySourceType flySourceType) {
  return build(rewards, make<RewardFlyItemSourceData>(rewards, sources, flySourceType));
}

void MergerUIRewardController::Play(Sequence* sequence) {
  if (sequence && sequence->state() == ExecutionQueueState::Stopped) sequence->Start();
}

void MergerUIRewardController::KeepForLater(Sequence& sequence) {
  // Works only for a sequence still in the queued list; one that has started or is unknown stays
  // where it is.
  if (std::erase(m_queuedSequences, &sequence) > 0) m_keptSequences.emplace_back(&sequence);
}

// It ends at once, so that the counters go on.
void MergerUIRewardController::Drop(const Ref<Sequence>& sequence) {
  sequence->Clear();
  Play(sequence.get());
}

Ref<Sequence> MergerUIRewardController::build(const Rewards& rewards, Ref<RewardFlyItemSourceData> source) {
  const auto sequence = make<Sequence>(rewards, std::move(source));
  m_queuedSequences.push_back(sequence);
  // The listeners hold a raw pointer, because a Ref inside the sequence's own events would keep it
  // alive through itself.
  Sequence* const known = sequence.get();
  sequence->onStart.add(*this, [this, known] {
    // Added to the new list before it leaves the old ones, so that a Ref to it exists all the time
    // while it starts.
    m_playingSequences.emplace_back(known);
    std::erase(m_queuedSequences, known);
    std::erase(m_keptSequences, known);
  });
  sequence->onComplete.add(*this,
                           [this, known](AbstractQueueItem&) { std::erase(m_playingSequences, known); });
  // Raised after the sequence was stored, so listeners already find it in QueuedSequences().
  onRewardUIQueueCreated.raise(*sequence);
  return sequence;
}

template <class T>
static bool is(const RewardItem& reward) {
  return dynamic_cast<const T*>(&reward) != nullptr;
}

const TemplateOf<AbstractFlyRewardItem>& MergerUIRewardController::GetFlyItemTemplateForReward(
    const RewardItem& reward, const RewardFlyItemSourceData& source) const {
  // Static, because the function returns a reference and the empty template has to outlive the
  // call.
  static const TemplateOf<AbstractFlyRewardItem> none;
  if (is<RewardItemCutscene>(reward) || is<RewardItemShopItem>(reward) || is<RewardItemStorage>(reward))
    return none;
  const bool fromPopup = source.flySourceType() == FlySourceType::UI;
  // The order of the checks decides: a currency from the board takes currencyRewardCore, a generic
  // asset from a popup takes genericRewardUI before its own type is looked at, and fromStorage
  // counts only for what is left.
  if (is<IRewardItemCurrency>(reward)) return fromPopup ? currencyRewardUI : currencyRewardCore;
  if (is<RewardItemTipJar>(reward)) return tipJarRewardUI;
  if (fromPopup) return genericRewardUI;
  if (is<RewardItemGenericAsset>(reward)) return liveOpGenericRewardCore;
  return source.context().fromStorage ? genericRewardCoreNoScale : genericRewardCore;
}

Vector2 MergerUIRewardController::ScreenCenter() const { return Injection::Need<Stage>().size() * 0.5f; }

float MergerUIRewardController::ScreenRandomRadius() const {
  // With the default of 0.1, a stage 1000 pixels wide gives a radius of 100.
  return randomPlacementRadius * Injection::Need<Stage>().size().x;
}

// They come first, so that each counter takes over while it is seen.
void MergerUIRewardController::DoPlace() {
  BaseLayerElement::DoPlace();
  auto& targets = Injection::Need<RewardSettingsController>();
  const std::pair<CurrencyId, const Weak<UIFlyTargetComponent>&> cutIns[] = {
      {CurrencyId::Coins, coin},
      {CurrencyId::Energy, energy},
      {CurrencyId::Gems, gem},
      {CurrencyId::Experience, xp},
      {CurrencyId::CollectionPoints, collectionPoints}};
  for (const auto& [currency, target] : cutIns) {
    if (target) targets.SetCurrencyFlyTarget(currency, *target);
  }
  // What still flies to the town's button lies on the board by then.
  hearMeta<GameEvents::PlayCore>(*this, [this](const auto&) {
    if (!core) return;
    core->OnRewardFlyQueueItemComplete();
    for (auto* flight : object().findAllBelow<AbstractFlyRewardItem>(Inactive::Include)) {
      if (flight->flyTarget() == core.get()) flight->Hurry();
    }
  });
}

void MergerUIRewardController::onDestroyed() {
  BaseLayerElement::onDestroyed();
  // Each list is emptied before its sequences are cancelled, so listeners that erase from the
  // lists can't disturb the loop.
  for (auto* sequences : {&m_queuedSequences, &m_keptSequences, &m_playingSequences}) {
    for (const Ref<Sequence>& sequence : std::exchange(*sequences, {})) sequence->Cancel();
  }
}

// Looks again every 0.1 seconds by calling itself. Sequences that are queued or kept don't hold it
// up. It must not be a step of a playing reward sequence, which would then wait for itself.
void ArrivalQueueItem::Execute() {
  auto* rewards = Injection::Get<MergerUIRewardController>();
  if (!rewards || !rewards->IsPlaying()) return End();
  tweenWait(rewards->world(), *this, 0.1f)->unscaled().completed.add(*this, [this] { Execute(); });
}

}  // namespace mirrowen
