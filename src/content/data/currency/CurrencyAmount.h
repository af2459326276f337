/*
 * Names the currencies of the game and pairs one of them with a whole amount.
 */
#pragma once

#include "content/framework/VeskItem.h"

namespace mirrowen {

// Every value is written out, with gaps such as 4 to 11, so a new currency can be added without
// shifting the others.
enum class CurrencyId : int32_t {
  None = 0,
  Gems = 2,
  Coins = 3,
  Experience = 12,
  Energy = 13,
  Stars = 14,
  LiveOpEventPoints = 15,
  LiveOpToyshopPoints = 16,
  SeasonPassPoint = 17,
  LiveOpArcadePoints = 18,
  ArcadeEnergy = 19,
  ToyshopEnergy = 20,
  Hearts = 21,
  LiveOpPridePoints = 22,
  LiveOpCustomerClashPoints = 23,
  CashDashProgress = 24,
  TipJarPoints = 30,
  HalloweenPoints = 31,
  WinterPoints = 32,
  SeasonalLiveOpPoints = 33,
  CollectionPoints = 41,
};

class CurrencyAmount : public VeskItem {
 public:
  int32_t m_amount = 0;
  CurrencyId m_currency = CurrencyId::None;
  MIRROWEN_RECORD(CurrencyAmount, VeskItem)
};

}  // namespace mirrowen
