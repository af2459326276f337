/*
 * Splits an amount of currency among several flying pictures and lets the counter catch up part by
 * part. Setup locks the counter, showItems decides how many pictures fly, and SetupFlyItems cuts
 * up the amount and scatters the starts. Each landing goes through handOver, which takes the next
 * part from the front of m_rewardAmountPerItem, and OnComplete hands over what is left. Clearing
 * m_currencyStat right after Unlock keeps the lock from being released twice.
 */
#include "meta/rewards/CurrencyFlyRewardItem.h"

#include <algorithm>
#include <cmath>

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyManager.h"
#include "engine/Random.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "meta/rewards/RewardSettingsController.h"
#include "meta/tipjar/TipJarManager.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {

COMPONENT_TYPE(CurrencyFlyRewardItem,
               AbstractFlyRewardItem,
               (placeholder, m_currencyItemLimits, randomRangeMin, randomRangeMax))

Vector2 randomDirection() {
  // The factor is a full turn in radians; cosine and sine of one angle give a vector of length
  // one.
  Random chance = Random::unpredictable();
  const double angle = chance.unit() * 6.283185307;
  return {float(std::cos(angle)), float(std::sin(angle))};
}

// Which currency is under way, and how much of it. The jar gives what is in it.
static std::pair<CurrencyId, int32_t> amountOf(const RewardItem& reward) {
  if (dynamic_cast<const RewardItemTipJar*>(&reward))
    return {CurrencyId::Gems, Injection::Need<TipJarManager>().GetCurrentTipJarRewardAmount()};
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward);
  return {currency ? currency->Currency() : CurrencyId::None, reward.m_rewardAmount};
}

// Each is a row of recordings, which climbs while one piece lands after the other.
static const char* soundOf(CurrencyId currency) {
  switch (currency) {
    case CurrencyId::Coins:
      return "coin";
    case CurrencyId::Gems:
    case CurrencyId::TipJarPoints:  // tips are gems
      return "gem";
    case CurrencyId::Energy:
    case CurrencyId::ArcadeEnergy:
    case CurrencyId::ToyshopEnergy:
      return "energy";
    default:
      return "star";
  }
}

void CurrencyFlyRewardItem::Setup() {
  m_rewardAmountPerItem.clear();
  auto& pool = Injection::Need<AddressableManagedPool>();
  const RewardTypeSettings* look =
      Injection::Need<RewardSettingsController>().GetRewardSettingsForRewardItem(rewardItem().get());
  for (const auto& picture : placeholder) {
    if (look && picture) pool.LinkPlaceholder(assetGuid(look->m_icon), *picture);
  }
  const auto [currency, amount] = amountOf(*rewardItem());
  m_currencyStat = Injection::Need<CurrencyManager>().GetCurrency(currency);
  m_remainingToUnlock = amount;
  if (m_currencyStat) m_currencyStat->Lock(*this);
  SetupFlyItems();
}

// A better coin lets more of them fly, whatever it is worth.
static std::optional<int32_t> mergeLevelOf(const GameEntity* item) {
  const auto* merged = item ? item->find<MergeLevelComponent>() : nullptr;
  return merged ? std::optional(merged->level) : std::nullopt;
}

// Counts the pictures it switches on. A merge level of 2 shows indexes 0 to 2, whatever the
// amount. Otherwise limits of -1, 5 and 10 with an amount of 5 show two: 5 <= 5 passes, then last
// is 5 and no longer below the amount. Where a limit is missing, the index serves and is compared
// strictly, so without limits an amount of 3 shows indexes 0 to 2.
size_t CurrencyFlyRewardItem::showItems() {
  const std::optional<int32_t> level = mergeLevelOf(rewardContext().item.get());
  size_t shown = 0;
  int32_t last = -1;
  for (size_t i = 0; i < placeholder.size(); ++i) {
    if (!placeholder[i]) continue;
    const bool hasLimit = i < m_currencyItemLimits.size();
    const int32_t limit = hasLimit ? m_currencyItemLimits[i] : int32_t(i);
    const bool isWorthIt =
        last < m_remainingToUnlock && (hasLimit ? limit <= m_remainingToUnlock : limit < m_remainingToUnlock);
    const bool isShown = level ? int32_t(i) <= *level : isWorthIt;
    placeholder[i]->object().setActive(isShown);
    if (!isShown) continue;
    last = limit;
    ++shown;
  }
  return shown;
}

