/*
 * Works out what one reward turns into, with a class for each kind of rule. The currency rules
 * first check the reward's currency, the effort rules ask the container for its effort, and then a
 * rate, a threshold or a weighted draw picks the result. Threshold rules share choose, which the
 * effort rules reach through chooseByEffort. The conversions themselves are const and keep nothing
 * between calls: a drawn item is remembered by the customer's container. Null means that there is
 * no result, and ApplyRewardModifiers then leaves the reward as it was.
 */
#include "content/data/settings/RewardConversions.h"

#include <algorithm>

#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/IRewardContainer.h"
#include "content/data/rewards/RewardItems.h"
#include "content/framework/Fields.h"
#include "engine/Math.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {

// The base has no fields of its own. The numbers in the lists and the union below are set by hand
// and not by position, so each must stay with its member or type when lines move.
MIRROWEN_FIELDS(RewardConversion)

MIRROWEN_FIELDS(CurrencyToCurrencyConversion,
                FIELD(1, m_originalCurrency),
                FIELD(2, m_newCurrency),
                FIELD(3, m_conversionRate))

MIRROWEN_FIELDS(CurrencyToGameEntityConversion,
                FIELD(1, m_originalCurrency),
                FIELD(2, m_conversionThresholds))

MIRROWEN_FIELDS(CurrencyToRewardPoolConversion, FIELD(1, m_originalCurrency), FIELD(2, m_rewardPool))

MIRROWEN_FIELDS(CurrencyToCurrencyThresholdConversion,
                FIELD(1, m_originalCurrency),
                FIELD(2, m_newCurrency),
                FIELD(3, m_conversionThresholds))

MIRROWEN_FIELDS(CurrencyConstantConversion, FIELD(1, m_currency), FIELD(2, m_amount))

MIRROWEN_FIELDS(EffortToGameEntityConversion, FIELD(1, m_effortType), FIELD(2, m_conversionThresholds))

MIRROWEN_FIELDS(EffortToCurrencyThresholdConversion,
                FIELD(1, m_effortType),
                FIELD(2, m_currency),
                FIELD(3, m_conversionThresholds))

MIRROWEN_FIELDS(CurrencyToGameEntityThreshold, FIELD(0, m_amountThreshold), FIELD(1, m_gameEntity))

MIRROWEN_FIELDS(CurrencyToRewardPoolThreshold, FIELD(0, m_gameEntity), FIELD(1, m_weight))

MIRROWEN_FIELDS(CurrencyToCurrencyThreshold, FIELD(0, m_amountThreshold), FIELD(1, m_newCurrencyReward))

MIRROWEN_UNION(RewardConversionInheritance,
               {&RewardConversion::Record, 0},
               {&CurrencyToCurrencyConversion::Record, 1},
               {&CurrencyToGameEntityConversion::Record, 2},
               {&CurrencyToRewardPoolConversion::Record, 3},
               {&CurrencyToCurrencyThresholdConversion::Record, 4},
               {&CurrencyConstantConversion::Record, 5},
               {&EffortToGameEntityConversion::Record, 6},
               {&EffortToCurrencyThresholdConversion::Record, 7})

static bool isCurrency(const RewardItem& reward, CurrencyId currency) {
  // A cast across to the currency interface, so a reward that does not implement it simply fails
  // to match, whichever currency is asked for.
  const auto* ofCurrency = dynamic_cast<const IRewardItemCurrency*>(&reward);
  return ofCurrency && ofCurrency->Currency() == currency;
}

// The first threshold that the value does not exceed, or else the last; null when there are none.
template <class Threshold, class Value>
static const Threshold* choose(const std::vector<Ref<Threshold>>& thresholds, Value value) {
  // With thresholds 10, 20 and 50, a value of 10 picks 10, 15 picks 20 and 60 runs off the end and
  // keeps 50. The list is not sorted here: with 50 before 10, a value of 5 would pick 50.
  const Threshold* chosen = nullptr;
  for (const Ref<Threshold>& threshold : thresholds) {
    if (!threshold) continue;
    // Set before the comparison, so that a value above all thresholds still ends up with the last
    // entry that is not null.
    chosen = threshold.get();
    if (value <= Value(threshold->m_amountThreshold)) break;
  }
  return chosen;
}

template <class Threshold>
static const Threshold* chooseByEffort(const std::vector<Ref<Threshold>>& thresholds,
                                       IRewardContainer* container,
                                       OrderEffortType type) {
  // The cast gives null both for a null container and for one that has no effort to report, so an
  // effort conversion has no result for a reward on its own.
  const auto* order = dynamic_cast<const IItemEffortProvider*>(container);
  if (!order) return nullptr;
  // An effort type other than Energy or Cooldown falls through to the total effort.
  return choose(thresholds,
                type == OrderEffortType::Energy     ? order->GetEnergyEffort()
                : type == OrderEffortType::Cooldown ? order->GetCooldownEffort()
                                                    : order->GetTotalEffort());
}

Ref<RewardItem> RewardConversion::ConvertRewardItem(const RewardItem&,
                                                    IRewardContainer*,
                                                    RandomNumberGenerator&) const {
  // CurrencyConstantConversion keeps this version, so it never replaces or adds to a given reward
  // by conversion.
  return nullptr;
}

