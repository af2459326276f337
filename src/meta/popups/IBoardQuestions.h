#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class GameEntity;
class GameplayOrder;

// The popups in which the board asks the player: for energy, for a second thought, for a choice.
class IBoardQuestions : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual void ShowOutOfEnergy(CurrencyId energy) = 0;
  // Before a chest is opened that could still be merged. False when the player knows that of this kind.
  virtual bool ShowChestWarning(GameEntity& chest) = 0;
  // The player takes one of the things in the chest.
  virtual void ShowChoiceChest(GameEntity& chest) = 0;
  // Before an order takes something out of the storage. The popup then serves the order itself, by
  // CollectionSolver::Collect. False to serve it without asking.
  virtual bool ConfirmOrderFromStorage(GameplayOrder&) { return false; }
};

}  // namespace mirrowen