void CurrencyFlyRewardItem::SetupFlyItems() {
  const size_t shown = showItems();
  // Keeps the division below from dividing by zero; OnComplete then releases the whole amount at
  // once.
  if (shown == 0) return;
  m_rewardAmountPerItem.assign(shown, m_remainingToUnlock / int32_t(shown));
  // 10 among 3 gives 3, 3 and 4: the remainder goes to the last, so that the parts add up to the
  // amount.
  m_rewardAmountPerItem.back() += m_remainingToUnlock % int32_t(shown);

  m_startPositionOffsets.assign(shown, {});
  if (shown < 2) return;
  Random chance = Random::unpredictable();
  Vector2 middle;
  for (Vector2& offset : m_startPositionOffsets) {
    offset = randomDirection() * (randomRangeMin + (randomRangeMax - randomRangeMin) * float(chance.unit()));
    middle = middle + offset * (1 / float(shown));
  }
  // Taking off the average keeps the cloud centred on the start: shifts of 10 and 20 become -5 and
  // 5.
  for (Vector2& offset : m_startPositionOffsets) offset = offset - middle;
}

Vector2 CurrencyFlyRewardItem::GetTweenerStartPosition(size_t index, Vector2 position) {
  return index < m_startPositionOffsets.size() ? position + m_startPositionOffsets[index] : position;
}

IFlyTarget* CurrencyFlyRewardItem::FindTarget() {
  const auto& targets = Injection::Need<RewardSettingsController>();
  IFlyTarget* target =
      m_currencyStat ? targets.GetCurrencyFlyTargetForCurrencyId(m_currencyStat->id) : nullptr;
  return target ? target : topBar();
}

void CurrencyFlyRewardItem::handOver() {
  if (m_rewardAmountPerItem.empty()) return;
  const int32_t part = m_rewardAmountPerItem.front();
  m_rewardAmountPerItem.erase(m_rewardAmountPerItem.begin());
  // The last part releases the lock instead of moving the offset. With parts of 3, 3 and 4,
  // m_remainingToUnlock has come down from 10 to 4 here, which is just that part.
  if (m_rewardAmountPerItem.empty()) {
    if (m_currencyStat) m_currencyStat->Unlock(float(m_remainingToUnlock), *this);
    m_currencyStat.reset();
    return;
  }
  m_remainingToUnlock -= part;
  if (!m_currencyStat) return;
  // What was granted before it flew is counted already.
  m_currencyStat->SetOffset(std::min(m_currencyStat->GetOffsetValue() + float(part), 0.f), *this);
}

void CurrencyFlyRewardItem::OnInstanceComplete(AbstractTweener& tweener) {
  // The last one, which may be the only one, lands in silence.
  if (m_rewardAmountPerItem.size() > 1) {
    Audio::current().play(soundOf(m_currencyStat ? m_currencyStat->id : CurrencyId::None));
    Injection::Need<HapticsController>().TriggerHaptic(HapticFeature::Currency);
  }
  // Comes before the base class, so that listeners of onInstanceComplete find this part already
  // handed over.
  handOver();
  AbstractFlyRewardItem::OnInstanceComplete(tweener);
}

void CurrencyFlyRewardItem::OnComplete() {
  while (!m_rewardAmountPerItem.empty()) handOver();
  // The counter is still held here when no picture was shown, as there were no parts to hand over.
  if (m_currencyStat) m_currencyStat->Unlock(float(m_remainingToUnlock), *this);
  m_currencyStat.reset();
}

void CurrencyFlyRewardItem::OnReturnToPool() {
  for (const auto& picture : placeholder) {
    if (picture) picture->Unlink();
  }
  AbstractFlyRewardItem::OnReturnToPool();
}

}  // namespace mirrowen
