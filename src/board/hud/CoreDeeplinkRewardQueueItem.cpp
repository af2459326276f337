#include "board/hud/CoreDeeplinkRewardQueueItem.h"

#include "board/GameplayItemQueueItem.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/screen/GameplayScreenController.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(CoreDeeplinkRewardQueueItem,
               AbstractCoreDeeplinkItem,
               (m_rewardImageDisplay, m_itemCounter, m_animator))

void CoreDeeplinkRewardQueueItem::SetGameplayScreenController(GameplayScreenController& screen) {
  m_controller = &screen;
}

GameplayScreenController* CoreDeeplinkRewardQueueItem::GetGameplayScreenController() const {
  return m_controller.get();
}

const ItemQueueManager* CoreDeeplinkRewardQueueItem::queue() const {
  const IBoardManager* board = m_controller ? m_controller->boardManager() : nullptr;
  return board ? board->itemQueue() : nullptr;
}

void CoreDeeplinkRewardQueueItem::ActivateListeners() {
  DeactivateListeners();
  metaBus()->Add<ItemQueueChangedEvent>(*this, [this](const auto&) {
    showNextItem();
    CheckVisibility();
  });
}

void CoreDeeplinkRewardQueueItem::DeactivateListeners() {
  auto* bus = metaBus();
  if (bus) bus->Remove<ItemQueueChangedEvent>(*this);
}

bool CoreDeeplinkRewardQueueItem::ShouldBeShown() const { return queue() && queue()->GetNextItem(); }

void CoreDeeplinkRewardQueueItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  showNextItem();
}

void CoreDeeplinkRewardQueueItem::showNextItem() {
  if (!ShouldBeShown()) return;
  if (m_itemCounter) m_itemCounter->m_text = std::to_string(queue()->GetAllItems().size());
  if (!m_rewardImageDisplay) return;
  m_rewardImageDisplay->Clear();
  m_rewardImageDisplay->SetQueueItem(*queue()->GetNextItem());
}

void CoreDeeplinkRewardQueueItem::OnDeeplinkButtonClicked() {
  if (m_animator) m_animator->setTrigger("NewItem");
  if (m_controller && m_controller->goalsController())
    m_controller->goalsController()->AttemptQueuedItemPlacement();
}

}  // namespace mirrowen
