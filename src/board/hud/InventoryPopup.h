#pragma once

#include <functional>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Stage.h"
#include "engine/timeline/PlayableDirector.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AbstractQueueItem;
class CurrencyButtonContent;
class GameEntityDto;
class InventoryManager;
class InventoryPopup;
class PopupInstance;
class RewardImageDisplay;
struct BoardId;
struct InventorySlot;

// A slot of the storage: a tap takes its item out; held for a moment, the item comes along with the finger
// and changes places with another. Where there are more slots than fit, a quick drag moves them all.
class InventoryPopupItemController final : public Component,
                                           public PressListener,
                                           public ClickListener,
                                           public DragListener {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_gameEntityDisplay;
  // Comes with a slot that is bought.
  Weak<RewardImageDisplay> m_gift;
  Weak<SceneObject> m_locked;
  // On the slot that is next for sale: its price, and all around that, where a tap may just be curious.
  Weak<Button> m_buySlotButton, m_askButton;
  Weak<CurrencyButtonContent> m_buySlotButtonCurrency;
  // Plays when the slot opens.
  Weak<PlayableDirector> m_smash;

  void Show(InventoryPopup& inventory, InventorySlot& slot, int32_t nextSlotCost);
  // Closed once more, until it opens for all to see.
  void SetupForUnlockFlow();
  // The slot was bought.
  void RefreshWithSmash();
  // What would lie there; null for nothing.
  void PreviewItem(const GameEntityDto* item);
  InventorySlot& definition() const { return *m_slotDefinition; }
  // It is open, and has an item.
  bool IsDraggable() const;

  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer& pointer) override;
  void pointerClick(const Pointer& pointer) override;
  void dragBegin(const Pointer& pointer) override;
  void drag(const Pointer& pointer) override;
  void dragEnd(const Pointer& pointer) override;

 protected:
  void update() override;

 private:
  void lift(Vector2 screenPoint);

  Weak<InventoryPopup> m_inventory;
  InventorySlot* m_slotDefinition = nullptr;
  Vector2 m_pressedAt;
  float m_holdTimer = 0;
  bool m_isDown = false, m_isLifted = false, m_isDragged = false;
};

// The slots that come with the season's pass, below the others; closed until it is bought.
class InventoryPopupExtraStorage final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_section, m_lock, m_slots;

  void Initialise(bool isOffered, bool isUnlocked);
};

// What lies in the storage of the board that is played.
class InventoryPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_slotsContainer;
  TemplateOf<InventoryPopupItemController> m_itemTemplate;
  Weak<InventoryPopupExtraStorage> m_extraStorage;
  // Moves the slots where they don't all fit.
  Weak<ScrollView> m_scroller;
  // Shows the item that the finger has taken up.
  Weak<RectTransform> m_dragHandler;
  Weak<RewardImageDisplay> m_dragImage;

  // Null on a board without storage.
  static Ref<PopupInstance> ShowPopup(std::function<void(InventoryPopup&)> setUp = {});
  // A step that shows the storage of a board, and how its last slot opens. Null without storage.
  static Ref<AbstractQueueItem> MakeSlotUnlockFlow(const BoardId& board);

  // Onto any free cell of the board; a banner says so when there is none.
  void RetrieveItemFromSlot(InventoryPopupItemController& cell);
  // Nothing happens to closed slots.
  void SwapSlots(InventorySlot& from, InventorySlot& to);
  // Whichever slot was tapped, the next one opens. Dear ones only after a second thought, and all where
  // `asks`.
  void OnItemPurchaseAttempt(InventoryPopupItemController& cell, bool asks = false);

  // An item follows the finger, or none.
  void SetDragObject(const InventorySlot* slot, Vector2 screenPoint);
  InventoryPopupItemController* cellAt(Vector2 screenPoint) const;
  // Both slots show how they would look after it; null: as they are.
  void PreviewSwap(InventoryPopupItemController& from, InventoryPopupItemController* to);
  // There are more slots than fit.
  bool canScroll() const;

 protected:
  void DoShow() override;
  void DoCompleteShow() override;

 private:
  using Cells = std::vector<Weak<InventoryPopupItemController>>;

  InventoryManager* storage() const;
  void refresh();
  void showSlots(const std::vector<InventorySlot*>& slots, SceneObject& container, Cells& cells);
  void unlockSlot();

  Weak<InventoryManager> m_storage;  // of another board than the one that is played
  Cells m_standardItems, m_extraItems;
  Weak<InventoryPopupItemController> m_hoveredSlot, m_unlockedSlot;
  bool m_setupUnlockFlow = false, m_purchaseMadeWhileOpen = false;
};

}  // namespace mirrowen
