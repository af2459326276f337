/*
 * Declares the implementation of IBank that is also a manager, so that it is set up through
 * Initialize and then reached through the interface. It has no fields of its own: the state is the
 * store's, and only the events inherited from IBank live here.
 */
#pragma once

#include "foundation/IManager.h"
#include "store/IBank.h"

namespace mirrowen {

// What the rooms above the store ask of it.
class Bank final : public IManager, public IBank {
 public:
  // Subscribes to the store and the purchase controller, so both must be available by then.
  void Initialize() override;

  // The default arguments stand in IBank alone; a call through a Bank has to spell out the
  // section, as it does the data or owner further down.
  void ShowBank(const std::string& section) override;
  bool IsBankOpen() const override;
  bool IsAnythingOffered(const std::string& section) const override;
  bool HasUnseenProducts() const override;
  IStoreProduct* GetProduct(const AbstractStoreProductDefinition& definition) const override;
  void ShowProductPopup(const AbstractStoreProductDefinition& definition) override;
  bool IsPurchasePending(const AbstractStoreProductDefinition& definition) const override;
  bool IsPaymentAwaited(const AbstractStoreProductDefinition& definition) const override;
  void InvokeTriggerPlacement(const std::string& placement, const Object* data) override;
  bool ActivatePresentationRule(const AbstractStorePresentationRuleDefinition& rule,
                                Object* owner,
                                const std::string& eventInstanceId) override;
  void DeactivatePresentationRule(const AbstractStorePresentationRuleDefinition& rule) override;
  IStoreProduct* FindOffer(const StoreOfferId& offer) const override;
  void ShowOfferPopup(const StoreOfferId& offer) override;
  bool ActivatePlacement(const AbstractStorePlacementDefinition& placement) override;
  void DeactivatePlacement(const AbstractStorePlacementDefinition& placement) override;
  void EvaluateOffers() override;
};

}  // namespace mirrowen
