/*
 * Puts sale offers on the town's screen as entry points and keeps each one's countdown current.
 * ShowAll walks over the store's products and, for those that define an entry point, either asks
 * the MetaEntrypointController to show it or has it removed. The set-up callback it hands over
 * binds the placed item to its product through SetProduct, which also subscribes to the timers'
 * tick. From then on UpdateViewState redraws the time left, and a press on the button opens the
 * product's own popup.
 */
#include "store/screens/MetaHudSaleEntrypoint.h"

#include "content/data/store/StoreProductFeatures.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/hud/MetaHudController.h"
#include "state/features/FeatureModel.h"
#include "store/framework/CompositeProducts.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "ui/localisation/Loc.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {

COMPONENT_TYPE(MetaHudSaleEntrypoint, AbstractEntrypointItem, (m_timeLabel, m_picture), (OnEntryPointButton))

void MetaHudSaleEntrypoint::ShowAll() {
  MetaEntrypointController* entryPoints = Injection::Need<MetaHudController>().entryPointController();
  if (!entryPoints) return;
  const auto& store = Injection::Need<StoreManager>();
  for (const auto& product : store.Products.GetAllProducts()) {
    const auto* feature = product->GetFeatureDefinition<EntryPointStoreProductFeatureDefinition>();
    if (!feature || !feature->m_entrypoint.AssetWrapper()) continue;
    // Removal comes before the check for assets, so an offer that has ended is taken away whether
    // or not its assets are there.
    if (!product->IsActive() || !product->IsVisible() || !HasAnythingLeft(*product)) {
      entryPoints->RemoveEntryPoint(*product);
      continue;
    }
    // Without its assets the offer is passed over in this run. It takes another call of ShowAll to
    // show it.
    if (!RequireAssets(product->Definition())) {
      Log::MessageRelease("Product " + product->id() +
                          " requires download to show its entrypoint. Downloading asap...");
      continue;
    }
    const Guid look = assetGuid(Ref(feature->m_entrypoint.AssetWrapper()));
    // The offer is held weakly, so the callback can still run when the product is gone; the item
    // then gets no product and the log an empty id.
    const auto setUp = [entryPoints, offer = Weak(product.get())](EntrypointPlaceholder& placed) {
      AbstractEntrypointItem* item = placed.entrypointItem();
      if (!item) return RemoveInvalid(*entryPoints, placed, offer ? offer->id() : "");
      // The template may hold another kind of AbstractEntrypointItem. That one gets no product
      // here and is just initialised.
      auto* sale = dynamic_cast<MetaHudSaleEntrypoint*>(item);
      if (sale && offer) sale->SetProduct(*offer);
      item->Initialise();
    };
    if (const auto* placement = feature->m_placement.value()) {
      entryPoints->ShowEntryPoint(*placement, *product, look, setUp);
    } else {
      entryPoints->ShowEntryPoint(EntrypointLocation::TopRightVertical, *product, look, setUp);
    }
  }
}

void MetaHudSaleEntrypoint::RemoveInvalid(MetaEntrypointController& entryPoints,
                                          EntrypointPlaceholder& placed,
                                          const std::string& offer) {
  Log::Error("[DisplayBankPlacementEntrypoints] Invalid entrypoint in callback for " + offer +
             ". Returning to pool");
  entryPoints.RemoveEntryPoint(placed);
}

void MetaHudSaleEntrypoint::SetProduct(AbstractStoreProduct& product) {
  m_product = &product;
  const auto* thumbnail = product.GetFeatureDefinition<ThumbnailStoreProductFeatureDefinition>();
  if (m_picture && thumbnail) m_picture->Show(assetGuid(Ref(thumbnail->m_thumbnail.AssetWrapper())));
  Injection::Need<TimersManager>().onTick.add(*this, [this] { UpdateViewState(); });
  // Fills the label at once; otherwise it would keep the template's text until the next tick.
  UpdateViewState();
}

TimeSpan MetaHudSaleEntrypoint::GetTimeLeft() const {
  return m_product ? m_product->GetTimeRemaining() : TimeSpan();
}

void MetaHudSaleEntrypoint::UpdateViewState() {
  if (!m_timeLabel) return;
  const TimeSpan left = GetTimeLeft();
  m_timeLabel->m_text = Loc::FormatTimeSpan_DHMS_maxTwo(left, true);
  // Switches the label's parent, which is the whole sign, so the label must not be the topmost
  // object of its template. A time of zero or less hides it.
  m_timeLabel->object().parent()->setActive(left > TimeSpan());
}

void MetaHudSaleEntrypoint::OnEntryPointButton() {
  // The offer may have ended since the entry point was placed, so it is checked again at the
  // press.
  if (!m_product || !m_product->IsActive())
    return Log::MessageRelease(
        "An entrypoint was shown for a product, but the product was null or not active!");
  if (auto* popup = m_product->GetFeature<ProductFeaturePopup>()) return popup->ShowPopup();
  Log::Error("No popup defined for product " + m_product->id() + ", but Entrypoint is visible.");
}

}  // namespace mirrowen
