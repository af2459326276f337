#pragma once

#include <string>

#include "engine/Event.h"
#include "foundation/InjectionContext.h"
#include "store/StorePlacementId.h"

namespace mirrowen {

class AbstractStoreProductDefinition;
class AbstractStorePlacementDefinition;
class AbstractStorePresentationRuleDefinition;
class IStoreProduct;
class MergerRewardUISequenceQueue;
class StoreOfferId;
enum class CurrencyId : int32_t;

// The store, for the rooms above it: where the player can be led to, and what was bought. Missing where there
// is no store.
//
//   if (auto* bank = Injection::Get<IBank>()) bank->ShowBank(StorePlacementId::Bank_Section_Gems);
class IBank {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Opens the bank at that section, or scrolls there when it is open. Without one it opens at its top.
  virtual void ShowBank(const std::string& section = {}) = 0;
  virtual bool IsBankOpen() const = 0;
  virtual bool IsAnythingOffered(const std::string& section) const = 0;

  // The bank has something on offer that the player hasn't seen.
  virtual bool HasUnseenProducts() const = 0;
  // Something is on offer, seen, bought or gone.
  Event<> onProductsChanged;

  // Null for one that the store doesn't have.
  virtual IStoreProduct* GetProduct(const AbstractStoreProductDefinition& definition) const = 0;
  // The product's own popup, while it is offered.
  virtual void ShowProductPopup(const AbstractStoreProductDefinition& definition) = 0;

  // The player is about to pay for it, or has paid and not got it yet.
  virtual bool IsPurchasePending(const AbstractStoreProductDefinition& definition) const = 0;
  // A payment for it may still come, days later.
  virtual bool IsPaymentAwaited(const AbstractStoreProductDefinition& definition) const = 0;

  // Tells the store of a moment at which it may have an offer: the player has closed the popup about missing
  // energy, for example. `data` is for the conditions of these offers.
  virtual void InvokeTriggerPlacement(const std::string& placement, const Object* data = nullptr) = 0;

  // For offers that somebody owns, a live event for example. Its offers last as long as the owner when that
  // is an IStoreDurationContext, wear its skin when it is an ISkinContextProvider, and are gone after a start
  // at which no event of that instance id runs. Without an owner nothing changes for one that is on already:
  // false.
  virtual bool ActivatePresentationRule(const AbstractStorePresentationRuleDefinition& rule,
                                        Object* owner = nullptr,
                                        const std::string& eventInstanceId = {}) = 0;
  virtual void DeactivatePresentationRule(const AbstractStorePresentationRuleDefinition& rule) = 0;
  // The product that makes that offer, on sale or not; null for none.
  virtual IStoreProduct* FindOffer(const StoreOfferId& offer) const = 0;
  virtual void ShowOfferPopup(const StoreOfferId& offer) = 0;
  // The same for places and moments that are only there for a while. False for one that the store doesn't
  // have.
  virtual bool ActivatePlacement(const AbstractStorePlacementDefinition& placement) = 0;
  virtual void DeactivatePlacement(const AbstractStorePlacementDefinition& placement) = 0;
  // Doesn't wait for the store's next look at what may be offered.
  virtual void EvaluateOffers() = 0;

  // Whatever it cost, once the goods are the player's. The queue shows them on their way; null when nothing
  // is shown.
  Event<IStoreProduct&, MergerRewardUISequenceQueue*> onPurchaseSuccess;
  // The player has looked at what he bought, and is back where he was.
  Event<> onPurchaseSuccessEnded;
  // It will be paid for later, if at all; nothing has come of it.
  Event<IStoreProduct&> onPurchaseDeferred, onPurchaseFailed;

 protected:
  ~IBank() = default;
};

// A popup that shows products only if they bring more of a currency than it asks for. Its template has a
// BankSections, which looks for this above itself.
class IBankSectionCostFilterProvider {
 public:
  virtual int32_t CostToFilter() const = 0;
  virtual mirrowen::CurrencyId CurrencyId() const = 0;
  // Praises the first of them that has no word of its own.
  virtual std::string Callout() const { return {}; }

 protected:
  ~IBankSectionCostFilterProvider() = default;
};

}  // namespace mirrowen
