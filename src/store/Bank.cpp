/*
 * Answers the rest of the game's questions about the store by passing them on to the store
 * manager, the bank controller and the popup controller. Initialize ties the events of the first
 * two to those of the bank, so listeners hear nothing before it has run. Calls look up their
 * content row's product, placement or rule first, and a row that the store doesn't have ends in
 * null, false or no action. Nothing is cached here, so each answer reflects the store at the time
 * of the call.
 */
#include "store/Bank.h"

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreSettings.h"
#include "foundation/Injection.h"
#include "meta/ITutorialManager.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "store/bank/BankController.h"
#include "store/bank/PurchaseLinks.h"
#include "store/framework/ProductFeatures.h"
#include "store/framework/StoreManager.h"
#include "store/screens/MainBankPopup.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Looked up at each use, so the bank holds no pointer that could outlive the manager.
static StoreManager& store() { return Injection::Need<StoreManager>(); }

static BankController& controller() { return Injection::Need<BankController>(); }

// The controller reports attempts, while listeners of the bank get just the product of each. The
// reason of a failure is dropped on the way.
void Bank::Initialize() {
  store().onChange.add(*this, [this] { onProductsChanged.raise(); });
  controller().onDeferredPurchase.add(
      *this, [this](const PurchaseAttemptData& attempt) { onPurchaseDeferred.raise(*attempt.Product); });
  controller().onPurchaseFailed.add(*this, [this](const PurchaseAttemptData& attempt, PurchaseFailureReason) {
    onPurchaseFailed.raise(*attempt.Product);
  });
  controller().onPurchaseSuccessEnded.add(*this, [this] { onPurchaseSuccessEnded.raise(); });
  controller().onPurchaseSuccess.add(
      *this, [this](const PurchaseAttemptData& attempt, const Ref<MergerRewardUISequenceQueue>& queue) {
        // Who has found the way there needn't be shown it.
        auto* lessons = Injection::Get<ITutorialManager>();
        // Only a purchase made while the bank popup is open completes the lesson; one made from an
        // offer's own popup leaves it to be shown. The tutorial manager may be absent, hence Get
        // and the null test.
        if (lessons && IsBankOpen()) lessons->SetTutorialCompleted(CmsId::parse("Game-StoreIntroduction"));
        // Listeners get a bare pointer, which is null when there is no queue; the reference stays
        // with the caller while they run.
        onPurchaseSuccess.raise(*attempt.Product, queue.get());
      });
}

static MainBankPopup* openBank() {
  return Injection::Need<MoravelUIPopupController>().GetPopupOfType<MainBankPopup>();
}

bool Bank::IsBankOpen() const { return openBank() != nullptr; }

// An unknown section counts as one with nothing on offer.
bool Bank::IsAnythingOffered(const std::string& section) const {
  const auto* placement = store().Placements.GetPlacement(section);
  return placement && !store().Products.GetActiveProductsForPlacement(*placement).empty();
}

void Bank::ShowBank(const std::string& section) {
  // A second popup would stack on the first, so an open bank is only scrolled.
  if (MainBankPopup* open = openBank()) return open->ScrollToSection(section);
  // The section is captured by copy, so the callback doesn't depend on the caller's string.
  Injection::Need<MoravelUIPopupController>().ShowPopup<MainBankPopup>(
      assetGuid(CMS::monetisation()->m_bankSettings->m_popupAsset),
      [section](MainBankPopup& popup) { popup.ScrollToSection(section); });
}

// Walks the bank's placement with all that is nested in it. A product counts only when it is a
// StoreProduct, active, visible and not yet seen; other kinds of product never do.
bool Bank::HasUnseenProducts() const {
  const auto* placement = store().Placements.GetPlacement(StorePlacementId::Bank_PopupPlacement);
  return placement && std::ranges::any_of(placement->GetProductsRecursive(), [](const auto& product) {
           return product->IsActive() && dynamic_cast<const StoreProduct*>(product.get()) &&
                  product->IsVisible() && !product->IsSeen();
         });
}

IStoreProduct* Bank::GetProduct(const AbstractStoreProductDefinition& definition) const {
  return store().Products.GetProduct(definition.guid());
}

// Does nothing for a missing product or for one without a popup feature, so both callers can hand
// over their lookup unchecked.
static void showPopupOf(const AbstractStoreProduct* product) {
  auto* popup = product ? product->GetFeature<ProductFeaturePopup>() : nullptr;
  if (popup) popup->ShowPopup();
}

void Bank::ShowProductPopup(const AbstractStoreProductDefinition& definition) {
  showPopupOf(store().Products.GetProduct(definition.guid()));
}

void Bank::ShowOfferPopup(const StoreOfferId& offer) { showPopupOf(store().Products.GetOfferProduct(offer)); }

bool Bank::IsPurchasePending(const AbstractStoreProductDefinition& definition) const {
  const AbstractStoreProduct* product = store().Products.GetProduct(definition.guid());
  return product && controller().IsPurchasePending(*product);
}

// Asks by the content id and without a lookup in the store, so a payment can be awaited for a
// product that the store no longer has.
bool Bank::IsPaymentAwaited(const AbstractStoreProductDefinition& definition) const {
  return PurchaseLinks::IsAwaited(definition.id());
}

void Bank::InvokeTriggerPlacement(const std::string& placement, const Object* data) {
  store().Placements.InvokeTriggerPlacement(placement, data);
}

bool Bank::ActivatePresentationRule(const AbstractStorePresentationRuleDefinition& definition,
                                    Object* owner,
                                    const std::string& eventInstanceId) {
  StorePresentationRule* rule = store().PresentationRules.GetItem(definition.guid());
  // An active rule is taken up again only for an owner, which then replaces the earlier context.
  if (!rule || (rule->IsActive() && !owner)) return false;
  // The context has to be in place before the rule is activated, since activation may already
  // evaluate it.
  rule->SetTargetContext(owner, eventInstanceId);
  store().PresentationRules.ActivateOrStartEvaluatingItem(*rule);
  return true;
}

void Bank::DeactivatePresentationRule(const AbstractStorePresentationRuleDefinition& definition) {
  StorePresentationRule* rule = store().PresentationRules.GetItem(definition.guid());
  if (rule) store().PresentationRules.DeactivateItem(*rule);
}

IStoreProduct* Bank::FindOffer(const StoreOfferId& offer) const {
  return store().Products.GetOfferProduct(offer);
}

bool Bank::ActivatePlacement(const AbstractStorePlacementDefinition& definition) {
  AbstractStorePlacement* placement = store().Placements.GetPlacement(definition);
  if (placement) store().Placements.ActivateOrStartEvaluatingItem(*placement);
  // True means that the placement was found, not that it is active: it may only have started
  // evaluating.
  return placement;
}

void Bank::DeactivatePlacement(const AbstractStorePlacementDefinition& definition) {
  AbstractStorePlacement* placement = store().Placements.GetPlacement(definition);
  if (placement) store().Placements.DeactivateItem(*placement);
}

// Conditions come first, so that the rules still pending are activated on their fresh results
// within the same call.
void Bank::EvaluateOffers() {
  store().EvaluateConditionItems();
  store().PresentationRules.ActivatePendingRules();
}

}  // namespace mirrowen
