#pragma once

#include "content/data/rewards/RewardItem.h"
#include "foundation/ExecutionQueue.h"
#include "meta/rewards/RewardFlyItemSourceData.h"

namespace mirrowen {

class AbstractFlyRewardItem;
class BaseLayerElement;
class RewardsPanel;

// The flights of one grant: every reward with its own start and its own moment. They wait, unseen, until the
// step runs.
class MergerRewardFlyQueueItem final : public AbstractQueueItem {
 public:
  // Null when nothing of the grant flies.
  static Ref<MergerRewardFlyQueueItem> TryBuild(const Rewards& rewards,
                                                const RewardFlyItemSourceData& source);
  ~MergerRewardFlyQueueItem() override;

  // Before they leave: all start so far beside their sources.
  Vector2 offsetInPixels;
  // Only before they have left: lets them start from other objects, in the order of the rewards.
  void ResetPosition(const std::vector<SceneObject*>& sources, bool randomise);
  // What comes next is not to be disturbed: nothing can be touched until all have landed.
  void BlockTouches() { m_blocksTouches = true; }
  void Hurry();
  void RemoveRewardsFromRewardFlyQueueItem(const std::vector<AbstractFlyRewardItem*>& items);
  const std::vector<Weak<AbstractFlyRewardItem>>& items() const { return m_items; }

 protected:
  void Execute() override;
  void OnCancel() override;

 private:
  void handleComplete();
  void giveBack();
  void holdTouches(bool held);

  std::vector<Weak<AbstractFlyRewardItem>> m_items;
  std::vector<Vector2> m_sources;
  bool m_hasBegun = false, m_blocksTouches = false;
};

// All that is to be seen of one grant, step by step. Whoever granted it lets it go when it suits. The game
// plays what is left as soon as it has a moment, unless that is told to wait.
class MergerRewardUISequenceQueue final : public CancellableExecutionQueue {
 public:
  Event<> onStart;

  MergerRewardUISequenceQueue(Rewards rewards, Ref<RewardFlyItemSourceData> source);
  // The same flights once more.
  explicit MergerRewardUISequenceQueue(const MergerRewardUISequenceQueue& other)
      : m_rewardItems(other.m_rewardItems), m_source(other.m_source) {
    addFlights();
  }

  const Rewards& RewardItems() const { return m_rewardItems; }
  void ResetPosition(const std::vector<SceneObject*>& sources, bool randomise);
  // Begins as the popup closes that shows the rewards, from where they lie in it. While that is only covered,
  // to see what a pack may hold, it keeps them.
  void LeaveWith(BaseLayerElement& popup, const RewardsPanel* rewards);
  // Until its flights have landed, nothing can be touched. Who tries to sees them land at once.
  void BlockTouches();
  bool isHurried() const { return m_isHurried; }
  // Its moment comes with this object, or with its end.
  void WaitFor(const Object& moment) { m_moment = &moment; }
  bool isWaiting() const { return m_moment != nullptr; }
  // For what comes by itself in the morning: the player opens packs when he likes.
  void LeavePacksClosed();

 protected:
  void OnStart() override;

 private:
  void addFlights();
  void hurry();

  const Rewards m_rewardItems;
  const Ref<RewardFlyItemSourceData> m_source;
  Weak<const Object> m_moment;
  bool m_blocksTouches = false, m_isHurried = false;
};

}  // namespace mirrowen
