/*
 * Puts questions about the storage to the player, and shows what has come back from it. The popups
 * for a new slot and for an order find their layout in the settings of the current board's
 * storage, and get their contents in a setup callback. A yes to the slot runs the caller's
 * callback at once, while a yes to the order is only noted and acted on when the popup has closed.
 * The popup for returned items is filled from outside through Setup.
 */
#include "board/hud/InventoryQuestions.h"

#include <utility>

#include "board/GameEntityDtoUtil.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/rules/CollectionSolver.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "foundation/Injection.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/gameplay/InventorySlot.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(InventorySlotUnlockPopup,
               DefaultSoundsPopupBase,
               (m_currencyContent, m_reward, m_rewardDisplay),
               (OnBuyButton))
COMPONENT_TYPE(InventoryOrderConfirmPopup,
               DefaultSoundsPopupBase,
               (m_orderUi, m_customerPlaceholder, m_items),
               (OnConfirm))
COMPONENT_TYPE(InventoryReturnItemsPopup, DefaultSoundsPopupBase, (m_items))

// Of the storage of the board that is shown; null where it has none.
static const InventoryDefinition* storageSettings() {
  const IBoardManager& board = Injection::Need<IBoardManager>();
  return board.inventory() ? board.inventory()->definition() : nullptr;
}

// ---- Another slot?

void InventorySlotUnlockPopup::ShowPopup(const InventorySlot& slot,
                                         int32_t cost,
                                         std::function<void()> onConfirmed) {
  if (!storageSettings()) return;
  Injection::Need<MoravelUIPopupController>().ShowPopup<InventorySlotUnlockPopup>(
      assetGuid(storageSettings()->m_unlockSlotPopup),
      [slot, cost, onConfirmed = std::move(onConfirmed)](InventorySlotUnlockPopup& popup) {
        popup.Setup(slot, cost, onConfirmed);
      });
}

void InventorySlotUnlockPopup::Setup(const InventorySlot& slot,
                                     int32_t cost,
                                     std::function<void()> onConfirmed) {
  m_onConfirmed = std::move(onConfirmed);
  if (m_currencyContent) m_currencyContent->SetValue(CurrencyId::Gems, cost);
  const GameEntityDefinition* gift = slot.m_unlockData ? slot.m_unlockData->m_item.value() : nullptr;
  setActive(m_reward, gift != nullptr);
  if (m_rewardDisplay && gift) m_rewardDisplay->SetGameEntity(*gift);
}

// The callback is taken out before it is called, so a second press finds it empty and only closes
// the popup. Closing in another way never runs it.
void InventorySlotUnlockPopup::OnBuyButton() {
  if (const auto confirm = std::exchange(m_onConfirmed, {})) confirm();
  Close();
}

// ---- An order from the storage

bool InventoryOrderConfirmPopup::ShowPopup(GameplayOrder& order) {
  const Guid source = storageSettings() ? assetGuid(storageSettings()->m_orderInventoryConfirmPopup) : Guid();
  // Without storage settings or a popup named in them, nobody can be asked, and the caller has to
  // go on by itself.
  if (source.empty()) return false;
  Injection::Need<MoravelUIPopupController>().ShowPopup<InventoryOrderConfirmPopup>(
      source, [order = Ref(&order)](InventoryOrderConfirmPopup& popup) { popup.Setup(*order); });
  return true;
}

void InventoryOrderConfirmPopup::Setup(GameplayOrder& order) {
  m_order = Ref(&order);
  // A yes from an earlier showing must not count for this order.
  m_confirm = false;
  auto& pool = Injection::Need<AddressableManagedPool>();
  const GameplayScreenController* screen = GameplayScreenController::Current();
  const MergerUIGoalsController* row = screen ? screen->goalsController() : nullptr;
  const MergerUIGoalsCustomerItem* card = row ? row->GetCustomerForOrder(order) : nullptr;
  // Critics stand in for others.
  const CoreCustomerDefinition* customer = card ? card->guest.get() : order.customerDefinition.get();
  if (m_customerPlaceholder && customer) {
    pool.LinkPlaceholder(assetGuid(customer->m_customerTemplate), *m_customerPlaceholder);
  }
  std::vector<GameEntityDefinition*> taken;
  for (const Ref<EntityGameplayOrderItem>& item : order.GetOrderItems()) {
    // Lists only what would leave the storage: of three items with one in storage, that one is
    // shown. Items without a definition have no picture and are left out.
    if (item->isInStorage && item->gameEntityDefinition) taken.push_back(item->gameEntityDefinition.get());
  }
  if (m_items) m_items->SetItems(taken);
}

void InventoryOrderConfirmPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  // Setup has to have run by now, as it provides the order that is drawn here.
  if (!m_orderUi || !m_order) return;
  m_orderUi->SetCustomerOrderForPopupVisuals(m_order);
  m_orderUi->Show();
}

// Only notes the answer; DoCompleteClose serves the order.
void InventoryOrderConfirmPopup::OnConfirm() {
  m_confirm = true;
  Close();
}

// The board is in sight again, and it is to be seen how the customer is served.
void InventoryOrderConfirmPopup::DoCompleteClose() {
  DefaultSoundsPopupBase::DoCompleteClose();
  const Ref<GameplayOrder> order = std::exchange(m_order, nullptr);
  auto& solver = Injection::Need<CollectionSolver>();
  // Order and answer are both emptied, so closing once more can't collect a second time. Closed
  // without a yes, the popup just lets go of the order.
  if (std::exchange(m_confirm, false) && order) solver.Collect(*order, nullptr);
}

// ---- Back from the storage

void InventoryReturnItemsPopup::Setup(const std::vector<Ref<GameEntityDto>>& items) {
  std::vector<GameEntityDefinition*> shown;
  for (const Ref<GameEntityDto>& item : items) {
    // Items whose definition can't be found are passed over, so fewer may be shown than were
    // handed in.
    if (auto* definition = GameEntityDtoUtil::FindGameEntityDefinition(item.get()))
      shown.push_back(definition);
  }
  if (m_items) m_items->SetItems(shown);
}

}  // namespace mirrowen
