#pragma once

#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "content/data/map/CustomerConfiguration.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "engine/Random.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class MapArea;
class MapUpgradeDefinition;
class ProgressionNode;

// The places of one area where customers can stand.
struct AreaLocationDetails {
  Weak<MapAreaDefinition> area;
  std::vector<Ref<CustomerLocation>> AllCustomerLocations, AllAvailableCustomerLocations;
  // From there on customers come; null for an area that takes them always.
  Weak<ProgressionNode> progressionUnlockNode;
  int32_t CurrentCustomerLimit = 0;
  int32_t NumberGenericCustomersInArea = 0;
  int32_t CurrentLocationsUsed = 0;

  int32_t NumberUnallocatedLocations() const { return CurrentCustomerLimit - CurrentLocationsUsed; }
  bool HasAvailableLocations(bool isForGenericCustomer, int32_t globalMaxGenericCustomersPerArea) const;
  // Any of the free ones.
  Ref<CustomerLocation> GetNextCustomerLocation(Random& random);
};

// Knows where in town customers can stand, and that nobody stands there yet. Areas take about half as many as
// there is room for, and none at all where content keeps them away.
class MapLocationModel final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // -1 for no such limit.
  int32_t globalMaxGenericCustomersPerArea = -1;
  // For those who make the town: customers take every free place.
  bool IsUseAllCustomerLocations_ForTestingOnly = false;
  // For them, too: red boxes stand where no customer may (DisabledMarkerIndicator.h).
  bool IsHighlightDisabledMarkersForTesting = false;
  // Some area has room.
  bool HasNewLocations = false;

  // Where nobody ever comes.
  void Initialise(std::vector<MapAreaDefinition*> neverUseAreas);

  // Of all areas that are open, and of what the player has decorated.
  void PopulateCharacterLocationList(const std::vector<Ref<MapArea>>& loadedAreas,
                                     const std::vector<MapUpgradeDefinition*>& loadedUpgrades);
  void ApplyCustomerConfigRestrictions(const CustomerConfig* activeCustomerConfig);
  // Once all customers have left: every place is free again, but for those of people who stay.
  void ReturnAll(const std::vector<MapSceneObjectDefinition*>& stillUsed);
  // How many each area takes, from what is free now.
  void RefreshAvailableCustomerLocations();

  // True when it brings places that were not known yet.
  bool OnMapAreaAvailable(const MapArea& area);
  void OnMapUpgradeAdded(const MapUpgradeDefinition& upgrade);
  // True when the story lets customers into an area from now on.
  bool ProcessProgressionChange(const ProgressionNode& userProgress);
  // In view as the map opens: people who fill the town come there first.
  void SetAreaVisible(MapAreaDefinition& area);

  // Null when there is no room.
  Ref<CustomerLocation> GetRandomLocation(bool isForGenericCustomer);
  // Somebody stands on a marker of their own choice.
  void UseLocation(const MapSceneObjectDefinition& marker);
  // The area of the place that was given back; null when it is none.
  AreaLocationDetails* Return(const MapSceneObjectDefinition* marker);
  MapAreaDefinition* GetAreaForMarker(const MapSceneObjectDefinition& marker) const;
  AreaLocationDetails* TryGetAreaDetails(const MapAreaDefinition& area);
  // Those that the customers' configuration has closed, by themselves or with their area.
  std::set<const MapSceneObjectDefinition*> disabledMarkers();

 private:
  AreaLocationDetails* AddNewMapArea(MapAreaDefinition& area);
  AreaLocationDetails* AddLocationsForMapUpgrade(const MapUpgradeDefinition& upgrade);
  void addLocations(AreaLocationDetails& details, const std::vector<Ref<CustomerLocation>>& locations);
  void limit(AreaLocationDetails& details);
  bool isReserved(const CustomerLocation& location) const;
  bool takesCustomers(const AreaLocationDetails& details) const;
  AreaLocationDetails* detailsOf(const MapSceneObjectDefinition& marker);

  std::vector<MapAreaDefinition*> m_neverPutCustomersInAreas;
  std::unordered_map<const MapSceneDefinition*, MapAreaDefinition*> m_sceneToMapLookup;
  std::vector<std::unique_ptr<AreaLocationDetails>> m_allAreaDetails;
  std::set<const MapObjectDefinition*> m_reservedMarkerLookup;
  std::set<const MapAreaDefinition*> m_reservedAreaLookup, m_progressLockedAreaLookup;
  std::vector<MapAreaDefinition*> m_areasVisibleOnStart;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen
