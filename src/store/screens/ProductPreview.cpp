#include "store/screens/ProductPreview.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardContents.h"
#include "meta/map/MetaItemPreviewRunner.h"
#include "store/framework/StoreProduct.h"
#include "store/screens/ProductDisplay.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(ProductDisplayMetaItemPreviewFeature, Component, (m_infoButton), (OnInfoButton))

static const ShopItemDefinitionUpgradeOption* decorationOf(const StoreProduct& product) {
  for (const auto& reward : product.GetRewards()) {
    const auto* const thing = dynamic_cast<const RewardItemShopItem*>(reward.get());
    const auto* const option =
        thing ? dynamic_cast<const ShopItemDefinitionUpgradeOption*>(thing->m_shopItem.value()) : nullptr;
    if (option) return option;
  }
  return nullptr;
}

void ProductDisplayMetaItemPreviewFeature::SetProduct(const StoreProduct* product) {
  m_product = product;
  if (m_infoButton) {
    m_infoButton->setActive(
        product && (product->GetFeatureDefinition<MetaItemPreviewProductFeatureDefinition>() || pack()));
  }
}

// What may turn out to be one thing or another, or null.
const RewardItem* ProductDisplayMetaItemPreviewFeature::pack() const {
  for (const auto& reward : m_product->GetRewards()) {
    if (reward && RewardContents::CanShow(*reward)) return reward.get();
  }
  return nullptr;
}

void ProductDisplayMetaItemPreviewFeature::OnInfoButton() {
  if (const RewardItem* reward = m_product ? pack() : nullptr) return RewardContents::Show(*reward);
  const auto* const shopItem = m_product ? decorationOf(*m_product) : nullptr;
  if (shopItem && !m_metaItemPreviewRunner) PreviewShopItemReward(*shopItem);
}

void ProductDisplayMetaItemPreviewFeature::PreviewShopItemReward(
    const ShopItemDefinitionUpgradeOption& shopItem) {
  const auto* const preview = m_product->GetFeatureDefinition<MetaItemPreviewProductFeatureDefinition>();
  if (!preview) return;
  MetaItemPreviewData data;
  data.shopItem = &shopItem;
  data.itemName = Loc::Translate(shopItem.m_name);
  data.previewDisplayTemplate = assetGuid(Ref(preview->m_popup.AssetWrapper()));
  data.canBuy = true;
  if (const auto* price = m_product->Cost<CurrencyCostDefinition>()) {
    const auto& currencies = Injection::Need<CurrencyManager>();
    data.cost = price->m_cost->m_amount;
    data.canBuy =
        currencies.CanAffordToSpendCurrency(price->m_cost->m_currency, float(price->m_cost->m_amount));
  }
  data.trackingSource = m_product->id();
  data.trackingItemName = shopItem.id();
  data.isPremium = true;
  m_metaItemPreviewRunner = make<MetaItemPreviewRunner>();
  m_metaItemPreviewRunner->Configure(data);
  m_metaItemPreviewRunner->onSelectionConfirmed.add(*this, [this](const std::string&, int32_t) {
    if (auto* display = object().find<ProductDisplay>()) display->OnBuyButton();
  });
  // Also heard once the player has bought it.
  m_metaItemPreviewRunner->onCancel.add(*this, [this](const std::string&, int32_t) { end(); });
  m_metaItemPreviewRunner->Start();
}

void ProductDisplayMetaItemPreviewFeature::end() {
  if (const Ref<MetaItemPreviewRunner> runner = std::exchange(m_metaItemPreviewRunner, nullptr))
    runner->Cleanup();
}

void ProductDisplayMetaItemPreviewFeature::onDestroyed() { end(); }

}  // namespace mirrowen
