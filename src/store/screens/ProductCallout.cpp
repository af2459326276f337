/*
 * Picks, words and places the ribbon that praises a product in its cell. SetProduct reads the
 * product's callout definition, fills the gaps in its text and passes it to
 * SetProductValueCallout, which swaps the ribbon. ProductDisplay calls the latter directly to add
 * words of its own, and the ribbon then still has the size given to the last SetProduct.
 */
#include "store/screens/ProductCallout.h"

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(ProductDisplayValueCalloutDisplay, Component, (m_label))
COMPONENT_TYPE(ProductDisplayValueCalloutFeature, Component, ())

void ProductDisplayValueCalloutDisplay::SetLabel(const std::string& text) {
  if (m_label) m_label->m_text = text;
}

static Guid ribbonFor(PlacementSize size, ValueCalloutStoreProductFeatureCategory category) {
  const auto& settings = CMS::monetisation()->m_valueCalloutSettings;
  if (!settings) return {};
  // Any size other than Large or Medium takes the small cell's ribbons.
  const auto& cell = size == PlacementSize::Large    ? settings->m_LargeCellSettings
                     : size == PlacementSize::Medium ? settings->m_MediumCellSettings
                                                     : settings->m_SmallCellSettings;
  if (!cell) return {};
  return assetGuid(category == ValueCalloutStoreProductFeatureCategory::Premium ? cell->m_premiumGradeAsset
                                                                                : cell->m_defaultGradeAsset);
}

// Whoever gives something for less has the words say by how many percent.
static std::vector<std::string> gapsOf(const AbstractStoreProduct& product,
                                       const ValueCalloutStoreProductFeatureDefinition& callout) {
  const auto* discount = product.GetFeatureDefinition<DiscountStoreProductFeatureDefinition>();
  // Without a discount the gaps are filled with what content wrote for them.
  if (!discount) return callout.m_calloutReplacements;
  const auto* plain = dynamic_cast<const StoreProduct*>(&product);
  const StorePricePoint* price = plain ? plain->PricePoint() : nullptr;
  const StorePricePoint* usual =
      Injection::Need<StoreManager>().PricePoints.GetPricePoint(discount->m_discountedPricePoint.value());
  // A product without a price point, or a usual price of zero or less, gives no percentage. The
  // check also guards the division below.
  if (!price || !usual || usual->Metadata().localizedPrice <= 0) return {};
  const float part = float(price->Metadata().localizedPrice) / float(usual->Metadata().localizedPrice);
  // A price of 7.49 against a usual 9.99 is a part of about 0.75, which gives "25".
  return {std::to_string(roundToInt((1 - part) * 100))};
}

void ProductDisplayValueCalloutFeature::SetProduct(const AbstractStoreProduct& product, PlacementSize size) {
  // Stored before the early return, because words may be added later to a product that has no
  // callout of its own.
  m_size = size;
  const auto* callout = product.GetFeatureDefinition<ValueCalloutStoreProductFeatureDefinition>();
  if (!callout) return object().setActive(false);
  std::string text = Loc::Translate(callout->m_calloutText);
  const std::vector<std::string> gaps = gapsOf(product, *callout);
  // Each gap is known by its position as text: the first replacement fills "0", the second "1".
  for (size_t i = 0; i < gaps.size(); ++i)
    text = Loc::DoReplacement(std::move(text), std::to_string(i), gaps[i]);
  SetProductValueCallout(callout->m_calloutCategory, text);
}

void ProductDisplayValueCalloutFeature::SetProductValueCallout(
    ValueCalloutStoreProductFeatureCategory category, const std::string& text) {
  // The old ribbon always goes first, since size and category may call for another template and
  // two would lie on top of each other.
  if (m_ribbon) m_ribbon->object().destroy();
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(ribbonFor(m_size, category));
  const auto* look = dynamic_cast<const Template*>(asset.get());
  m_ribbon = look ? look->instantiate(object()).find<ProductDisplayValueCalloutDisplay>() : nullptr;
  if (m_ribbon) m_ribbon->SetLabel(text);
  // Without a ribbon the whole place is hidden. A callout that was hidden before comes back here.
  object().setActive(m_ribbon.get() != nullptr);
}

}  // namespace mirrowen
