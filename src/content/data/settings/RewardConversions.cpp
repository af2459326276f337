#include "content/data/settings/RewardConversions.h"

#include "content/data/rewards/RewardItems.h"
#include "content/framework/Fields.h"

namespace mirrowen {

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

}  // namespace mirrowen
