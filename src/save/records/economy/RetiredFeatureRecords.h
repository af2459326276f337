#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class ServerTimerStateDto;

enum class FeedTheDogState : int32_t {
  WaitingForStart = 0,
  Running = 1,
  WaitingForCollect = 2,
  Inactive = 3,
};

class EnergyRefillCostDto : public VeskItem {
 public:
  int32_t m_cyclesSinceOriginForLastReset = 0;
  int32_t m_refillsSinceLastReset = 0;
  CurrencyId m_currencyId = {};
  int32_t m_lastCycleDiscountActive = 0;
  bool m_discountActive = false;
  MIRROWEN_RECORD(EnergyRefillCostDto, VeskItem)
};

// Of a feature that is gone.
class FeedTheDogModelDto : public VeskItem {
 public:
  Ref<ServerTimerStateDto> m_timerState;
  int32_t m_cyclesSinceOrigin = 0;
  FeedTheDogState m_state = {};
  MIRROWEN_RECORD(FeedTheDogModelDto, VeskItem)
};

}  // namespace mirrowen
