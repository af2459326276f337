/*
 * Lets the player pick one reward from a chest. ShowPopup opens the popup from the settings and
 * hands it the chest; Initialize locks the chest and builds one cell for each reward, with toggles
 * that share the grid's group. The confirm button follows the selection in update. Confirming
 * marks the chest dead, applies the chosen reward with its flight and closes. However the popup
 * ends, letGo removes the cells and unlocks the chest.
 */
#include "board/hud/ChoiceChestOpenedPopup.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/hud/ItemDetailsPopup.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/GameplaySettings.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Toggle.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/IRewardPresenter.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "services/AnalyticsEvents.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(ChoiceChestOptionCell, Component, (m_imageDisplay, m_toggle), (OnInfoButton))
COMPONENT_TYPE(ChoiceChestOpenedPopup,
               DefaultSoundsPopupBase,
               (m_chestImage, m_contentOptionsGrid, m_confirmButton, m_optionCellTemplate),
               (OnConfirmPressed))

void ChoiceChestOptionCell::Initialize(RewardItemGameEntity& reward) {
  m_rewardEntity = Ref(&reward);
  if (m_imageDisplay) m_imageDisplay->SetReward(reward);
}

// A cell without a toggle can never be chosen.
bool ChoiceChestOptionCell::IsSelected() const { return m_toggle && m_toggle->m_on; }

// Needs Initialize to have run, since m_rewardEntity is used unchecked. Only the first item of the
// reward is described; with an empty list or a null first item nothing opens.
void ChoiceChestOptionCell::OnInfoButton() {
  const auto& items = m_rewardEntity->m_items;
  const GameEntityDefinition* item =
      items.empty() || !items[0] ? nullptr : items[0]->GetGameEntityDefinition();
  if (item) ItemDetailsPopup::ShowPopup(*item);
}

void ChoiceChestOpenedPopup::ShowPopup(GameEntity& chest) {
  const GenericGameplaySettings* settings = CMS::gameplay()->m_gameplaySettings.get();
  if (!settings) return;
  const auto parameters = make<PopupInstanceParameters<ChoiceChestOpenedPopup>>();
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  // The Ref keeps the chest alive until the popup is there to take it; afterwards the popup holds
  // it only weakly.
  parameters->SetupFunction = [opened = Ref(&chest)](ChoiceChestOpenedPopup& popup) {
    popup.Initialize(*opened);
  };
  Injection::Need<MoravelUIPopupController>().ShowPopup<ChoiceChestOpenedPopup>(
      assetGuid(settings->m_choiceChestPopup), parameters);
}

void ChoiceChestOpenedPopup::Initialize(GameEntity& chest) {
  // Clears what an earlier chest left, so its cells don't mix with the new ones and its lock is
  // given back.
  letGo();
  const auto* choice = chest.find<ChoiceChestComponent>();
  // Whoever taps twice opens it twice, and has chosen by the second time.
  if (!chest.isEnabled() || chest.has<DeadComponent>()) return Close();
  if (!choice) {
    Log::Error("Trying to open Choice Chest Popup for an entity without Choice Chest Component!");
    return Close();
  }
  m_chestEntity = &chest;
  // Locked in the popup's own name; letGo unlocks with the same one.
  chest.Lock(*this);
  if (m_chestImage && chest.definition()) m_chestImage->SetGameEntity(*chest.definition());
  // Without a grid or a template there are no cells, so the confirm button stays disabled and the
  // chest can only be kept.
  if (!m_contentOptionsGrid || !m_optionCellTemplate) return;
  for (const Ref<RewardItemGameEntity>& reward : choice->itemChoices()) {
    // A null choice gets no cell, so there may be fewer cells than choices.
    if (!reward) continue;
    ChoiceChestOptionCell& cell = *m_optionCellTemplate.instantiate(*m_contentOptionsGrid);
    // The group is set per cell because the cells are made at run time and can't know the grid
    // from their template.
    if (cell.m_toggle) cell.m_toggle->m_group = m_contentOptionsGrid->find<ToggleGroup>();
    cell.Initialize(*reward);
    m_optionCellList.emplace_back(&cell);
  }
}

ChoiceChestOptionCell* ChoiceChestOpenedPopup::selectedCell() const {
  // Takes the first cell that is on, in the order of the choices.
  for (const Weak<ChoiceChestOptionCell>& cell : m_optionCellList) {
    if (cell && cell->IsSelected()) return cell.get();
  }
  return nullptr;
}

void ChoiceChestOpenedPopup::update() {
  // Asked on every update, so no cell has to report a change.
  if (m_confirmButton) m_confirmButton->m_interactable = selectedCell() != nullptr;
}

void ChoiceChestOpenedPopup::OnConfirmPressed() {
  const ChoiceChestOptionCell* selected = selectedCell();
  if (!selected) return Log::Error("Selected cell is null!");
  RewardsManager& rewards = Injection::Need<RewardsManager>();
  // The button can still be pressed while the popup goes.
  if (!m_chestEntity || m_chestEntity->has<DeadComponent>()) return;
  const GameEntityDefinition* chest = m_chestEntity->definition();
  // Marked before the reward is given, so a second press stops at the check above and can't pay
  // out twice. Initialize refuses a dead chest for the same reason.
  m_chestEntity->set<DeadComponent>();
  // What was chosen comes next, whatever waits beside the board.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const Ref<MergerRewardUISequenceQueue> flight =
      rewards
          .ApplyRewardWithRewardUIQueue(ApplyRewardData({Ref<RewardItem>(selected->rewardEntity())},
                                                        RewardContext::BoardItem(),
                                                        RewardReasonBoardItem::ChoiceChestOpened(),
                                                        chest ? chest->id() : ""),
                                        {&selected->object()},
                                        FlySourceType::UI)
          .flight;
  // The reward has been applied by now; without a flight only the show is missing.
  if (flight) flight->Start();
  const auto& items = selected->rewardEntity()->m_items;
  // For the event alone: a reward whose first item is missing or has no definition is reported
  // with an empty id.
  const GameEntityDefinition* chosen =
      items.empty() || !items[0] ? nullptr : items[0]->GetGameEntityDefinition();
  track(ChoiceChestOpenedEvent{chest ? chest->id() : "", chosen ? chosen->id() : ""});
  Close();
}

// May run twice, from DoCompleteClose and again from onDestroyed. The second time the list is
// empty and the chest reset, so nothing is destroyed or unlocked again.
void ChoiceChestOpenedPopup::letGo() {
  for (const Weak<ChoiceChestOptionCell>& cell : m_optionCellList) {
    if (cell) cell->object().destroy();
  }
  m_optionCellList.clear();
  if (m_chestEntity) m_chestEntity->Unlock(*this);
  m_chestEntity.reset();
}

void ChoiceChestOpenedPopup::DoCompleteClose() {
  letGo();
  DefaultSoundsPopupBase::DoCompleteClose();
}

void ChoiceChestOpenedPopup::onDestroyed() {
  letGo();
  DefaultSoundsPopupBase::onDestroyed();
}

}  // namespace mirrowen
