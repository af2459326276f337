#pragma once

#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

// What the popup hands to the store that comes up when the player has run out of energy.
class OutOfEnergyPopupResult : public Object {
 public:
  bool purchasedEnergy = false;
  CurrencyId energyType = CurrencyId::None;
};

// A place in the game that is just being offered to the store. Conditions of offers get it as a
// ConditionContextObject.
struct TriggerPlacementInvocation {
  const Object* data = nullptr;  // from whoever invoked it
};

}  // namespace mirrowen
