/*
 * Asks for a second thought about one chest, from the call that opens the popup to the tap that is
 * repeated. ShowPopup hands Setup the chest, Setup shows it beside its next merge level and keeps
 * it as m_target, and OnConfirmButton works on that target.
 */
#include "meta/popups/ChestWarningPopup.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/items/MergePath.h"
#include "content/CMSService.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/player/PlayerModel.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(ChestWarningPopup, DefaultSoundsPopupBase, (m_item1, m_item2), (OnConfirmButton))

Ref<PopupInstance> ChestWarningPopup::ShowPopup(GameEntity& chest) {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  auto parameters = make<PopupInstanceParameters<ChestWarningPopup>>();
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  // The chest is held weakly because it may be gone before the setup runs; the popup then closes.
  parameters->SetupFunction = [target = Weak<GameEntity>(&chest)](ChestWarningPopup& popup) {
    target ? popup.Setup(*target) : popup.Close();
  };
  return popups.ShowPopup<ChestWarningPopup>(
      assetGuid(CMS::gameplay()->m_gameplaySettings->m_chestSpawnWarning), parameters);
}

void ChestWarningPopup::Setup(GameEntity& chest) {
  // Kept before the early return below, so the button still has its chest when there is no next
  // level to show.
  m_target = &chest;
  const auto* level = chest.find<MergeLevelComponent>();
  const GameEntityDefinition* next = level ? level->GetNextLevel() : nullptr;
  if (!next || !chest.definition()) return;
  if (m_item1) m_item1->SetGameEntity(*chest.definition());
  if (m_item2) m_item2->SetGameEntity(*next);
}

void ChestWarningPopup::OnConfirmButton() {
  const auto* level = m_target ? m_target->find<MergeLevelComponent>() : nullptr;
  auto& player = Injection::Need<PlayerModel>();
  // Remembered by the definition of the whole path, not by level: agreeing at one level covers the
  // others. It comes before the tap, so whoever handles that can find the answer.
  if (level && level->path) player.behaviour.SetChestWarningSeen(*level->path->definition);
  // It opens as if it had been tapped once more.
  if (m_target) m_target->set<TriggerComponent>(TriggerFlags::Tap);
  Close();
}

}  // namespace mirrowen
