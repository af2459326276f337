/*
 * Forwards questions from the board to the popups that ask them. Only the chest warning is decided
 * here, and its result tells the caller whether a popup has appeared.
 */
#include "meta/popups/BoardQuestions.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/hud/ChoiceChestOpenedPopup.h"
#include "board/hud/InventoryQuestions.h"
#include "board/items/MergePath.h"
#include "board/orders/GameplayOrder.h"
#include "foundation/Injection.h"
#include "meta/popups/ChestWarningPopup.h"
#include "meta/popups/OutOfEnergyPopup.h"
#include "save/player/PlayerModel.h"
#include "ui/popups/PopupInstance.h"

namespace mirrowen {

void BoardQuestions::ShowOutOfEnergy(CurrencyId energy) { OutOfEnergyPopup::Show(energy); }

bool BoardQuestions::ShowChestWarning(GameEntity& chest) {
  const auto* level = chest.find<MergeLevelComponent>();
  const auto& player = Injection::Need<PlayerModel>();
  // A chest without a merge path, or at its top level, has nothing left to merge into, so no
  // warning is due.
  if (!level || !level->path || level->IsMaxLevel()) return false;
  // Remembered per merge path, so one warning covers chests of every level on it.
  if (player.behaviour.HasSeenChestWarning(*level->path->definition)) return false;
  return ChestWarningPopup::ShowPopup(chest) != nullptr;
}

void BoardQuestions::ShowChoiceChest(GameEntity& chest) { ChoiceChestOpenedPopup::ShowPopup(chest); }

bool BoardQuestions::ConfirmOrderFromStorage(GameplayOrder& order) {
  return InventoryOrderConfirmPopup::ShowPopup(order);
}

}  // namespace mirrowen