Ref<RewardItem> CurrencyToCurrencyConversion::ConvertRewardItem(const RewardItem& reward,
                                                                IRewardContainer*,
                                                                RandomNumberGenerator&) const {
  if (!isCurrency(reward, m_originalCurrency)) return nullptr;
  // A rate of 1.5 turns 10 into 15. A rate of 0.1 turns 3 into 0.3, which rounds to 0 and so gives
  // null: under an overwrite the 3 then stay in the old currency.
  const int32_t amount = roundToInt(m_conversionRate * float(reward.m_rewardAmount));
  return amount == 0 ? nullptr : CreateCurrencyReward(m_newCurrency, amount);
}

Ref<RewardItem> CurrencyToGameEntityConversion::ConvertRewardItem(const RewardItem& reward,
                                                                  IRewardContainer*,
                                                                  RandomNumberGenerator&) const {
  if (!isCurrency(reward, m_originalCurrency)) return nullptr;
  const auto* threshold = choose(m_conversionThresholds, reward.m_rewardAmount);
  // Hands out the threshold's own item, so repeated conversions share one object. The amount only
  // selects the item and does not multiply it.
  return threshold ? threshold->m_gameEntity : nullptr;
}

Ref<RewardItem> CurrencyToRewardPoolConversion::ConvertRewardItem(const RewardItem& reward,
                                                                  IRewardContainer* container,
                                                                  RandomNumberGenerator& random) const {
  // The check for an empty pool must come before Draw, which indexes the pool without checking
  // again.
  if (m_rewardPool.empty() || !isCurrency(reward, m_originalCurrency)) return nullptr;
  // Without a container there is nowhere to keep the result, so each call draws anew.
  if (!container) return Draw(random);
  // A container of another kind gets no pool item at all, rather than one that could change with
  // each call.
  auto* customer = dynamic_cast<ITimedCustomerRewardContainer*>(container);
  if (!customer) return nullptr;
  // The item kept by the customer wins over a new draw, so asking again gives the same item and
  // uses up no random number.
  Ref<RewardItemGameEntity> item = customer->GetRewardPoolItem();
  if (!item) item = Draw(random);
  // Stores the item for later calls. One that was already kept is passed back again, and a null
  // draw stores nothing, so the next call draws once more.
  if (item) customer->SetPersistentRewardPoolItem(*item);
  return item;
}

Ref<RewardItemGameEntity> CurrencyToRewardPoolConversion::Draw(RandomNumberGenerator& random) const {
  std::vector<int32_t> weights;
  for (const Ref<CurrencyToRewardPoolThreshold>& entry : m_rewardPool) {
    // A null entry still adds a weight, which keeps the positions in both lists equal. Weights 3,
    // null, 1 become 3, 0, 1, so index 2 is still the third entry; leaving the null out would
    // shift it.
    weights.push_back(entry ? entry->m_weight : 0);
  }
  const int32_t index = random.GetWeighted(weights);
  // Raises a negative index to 0, which selects the first entry. The pool must not be empty here,
  // and a direct caller of Draw has to see to that.
  const Ref<CurrencyToRewardPoolThreshold>& entry = m_rewardPool[size_t(std::max(index, 0))];
  return entry ? entry->m_gameEntity : nullptr;
}

Ref<RewardItem> CurrencyToCurrencyThresholdConversion::ConvertRewardItem(const RewardItem& reward,
                                                                         IRewardContainer*,
                                                                         RandomNumberGenerator&) const {
  if (!isCurrency(reward, m_originalCurrency)) return nullptr;
  const auto* threshold = choose(m_conversionThresholds, reward.m_rewardAmount);
  // The threshold's amount is paid as it stands, not scaled: with 10 giving 1 and 50 giving 5, a
  // reward of 30 becomes 5.
  return threshold ? CreateCurrencyReward(m_newCurrency, threshold->m_newCurrencyReward) : nullptr;
}

Ref<RewardItem> CurrencyConstantConversion::CreateConstantReward() const {
  // Needs neither reward nor container, so ApplyRewardModifiers calls it once for each
  // SingleAddition modifier, not once for each reward.
  return CreateCurrencyReward(m_currency, m_amount);
}

Ref<RewardItem> EffortToGameEntityConversion::ConvertRewardItem(const RewardItem&,
                                                                IRewardContainer* container,
                                                                RandomNumberGenerator&) const {
  // The reward itself is not looked at. As an addition to an order with three rewards this
  // therefore yields the same item three times.
  const auto* threshold = chooseByEffort(m_conversionThresholds, container, m_effortType);
  return threshold ? threshold->m_gameEntity : nullptr;
}

Ref<RewardItem> EffortToCurrencyThresholdConversion::ConvertRewardItem(const RewardItem&,
                                                                       IRewardContainer* container,
                                                                       RandomNumberGenerator&) const {
  const auto* threshold = chooseByEffort(m_conversionThresholds, container, m_effortType);
  // As with the item version, the result depends on the order alone, so an overwrite turns each
  // reward of that order into the same amount.
  return threshold ? CreateCurrencyReward(m_currency, threshold->m_newCurrencyReward) : nullptr;
}

}  // namespace mirrowen
