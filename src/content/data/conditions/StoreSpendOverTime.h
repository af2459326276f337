#pragma once

#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;


enum class StoreTimeSpendParameter : int32_t {};  // DRAFT

enum class StoreTimeSpendLogic : int32_t {
  AveragePerDay = 0,
  Max = 1,
  Total = 2,
  Last = 3,
  AveragePerNonZeroDay = 4,
  Mode = 5,
  AveragePerPurchase = 6,
};

class StoreSpendOverTime : public VeskTableItem {
 public:
  StoreTimeSpendParameter m_parameter = {};
  StoreTimeSpendLogic m_logic = {};
  int32_t m_minValue = -1;
  int32_t m_maxValue = -1;
  int32_t m_timeFrame = 0;  // DRAFT time-frame union value
  VeskItemReference<AbstractStorePlacementDefinition> m_placement;
  int32_t m_filters = 0;  // DRAFT filter-rule union values, vector
  MIRROWEN_RECORD(StoreSpendOverTime, VeskTableItem)
};

}  // namespace mirrowen
