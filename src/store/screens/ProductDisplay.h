#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"
#include "ui/widgets/TutorialMarkers.h"

namespace engine {
class Glow;
}

namespace mirrowen {

class AbstractStorePlacement;
class AbstractStoreProduct;
class CurrencyButtonContent;
class ProductDisplayValueCalloutFeature;
class RewardImageDisplay;
class RewardItem;
class RewardsPanel;
class StoreProduct;
enum class PlacementSize : int32_t;

// Says what a product costs, and takes the tap. What it costs decides how it looks.
class ProductPurchaseButtonDisplay final : public Component {
 public:
  static const ComponentType Type;

  Weak<Button> m_button;
  Weak<Label> m_price;  // or "Free", or "Sold out"
  Weak<CurrencyButtonContent> m_currency;
  Weak<SceneObject> m_ad;  // the sign of something to watch

  void UpdateCost(const StoreProduct* product);
  // Something else has to be bought first.
  void SetInteractableAll(bool isInteractable);

 private:
  bool m_isLocked = false, m_canBeBought = true;
};

// A product on the screen, in a cell of the bank or in a popup of its own. It follows the product: the stock,
// the time that is left, whether it can be had. What a template leaves out isn't shown.
class ProductDisplay final : public Component, public IVeskIdentifiedSceneObject {
 public:
  static const ComponentType Type;

  Weak<Label> m_nameLabel, m_remainingStockLabel;
  // What it is mainly: its picture, or else its first reward; and how much of that.
  Weak<RewardImageDisplay> m_reward;
  // Which currency that is, where the picture doesn't tell.
  Weak<RewardImageDisplay> m_currency;
  // All that it brings.
  Weak<RewardsPanel> m_rewards;
  Weak<SceneObject> m_time;
  Weak<Label> m_timeLabel;
  Weak<ProductDisplayValueCalloutFeature> m_callout;
  // How much more of it there is than usual.
  Weak<Label> m_bonusLabel;
  // What it costs elsewhere.
  Weak<SceneObject> m_oldPrice;
  Weak<Label> m_oldPriceLabel;
  Weak<ProductPurchaseButtonDisplay> m_purchase;
  // Around what costs nothing.
  Weak<engine::Glow> m_glow;
  // Says that there is too little of a currency that can't be bought.
  Weak<SceneObject> m_tooltip;

  void SetProduct(AbstractStoreProduct& product, AbstractStorePlacement* placement);
  // Praises a product that has no callout of its own. False when it has, or there is no room for any.
  bool AddCallout(const std::string& text);
  // Null once it is gone.
  AbstractStoreProduct* product() const { return m_product.get(); }
  const VeskTableItem* VeskIdentifiedItem() const override;
  // Of the template's button.
  void OnBuyButton();

 private:
  void UpdateProductDisplay();
  PlacementSize size() const;
  void showRewards(const StoreProduct& product);
  void showBonus(const RewardItem& reward);
  void showTime();
  void showPrice();

  std::string m_addedCallout;
  Weak<Tween> m_tooltipTime;
  Weak<AbstractStoreProduct> m_product;
  Weak<AbstractStorePlacement> m_placement;
};

}  // namespace mirrowen
