#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class TimerCostDefinitionItem;

class TimerCostDefinition : public VeskTableItem {
 public:
  CurrencyId m_currencyId = {};
  std::vector<Ref<TimerCostDefinitionItem>> m_timeCost;
  MIRROWEN_RECORD(TimerCostDefinition, VeskTableItem)
};

class TimerCostDefinitionItem : public VeskItem {
 public:
  TimeSpan m_time;
  int32_t m_cost = 0;
  MIRROWEN_RECORD(TimerCostDefinitionItem, VeskItem)
};

}  // namespace mirrowen
