#pragma once

#include "meta/rewards/AbstractFlyRewardItem.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "ui/framework/BaseLayerElement.h"

namespace mirrowen {

class UIFlyTargetComponent;

// Lets the player see rewards arrive. Who grants some queues them first, which holds back the counters, then
// grants them, and plays the sequence when it suits:
//
//   const auto sequence = MergerUIRewardController::Queue(rewards);
//   rewardsManager->ApplyReward(…);
//   MergerUIRewardController::Play(sequence.get());
class MergerUIRewardController final : public BaseLayerElement, public IRewardPresenter {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // What flies for which reward, from the board or from a popup. What comes out of the storage keeps its
  // size.
  TemplateOf<AbstractFlyRewardItem> currencyRewardCore, currencyRewardUI, tipJarRewardUI, genericRewardCore,
      genericRewardCoreNoScale, genericRewardUI, liveOpGenericRewardCore;
  // What comes into sight to catch something whose own place can't be seen: board items, counters, packs of
  // cards.
  Weak<UIFlyTargetComponent> core, xp, coin, energy, gem, cardPack, collectionPoints;
  // The rewards of a grant leave within this many seconds.
  float itemDelay = 1;
  // Around where they come from, as a part of the screen's width.
  float randomPlacementRadius = 0.1f;

  // Before it is returned.
  Event<MergerRewardUISequenceQueue&> onRewardUIQueueCreated;

  // There is a HUD. Who may be without one asks for an IRewardPresenter.
  static Ref<MergerRewardUISequenceQueue> Queue(const Rewards& rewards, Ref<RewardFlyItemSourceData> source);
  static Ref<MergerRewardUISequenceQueue> Queue(const Rewards& rewards, RewardFlyContext context = {});
  // Does nothing for null, and for one that was played.
  static void Play(MergerRewardUISequenceQueue* sequence);
  // A screen that is still to come will play it. Until then it holds up nobody, and nobody else plays it.
  void KeepForLater(MergerRewardUISequenceQueue& sequence);
  bool IsKeepingSequences() const { return !m_keptSequences.empty(); }

  // Something is on its way.
  bool IsPlaying() const { return !m_playingSequences.empty(); }
  // Waiting or under way.
  bool HasSequences() const { return !m_queuedSequences.empty() || !m_playingSequences.empty(); }
  // Those that nobody has played.
  const std::vector<Ref<MergerRewardUISequenceQueue>>& QueuedSequences() const { return m_queuedSequences; }

  Vector2 ScreenCenter() const;
  float ScreenRandomRadius() const;
  // Null for what does not fly.
  const TemplateOf<AbstractFlyRewardItem>& GetFlyItemTemplateForReward(
      const RewardItem& reward, const RewardFlyItemSourceData& source) const;

  Ref<MergerRewardUISequenceQueue> QueueRewards(const Rewards& rewards,
                                                const std::vector<SceneObject*>& sources,
                                                FlySourceType flySourceType) override;
  void Play(const Ref<MergerRewardUISequenceQueue>& queue) override { Play(queue.get()); }
  void Drop(const Ref<MergerRewardUISequenceQueue>& queue) override;

 protected:
  void DoPlace() override;
  void onDestroyed() override;

 private:
  Ref<MergerRewardUISequenceQueue> build(const Rewards& rewards, Ref<RewardFlyItemSourceData> source);

  std::vector<Ref<MergerRewardUISequenceQueue>> m_queuedSequences, m_keptSequences, m_playingSequences;
};

// Until all that is on its way has arrived, and the cards among it are seen.
class ArrivalQueueItem final : public AbstractQueueItem {
 private:
  void Execute() override;
};

}  // namespace mirrowen
