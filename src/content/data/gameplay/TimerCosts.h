#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskTableItem.h"
#include "engine/Time.h"

namespace mirrowen {

class TimerCostDefinitionItem : public VeskItem {
 public:
  TimeSpan m_time;
  int32_t m_cost = 0;
  MIRROWEN_RECORD(TimerCostDefinitionItem, VeskItem)
};

// What it costs to skip the rest of a timer, by points that go up in time.
class TimerCostDefinition : public VeskTableItem {
 public:
  // Between two points the price goes up evenly; beyond the last it grows with the time. Rounded up to whole
  // units; below 1 means that no skip is offered.
  int32_t GetCost(TimeSpan remaining) const;

  CurrencyId m_currencyId = CurrencyId::None;
  std::vector<Ref<TimerCostDefinitionItem>> m_timeCost;
  MIRROWEN_RECORD(TimerCostDefinition, VeskTableItem)
};

}  // namespace mirrowen
