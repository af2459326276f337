/*
 * Ties the parts of the store together and passes each step of its life on to them: building from
 * content, loading, startup evaluation, regular evaluation and saving. The parts call back through
 * RegisterChange, which marks the state as unsaved and tells listeners, and SavePendingChanges
 * later writes it into the models. The m_isLoaded flag guards that write. The report methods join
 * what the registry has recorded with whether the product is active now.
 */
#include "store/framework/StoreManager.h"

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "content/data/store/StoreOfferId.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaPriorityManager.h"
#include "save/player/PlayerModel.h"
#include "save/registry/RegistryModel.h"
#include "services/MomentScope.h"
#include "state/TimeUtil.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

void StoreManagerPricePoints::Initialize() {
  for (AbstractStorePricePointDefinition& definition : *CMS::monetisation()->m_pricePoints) {
    if (const auto* row = dynamic_cast<const StorePricePointDefinition*>(&definition)) {
      m_allPricePoints.push_back(make<StorePricePoint>(*row));
    }
  }
}

StorePricePoint* StoreManagerPricePoints::GetPricePoint(const StorePricePointDefinition* definition) const {
  for (const auto& pricePoint : m_allPricePoints) {
    if (definition && pricePoint->guid() == definition->guid()) return pricePoint.get();
  }
  return nullptr;
}

StorePricePoint* StoreManagerPricePoints::GetPricePointByStoreId(const std::string& storeId) const {
  for (const auto& pricePoint : m_allPricePoints) {
    if (pricePoint->StoreId() == storeId) return pricePoint.get();
  }
  return nullptr;
}

StoreManager::StoreManager() : chance(uint64_t(TimeUtil::deviceTime().ticks())) {}

void StoreManager::Initialize() {
  PricePoints.Initialize();
  Placements.Initialize();
  PresentationRules.Initialize();
}

bool StoreManager::Load() {
  // With the feature off m_isLoaded stays false, so a later call can still load once it's on, and
  // until then SavePendingChanges writes nothing.
  if (m_isLoaded || !FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature)) return false;
  m_isLoaded = true;
  Registry.Load(Injection::Need<RegistryModel>().monetisation);
  const auto& player = Injection::Need<PlayerModel>();
  Placements.Load(player.monetisation.GetPlacementStates());
  PresentationRules.Load(player.monetisation.GetPresentationRuleStates());
  return true;
}

void StoreManager::StartupEvaluation() {
  const MomentScope moment("StoreManager InitialiseBankProducts");
  Products.StartupEvaluation();
  Placements.StartupEvaluation();
  PresentationRules.StartupEvaluation();
}

void StoreManager::Destroy() { PresentationRules.Destroy(); }

void StoreManager::RegisterChange() {
  m_hasPendingChanges = true;
  onChange.raise();
}

// What was never loaded must not replace what is saved.
void StoreManager::SavePendingChanges() {
  if (!m_isLoaded || !m_hasPendingChanges) return;
  // Cleared before the states are gathered, so that a change registered in the middle of the
  // writing stays pending for the next call.
  m_hasPendingChanges = false;
  auto& player = Injection::Need<PlayerModel>();
  player.monetisation.SetPlacementStates(Placements.GetAllStateDtos());
  player.monetisation.SetPresentationRuleStates(PresentationRules.GetAllStateDto());
  Registry.Save(Injection::Need<RegistryModel>().monetisation);
}

// While something is being bought it stays where it is.
void StoreManager::EvaluateConditionItems() {
  const auto* priorities = Injection::Get<MetaPriorityManager>();
  // Without a MetaPriorityManager nothing holds the evaluation back. With the IAP flag set the
  // whole pass is skipped, and a later call makes up for it, as the conditions are read afresh.
  if (priorities && hasAny(priorities->GetMetaIdleFlags(), MetaIdleFlags::IAP)) return;
  Placements.UpdateItems();
  Products.UpdateActiveProducts();
  PresentationRules.UpdateItems();
}

StoreRegistryObjectReport StoreManager::GetProductReport(
    const AbstractStoreProductDefinition* definition) const {
  if (!definition) {
    Log::Error("Attempting to get a report for a null item");
    return {};
  }
  StoreRegistryObjectReport report = Registry.GetProductReport(definition->guid());
  const AbstractStoreProduct* product = Products.GetProduct(definition->guid());
  report.isActive = product && product->IsActive();
  return report;
}

StoreRegistryObjectReport StoreManager::GetOfferReport(const StoreOfferId* offer) const {
  if (!offer) {
    Log::Error("Attempting to get a report for a null item");
    return {};
  }
  StoreRegistryObjectReport report = Registry.GetOfferReport(offer->guid());
  // The offer may be carried by several products. GetOfferProduct prefers an active one, so
  // isActive is false only when none of them is active.
  const AbstractStoreProduct* product = Products.GetOfferProduct(*offer);
  report.isActive = product && product->IsActive();
  return report;
}

std::optional<StoreStock> StoreManager::GetOfferStock(const StoreOfferId* offer) const {
  // No offer, no product for it and a product without stock data all give nullopt, so callers
  // can't tell them apart.
  const AbstractStoreProduct* product = offer ? Products.GetOfferProduct(*offer) : nullptr;
  return product ? product->stock() : std::nullopt;
}

}  // namespace mirrowen
