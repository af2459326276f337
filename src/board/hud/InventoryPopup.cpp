/*
 * Shows the storage of a board as cells and turns touches on them into item moves and slot
 * purchases. refresh gives each slot a cell through Show; the cells pass taps, holds and drags
 * back to the popup, which changes the slots and draws them again. While an item is lifted the
 * previews change only the pictures, and the slots themselves change when it is dropped. The
 * unlock flow leaves a flag for DoShow, which closes the newest slot once more so that
 * DoCompleteShow can open it in sight.
 */
#include "board/hud/InventoryPopup.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/RandomNumberGenerators.h"
#include "board/entities/GameEntity.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/InventoryQuestions.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/rules/DropSystems.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "economy/CurrencyManager.h"
#include "engine/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/popups/NotEnoughGemsPopup.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/gameplay/InventorySlot.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/popups/ShowPopupQueueItem.h"
#include "ui/widgets/HoverScrollDetector.h"

namespace mirrowen {

COMPONENT_TYPE(
    InventoryPopupItemController,
    Component,
    (m_gameEntityDisplay, m_gift, m_locked, m_askButton, m_buySlotButton, m_buySlotButtonCurrency, m_smash))
COMPONENT_TYPE(InventoryPopup,
               DefaultSoundsPopupBase,
               (m_slotsContainer, m_itemTemplate, m_extraStorage, m_scroller, m_dragHandler, m_dragImage))
COMPONENT_TYPE(InventoryPopupExtraStorage, Component, (m_section, m_lock, m_slots))

// ---- A slot

// Held for so long, an item is lifted.
static constexpr float itemDragTime = 0.15f;

// Runs again on the same cell at each refresh, so what an earlier state switched on has to be
// switched off here. A slot that is locked but can't be bought shows its lock without a button.
// The slot is kept as a bare pointer, so it must stay where it is in memory for as long as the
// cell uses it.
void InventoryPopupItemController::Show(InventoryPopup& inventory,
                                        InventorySlot& slot,
                                        int32_t nextSlotCost) {
  m_inventory = &inventory;
  m_slotDefinition = &slot;
  const bool isForSale = slot.m_isLocked && slot.m_canBePurchased;
  setActive(m_locked, slot.m_isLocked);
  // The gift is shown only while the slot is closed; for an open one this is null, and the Clear
  // below leaves the display empty.
  const GameEntityDefinition* gift =
      slot.m_isLocked && slot.m_unlockData ? slot.m_unlockData->m_item.value() : nullptr;
  if (m_gift) m_gift->Clear();
  if (m_gift && gift) m_gift->SetGameEntity(*gift);
  if (m_buySlotButton) {
    m_buySlotButton->object().setActive(isForSale);
    m_buySlotButton->clicked.set(*this, [this] { m_inventory->OnItemPurchaseAttempt(*this); });
  }
  if (m_askButton) {
    m_askButton->object().setActive(isForSale);
    m_askButton->clicked.set(*this, [this] { m_inventory->OnItemPurchaseAttempt(*this, true); });
  }
  if (m_buySlotButtonCurrency && isForSale) m_buySlotButtonCurrency->SetValue(CurrencyId::Gems, nextSlotCost);
  PreviewItem(slot.m_storedEntity.get());
}

// Changes the picture and not the slot, which is what lets a swap be shown before it happens. It
// also turns the display on again after lift has hidden it.
void InventoryPopupItemController::PreviewItem(const GameEntityDto* stored) {
  if (!m_gameEntityDisplay) return;
  const GameEntityDefinition* item = GameEntityDtoUtil::FindGameEntityDefinition(stored);
  m_gameEntityDisplay->object().setActive(true);
  m_gameEntityDisplay->Clear();
  if (item) m_gameEntityDisplay->SetGameEntity(*item);
}

void InventoryPopupItemController::SetupForUnlockFlow() { setActive(m_locked, true); }

void InventoryPopupItemController::RefreshWithSmash() {
  setActive(m_locked, false);
  if (!m_smash) return;
  m_smash->setTime(0);
  m_smash->play();
}

bool InventoryPopupItemController::IsDraggable() const {
  return m_slotDefinition && !m_slotDefinition->m_isLocked && m_slotDefinition->m_storedEntity;
}

// Starts the wait for a hold. The timer begins at -1, which stands for not counting yet. A second
// finger on a cell that is being dragged gets the full itemDragTime instead, which makes
// pointerClick pass over its tap.
void InventoryPopupItemController::pointerDown(const Pointer& pointer) {
  m_pressedAt = pointer.position;
  // What another finger drags is neither lifted nor taken out.
  m_holdTimer = m_isDragged ? itemDragTime : -1;
  m_isDown = m_inventory && IsDraggable() && !m_isDragged;
}

// The first frame only brings the timer from -1 to 0, and later ones add their time. With frames
// of 0.06 seconds it goes 0, 0.06, 0.12, 0.18, so the fourth one lifts the item.
void InventoryPopupItemController::update() {
  if (!m_isDown) return;
  // The frame with which the finger came may have taken long before that.
  m_holdTimer = m_holdTimer < 0 ? 0 : m_holdTimer + float(world().time.unscaledDelta);
  if (m_holdTimer < itemDragTime) return;
  m_isDown = false;
  lift(m_pressedAt);
}

void InventoryPopupItemController::lift(Vector2 screenPoint) {
  m_isLifted = true;
  m_inventory->SetDragObject(m_slotDefinition, screenPoint);
  if (m_gameEntityDisplay) m_gameEntityDisplay->object().setActive(false);
}

// During a drag the first half of the test returns before m_isLifted is exchanged, so dragEnd
// still finds it set and can make the swap. Without a drag, an item that was held and let go on
// the spot goes back into its cell here.
void InventoryPopupItemController::pointerUp(const Pointer&) {
  m_isDown = false;
  // What was dragged is put down a moment later.
  if (m_isDragged || !std::exchange(m_isLifted, false)) return;
  m_inventory->SetDragObject(nullptr, {});
  PreviewItem(m_slotDefinition->m_storedEntity.get());
}

void InventoryPopupItemController::pointerClick(const Pointer&) {
  // The timer keeps its value after the finger is up, so a hold that was long enough to lift the
  // item doesn't count as a tap as well.
  if (m_inventory && IsDraggable() && m_holdTimer < itemDragTime) m_inventory->RetrieveItemFromSlot(*this);
}

// Decides what the movement means. An item that a hold has lifted follows the finger; otherwise
// the gesture goes to the scroller if there is something to scroll, and if not, the item is lifted
// at once. Clearing m_isDown stops the hold timer, so that nothing is lifted halfway through a
// scroll. The same test in drag and dragEnd keeps them to this choice.
void InventoryPopupItemController::dragBegin(const Pointer& pointer) {
  m_isDown = false;
  m_isDragged = true;
  if (!m_inventory) return;
  if (!m_isLifted && m_inventory->canScroll()) return m_inventory->m_scroller->dragBegin(pointer);
  if (!m_isLifted && IsDraggable()) lift(pointer.position);
}

void InventoryPopupItemController::drag(const Pointer& pointer) {
  if (!m_inventory) return;
  if (!m_isLifted && m_inventory->canScroll()) return m_inventory->m_scroller->drag(pointer);
  if (!m_isLifted) return;
  m_inventory->SetDragObject(m_slotDefinition, pointer.position);
  m_inventory->PreviewSwap(*this, m_inventory->cellAt(pointer.position));
}

void InventoryPopupItemController::dragEnd(const Pointer& pointer) {
  m_isDragged = false;
  if (!m_inventory) return;
  if (!m_isLifted && m_inventory->canScroll()) return m_inventory->m_scroller->dragEnd(pointer);
  if (!std::exchange(m_isLifted, false)) return;
  m_inventory->SetDragObject(nullptr, {});
  InventoryPopupItemController* target = m_inventory->cellAt(pointer.position);
  // Puts the hovered cell back to what its slot holds. If no cell was hovered PreviewSwap returns
  // at once, so the picture that lift has hidden is brought back by the line after it.
  m_inventory->PreviewSwap(*this, nullptr);
  PreviewItem(m_slotDefinition->m_storedEntity.get());
  // The swap comes last, because it draws the cells again from their changed slots.
  if (target && target != this) m_inventory->SwapSlots(*m_slotDefinition, target->definition());
}

// ---- The popup

InventoryManager* InventoryPopup::storage() const {
  // The storage named by the unlock flow comes before that of the board in play. The result can be
  // null, so callers have to test it.
  return m_storage ? m_storage.get() : Injection::Need<IBoardManager>().inventory();
}

Ref<PopupInstance> InventoryPopup::ShowPopup(std::function<void(InventoryPopup&)> setUp) {
  const InventoryManager* storage = Injection::Need<IBoardManager>().inventory();
  if (!storage || !storage->definition()) return nullptr;
  return Injection::Need<MoravelUIPopupController>().ShowPopup<InventoryPopup>(
      assetGuid(storage->definition()->m_inventoryPopup), std::move(setUp));
}

Ref<AbstractQueueItem> InventoryPopup::MakeSlotUnlockFlow(const BoardId& board) {
  const BoardManager* manager = Injection::Need<MultipleBoardsManager>().GetBoard(board);
  InventoryManager* storage = manager ? manager->inventory() : nullptr;
  if (!storage || !storage->definition()) return nullptr;
  // The storage is held weakly, since the step may wait in a queue before it is shown. Both fields
  // are set on the popup itself, and DoShow uses up the flag.
  return make<ShowPopupQueueItem<InventoryPopup>>(assetGuid(storage->definition()->m_inventoryPopup),
                                                  [storage = Weak(storage)](InventoryPopup& popup) {
                                                    popup.m_storage = storage;
                                                    popup.m_setupUnlockFlow = true;
                                                  });
}

void InventoryPopup::DoShow() {
  SetDragObject(nullptr, {});
  if (storage()) storage()->RefreshSlots();
  // Has to come before the unlock flow below, which needs the cells to exist and then overrides
  // what Show has set on them.
  refresh();
  stopListening();
  hearMeta<GameEvents::StoreItemPurchased>(*this, [this](const GameEvents::StoreItemPurchased& event) {
    // After such a purchase, slots open without a second question; OnItemPurchaseAttempt reads
    // this.
    m_purchaseMadeWhileOpen |= event.context == "realCostPurchase";
  });
  if (std::exchange(m_setupUnlockFlow, false)) {
    for (const auto& cell : m_standardItems) {
      // The last open cell wins: with six open slots followed by closed ones, it is the sixth that
      // gets its lock back and opens again in DoCompleteShow.
      if (!cell->definition().m_isLocked) m_unlockedSlot = cell;
      // Meanwhile none is for sale.
      for (const auto& button : {cell->m_buySlotButton, cell->m_askButton})
        if (button) button->object().setActive(false);
    }
    if (m_unlockedSlot) m_unlockedSlot->SetupForUnlockFlow();
  }
  DefaultSoundsPopupBase::DoShow();
}

// Finishes the unlock flow that DoShow has prepared; without one m_unlockedSlot is null and
// nothing more happens. In a list that scrolls, the cell is brought into view first and opens when
// the tween has ended. It is tested again then, as it may be gone.
void InventoryPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  const auto slot = std::exchange(m_unlockedSlot, nullptr);
  if (!slot) return;
  if (!canScroll()) return slot->RefreshWithSmash();
  tweenScroll(*m_scroller, slot->object(), 0.3f)->ended.add(*this, [slot] {
    if (slot) slot->RefreshWithSmash();
  });
}

