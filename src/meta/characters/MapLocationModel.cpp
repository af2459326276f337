/*
 * Keeps, for each area, the places where customers may stand, which of them are free and how many
 * may be used at once. Places come from areas and upgrades, and both lists of an area share the
 * same location objects. GetRandomLocation and UseLocation take a place out of the free list and
 * raise CurrentLocationsUsed; Return does the reverse. Reserved areas, reserved markers and areas
 * locked by story progress are held in separate lookups, which limit applies to the free lists.
 * After a change to those lookups or after ReturnAll, RefreshAvailableCustomerLocations has to run
 * before the free lists and limits agree with them.
 */
#include "meta/characters/MapLocationModel.h"

#include <algorithm>

#include "content/data/map/MapSceneDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/map/MapArea.h"
#include "meta/story/ProgressionManager.h"

namespace mirrowen {

// Null when the location has no marker or one of another type.
static MapSceneObjectDefinition* markerOf(const CustomerLocation& location) {
  return dynamic_cast<MapSceneObjectDefinition*>(location.m_marker.value());
}

// Compares markers by address, so two location objects with the same marker count as one place.
static auto find(std::vector<Ref<CustomerLocation>>& locations, const MapSceneObjectDefinition& marker) {
  return std::ranges::find_if(locations,
                              [&](const auto& location) { return markerOf(*location) == &marker; });
}

// CurrentCustomerLimit applies to everybody, the global maximum to generic customers alone. With a
// global maximum of 2 and 2 generic customers present, a third is refused, while a named one may
// still come if the area's limit allows it. A negative maximum switches that check off.
bool AreaLocationDetails::HasAvailableLocations(bool isForGenericCustomer,
                                                int32_t globalMaxGenericCustomersPerArea) const {
  if (AllAvailableCustomerLocations.empty() || CurrentLocationsUsed >= CurrentCustomerLimit) return false;
  return !isForGenericCustomer || globalMaxGenericCustomersPerArea < 0 ||
         NumberGenericCustomersInArea < globalMaxGenericCustomersPerArea;
}

// Checks no limit; that is up to the caller.
Ref<CustomerLocation> AreaLocationDetails::GetNextCustomerLocation(Random& random) {
  auto& free = AllAvailableCustomerLocations;
  if (free.empty()) return nullptr;
  const auto chosen = free.begin() + random.between(0, int32_t(free.size()));
  // Copied before the erase, which invalidates the iterator.
  const Ref<CustomerLocation> location = *chosen;
  free.erase(chosen);
  ++CurrentLocationsUsed;
  return location;
}

void MapLocationModel::Initialise(std::vector<MapAreaDefinition*> neverUseAreas) {
  // Takes effect with the next ApplyCustomerConfigRestrictions, which puts these areas among the
  // reserved ones.
  m_neverPutCustomersInAreas = std::move(neverUseAreas);
}

void MapLocationModel::PopulateCharacterLocationList(
    const std::vector<Ref<MapArea>>& loadedAreas, const std::vector<MapUpgradeDefinition*>& loadedUpgrades) {
  // Destroys the details, so pointers to them from earlier calls must not be kept. Their counts
  // start again at zero.
  m_allAreaDetails.clear();
  m_progressLockedAreaLookup.clear();
  for (const Ref<MapArea>& area : loadedAreas) {
    if (!area->isLocked() && area->definition() && !area->definition()->m_customerLocations.empty())
      AddNewMapArea(*area->definition());
  }
  for (const MapUpgradeDefinition* upgrade : loadedUpgrades) {
    if (upgrade) AddLocationsForMapUpgrade(*upgrade);
  }
}

// Null means the area was known already, and nothing is added. The details are held by unique_ptr,
// so their address stays valid when the vector grows.
AreaLocationDetails* MapLocationModel::AddNewMapArea(MapAreaDefinition& area) {
  if (TryGetAreaDetails(area)) return nullptr;
  AreaLocationDetails& details = *m_allAreaDetails.emplace_back(std::make_unique<AreaLocationDetails>());
  details.area = &area;
  const auto* const progression = Injection::Get<ProgressionManager>();
  if (!area.m_customersAllowedFromProgression.empty() && progression) {
    const ProgressionNode* const from =
        progression->GetStoryNodeFromAddress(area.m_customersAllowedFromProgression);
    const ProgressionNode* const now = progression->currentStoryNode();
    if (!from) {
      Log::Error("The story has no node " + area.m_customersAllowedFromProgression + " for customers of " +
                 area.id());
    } else if (!now || now->pathIndex < from->pathIndex) {
      details.progressionUnlockNode = const_cast<ProgressionNode*>(from);
      m_progressLockedAreaLookup.insert(&area);
      Log::Message("MapLocationModel::Map area added to progression lock lookup " + area.id());
    }
  }
  // If two areas name the same scene, the first one keeps it, since emplace does not overwrite.
  if (const MapSceneDefinition* scene = area.m_markerScene.value()) m_sceneToMapLookup.emplace(scene, &area);
  addLocations(details, area.m_customerLocations);
  return &details;
}

AreaLocationDetails* MapLocationModel::AddLocationsForMapUpgrade(const MapUpgradeDefinition& upgrade) {
  MapAreaDefinition* const area = upgrade.m_area.value();
  if (upgrade.m_customerLocations.empty() || !area) return nullptr;
  AreaLocationDetails* details = TryGetAreaDetails(*area);
  // Cannot give null here, because the lookup just before found no details.
  if (!details) details = AddNewMapArea(*area);
  addLocations(*details, upgrade.m_customerLocations);
  return details;
}

void MapLocationModel::addLocations(AreaLocationDetails& details,
                                    const std::vector<Ref<CustomerLocation>>& locations) {
  for (const auto& location : locations) {
    const MapSceneObjectDefinition* const marker = location ? markerOf(*location) : nullptr;
    // Upgrades may repeat a place that the area already has. Counting it twice would let two
    // people stand on one marker.
    if (!marker || find(details.AllCustomerLocations, *marker) != details.AllCustomerLocations.end())
      continue;
    if (const auto* scene = marker->m_scene.value()) m_sceneToMapLookup.emplace(scene, details.area.get());
    details.AllCustomerLocations.push_back(location);
    // Reserved places are still kept in AllCustomerLocations, from which ReturnAll can bring them
    // back once they are no longer reserved.
    if (!isReserved(*location)) details.AllAvailableCustomerLocations.push_back(location);
  }
}

bool MapLocationModel::isReserved(const CustomerLocation& location) const {
  return m_reservedMarkerLookup.contains(location.m_marker.value());
}

bool MapLocationModel::takesCustomers(const AreaLocationDetails& details) const {
  const MapAreaDefinition* const area = details.area.get();
  return area && !m_reservedAreaLookup.contains(area) && !m_progressLockedAreaLookup.contains(area);
}

void MapLocationModel::limit(AreaLocationDetails& details) {
  auto& free = details.AllAvailableCustomerLocations;
  // GetRandomLocation skips such areas as well, and ReturnAll fills the list again later.
  if (!takesCustomers(details)) return free.clear();
  std::erase_if(free, [this](const auto& location) { return isReserved(*location); });
  if (free.empty()) return;
  const auto all = int32_t(free.size());
  // Half of the free places, rounded up, but no more than the area's own maximum: 7 free places
  // give 4, and a maximum of 3 makes that 3. One free place still gives 1.
  details.CurrentCustomerLimit =
      IsUseAllCustomerLocations_ForTestingOnly ? all : std::min((all + 1) / 2, details.area->m_maxCustomers);
  // Can switch the flag on but not off, so room found in one area is not lost when the next one is
  // full.
  HasNewLocations |= details.CurrentLocationsUsed < details.CurrentCustomerLimit;
}

void MapLocationModel::RefreshAvailableCustomerLocations() {
  for (const auto& details : m_allAreaDetails) limit(*details);
}

// Builds both lookups anew, so nothing of an earlier configuration remains. The free lists are
// left alone until limit runs.
void MapLocationModel::ApplyCustomerConfigRestrictions(const CustomerConfig* activeCustomerConfig) {
  m_reservedMarkerLookup.clear();
  m_reservedAreaLookup.clear();
  for (const MapAreaDefinition* area : m_neverPutCustomersInAreas) m_reservedAreaLookup.insert(area);
  if (!activeCustomerConfig) return;
  for (const auto* marker : ExtractValues(activeCustomerConfig->m_disabledLocations)) {
    if (marker) m_reservedMarkerLookup.insert(marker);
  }
  for (const MapAreaDefinition* area : ExtractValues(activeCustomerConfig->m_disabledAreas)) {
    if (area) m_reservedAreaLookup.insert(area);
  }
}

void MapLocationModel::ReturnAll(const std::vector<MapSceneObjectDefinition*>& stillUsed) {
  for (const auto& details : m_allAreaDetails) {
    // This brings back reserved places too, and those of closed areas;
    // RefreshAvailableCustomerLocations must follow to remove them.
    details->AllAvailableCustomerLocations = details->AllCustomerLocations;
    details->CurrentLocationsUsed = details->NumberGenericCustomersInArea = 0;
  }
  // Those who stay are counted as users of their places, but not as generic customers.
  for (const MapSceneObjectDefinition* marker : stillUsed) UseLocation(*marker);
}

bool MapLocationModel::OnMapAreaAvailable(const MapArea& area) {
  if (area.isLocked() || !area.definition() || area.definition()->m_customerLocations.empty()) return false;
  AreaLocationDetails* const details = AddNewMapArea(*area.definition());
  if (details) limit(*details);
  return details != nullptr;
}

void MapLocationModel::OnMapUpgradeAdded(const MapUpgradeDefinition& upgrade) {
  if (AreaLocationDetails* details = AddLocationsForMapUpgrade(upgrade)) limit(*details);
}

bool MapLocationModel::ProcessProgressionChange(const ProgressionNode& userProgress) {
  bool opensArea = false;
  for (const auto& details : m_allAreaDetails) {
    const ProgressionNode* const from = details->progressionUnlockNode.get();
    // The erase counts an area once, so a later call with the same progress reports nothing new.
    // Lifting the lock does not refill a free list that limit has emptied; ReturnAll does.
    if (from && from->pathIndex <= userProgress.pathIndex)
      opensArea |= m_progressLockedAreaLookup.erase(details->area.get()) > 0;
  }
  return opensArea;
}

void MapLocationModel::SetAreaVisible(MapAreaDefinition& area) {
  // The order of adding matters: GetRandomLocation prefers the first area here that has room.
  if (!contains(m_areasVisibleOnStart, &area)) m_areasVisibleOnStart.push_back(&area);
}

Ref<CustomerLocation> MapLocationModel::GetRandomLocation(bool isForGenericCustomer) {
  const auto hasRoom = [&](const AreaLocationDetails& details) {
    return takesCustomers(details) &&
           details.HasAvailableLocations(isForGenericCustomer, globalMaxGenericCustomersPerArea);
  };
  AreaLocationDetails* chosen = nullptr;
  if (isForGenericCustomer) {
    for (const MapAreaDefinition* area : m_areasVisibleOnStart) {
      AreaLocationDetails* const details = TryGetAreaDetails(*area);
      if (!chosen && details && hasRoom(*details)) chosen = details;
    }
  }
  if (!chosen) {
    // For somebody of the story there is always a place.
    AreaLocationDetails* fallback = nullptr;
    for (const auto& details : m_allAreaDetails) {
      if (!takesCustomers(*details) || details->AllAvailableCustomerLocations.empty()) continue;
      if (!fallback) fallback = details.get();
      // The area with the most unallocated places wins, and the earlier one on a tie. Chance
      // decides only within the chosen area.
      if (hasRoom(*details) &&
          (!chosen || details->NumberUnallocatedLocations() > chosen->NumberUnallocatedLocations()))
        chosen = details.get();
    }
    // The fallback ignores the area's limit, but still needs a free place in an area that takes
    // customers.
    if (!chosen && !isForGenericCustomer) chosen = fallback;
  }
  if (!chosen) return nullptr;
  // The matching decrement is in PoolAllActiveGenericCustomers, not in Return.
  if (isForGenericCustomer) ++chosen->NumberGenericCustomersInArea;
  return chosen->GetNextCustomerLocation(m_random);
}

MapAreaDefinition* MapLocationModel::GetAreaForMarker(const MapSceneObjectDefinition& marker) const {
  // Goes by the marker's scene, so it answers for markers that are no customer places as well.
  const auto area = m_sceneToMapLookup.find(marker.m_scene.value());
  return area == m_sceneToMapLookup.end() ? nullptr : area->second;
}

AreaLocationDetails* MapLocationModel::TryGetAreaDetails(const MapAreaDefinition& area) {
  const auto found = std::ranges::find_if(m_allAreaDetails,
                                          [&](const auto& details) { return details->area.get() == &area; });
  return found == m_allAreaDetails.end() ? nullptr : found->get();
}

std::set<const MapSceneObjectDefinition*> MapLocationModel::disabledMarkers() {
  std::set<const MapSceneObjectDefinition*> disabled;
  for (const MapObjectDefinition* marker : m_reservedMarkerLookup) {
    if (const auto* place = dynamic_cast<const MapSceneObjectDefinition*>(marker)) disabled.insert(place);
  }
  for (const MapAreaDefinition* area : m_reservedAreaLookup) {
    const AreaLocationDetails* const details = TryGetAreaDetails(*area);
    // Areas closed to customers for good are left out, even if the configuration disables them
    // too.
    if (!details || contains(m_neverPutCustomersInAreas, area)) continue;
    for (const auto& location : details->AllCustomerLocations) disabled.insert(markerOf(*location));
  }
  return disabled;
}

AreaLocationDetails* MapLocationModel::detailsOf(const MapSceneObjectDefinition& marker) {
  const MapAreaDefinition* const area = GetAreaForMarker(marker);
  return area ? TryGetAreaDetails(*area) : nullptr;
}

void MapLocationModel::UseLocation(const MapSceneObjectDefinition& marker) {
  AreaLocationDetails* const details = detailsOf(marker);
  if (!details) return;
  auto& free = details->AllAvailableCustomerLocations;
  const auto location = find(free, marker);
  // A place that is not free is not counted again, so a repeated call changes nothing.
  if (location == free.end()) return;
  free.erase(location);
  ++details->CurrentLocationsUsed;
}

AreaLocationDetails* MapLocationModel::Return(const MapSceneObjectDefinition* marker) {
  AreaLocationDetails* const details = marker ? detailsOf(*marker) : nullptr;
  // Null tells the caller that nothing was given back, as for a reserved place or a closed area.
  if (!details || !takesCustomers(*details)) return nullptr;
  const auto location = find(details->AllCustomerLocations, *marker);
  if (location == details->AllCustomerLocations.end() || isReserved(**location)) return nullptr;
  auto& free = details->AllAvailableCustomerLocations;
  // Returning a place twice lowers the count once and adds no duplicate, yet the area is still
  // reported.
  if (find(free, *marker) == free.end()) {
    free.push_back(*location);
    --details->CurrentLocationsUsed;
  }
  return details;
}

}  // namespace mirrowen
