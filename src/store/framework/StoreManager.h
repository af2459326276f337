#pragma once

#include "foundation/IManager.h"
#include "foundation/RandomNumberGenerator.h"
#include "store/IStoreManager.h"
#include "store/framework/StoreEvaluation.h"
#include "store/framework/StoreManagerPlacements.h"
#include "store/framework/StoreManagerPresentationRules.h"
#include "store/framework/StoreManagerProducts.h"
#include "store/framework/StorePricePoint.h"
#include "store/framework/StoreRegistry.h"

namespace mirrowen {

// The prices in real money that content knows.
class StoreManagerPricePoints {
 public:
  void Initialize();
  // Null for one that the store doesn't have.
  StorePricePoint* GetPricePoint(const StorePricePointDefinition* definition) const;
  // Null for one that content doesn't have.
  StorePricePoint* GetPricePointByStoreId(const std::string& storeId) const;

 private:
  std::vector<Ref<StorePricePoint>> m_allPricePoints;
};

// The store: what content offers, and what of it is on offer to this player now. Presentation rules bring
// products; products name the placements that they are shown in; screens ask for a placement's products and
// hand what the player taps to the BankController.
//
// Initialize() builds everything from content, Load() gives it back its saved state, StartupEvaluation()
// begins the day. From then on the StoreManagerTask keeps it going.
class StoreManager final : public IManager, public IStoreManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  StoreManager();

  StoreManagerRegistry Registry{*this};
  StoreManagerPricePoints PricePoints;
  StoreManagerProducts Products{*this};
  StoreManagerPlacements Placements{*this};
  StoreManagerPresentationRules PresentationRules{*this};
  StoreManagerEvaluator Evaluator{*this};
  RandomNumberGenerator chance;  // for whatever the store draws

  // Something is offered, seen, bought or gone.
  Event<> onChange;

  void Initialize() override;
  // True when that was the first time. Nothing while the store is switched off.
  bool Load();
  void StartupEvaluation();
  void Destroy() override;

  void RegisterChange();
  // Into the models, from where the ModelManager writes it soon after.
  void SavePendingChanges();
  // The state of the game has changed, or time has passed.
  void EvaluateConditionItems();

  StoreRegistryObjectReport GetProductReport(const AbstractStoreProductDefinition* product) const override;
  StoreRegistryObjectReport GetOfferReport(const StoreOfferId* offer) const override;
  const StoreRegistryReport& GetDailyReport() const override { return Registry.GetDailyReport(); }
  std::optional<StoreStock> GetOfferStock(const StoreOfferId* offer) const override;

 private:
  bool m_isLoaded = false, m_hasPendingChanges = false;
};

}  // namespace mirrowen
