#pragma once

#include "content/data/conditions/DataCondition.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractFilterRule;
class AbstractStoreConditionTimeFrame;
class AbstractStorePlacementDefinition;

enum class StoreTimeSpendParameter : int32_t {
  ValueInUsdCents = 0,
  RealPurchaseCount = 1,
};

enum class StoreTimeSpendLogic : int32_t {
  AveragePerDay = 0,
  Max = 1,
  Total = 2,
  Last = 3,
  AveragePerNonZeroDay = 4,
  Mode = 5,
  AveragePerPurchase = 6,
};

// How the player spends real money: one figure over the purchases of a time frame, which must lie within
// bounds.
class StoreSpendOverTime : public DataCondition {
 public:
  StoreTimeSpendParameter m_parameter = StoreTimeSpendParameter::ValueInUsdCents;
  StoreTimeSpendLogic m_logic = StoreTimeSpendLogic::AveragePerDay;
  int32_t m_minValue = -1;  // no bound when negative
  int32_t m_maxValue = -1;
  Ref<AbstractStoreConditionTimeFrame> m_timeFrame;
  VeskItemReference<AbstractStorePlacementDefinition> m_placement;
  std::vector<Ref<AbstractFilterRule>> m_filters;
  MIRROWEN_RECORD(StoreSpendOverTime, DataCondition)
};

}  // namespace mirrowen
