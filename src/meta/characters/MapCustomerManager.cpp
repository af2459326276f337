/*
 * Fills the town with generic customers in small batches and takes them away again. Each placement
 * gets a free place from MapLocationModel, takes a customer from the pool or makes one, and sets
 * it on the marker of that place. Pooling goes the other way: the place returns to the model and
 * the customer waits for its next turn. HasNewLocations on the model goes off when places or room
 * run out, and later calls then do nothing until it is set again. Initialize must run before
 * GenerateLookup, because it finds the model that the rest works with.
 */
#include "meta/characters/MapCustomerManager.h"

#include "content/CMSService.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/FrameBudget.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/map/MapManager.h"
#include "state/QualitySettings.h"

namespace mirrowen {

void MapCustomerManager::Initialize() {
  m_locationModel = Injection::Get<MapLocationModel>();
  auto& quality = Injection::Need<QualitySettings>().townCustomers;
  quality.OnSettingsChanged.add(*this, [this] {
    UpdateQualitySettings();
    ChangeCustomersNow();
  });
  // Needs m_locationModel, so it follows the lookup above. The handler covers later changes, this
  // call the value that holds now.
  UpdateQualitySettings();
  const GenericCustomerDefinition* const content = CMS::content()->m_genericCustomer.get();
  if (!content) return m_locationModel->Initialise({});
  m_customers = ExtractValues(content->m_customerOptions);
  // PopulateLocationsWithCharacters dereferences whichever entry it draws, so empty ones must go.
  std::erase(m_customers, nullptr);
  m_locationModel->Initialise(ExtractValues(content->m_neverPutCustomersInAreas));
}

void MapCustomerManager::Destroy() {
  m_activeGenericCustomers.clear();
  m_pooledGenericCustomers.clear();
  m_customers.clear();
}

void MapCustomerManager::UpdateQualitySettings() {
  const int32_t most = Injection::Need<QualitySettings>().townCustomers.value();
  // Without a limit the areas' own hold.
  m_locationModel->globalMaxGenericCustomersPerArea = most == 0 ? -1 : most;
}

void MapCustomerManager::GenerateLookup(const std::vector<Ref<MapArea>>& loadedAreas,
                                        const std::vector<MapUpgradeDefinition*>& loadedUpgrades,
                                        const CustomerConfig* activeCustomerConfig) {
  // The restrictions come first because adding places leaves reserved markers out of the free
  // lists, and the refresh empties reserved areas and works out the limits.
  ApplyCustomerConfigRestrictions(activeCustomerConfig);
  m_locationModel->PopulateCharacterLocationList(loadedAreas, loadedUpgrades);
  m_locationModel->RefreshAvailableCustomerLocations();
  m_locationModel->HasNewLocations = true;
  IsEnabled = true;
}

void MapCustomerManager::ApplyCustomerConfigRestrictions(const CustomerConfig* config) {
  // Replaces whatever SetMaxCustomerRestriction set before, even when the configuration is null.
  m_maxCustomerRestriction = config && config->m_isLimitCustomers ? config->m_maxCustomersPresent : -1;
  m_locationModel->ApplyCustomerConfigRestrictions(config);
}

void MapCustomerManager::SetMaxCustomerRestriction(int32_t most) {
  m_maxCustomerRestriction = most;
  m_locationModel->HasNewLocations = true;  // there may be room for more than before
}

void MapCustomerManager::CharacterDeactivated(MapCharacter& character) {
  // Reads activeMarker, so call this before the marker is cleared. The area's count of generic
  // customers stays as it is.
  if (m_locationModel) m_locationModel->Return(character.activeMarker.get());
}

std::vector<GenericCustomer*> MapCustomerManager::visibleGenericCharacters() const {
  std::vector<GenericCustomer*> visible;
  for (const auto& customer : m_activeGenericCustomers) {
    if (customer->isLoadedAndVisible()) visible.push_back(customer.get());
  }
  return visible;
}

bool MapCustomerManager::IsNeedToPlaceMoreCustomers() const {
  return m_activeGenericCustomers.size() < size_t(m_globalMaxGenericCustomers);
}

void MapCustomerManager::PopulateLocationsWithCharacters() {
  constexpr int32_t atOnce = 10;
  if (!IsEnabled || !IsGenericCustomersEnabled || IsChangeCustomersNeeded || m_customers.empty() ||
      !m_locationModel->HasNewLocations)
    return;
  // Named customers count too: with a restriction of 10, 4 named and 6 generic ones fill the town.
  const size_t present = Injection::Need<MapManager>().customerIndex().GetActiveCustomers().size() +
                         m_activeGenericCustomers.size();
  if (m_maxCustomerRestriction >= 0 && present >= size_t(m_maxCustomerRestriction)) {
    m_locationModel->HasNewLocations = false;
    return;
  }
  const FrameBudget budget(std::chrono::milliseconds(5));
  for (int32_t i = 0; i < atOnce && IsNeedToPlaceMoreCustomers(); ++i) {
    // The place is already taken and counted when this returns.
    const Ref<CustomerLocation> location = m_locationModel->GetRandomLocation(true);
    if (!location) {
      m_locationModel->HasNewLocations = false;
      return;
    }
    auto* const marker = dynamic_cast<MapSceneObjectDefinition*>(location->m_marker.value());
    if (!marker || positionOf(*marker) == Vector3()) {
      Log::MessageRelease("Customer::something weird with this marker " + (marker ? marker->id() : ""));
      continue;
    }
    Ref<GenericCustomer> customer;
    if (m_pooledGenericCustomers.empty()) {
      customer =
          make<GenericCustomer>(*m_customers[size_t(m_random.between(0, int32_t(m_customers.size())))]);
    } else {
      // The one who has waited longest comes first, since pooling adds at the back.
      customer = m_pooledGenericCustomers.front();
      m_pooledGenericCustomers.pop_front();
    }
    m_activeGenericCustomers.push_back(customer);
    customer->SetCustomerToMarker(*marker, positionOf(*marker), location->m_facing);
    customer->Show();
    // Looked at after a placement, so one customer appears even if that alone uses up the 5 ms.
    if (!budget.lasts()) return;
  }
}

void MapCustomerManager::PoolAllActiveGenericCustomers() {
  // The active list is already empty while the loop runs.
  for (const auto& customer : std::exchange(m_activeGenericCustomers, {})) {
    // Must precede clearing activeMarker, which tells the model which place to free.
    AreaLocationDetails* const area = m_locationModel->Return(customer->activeMarker.get());
    if (area) --area->NumberGenericCustomersInArea;
    customer->activeMarker = nullptr;
    customer->Hide();
    if (customer->reskinObject()) customer->reskinObject()->ResetAnimation();
    m_pooledGenericCustomers.push_back(customer);
  }
}

void MapCustomerManager::PreventGenericCustomersForTesting() {
  IsEnabled = false;
  PoolAllActiveGenericCustomers();
}

void MapCustomerManager::ReturnAllCustomers() {
  // Pooling first brings those still in town into the loop below. Unloaded customers stay in the
  // pool and can be placed again.
  PoolAllActiveGenericCustomers();
  for (const auto& customer : m_pooledGenericCustomers) customer->Unload();
}

void MapCustomerManager::PauseAllGenericCustomers() {
  for (const auto& customer : m_activeGenericCustomers) customer->PauseCharacter();
}

void MapCustomerManager::UnpauseAllGenericCustomers() {
  for (const auto& customer : m_activeGenericCustomers) customer->UnpauseCharacter(false);
}

}  // namespace mirrowen
