#pragma once

#include <functional>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Stage.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CurrencyButtonContent;
class InventoryManager;
class InventoryPopup;
class PopupInstance;
class RewardImageDisplay;
struct InventorySlot;

// A slot of the storage: a tap takes its item out; dragged, the item changes places with another.
class InventoryPopupItemController final : public Component, public ClickListener, public DragListener {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_gameEntityDisplay;
  Weak<SceneObject> m_locked;
  // On the slot that is next for sale.
  Weak<Button> m_buySlotButton;
  Weak<CurrencyButtonContent> m_buySlotButtonCurrency;

  void Show(InventoryPopup& inventory, InventorySlot& slot, int32_t nextSlotCost);
  InventorySlot& definition() const { return *m_slotDefinition; }
  // It is open, and has an item.
  bool IsDraggable() const;

  void pointerClick(const Pointer& pointer) override;
  void dragBegin(const Pointer& pointer) override;
  void drag(const Pointer& pointer) override;
  void dragEnd(const Pointer& pointer) override;

 private:
  Weak<InventoryPopup> m_inventory;
  InventorySlot* m_slotDefinition = nullptr;
};

// The slots that come with the season's pass, below the others; closed until it is bought.
class InventoryPopupExtraStorage final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_section, m_lock, m_slots;

  void Initialise(bool isOffered, bool isUnlocked);
};

// What lies in the storage of the main board.
class InventoryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_slotsContainer;
  TemplateOf<InventoryPopupItemController> m_itemTemplate;
  Weak<InventoryPopupExtraStorage> m_extraStorage;
  // Shows the item that the finger has taken up.
  Weak<RectTransform> m_dragHandler;
  Weak<RewardImageDisplay> m_dragImage;

  // Null on a board without storage.
  static Ref<PopupInstance> ShowPopup(std::function<void(InventoryPopup&)> setUp = {});

  // Onto any free cell of the board; a banner says so when there is none.
  void RetrieveItemFromSlot(InventoryPopupItemController& cell);
  // Nothing happens to closed slots.
  void SwapSlots(InventorySlot& from, InventorySlot& to);
  // Whichever slot was tapped, the next one opens. Dear ones only after a second thought.
  void OnItemPurchaseAttempt(InventoryPopupItemController& cell);

  // An item follows the finger, or none.
  void SetDragObject(const InventorySlot* slot, Vector2 screenPoint);
  InventoryPopupItemController* cellAt(Vector2 screenPoint) const;

 protected:
  void DoShow() override;

 private:
  using Cells = std::vector<Weak<InventoryPopupItemController>>;

  void refresh();
  void showSlots(const std::vector<InventorySlot*>& slots, SceneObject& container, Cells& cells);
  void unlockSlot();

  Cells m_standardItems, m_extraItems;
};

}  // namespace mirrowen