bool InventoryPopup::canScroll() const {
  // One unit of excess is let pass: in a viewport of 800, content of 801 stays put and 802
  // scrolls.
  return m_scroller && m_scroller->m_content->size().y > m_scroller->viewport().size().y + 1;
}

// With A held over B, A's cell shows B's item and B's cell shows A's. The cell hovered before is
// put back first, so that no preview is left behind. Over its own cell or a closed one the source
// is empty, as its item is at the finger; over no cell at all it shows its own item again. The
// first test spares the work while the finger stays within one cell.
void InventoryPopup::PreviewSwap(InventoryPopupItemController& from, InventoryPopupItemController* to) {
  if (to == m_hoveredSlot) return;
  if (m_hoveredSlot) m_hoveredSlot->PreviewItem(m_hoveredSlot->definition().m_storedEntity.get());
  m_hoveredSlot = to;
  const bool isPossible = to && to != &from && !to->definition().m_isLocked;
  if (to == &from || !isPossible)
    return from.PreviewItem(to ? nullptr : from.definition().m_storedEntity.get());
  from.PreviewItem(to->definition().m_storedEntity.get());
  to->PreviewItem(from.definition().m_storedEntity.get());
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

// Cells are added only where there are fewer than slots and are used again afterwards, so cell i
// stands for slot i. They all get the same price, since it is that of the next slot to be sold and
// not their own.
void InventoryPopup::showSlots(const std::vector<InventorySlot*>& slots,
                               SceneObject& container,
                               Cells& cells) {
  const int32_t cost = storage()->GetNextSlotCost(CurrencyId::Gems);
  while (cells.size() < slots.size()) cells.emplace_back(m_itemTemplate.instantiate(container));
  for (size_t i = 0; i < slots.size(); ++i) cells[i]->Show(*this, *slots[i], cost);
}

InventoryPopupItemController* InventoryPopup::cellAt(Vector2 screenPoint) const {
  // Those that are scrolled out of the list lie below what is around it.
  const bool isInList = !m_scroller || m_scroller->viewport().contains(screenPoint);
  for (const Cells* cells : {&m_standardItems, &m_extraItems}) {
    // Only the standard cells depend on the viewport; the extra ones are tested wherever the
    // finger is.
    if (cells == &m_standardItems && !isInList) continue;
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
  // Held over the first or the last row, it brings those beyond into sight.
  for (auto* edge : object().findAllBelow<HoverScrollDetector>()) {
    edge->Enabled = slot != nullptr;
    edge->Hover(screenPoint);
  }
  const GameEntityDefinition* item =
      slot ? GameEntityDtoUtil::FindGameEntityDefinition(slot->m_storedEntity.get()) : nullptr;
  if (!item) return;
  if (m_dragImage) m_dragImage->SetGameEntity(*item);
  if (RectTransform* parent = m_dragHandler->parent())
    m_dragHandler->m_anchoredPosition = parent->toLocal(screenPoint);
}

// Exchanges the contents and leaves the slots in place, so an empty target simply takes the item
// over.
void InventoryPopup::SwapSlots(InventorySlot& from, InventorySlot& to) {
  if (from.m_isLocked || to.m_isLocked) return;
  std::swap(from.m_storedEntity, to.m_storedEntity);
  if (storage()) storage()->RegisterChange();
  refresh();
}

// Everything that can refuse comes first: a cell without an item, no grid, another board's
// storage, a full board. Nothing has been changed up to then, so these ways out need no undoing.
void InventoryPopup::RetrieveItemFromSlot(InventoryPopupItemController& cell) {
  const auto* handler = Injection::Get<IGridHandler>();
  if (!cell.IsDraggable() || !handler || !handler->gridGraph()) return;
  // Not onto another board than its own.
  if (storage() != Injection::Need<IBoardManager>().inventory()) return;
  playClick();
  const std::vector<GameGridNode*> empty = handler->gridGraph()->emptyNodes().nodes();
  if (empty.empty()) {
    Injection::Need<ScreenBannerController>().ShowBoardFull(cell.object());
    return;
  }
  auto& random = Injection::Need<RandomNumberGenerators>();
  const Vector2Int place = empty[size_t(random.gameplay.GetInt(int32_t(empty.size())))]->position;
  if (handler->buyback()) handler->buyback()->Clear();
  // It leaves the storage first, or whoever counts the player's generators finds it twice.
  InventorySlot& slot = cell.definition();
  // A reference of its own keeps the item alive once the slot has let go of it, both for the spawn
  // and for the way back if that fails. On the way back no refresh is needed, as the cell still
  // shows the item.
  const Ref<GameEntityDto> item = slot.m_storedEntity;
  storage()->RemoveStoredGameEntity(slot);
  if (!SpawnSolver::SpawnGameEntityDto(*item, place)) {
    // What the content doesn't know any more stays where it is.
    slot.m_storedEntity = item;
    return storage()->RegisterChange();
  }
  refresh();
  tellMeta(InventoryRetrieveEvent());
}

void InventoryPopup::OnItemPurchaseAttempt(InventoryPopupItemController& cell, bool asks) {
  if (!storage()) return;
  const int32_t cost = storage()->GetNextSlotCost(CurrencyId::Gems);
  float rest = 0;
  // Below zero there is no price and so nothing to buy, which has to be ruled out before the
  // wallet is asked.
  if (cost < 0) return;
  const auto& wallet = Injection::Need<CurrencyManager>();
  if (!wallet.CanAffordToSpendCurrency(CurrencyId::Gems, float(cost), &rest)) {
    return NotEnoughGemsPopup::ShowPopup(int32_t(rest), cost, NotEnoughGemsContext::Storage);
  }
  // The threshold itself still counts as small: if it is 20, a cost of 20 opens the slot at once
  // and 21 brings up the question. With `asks` the question comes in either case.
  const bool isSmall = cost <= storage()->definition()->m_confirmPopupGemThreshold;
  if (!asks && (m_purchaseMadeWhileOpen || isSmall)) return unlockSlot();
  // The popup is held weakly, so a yes that comes after it has gone buys nothing.
  InventorySlotUnlockPopup::ShowPopup(cell.definition(), cost, [popup = Weak(this)] {
    if (popup) popup->unlockSlot();
  });
}

// Takes the first cell marked for purchase as the one that will open, which has to be the slot
// that UnlockNextInventorySlot picks. It is looked up before the purchase, while the mark is still
// there to be found. Afterwards refresh draws the open slot, and only then does the smash play
// over it.
void InventoryPopup::unlockSlot() {
  const auto next = std::ranges::find_if(
      m_standardItems, [](const auto& cell) { return cell->definition().m_canBePurchased; });
  const auto opened = next == m_standardItems.end() ? nullptr : *next;
  if (!storage() || !opened) return;
  if (!storage()->UnlockNextInventorySlot(CurrencyId::Gems))
    return Log::Error("Inventory Popup slot buy failure state is unhandled in the popup.");
  refresh();
  opened->RefreshWithSmash();
  // What comes with the slot flies to where it waits.
  const UnlockItemData* gift = opened->definition().m_unlockData.get();
  if (!gift || !Injection::Get<MergerUIRewardController>()) return;
  const Rewards rewards{InventoryManager::RewardOf(*gift)};
  const auto source = make<RewardFlyItemSourceData>(
      rewards, std::vector{&opened->object()}, FlySourceType::Core, RewardFlyContext{.fromStorage = true});
  MergerUIRewardController::Play(MergerUIRewardController::Queue(rewards, source).get());
}

}  // namespace mirrowen
