#pragma once

#include <functional>

#include "foundation/ManagedPool.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CurrencyButtonContent;
class GameEntityDto;
class GameplayOrder;
class MergerUIGoalsCustomerItem;
class RewardImageDisplay;
class RewardsPanel;
struct InventorySlot;

// Whether another slot of the storage is worth its price.
class InventorySlotUnlockPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<CurrencyButtonContent> m_currencyContent;
  // What comes with the slot, where something does.
  Weak<SceneObject> m_reward;
  Weak<RewardImageDisplay> m_rewardDisplay;

  static void ShowPopup(const InventorySlot& slot, int32_t cost, std::function<void()> onConfirmed);

  void OnBuyButton();

 private:
  void Setup(const InventorySlot& slot, int32_t cost, std::function<void()> onConfirmed);

  std::function<void()> m_onConfirmed;
};

// Before an order takes something out of the storage.
class InventoryOrderConfirmPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // What they want and pay, with the customer behind it.
  Weak<MergerUIGoalsCustomerItem> m_orderUi;
  Weak<SceneObjectInstancePlaceholder> m_customerPlaceholder;
  // What would be taken.
  Weak<RewardsPanel> m_items;

  // False where nobody is asked: then the order may be served at once.
  static bool ShowPopup(GameplayOrder& order);

  void OnConfirm();

 protected:
  void DoShow() override;
  void DoCompleteClose() override;

 private:
  void Setup(GameplayOrder& order);

  Ref<GameplayOrder> m_order;
  bool m_confirm = false;
};

// What lay in a row of the storage that has closed, and waits beside the board now.
class InventoryReturnItemsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_items;

  void Setup(const std::vector<Ref<GameEntityDto>>& items);
};

}  // namespace mirrowen
