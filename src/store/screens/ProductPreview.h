#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class MetaItemPreviewRunner;
class ShopItemDefinitionUpgradeOption;
class StoreProduct;

// Beside the display of a product that brings a decoration: a button that shows it in its place in town. Who
// likes what they see can buy it there.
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
  void PreviewShopItemReward(const ShopItemDefinitionUpgradeOption& shopItem);
  void end();

  Weak<const StoreProduct> m_product;
  Ref<MetaItemPreviewRunner> m_metaItemPreviewRunner;
};

}  // namespace mirrowen
