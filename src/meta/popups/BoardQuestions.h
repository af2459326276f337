#pragma once

#include "meta/popups/IBoardQuestions.h"

namespace mirrowen {

// Asks the player what the board wants to know.
class BoardQuestions final : public IBoardQuestions {
 public:
  void ShowOutOfEnergy(CurrencyId energy) override;
  bool ShowChestWarning(GameEntity& chest) override;
  void ShowChoiceChest(GameEntity& chest) override;
  bool ConfirmOrderFromStorage(GameplayOrder& order) override;
};

}  // namespace mirrowen
