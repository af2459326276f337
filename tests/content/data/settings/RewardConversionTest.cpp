/*
 * Checks how rewards are turned into other rewards, first by single conversions and then by a list
 * of modifiers. The helpers build rewards, thresholds and rates in code and write the result as
 * short text, so a case compares one string. A fake order supplies raw rewards and efforts, and
 * remembers the item drawn for it from a pool.
 */
#include <gtest/gtest.h>

#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/IRewardContainer.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/RewardConversions.h"
#include "content/data/settings/RewardModifiers.h"
#include "engine/EnumNames.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {
namespace {

class Order : public IRewardContainer, public ITimedCustomerRewardContainer, public IItemEffortProvider {
 public:
  RewardSource GetRewardSource() const override { return RewardSource::TimedCustomer; }
  std::vector<Ref<RewardItem>> GetRawRewards() const override { return rewards; }
  void SetOverwriteRewards(std::vector<Ref<RewardItem>>) override {}
  // These two form a pair: the item that one conversion stores with the setter is what the next
  // one finds with the getter.
  Ref<RewardItemGameEntity> GetRewardPoolItem() const override { return pooled; }
  void SetPersistentRewardPoolItem(RewardItemGameEntity& item) override { pooled = Ref(&item); }
  float GetEnergyEffort() const override { return 10; }
  float GetCooldownEffort() const override { return 20.5f; }
  float GetTotalEffort() const override { return 99; }

  std::vector<Ref<RewardItem>> rewards;
  Ref<RewardItemGameEntity> pooled;
};

// "10 Coins", or "-" for nothing.
std::string text(const Ref<RewardItem>& reward) {
  if (!reward) return "-";
  const auto* currency = dynamic_cast<const IRewardItemCurrency*>(reward.get());
  const std::string amount = std::to_string(reward->m_rewardAmount);
  return currency ? amount + " " + std::string(enumName<CurrencyId>(int32_t(currency->Currency())))
                  : amount + " items";
}

std::string text(const std::vector<Ref<RewardItem>>& rewards) {
  std::string all;
  for (const Ref<RewardItem>& reward : rewards) all += (all.empty() ? "" : ", ") + text(reward);
  return all;
}

template <class Threshold>
Ref<Threshold> threshold(int32_t amount, int32_t result) {
  auto entry = make<Threshold>();
  entry->m_amountThreshold = amount;
  if constexpr (std::is_same_v<Threshold, CurrencyToCurrencyThreshold>) {
    entry->m_newCurrencyReward = result;
  } else {
    entry->m_gameEntity = make<RewardItemGameEntity>();
    entry->m_gameEntity->m_rewardAmount = result;
  }
  return entry;
}

Ref<CurrencyToCurrencyConversion> rate(CurrencyId from, CurrencyId to, float factor) {
  auto conversion = make<CurrencyToCurrencyConversion>();
  conversion->m_originalCurrency = from;
  conversion->m_newCurrency = to;
  conversion->m_conversionRate = factor;
  return conversion;
}

RandomNumberGenerator& anyRandom() {
  // One generator serves all callers, so what it gives next depends on the draws before.
  // Assertions must therefore hold for whatever is drawn.
  static RandomNumberGenerator random(7);
  return random;
}

std::string convert(const RewardConversion& conversion, int32_t coins, IRewardContainer* order = nullptr) {
  return text(
      conversion.ConvertRewardItem(*CreateCurrencyReward(CurrencyId::Coins, coins), order, anyRandom()));
}

}  // namespace

TEST(RewardConversion, RateRoundsHalvesToEvenAndNeverLeadsToNothing) {
  struct Case {
    CurrencyId from, to;
    float rate;
    int32_t coins;
    const char* result;
  };
  // Halves go to the even neighbour: 5 * 0.5 = 2.5 gives 2, and 7 * 0.5 = 3.5 gives 4. A result
  // that rounds to 0, such as 4 * 0.1, gives no reward at all, and 9 * 3e9 is capped at INT32_MAX.
  // A rate for another currency than the reward's, or one that leads to None, gives nothing
  // either.
  for (const Case& c : {Case{CurrencyId::Coins, CurrencyId::Gems, 0.5f, 5, "2 Gems"},
                        Case{CurrencyId::Coins, CurrencyId::Gems, 0.5f, 7, "4 Gems"},
                        Case{CurrencyId::Coins, CurrencyId::Gems, 0.1f, 4, "-"},
                        Case{CurrencyId::Coins, CurrencyId::Gems, 3e9f, 9, "2147483647 Gems"},
                        Case{CurrencyId::Stars, CurrencyId::Gems, 1, 5, "-"},
                        Case{CurrencyId::Coins, CurrencyId::None, 1, 5, "-"}}) {
    EXPECT_EQ(convert(*rate(c.from, c.to, c.rate), c.coins), c.result) << c.rate << " * " << c.coins;
  }
}

