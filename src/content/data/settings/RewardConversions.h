#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/orders/OrderGenerationSettings.h"

namespace mirrowen {

class CurrencyToCurrencyThreshold;
class CurrencyToGameEntityThreshold;
class CurrencyToRewardPoolThreshold;
class IRewardContainer;
class RandomNumberGenerator;
class RewardItem;
class RewardItemGameEntity;

// Turns one reward of an order into another. Reward modifiers hold them.
class RewardConversion : public VeskItem {
 public:
  // What the reward becomes; null when the conversion does not apply or leads to nothing. The container is
  // the order that pays, null for a reward on its own. A board item is the content's own record, not a copy.
  virtual Ref<RewardItem> ConvertRewardItem(const RewardItem& reward,
                                            IRewardContainer* container,
                                            RandomNumberGenerator& random) const;
  // The reward that needs no other, which only a constant conversion makes.
  virtual Ref<RewardItem> CreateConstantReward() const { return nullptr; }
  MIRROWEN_RECORD(RewardConversion, VeskItem)

 protected:
  RewardConversion() = default;
};

// A currency into another at a rate.
class CurrencyToCurrencyConversion : public RewardConversion {
 public:
  Ref<RewardItem> ConvertRewardItem(const RewardItem&,
                                    IRewardContainer*,
                                    RandomNumberGenerator&) const override;

  CurrencyId m_originalCurrency = CurrencyId::None;
  CurrencyId m_newCurrency = CurrencyId::None;
  float m_conversionRate = 1;
  MIRROWEN_RECORD(CurrencyToCurrencyConversion, RewardConversion)
};

// A currency into the board item that its amount earns.
class CurrencyToGameEntityConversion : public RewardConversion {
 public:
  Ref<RewardItem> ConvertRewardItem(const RewardItem&,
                                    IRewardContainer*,
                                    RandomNumberGenerator&) const override;

  CurrencyId m_originalCurrency = CurrencyId::None;
  std::vector<Ref<CurrencyToGameEntityThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(CurrencyToGameEntityConversion, RewardConversion)
};

// A currency into a board item drawn from a pool.
class CurrencyToRewardPoolConversion : public RewardConversion {
 public:
  Ref<RewardItem> ConvertRewardItem(const RewardItem&,
                                    IRewardContainer*,
                                    RandomNumberGenerator&) const override;
  // One of the pool by weight; the first when no weight is above 0.
  Ref<RewardItemGameEntity> Draw(RandomNumberGenerator& random) const;

  CurrencyId m_originalCurrency = CurrencyId::None;
  std::vector<Ref<CurrencyToRewardPoolThreshold>> m_rewardPool;
  MIRROWEN_RECORD(CurrencyToRewardPoolConversion, RewardConversion)
};

// A currency into the amount of another that its own amount earns.
class CurrencyToCurrencyThresholdConversion : public RewardConversion {
 public:
  Ref<RewardItem> ConvertRewardItem(const RewardItem&,
                                    IRewardContainer*,
                                    RandomNumberGenerator&) const override;

  CurrencyId m_originalCurrency = CurrencyId::None;
  CurrencyId m_newCurrency = CurrencyId::None;
  std::vector<Ref<CurrencyToCurrencyThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(CurrencyToCurrencyThresholdConversion, RewardConversion)
};

// No conversion at all but a fixed reward beside the others.
class CurrencyConstantConversion : public RewardConversion {
 public:
  Ref<RewardItem> CreateConstantReward() const override;

  CurrencyId m_currency = CurrencyId::None;
  int32_t m_amount = 1;
  MIRROWEN_RECORD(CurrencyConstantConversion, RewardConversion)
};

// Any reward into the board item that the effort of its order earns.
class EffortToGameEntityConversion : public RewardConversion {
 public:
  Ref<RewardItem> ConvertRewardItem(const RewardItem&,
                                    IRewardContainer*,
                                    RandomNumberGenerator&) const override;

  OrderEffortType m_effortType = OrderEffortType::Overall;
  std::vector<Ref<CurrencyToGameEntityThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(EffortToGameEntityConversion, RewardConversion)
};

// Any reward into the amount of a currency that the effort of its order earns.
class EffortToCurrencyThresholdConversion : public RewardConversion {
 public:
  Ref<RewardItem> ConvertRewardItem(const RewardItem&,
                                    IRewardContainer*,
                                    RandomNumberGenerator&) const override;

  OrderEffortType m_effortType = OrderEffortType::Overall;
  CurrencyId m_currency = CurrencyId::None;
  std::vector<Ref<CurrencyToCurrencyThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(EffortToCurrencyThresholdConversion, RewardConversion)
};

extern const IVeskUnion RewardConversionInheritance;

// Thresholds are tried in the order in which they stand: the first that is not below the amount or effort
// counts, or else the last.
class CurrencyToGameEntityThreshold : public VeskItem {
 public:
  int32_t m_amountThreshold = 0;
  Ref<RewardItemGameEntity> m_gameEntity;
  MIRROWEN_RECORD(CurrencyToGameEntityThreshold, VeskItem)
};

class CurrencyToCurrencyThreshold : public VeskItem {
 public:
  int32_t m_amountThreshold = 0;
  int32_t m_newCurrencyReward = 0;
  MIRROWEN_RECORD(CurrencyToCurrencyThreshold, VeskItem)
};

class CurrencyToRewardPoolThreshold : public VeskItem {
 public:
  Ref<RewardItemGameEntity> m_gameEntity;
  int32_t m_weight = 0;
  MIRROWEN_RECORD(CurrencyToRewardPoolThreshold, VeskItem)
};

}  // namespace mirrowen
