#pragma once

#include "foundation/InstancePlaceholder.h"
#include "meta/rewards/AbstractFlyRewardItem.h"

namespace mirrowen {

class CurrencyStat;

// Coins, gems and their like: a small cloud of pictures that fly one after the other. The counter keeps the
// old number until they land, and rises with each of them.
class CurrencyFlyRewardItem final : public AbstractFlyRewardItem {
 public:
  static const ComponentType Type;

  // One picture for each tweener.
  std::vector<Weak<SpriteInstancePlaceholder>> placeholder;
  // From which amount on each of them is shown; -1 always does.
  std::vector<int32_t> m_currencyItemLimits;
  // How far they scatter, in pixels.
  float randomRangeMin = 0, randomRangeMax = 30;

 protected:
  void Setup() override;
  IFlyTarget* FindTarget() override;
  Vector2 GetTweenerStartPosition(size_t index, Vector2 position) override;
  void OnInstanceComplete(AbstractTweener& tweener) override;
  void OnComplete() override;
  void OnReturnToPool() override;

 private:
  size_t showItems();
  void SetupFlyItems();
  // One of the pictures hands over its part.
  void handOver();

  Weak<CurrencyStat> m_currencyStat;
  std::vector<int32_t> m_rewardAmountPerItem;
  int32_t m_remainingToUnlock = 0;
  std::vector<Vector2> m_startPositionOffsets;
};

}  // namespace mirrowen
