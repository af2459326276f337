#include "board/hud/InventoryPopup.h"

#include "board/GameEntityDtoUtil.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/GameEntity.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/InventoryQuestions.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/rules/DropSystems.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "save/gameplay/InventorySlot.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(InventoryPopupItemController,
               Component,
               (m_gameEntityDisplay, m_locked, m_buySlotButton, m_buySlotButtonCurrency))
COMPONENT_TYPE(InventoryPopup,
               DefaultSoundsPopupBase,
               (m_slotsContainer, m_itemTemplate, m_extraStorage, m_dragHandler, m_dragImage))
COMPONENT_TYPE(InventoryPopupExtraStorage, Component, (m_section, m_lock, m_slots))

// ---- A slot

void InventoryPopupItemController::Show(InventoryPopup& inventory,
                                        InventorySlot& slot,
                                        int32_t nextSlotCost) {
  m_inventory = &inventory;
  m_slotDefinition = &slot;
  const bool isForSale = slot.m_isLocked && slot.m_canBePurchased;
  if (m_locked) m_locked->setActive(slot.m_isLocked && !isForSale);
  if (m_buySlotButton) {
    m_buySlotButton->object().setActive(isForSale);
    m_buySlotButton->clicked.remove(*this);
    m_buySlotButton->clicked.add(*this, [this] { m_inventory->OnItemPurchaseAttempt(*this); });
  }
  if (m_buySlotButtonCurrency && isForSale) m_buySlotButtonCurrency->SetValue(CurrencyId::Gems, nextSlotCost);
  if (!m_gameEntityDisplay) return;
  // A closed slot shows what comes with it.
  const GameEntityDefinition* item =
      slot.m_isLocked && slot.m_unlockData
          ? slot.m_unlockData->m_item.value()
          : GameEntityDtoUtil::FindGameEntityDefinition(slot.m_storedEntity.get());
  m_gameEntityDisplay->Clear();
  if (item) m_gameEntityDisplay->SetGameEntity(*item);
}

bool InventoryPopupItemController::IsDraggable() const {
  return m_slotDefinition && !m_slotDefinition->m_isLocked && m_slotDefinition->m_storedEntity;
}

void InventoryPopupItemController::pointerClick(const Pointer&) {
  if (m_inventory && IsDraggable()) m_inventory->RetrieveItemFromSlot(*this);
}

void InventoryPopupItemController::dragBegin(const Pointer& pointer) {
  if (!m_inventory || !IsDraggable()) return;
  if (m_gameEntityDisplay) m_gameEntityDisplay->object().setActive(false);
  m_inventory->SetDragObject(m_slotDefinition, pointer.position);
}

void InventoryPopupItemController::drag(const Pointer& pointer) {
  if (m_inventory && IsDraggable()) m_inventory->SetDragObject(m_slotDefinition, pointer.position);
}

void InventoryPopupItemController::dragEnd(const Pointer& pointer) {
  if (!m_inventory || !IsDraggable()) return;
  m_inventory->SetDragObject(nullptr, {});
  if (m_gameEntityDisplay) m_gameEntityDisplay->object().setActive(true);
  InventoryPopupItemController* target = m_inventory->cellAt(pointer.position);
  if (target && target != this) m_inventory->SwapSlots(*m_slotDefinition, target->definition());
}

// ---- The popup

static InventoryManager* storage() { return Injection::Need<IDefaultBoardManager>().inventory(); }

Ref<PopupInstance> InventoryPopup::ShowPopup(std::function<void(InventoryPopup&)> setUp) {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  if (!storage() || !storage()->definition()) return nullptr;
  const auto parameters = make<PopupInstanceParameters<InventoryPopup>>();
  parameters->SetupFunction = std::move(setUp);
  return popups.ShowPopup<InventoryPopup>(assetGuid(storage()->definition()->m_inventoryPopup), parameters);
}

void InventoryPopup::DoShow() {
  SetDragObject(nullptr, {});
  if (storage()) storage()->RefreshSlots();
  refresh();
  DefaultSoundsPopupBase::DoShow();
}

void InventoryPopupExtraStorage::Initialise(bool isOffered, bool isUnlocked) {
  m_section->setActive(isOffered);
  m_lock->setActive(!isUnlocked);
}

