/*
 * Decides whether a product's info button is seen and what a tap on it opens. SetProduct stores
 * the product and sets the button; OnInfoButton then tries the product's contents, its info popup
 * and the preview in town, in that order, and stops at the first that applies. The runner of a
 * preview is held from its start until it is cancelled or this component is destroyed.
 */
#include "store/screens/ProductPreview.h"

#include "board/hud/ItemDetailsPopup.h"
#include "content/data/currency/CurrencyAmount.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/store/StoreProductFeatures.h"
#include "economy/CurrencyManager.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "meta/hud/RewardContents.h"
#include "meta/map/PrizePreview.h"
#include "store/framework/StoreProduct.h"
#include "store/screens/EventOfferPopups.h"
#include "store/screens/ProductDisplay.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(ProductDisplayMetaItemPreviewFeature, Component, (m_infoButton), (OnInfoButton))

void ProductDisplayMetaItemPreviewFeature::SetProduct(const StoreProduct* product) {
  m_product = product;
  if (!m_infoButton) return;
  // The test for null has to come first, because contents() reads m_product without one.
  m_infoButton->setActive(product &&
                          (product->GetFeatureDefinition<MetaItemPreviewProductFeatureDefinition>() ||
                           product->GetFeatureDefinition<InfoPopupProductFeatureDefinition>() || contents()));
}

static const GameEntityDefinition* boardItemOf(const RewardItem& reward) {
  const auto* items = dynamic_cast<const RewardItemGameEntity*>(&reward);
  // The first entity speaks for the whole reward; an empty list or a null first entry gives null.
  return items && !items->m_items.empty() && items->m_items[0] ? items->m_items[0]->GetGameEntityDefinition()
                                                               : nullptr;
}

// What there is more to know about, or null: of several items, one alone would pass for all of them.
const RewardItem* ProductDisplayMetaItemPreviewFeature::contents() const {
  const RewardItem* item = nullptr;
  int items = 0;
  for (const auto& reward : m_product->GetRewards()) {
    if (!reward) continue;
    // Wins at once, however many board items were counted before it.
    if (RewardContents::CanShow(*reward)) return reward.get();
    if (!boardItemOf(*reward)) continue;
    item = reward.get();
    ++items;
  }
  // One board item beside rewards of other kinds gives items == 1 and is returned; two board items
  // give 2, and so null.
  return items == 1 ? item : nullptr;
}

static void showInfoPopup(const StoreProduct& product, const InfoPopupProductFeatureDefinition& info) {
  auto parameters = make<PopupParameters>();
  parameters->UIContextTarget = Ref<Object>(const_cast<StoreProduct*>(&product));
  Injection::Need<MoravelUIPopupController>().ShowPopup(assetGuid(Ref(info.m_popup.AssetWrapper())),
                                                        parameters);
}

void ProductDisplayMetaItemPreviewFeature::OnInfoButton() {
  if (!m_product) return;
  if (const RewardItem* reward = contents()) {
    if (RewardContents::CanShow(*reward)) return RewardContents::Show(*reward);
    // boardItemOf can't be null here: contents() returns either a reward that CanShow accepts,
    // which was dealt with above, or one whose definition it has just found.
    return ItemDetailsPopup::ShowPopup(*boardItemOf(*reward), true);
  }
  const auto* info = m_product->GetFeatureDefinition<InfoPopupProductFeatureDefinition>();
  if (info) return showInfoPopup(*m_product, *info);
  const auto* const shopItem = townPrizeAmong(m_product->GetRewards());
  // While a runner is held, another tap starts no second preview.
  if (shopItem && !m_metaItemPreviewRunner) PreviewShopItemReward(*shopItem);
}

void ProductDisplayMetaItemPreviewFeature::PreviewShopItemReward(
    const ShopItemDefinitionUpgradeOption& shopItem) {
  const auto* const preview = m_product->GetFeatureDefinition<MetaItemPreviewProductFeatureDefinition>();
  if (!preview) return;
  auto data =
      MetaItemPreviewData::Of(shopItem, assetGuid(Ref(preview->m_popup.AssetWrapper())), m_product->id());
  // Stays true for a product without a currency cost; otherwise the player's balance decides
  // below.
  data.canBuy = true;
  if (const auto* price = m_product->Cost<CurrencyCostDefinition>()) {
    const auto& currencies = Injection::Need<CurrencyManager>();
    data.cost = price->m_cost->m_amount;
    data.currency = price->m_cost->m_currency;
    data.canBuy = currencies.CanAffordToSpendCurrency(*price->m_cost);
  }
  data.isPremium = true;
  const auto* later = object().find<EventShopPrize>();
  if (later && later->IsLocked())
    data.previewDisplayTemplate = guidOfPath("templates/LaterPrizePreviewPopup");
  m_metaItemPreviewRunner = make<MetaItemPreviewRunner>();
  m_metaItemPreviewRunner->Configure(data);
  // Both listeners are added before Start, so that nothing the runner reports while starting is
  // missed.
  m_metaItemPreviewRunner->onSelectionConfirmed.add(*this, [this](const std::string&, int32_t) {
    if (auto* display = object().find<ProductDisplay>()) display->OnBuyButton();
    if (auto* prize = object().find<EventShopPrize>()) prize->OnBuy();
  });
  // Also heard once the player has bought it.
  m_metaItemPreviewRunner->onCancel.add(*this, [this](const std::string&, int32_t) { end(); });
  m_metaItemPreviewRunner->Start();
}

void ProductDisplayMetaItemPreviewFeature::end() {
  // The member is emptied before Cleanup runs, so that a call that leads back here finds null and
  // does nothing. The local reference keeps the runner alive until Cleanup has returned.
  if (const Ref<MetaItemPreviewRunner> runner = std::exchange(m_metaItemPreviewRunner, nullptr))
    runner->Cleanup();
}

void ProductDisplayMetaItemPreviewFeature::onDestroyed() { end(); }

}  // namespace mirrowen
