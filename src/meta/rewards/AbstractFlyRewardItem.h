#pragma once

#include "content/data/rewards/RewardItem.h"
#include "foundation/PooledInstance.h"
#include "meta/rewards/RewardFlyItemSourceData.h"
#include "ui/effects/FlyTargets.h"

namespace mirrowen {

class AbstractTweener;
class TransformTweener;

// A reward on its way across the screen, from where it was earned to where it is kept. Its template says how
// it flies: in one piece or several, each with a tweener, or as a timeline. Pooled.
class AbstractFlyRewardItem : public PooledInstance {
 public:
  static const ComponentType Type;

  std::vector<Weak<TransformTweener>> m_transformTweener;
  Weak<PlayableDirector> m_playableDirector;

  // All of it has arrived; and each piece.
  Event<AbstractFlyRewardItem&> onComplete, onInstanceComplete;

  // It ends so far beside its target, in units of the canvas.
  Vector2 endOffset;

  // Before it is seen. `delay` in seconds, the start in pixels.
  float delay = 0;
  Vector2 startScreenPosition, startOffset;

  void SetReward(const Ref<RewardItem>& item, const RewardFlyContext& context);
  const Ref<RewardItem>& rewardItem() const { return m_rewardItem; }

  void AcquireFlyTarget();
  IFlyTarget* flyTarget() const { return m_flyTarget.get(); }

  void Play();
  void TransformTweenerPlay();
  void Complete();
  // For who has seen enough: all that is still to come of its flight goes fast.
  void Hurry();
  // From then on until all of it has arrived, also while it waits.
  bool isPlaying() const { return m_isPlaying; }
  bool isComplete() const { return m_isComplete; }

 protected:
  // Shows the reward, and holds back its counter.
  virtual void Setup() = 0;
  virtual IFlyTarget* FindTarget() = 0;
  // True when it flies in a way of its own.
  virtual bool CustomPlay() { return false; }
  virtual Vector2 GetTweenerStartPosition(size_t /*index*/, Vector2 position) { return position; }
  virtual void OnInstanceComplete(AbstractTweener& tweener);
  virtual void OnComplete() {}
  void OnReturnToPool() override;

  const RewardFlyContext& rewardContext() const { return m_rewardContext; }
  // Where what has no better place is kept.
  static IFlyTarget* topBar();

 private:
  void begin();
  void TransformTweenerPrepare();

  Ref<RewardItem> m_rewardItem;
  RewardFlyContext m_rewardContext;
  Weak<IFlyTarget> m_flyTarget;
  Weak<Tween> m_wait;
  bool m_isPlaying = false, m_isComplete = false, m_isHurried = false;
};

}  // namespace mirrowen
