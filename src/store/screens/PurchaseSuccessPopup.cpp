/*
 * Shows the goods after a purchase, either at once or first as a closed parcel, and can add the
 * order's id. Initialise hands the popup to the reward queue and fills the panel; the parcel
 * version prepares that panel before it calls the base, then hides it and builds a product display
 * in its place. From there one flag says which side is seen, and a tap or the back key turns it
 * over.
 */
#include "store/screens/PurchaseSuccessPopup.h"

#include <set>

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "engine/ComponentType.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/hud/RewardContents.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "store/framework/StoreProduct.h"
#include "store/screens/ProductDisplay.h"
#include "ui/localisation/Loc.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

SCREEN_TYPE(PurchaseSuccessPopup, DefaultSoundsPopupBase, (m_rewards))
SCREEN_TYPE(PurchaseBundleSuccessPopup,
            PurchaseSuccessPopup,
            (m_productContainer, m_open, m_take, m_unpacks),
            (OnTapToShowBundleContents))
COMPONENT_TYPE(PurchaseInfoDisplay, Component, (m_idLabel))

void PurchaseSuccessPopup::Initialise(const StoreProduct& product,
                                      const Ref<MergerRewardUISequenceQueue>& queue) {
  // Comes before the check of the panel, so that the queue knows this popup even when there is no
  // panel; it then gets null for it.
  if (queue) queue->LeaveWith(*this, m_rewards.get());
  m_itemProduct = &product;
  if (!m_rewards) return;
  m_rewards->SetRewards(product.GetRewardsToShow());
  // What they may hold was asked before they were bought.
  for (const SceneObject* cell : m_rewards->cells()) {
    if (auto* contents = cell->findBelow<RewardContentsButton>()) contents->object().setActive(false);
  }
  // Four look better in a square; equal ones share a cell.
  if (auto* grid = m_rewards->object().find<GridLayout>()) {
    // A set, because cells() can name one cell several times. Five entries of which two share a
    // cell make four piles and so two columns; five separate cells make three columns.
    const std::set<SceneObject*> piles(m_rewards->cells().begin(), m_rewards->cells().end());
    grid->m_columns = piles.size() == 4 ? 2 : 3;
  }
}

void PurchaseSuccessPopup::DoShow() {
  Injection::Need<SoundPlayer>().PlayPurchaseSuccessfulSound();
  DefaultSoundsPopupBase::DoShow();
}

// ---- In a parcel

void PurchaseBundleSuccessPopup::Initialise(const StoreProduct& product,
                                            const Ref<MergerRewardUISequenceQueue>& queue) {
  const auto& settings = CMS::monetisation()->m_bankSettings;
  // Has to be set before the base class runs, since that is where SetRewards fills the panel. Each
  // reward that asks gets the same template.
  if (m_rewards)
    m_rewards->specialCell = [&settings](const RewardItem&) {
      return assetGuid(settings->m_bankBundlePrimaryResourceTemplate);
    };
  PurchaseSuccessPopup::Initialise(product, queue);
  showContents(false);
  if (!m_productContainer) return;
  // Walks a copy, as destroying a child may change the container's own list.
  for (const Ref<SceneObject>& former : std::vector(m_productContainer->children())) former->destroy();
  const Ref<Object> asset =
      Injection::Need<Assets>().loadNow(assetGuid(settings->m_purchaseBundleSuccessPopupProductTemplate));
  const auto* look = dynamic_cast<const Template*>(asset.get());
  // If the asset isn't a template, or has no ProductDisplay in it, no product is set, but the
  // parcel can still be opened.
  auto* display = look ? look->instantiate(*m_productContainer).find<ProductDisplay>() : nullptr;
  if (display) display->SetProduct(const_cast<StoreProduct&>(product), nullptr);
}

void PurchaseBundleSuccessPopup::showContents(bool areShown) {
  m_isDisplayingItems = areShown;
  setActive(m_productContainer, !areShown);
  setActive(m_open, !areShown);
  setActive(m_take, areShown);
  if (m_rewards) m_rewards->object().setActive(areShown);
}

void PurchaseBundleSuccessPopup::OnTapToShowBundleContents() {
  showContents(true);
  if (m_unpacks) m_unpacks->play();
}

// So the first press of the back key unpacks the parcel and the next one closes the popup.
void PurchaseBundleSuccessPopup::InvokeHook() { m_isDisplayingItems ? Close() : OnTapToShowBundleContents(); }

void PurchaseBundleSuccessPopup::DoShow() {
  PurchaseSuccessPopup::DoShow();
  if (auto* back = MoravelBackButtonController::Current()) back->RegisterHook(*this);
}

void PurchaseBundleSuccessPopup::DoHide() {
  // The product is held weakly and may be gone by now, hence the empty id.
  Log::Message("PurchaseBundleSuccessPopup::DoHide " + (product() ? product()->id() : ""));
  if (auto* back = MoravelBackButtonController::Current()) back->UnregisterHook(*this);
  PurchaseSuccessPopup::DoHide();
}

// ---- The order

void PurchaseInfoDisplay::Show(const PopupBase& popup, const std::string& orderId) {
  // Inactive ones are included because an empty id switches the object off; a later call with a
  // real id has to find it again.
  auto* info = popup.object().findBelow<PurchaseInfoDisplay>(Inactive::Include);
  if (!info) return;
  info->object().setActive(!orderId.empty());
  if (info->m_idLabel)
    info->m_idLabel->m_text = Loc::TranslateWithReplacement("store-order-id", "ID", orderId);
}

}  // namespace mirrowen
