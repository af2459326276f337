#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class MetaItemPreviewRunner;
class RewardItem;
class ShopItemDefinitionUpgradeOption;
class StoreProduct;

// Beside the display of a product: a button that tells more. It explains what the product brings for the
// board, shows what may be inside a pack or chest, opens what content has to say about the product, or shows
// a decoration in its place in town, where who likes it can buy it.
class ProductDisplayMetaItemPreviewFeature final : public Component {
 public:
  static const ComponentType Type;

  // Only seen with products that can be shown so.
  Weak<SceneObject> m_infoButton;

  // Null for a product that isn't a plain one.
  void SetProduct(const StoreProduct* product);
  // Of the template's button.
  void OnInfoButton();

 protected:
  void onDestroyed() override;

 private:
  const RewardItem* contents() const;
  void PreviewShopItemReward(const ShopItemDefinitionUpgradeOption& shopItem);
  void end();

  Weak<const StoreProduct> m_product;
  Ref<MetaItemPreviewRunner> m_metaItemPreviewRunner;
};

}  // namespace mirrowen
