#pragma once

#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class RewardItemGameEntity;

class CurrencyToCurrencyThreshold;
class CurrencyToGameEntityThreshold;
class CurrencyToRewardPoolThreshold;

// DRAFT
class RewardConversion : public VeskItem {
  MIRROWEN_RECORD(RewardConversion, VeskItem)
};

class CurrencyToCurrencyConversion : public RewardConversion {
 public:
  CurrencyId m_originalCurrency = {};
  CurrencyId m_newCurrency = {};
  float m_conversionRate = 0;
  MIRROWEN_RECORD(CurrencyToCurrencyConversion, RewardConversion)
};

class CurrencyToGameEntityConversion : public VeskTableItem {
 public:
  CurrencyId m_originalCurrency = {};
  std::vector<Ref<CurrencyToGameEntityThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(CurrencyToGameEntityConversion, VeskTableItem)
};

class CurrencyToRewardPoolConversion : public VeskTableItem {
 public:
  CurrencyId m_originalCurrency = {};
  std::vector<Ref<CurrencyToRewardPoolThreshold>> m_rewardPool;
  MIRROWEN_RECORD(CurrencyToRewardPoolConversion, VeskTableItem)
};

class CurrencyToCurrencyThresholdConversion : public VeskTableItem {
 public:
  CurrencyId m_originalCurrency = {};
  CurrencyId m_newCurrency = {};
  std::vector<Ref<CurrencyToCurrencyThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(CurrencyToCurrencyThresholdConversion, VeskTableItem)
};

class CurrencyConstantConversion : public VeskTableItem {
 public:
  CurrencyId m_currency = {};
  int32_t m_amount = 0;
  MIRROWEN_RECORD(CurrencyConstantConversion, VeskTableItem)
};

class EffortToGameEntityConversion : public VeskTableItem {
 public:
  OrderEffortType m_effortType = {};
  std::vector<Ref<CurrencyToGameEntityThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(EffortToGameEntityConversion, VeskTableItem)
};

class EffortToCurrencyThresholdConversion : public VeskTableItem {
 public:
  OrderEffortType m_effortType = {};
  CurrencyId m_currency = {};
  std::vector<Ref<CurrencyToCurrencyThreshold>> m_conversionThresholds;
  MIRROWEN_RECORD(EffortToCurrencyThresholdConversion, VeskTableItem)
};

class CurrencyToGameEntityThreshold : public VeskItem {
 public:
  int32_t m_amountThreshold = 0;
  Ref<RewardItemGameEntity> m_gameEntity;
  MIRROWEN_RECORD(CurrencyToGameEntityThreshold, VeskItem)
};

class CurrencyToRewardPoolThreshold : public VeskItem {
 public:
  Ref<RewardItemGameEntity> m_gameEntity;
  int32_t m_weight = 0;
  MIRROWEN_RECORD(CurrencyToRewardPoolThreshold, VeskItem)
};

class CurrencyToCurrencyThreshold : public VeskItem {
 public:
  int32_t m_amountThreshold = 0;
  int32_t m_newCurrencyReward = 0;
  MIRROWEN_RECORD(CurrencyToCurrencyThreshold, VeskItem)
};

extern const IVeskUnion RewardConversionInheritance;

}  // namespace mirrowen