void InventoryPopup::refresh() {
  if (!storage() || !m_slotsContainer || !m_itemTemplate) return;
  showSlots(storage()->GetStandardSlots(), *m_slotsContainer, m_standardItems);
  if (!m_extraStorage) return;
  const bool isOffered = storage()->IsExtraStorageOffered();
  m_extraStorage->Initialise(isOffered, storage()->IsExtraStorageActive());
  if (isOffered) showSlots(storage()->GetExtraSlots(), *m_extraStorage->m_slots, m_extraItems);
}

void InventoryPopup::showSlots(const std::vector<InventorySlot*>& slots,
                               SceneObject& container,
                               Cells& cells) {
  const int32_t cost = storage()->GetNextSlotCost(CurrencyId::Gems);
  while (cells.size() < slots.size()) cells.emplace_back(m_itemTemplate.instantiate(container));
  for (size_t i = 0; i < slots.size(); ++i) cells[i]->Show(*this, *slots[i], cost);
}

InventoryPopupItemController* InventoryPopup::cellAt(Vector2 screenPoint) const {
  for (const Cells* cells : {&m_standardItems, &m_extraItems}) {
    for (const Weak<InventoryPopupItemController>& cell : *cells) {
      RectTransform* rect = cell ? rectOf(cell->object()) : nullptr;
      if (rect && rect->contains(screenPoint)) return cell.get();
    }
  }
  return nullptr;
}

void InventoryPopup::SetDragObject(const InventorySlot* slot, Vector2 screenPoint) {
  if (!m_dragHandler) return;
  m_dragHandler->object().setActive(slot != nullptr);
  const GameEntityDefinition* item =
      slot ? GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get()) : nullptr;
  if (!item) return;
  if (m_dragImage) m_dragImage->SetGameEntity(*item);
  if (RectTransform* parent = m_dragHandler->parent())
    m_dragHandler->m_anchoredPosition = parent->toLocal(screenPoint);
}

void InventoryPopup::SwapSlots(InventorySlot& from, InventorySlot& to) {
  if (from.m_isLocked || to.m_isLocked) return;
  std::swap(from.m_storedEntity, to.m_storedEntity);
  if (storage()) storage()->RegisterChange();
  refresh();
}

void InventoryPopup::RetrieveItemFromSlot(InventoryPopupItemController& cell) {
  const auto& handler = Injection::Need<IGridHandler>();
  auto& spawner = Injection::Need<SpawnSolver>();
  auto& random = Injection::Need<RandomNumberGenerators>();
  if (!cell.IsDraggable() || !handler.gridGraph()) return;
  playClick();
  const std::vector<GameGridNode*> empty = handler.gridGraph()->emptyNodes().nodes();
  if (empty.empty()) {
    Injection::Need<ScreenBannerController>().ShowBoardFull(cell.object());
    return;
  }
  const Vector2Int place = empty[size_t(random.gameplay.GetInt(int32_t(empty.size())))]->position;
  if (handler.buyback()) handler.buyback()->Clear();
  // It leaves the storage first, or whoever counts the player's generators finds it twice.
  InventorySlot& slot = cell.definition();
  const Ref<GameEntityDto> item = slot.m_storedEntity;
  storage()->RemoveStoredGameEntity(slot);
  if (!spawner.SpawnGameEntityDto(*item, place)) {
    // What the content doesn't know any more stays where it is.
    slot.m_storedEntity = item;
    return storage()->RegisterChange();
  }
  refresh();
  if (auto* bus = metaBus()) {
    bus->Dispatch(InventoryDropSystem::InventoryRetrieveEvent());
  }
}

void InventoryPopup::OnItemPurchaseAttempt(InventoryPopupItemController& cell) {
  const auto& wallet = Injection::Need<CurrencyManager>();
  if (!storage()) return;
  const int32_t cost = storage()->GetNextSlotCost(CurrencyId::Gems);
  float missing = 0;
  if (cost < 0) return;
  if (!wallet.CanAffordToSpendCurrency(CurrencyId::Gems, float(cost), &missing)) {
    return NotEnoughGemsPopup::ShowPopup(int32_t(missing), cost, NotEnoughGemsContext::Storage);
  }
  if (cost <= storage()->definition()->m_confirmPopupGemThreshold) return unlockSlot();
  InventorySlotUnlockPopup::ShowPopup(cell.definition(), cost, [popup = Weak(this)] {
    if (popup) popup->unlockSlot();
  });
}

void InventoryPopup::unlockSlot() {
  if (storage() && storage()->UnlockNextInventorySlot(CurrencyId::Gems)) refresh();
}

}  // namespace mirrowen