TEST(RewardConversion, TakesTheFirstThresholdThatReachesOrTheLast) {
  CurrencyToCurrencyThresholdConversion byAmount;
  byAmount.m_originalCurrency = CurrencyId::Coins;
  byAmount.m_newCurrency = CurrencyId::Gems;
  EXPECT_EQ(convert(byAmount, 5), "-");
  // The list is searched as it stands, not sorted: 5 takes the 20 before the nearer 10 is seen. A
  // threshold includes its own amount, so 20 still gets 2 Gems and 21 goes on to 30. Above them
  // all, 99 takes the last.
  byAmount.m_conversionThresholds = {threshold<CurrencyToCurrencyThreshold>(20, 2),
                                     nullptr,
                                     threshold<CurrencyToCurrencyThreshold>(10, 1),
                                     threshold<CurrencyToCurrencyThreshold>(30, 3)};
  EXPECT_EQ(convert(byAmount, 5), "2 Gems");
  EXPECT_EQ(convert(byAmount, 20), "2 Gems");
  EXPECT_EQ(convert(byAmount, 21), "3 Gems");
  EXPECT_EQ(convert(byAmount, 99), "3 Gems");

  EffortToGameEntityConversion byEffort;
  byEffort.m_effortType = OrderEffortType::Cooldown;
  // The order's cooldown effort of 20.5 is above 20 and must not be cut down to it, so the second
  // entry answers. The 5 coins play no part.
  byEffort.m_conversionThresholds = {threshold<CurrencyToGameEntityThreshold>(20, 1),
                                     threshold<CurrencyToGameEntityThreshold>(21, 2)};
  Order order;
  EXPECT_EQ(convert(byEffort, 5, &order), "2 items");
  EXPECT_EQ(convert(byEffort, 5), "-");
}

TEST(RewardConversion, CustomerKeepsTheItemDrawnFromThePool) {
  CurrencyToRewardPoolConversion pool;
  pool.m_originalCurrency = CurrencyId::Coins;
  for (int32_t amount = 1; amount <= 50; ++amount) {
    auto entry = make<CurrencyToRewardPoolThreshold>();
    entry->m_gameEntity = make<RewardItemGameEntity>();
    entry->m_gameEntity->m_rewardAmount = amount;
    // The first 25 entries get a negative weight and must never be drawn, so each drawn amount is
    // above 25.
    entry->m_weight = amount <= 25 ? -5 : 1;
    pool.m_rewardPool.push_back(entry);
  }
  Order order;
  const std::string drawn = convert(pool, 5, &order);
  // With 25 equal chances a fresh draw would hardly repeat 20 times, so equal results mean that
  // the order's stored item is used.
  for (int i = 0; i < 20; ++i) EXPECT_EQ(convert(pool, 5, &order), drawn);
  for (int i = 0; i < 200; ++i) EXPECT_GT(pool.Draw(anyRandom())->m_rewardAmount, 25);

  for (const auto& entry : pool.m_rewardPool) entry->m_weight = 0;
  // When no entry has a weight, the first one is taken instead of none.
  EXPECT_EQ(pool.Draw(anyRandom())->m_rewardAmount, 1);
}

TEST(RewardModifiers, AddToRawRewardsThenOverwriteAll) {
  const auto modifier = [](RewardModifierType type, Ref<RewardConversion> conversion) {
    auto row = make<RewardModifierDefinition>();
    row->m_modifierType = type;
    row->m_conversion = std::move(conversion);
    return row;
  };
  auto gift = make<CurrencyConstantConversion>();
  gift->m_currency = CurrencyId::Hearts;
  const auto single = modifier(RewardModifierType::SingleAddition, gift);
  const auto toStars = modifier(RewardModifierType::Addition, rate(CurrencyId::Coins, CurrencyId::Stars, 1));
  const auto twice = modifier(RewardModifierType::Overwrite, rate(CurrencyId::Coins, CurrencyId::Coins, 2));
  const auto thrice = modifier(RewardModifierType::Overwrite, rate(CurrencyId::Coins, CurrencyId::Coins, 3));
  const auto starsToGems =
      modifier(RewardModifierType::Overwrite, rate(CurrencyId::Stars, CurrencyId::Gems, 1));
  const auto empty = modifier(RewardModifierType::Overwrite, nullptr);

  Order order;
  order.rewards = {CreateCurrencyReward(CurrencyId::Coins, 10), CreateCurrencyReward(CurrencyId::Gems, 5)};
  const auto apply = [&](std::vector<RewardModifierDefinition*> active) {
    return text(ApplyRewardModifiers(active, order, anyRandom()));
  };
  // Overwrites run one after the other on the result so far: 10 * 2 * 3 = 60. A conversion for
  // coins leaves the gems as they are.
  EXPECT_EQ(apply({twice.get(), thrice.get()}), "60 Coins, 5 Gems");
  // The type decides the order, not the place in the list. The raw 10 Coins add 10 Stars, the
  // single addition adds 1 Hearts for the whole order, and only then does the overwrite run, which
  // turns the added Stars into 10 Gems.
  EXPECT_EQ(apply({single.get(), starsToGems.get(), toStars.get()}), "10 Coins, 5 Gems, 10 Gems, 1 Hearts");
  // An overwrite without a conversion removes the rewards rather than leaving them alone.
  EXPECT_EQ(apply({empty.get(), starsToGems.get()}), "");
}

}  // namespace mirrowen
