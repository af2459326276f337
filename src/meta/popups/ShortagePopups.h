#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class GameEntity;

// The popups that come up when something on the board lacks energy, or should be thought over.
class ShortagePopups : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual void ShowOutOfEnergy(CurrencyId energy) = 0;
  // Before a chest is opened that could still be merged. False when the player knows that of this kind.
  virtual bool ShowChestWarning(GameEntity& chest) = 0;
};

}  // namespace mirrowen
