/*
 * Decides when the popup with the day's deals may come by itself, opens it, and keeps its entry
 * point on the town's screen in step with what is on sale. Two placements work together: the deals
 * placement holds the sections and the date they were last seen, while the daily bundles give the
 * refresh cycle and the free offer. Both the popup's own appearance and the entry point depend on
 * HasProductsToDisplay, but the button skips the other conditions.
 */
#include "store/screens/GreatDealsPopup.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "store/StorePlacementId.h"
#include "store/framework/PlacementFeatureRefreshCycle.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/framework/StoreProduct.h"
#include "store/screens/BankSections.h"
#include "store/screens/MetaHudSaleEntrypoint.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(GreatDealsPopup, DefaultSoundsPopupBase, (m_sections))
COMPONENT_TYPE(MetaHudDailyOffersEntrypoint, AbstractEntrypointItem, (m_timeLabel), (OnEntryPointButton))

static AbstractStorePlacement* placementOf(const char* id) {
  return Injection::Need<StoreManager>().Placements.GetPlacement(id);
}

// The goods of the day come and go with this one.
static const PlacementFeatureRefreshCycle* dailyCycle() {
  const AbstractStorePlacement* daily = placementOf(StorePlacementId::Bank_Section_DailyBundles);
  return daily ? daily->RefreshCycle() : nullptr;
}

// What is free is seen first: whoever has taken it today knows the rest.
static bool isPresentTaken() {
  const AbstractStorePlacement* daily = placementOf(StorePlacementId::Bank_Section_DailyBundles);
  const auto& products = Injection::Need<StoreManager>().Products;
  return daily && std::ranges::any_of(products.GetActiveProductsForPlacement(*daily), [](const auto& offer) {
           const auto* product = dynamic_cast<const StoreProduct*>(offer.get());
           // Taken means that a free offer has a stock and the stock is used up. A free offer
           // without a stock feature never counts as taken, and neither does a paid one that is
           // sold out.
           const auto* stock = offer->template GetFeature<ProductFeatureStock>();
           return product && product->Cost<FreeCostDefinition>() && stock && !stock->HasStock();
         });
}

bool GreatDealsPopup::HasProductsToDisplay() {
  const AbstractStorePlacement* deals = placementOf(StorePlacementId::GreatDeals_PopupPlacement);
  if (!deals || !deals->IsActive()) return false;
  const auto& products = Injection::Need<StoreManager>().Products;
  return std::ranges::any_of(deals->GetChildren(), [&](const Ref<AbstractStorePlacement>& section) {
    // An active product counts only if it has a cell for that section. Without this test the popup
    // could open with nothing to see in it.
    return std::ranges::any_of(products.GetActiveProductsForPlacement(*section),
                               [&](const auto& product) { return product->GetSectionCell(*section); });
  });
}

bool GreatDealsPopup::ShouldShow(const PopupControllerScope& scope) {
  const auto& settings = CMS::monetisation()->m_morningTriggerSettings;
  const PlacementFeatureRefreshCycle* cycle = dailyCycle();
  // The order matters: HasProductsToDisplay is true only if the deals placement exists, which is
  // why the last line can use that placement unchecked.
  if (!settings || !cycle || !HasProductsToDisplay() || isPresentTaken()) return false;
  const int32_t most = settings->m_morningTriggerMaxPopupsToShowGreatDeals;
  // A negative limit means no limit, and 0 keeps the popup from ever coming by itself. With 2 it
  // may still come after one other popup, but not after two.
  if (most >= 0 && int32_t(scope.GetShownPopups().size()) >= most) return false;
  // True once the goods were renewed after the last look. Refreshed at 6:00 and seen at 9:00, it
  // stays away until the next refresh.
  return cycle->LastCycleRefreshDate() > placementOf(StorePlacementId::GreatDeals_PopupPlacement)->DateSeen();
}

// Needs the morning trigger settings, as it reads the popup's asset from them unchecked.
// ShouldShow and ShowOrRemove both stop when the settings are missing.
void GreatDealsPopup::ShowPopup() {
  auto parameters = make<PopupParameters>();
  parameters->DoNotShowImmediately = true;
  Injection::Need<MoravelUIPopupController>().ShowPopup(
      assetGuid(CMS::monetisation()->m_morningTriggerSettings->m_greatDealsPopupAsset), parameters);
}

void GreatDealsPopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  // Marked when the popup really appears and not in ShowPopup, which only asks for it.
  if (m_sections) m_sections->MarkSeen();
}

// Can be called whenever the offers may have changed, since it works in both directions. The deals
// placement is the key under which the entry is shown and removed, so both calls must use the same
// one.
void MetaHudDailyOffersEntrypoint::ShowOrRemove() {
  MetaEntrypointController* entryPoints = Injection::Need<MetaHudController>().entryPointController();
  AbstractStorePlacement* deals = placementOf(StorePlacementId::GreatDeals_PopupPlacement);
  const auto& settings = CMS::monetisation()->m_morningTriggerSettings;
  if (!entryPoints || !deals || !settings) return;
  if (!GreatDealsPopup::HasProductsToDisplay()) return entryPoints->RemoveEntryPoint(*deals);
  entryPoints->ShowEntryPoint(StorePlacementId::Meta_EntryPointRight,
                              *deals,
                              assetGuid(settings->m_greatDealsEntryPointAsset),
                              [entryPoints, id = deals->id()](EntrypointPlaceholder& placed) {
                                // A placeholder that got its item is set up and done. One without
                                // an item is handed on for removal, by id.
                                if (auto* item = placed.entrypointItem()) return item->Initialise();
                                MetaHudSaleEntrypoint::RemoveInvalid(*entryPoints, placed, id);
                              });
}

void MetaHudDailyOffersEntrypoint::Initialise() {
  Injection::Need<TimersManager>().onTick.add(*this, [this] { UpdateViewState(); });
  // Called once directly, so the label has its time before the first tick comes.
  UpdateViewState();
}

TimeSpan MetaHudDailyOffersEntrypoint::GetTimeLeft() const {
  const PlacementFeatureRefreshCycle* cycle = dailyCycle();
  // Without a cycle the time left is zero, and the label shows that instead of failing.
  return cycle ? cycle->RemainingCycleTime() : TimeSpan();
}

void MetaHudDailyOffersEntrypoint::UpdateViewState() {
  if (m_timeLabel) m_timeLabel->m_text = Loc::FormatTimeSpan_DHMS_maxTwo(GetTimeLeft(), true);
}

// Goes past ShouldShow, so the player can open the deals again after having seen them or taken the
// free offer.
void MetaHudDailyOffersEntrypoint::OnEntryPointButton() { GreatDealsPopup::ShowPopup(); }

}  // namespace mirrowen
