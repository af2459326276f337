#pragma once

#include "foundation/PooledInstance.h"

namespace mirrowen {

class AssetImage;
class CurrencyButtonContent;
class CustomItemShopSlotDefinition;

// A decoration in a small shop: its picture, its name and its price. Pooled.
class CustomItemShopCell final : public PooledInstance {
 public:
  static const ComponentType Type;

  Weak<AssetImage> m_icon;
  Weak<Label> m_itemTitle;
  Weak<CurrencyButtonContent> m_buyButton;
  Weak<Animator> m_animator;

  Event<const CustomItemShopSlotDefinition&> onItemSelected;

  // The slot has a decoration among its rewards.
  void Initialize(const CustomItemShopSlotDefinition& slot);
  // After something was bought, or the player has more to spend.
  void UpdateVisuals();
  bool IsBought() const { return m_isBought; }
  // The button.
  void OnBuyButton();

 protected:
  void OnReturnToPool() override;

 private:
  Weak<const CustomItemShopSlotDefinition> m_slot;
  bool m_isBought = false;
};

}  // namespace mirrowen
