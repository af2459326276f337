/*
 * Decides who stands where in town, for story characters, customers, critics and event characters,
 * each kind in an index of its own. The indexes share the map's markers through isFree, take and
 * leave: a place is given up with leave, checked with isFree, and claimed with take before it is
 * stored in activeMarker. Customers rank lowest, since the others may take a marker from them.
 * People who lose their place are hidden first and unloaded later, so that those chosen again in
 * the same round keep their body.
 */
#include "meta/characters/MapCharacterIndexes.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/shared/ContentDatabase.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/characters/MapCharacterController.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/characters/MetaDynamicCharacterManager.h"

namespace mirrowen {

// Null for an empty reference as well as for a map object of another kind, so callers have one
// check for both.
static MapSceneObjectDefinition* markerOf(const VeskItemReference<MapObjectDefinition>& reference) {
  return dynamic_cast<MapSceneObjectDefinition*>(reference.value());
}

template <class Item>
static const Item* anyOf(const std::vector<Ref<Item>>& items, Random& random) {
  // The upper bound is left out of the draw, so the size of the list can be passed as it is.
  return items.empty() ? nullptr : items[size_t(random.between(0, int32_t(items.size())))].get();
}

// The one that holds already, where it is among them.
template <class Item, class Holds>
static const Item* sameOrAny(const std::vector<Ref<Item>>& items, Random& random, Holds holds) {
  const auto same = std::ranges::find_if(items, holds);
  // An empty list gives null here too, through anyOf.
  return same == items.end() ? anyOf(items, random) : same->get();
}

static void erase(std::vector<Weak<MapCharacter>>& list, const MapCharacter& character) {
  // Entries whose character no longer exists are swept out along the way.
  std::erase_if(list, [&](const auto& item) { return !item || item.get() == &character; });
}

void MapCharacterIndex::ClearAllReservedCharacters() {
  for (const auto& character : GetAllObjects()) character->ClearReservedAll();
}

void MapCharacterIndex::SetAnimationsActive(bool shouldBeActive) {
  for (const auto& character : GetAllObjects()) {
    // Paused or hidden people are passed over. Waking their animators here would undo what
    // PauseCharacter did.
    if (!character->isLoadedAndVisible()) continue;
    CharacterAnimator* const animator = character->characterController()->m_characterAnimator.get();
    if (animator) shouldBeActive ? animator->Unpause() : animator->Pause();
  }
}

std::vector<MapSceneObjectDefinition*> MapCharacterIndex::usedMarkers() const {
  std::vector<MapSceneObjectDefinition*> markers;
  for (const auto& character : GetAllObjects()) {
    if (character->activeMarker) markers.push_back(character->activeMarker.get());
  }
  return markers;
}

bool MapCharacterIndex::isFree(const MapSceneObjectDefinition& marker) {
  const auto& map = Injection::Need<MapManager>();
  // Customers are missing on purpose of the rule: a marker with a customer on it still counts as
  // free, and take makes the customer go.
  const MapCharacterIndex* const kinds[] = {
      &map.characterIndex(), &map.criticIndex(), &map.dynamicCharacterIndex()};
  return std::ranges::none_of(kinds,
                              [&](const auto* kind) { return contains(kind->usedMarkers(), &marker); });
}

// To be called before the marker is stored in the new character. Customers are looked for in two
// places, the customer index and the generic customers of the manager, and one on this marker is
// enough to have the customers changed.
void MapCharacterIndex::take(const MapSceneObjectDefinition& marker) {
  Injection::Need<MapLocationModel>().UseLocation(marker);
  auto& customers = Injection::Need<MapCustomerManager>();
  const bool isCustomerThere =
      contains(Injection::Need<MapManager>().customerIndex().usedMarkers(), &marker) ||
      std::ranges::any_of(customers.ActiveGenericCustomers(),
                          [&](const auto& customer) { return customer->activeMarker.get() == &marker; });
  if (isCustomerThere) customers.ChangeCustomersNow();
}

void MapCharacterIndex::leave(MapCharacter& character) {
  // Told first, while activeMarker still says which place is being given up.
  Injection::Need<MapCustomerManager>().CharacterDeactivated(character);
  character.activeMarker = nullptr;
}

// --- of the story

bool MapManagerCharacterIndex::CheckResponderConditions(const MapCharacter& mapCharacter) const {
  const CharacterDefinition* const character = mapCharacter.definition();
  // Without a responder the story has nothing to say about them, so they are not present. The two
  // deprecated conditions count as not met.
  if (!mapCharacter.activeResponder || !character) return false;
  switch (character->m_presenceCondition) {
    case CharacterPresenceCondition::ShowForFeedTheDog:
      Log::Error("Character ShowForFeedTheDog deprecated. " + character->id());
      return false;
    case CharacterPresenceCondition::ShowForDailyQuest:
      Log::Error("Character ShowForDailyQuest deprecated. " + character->id());
      return false;
    case CharacterPresenceCondition::AlwaysShow:
      break;
  }
  return true;
}

void MapManagerCharacterIndex::SetupUnlockedCharacters() {
  m_charactersToUnload.clear();
  // Markers are cleared for everybody before anyone is placed. Otherwise a character could be kept
  // from a marker by one who is about to leave it.
  HideAllCharacters(true);
  for (const auto& character : GetAllObjects()) {
    if (CheckResponderConditions(*character)) {
      ActivateCharacter(*character);
    } else {
      MapCharacter* const customer =
          Injection::Need<MapManager>().customerIndex().GetObject(*character->definition());
      // The same person may also come by as a customer. The customer then goes on in this body,
      // which has to happen before it is unloaded below.
      if (customer && customer->isPlaced()) customer->ComeFrom(*character);
      m_charactersToUnload.emplace_back(character);
    }
  }
  UnloadUnusedCharacters();
}

void MapManagerCharacterIndex::ActivateCharacter(MapCharacter& mapCharacter) {
  const auto* const content =
      mapCharacter.activeResponder ? mapCharacter.activeResponder->content() : nullptr;
  if (!content) return;
  std::vector<Ref<CharacterIdleConfig>> candidates;
  for (const auto& config : content->m_configList) {
    if (!config) continue;
    const auto* const marker = markerOf(config->m_position);
    const bool isOwn = marker && mapCharacter.activeMarker.get() == marker;
    // A raw position needs no marker and is not checked for others. The character's own marker has
    // to be let through explicitly, since isFree would find it taken by the character itself.
    if (config->m_useRawPosition || (marker && (isOwn || isFree(*marker)))) candidates.push_back(config);
  }
  if (const CharacterIdleConfig* config = anyOf(candidates, m_random))
    ActivateCharacter(mapCharacter, *config);
}

void MapManagerCharacterIndex::ActivateCharacter(MapCharacter& mapCharacter,
                                                 const CharacterIdleConfig& config) {
  MapSceneObjectDefinition* const marker = markerOf(config.m_position);
  const CharacterIdlePose* const pose = anyOf(config.m_poseList, m_random);
  // The old place is given up before the new one is taken, so the character never holds two, even
  // when both are the same marker.
  leave(mapCharacter);
  mapCharacter.setDirection(config.m_direction);
  mapCharacter.isPlacedWithRawPositionData = config.m_useRawPosition;
  if (config.m_useRawPosition) {
    mapCharacter.setPosition(config.m_rawPosition);
  } else if (marker) {
    take(*marker);
    mapCharacter.activeMarker = marker;
    mapCharacter.setPosition(positionOf(*marker));
  }
  // Without a pose in the list the name is empty, which clears the pose and leaves the figure
  // idle.
  mapCharacter.SetPose(pose ? pose->m_pose : std::string(), false, &CharacterAnimator::s_NoBlend, false);
  mapCharacter.Show();
  // Somebody set aside by DeactivateCharacter and placed again before the unloading keeps their
  // body.
  erase(m_charactersToUnload, mapCharacter);
}

void MapManagerCharacterIndex::DeactivateCharacter(MapCharacter& mapCharacter) {
  leave(mapCharacter);
  // Both kinds of place must go, or isPlaced would still hold and RestoreAllCharacters would bring
  // them back.
  mapCharacter.isPlacedWithRawPositionData = false;
  mapCharacter.Hide();
  m_charactersToUnload.emplace_back(&mapCharacter);
}

void MapManagerCharacterIndex::UnloadCharacter(MapCharacter& mapCharacter) {
  leave(mapCharacter);
  erase(m_charactersToUnload, mapCharacter);
  mapCharacter.Unload();
}

void MapManagerCharacterIndex::UnloadUnusedCharacters() {
  // The list is taken out first, because UnloadCharacter erases from m_charactersToUnload, which
  // would upset a loop over it.
  for (const auto& character : std::exchange(m_charactersToUnload, {})) {
    if (character) UnloadCharacter(*character);
  }
}

void MapManagerCharacterIndex::HideAllCharacters(bool clearMarker) {
  for (const auto& character : GetAllObjects()) {
    // Only the marker is cleared. Somebody at a raw position still counts as placed and comes back
    // with RestoreAllCharacters.
    if (clearMarker) leave(*character);
    character->Hide();
  }
}

void MapManagerCharacterIndex::RestoreAllCharacters() {
  for (const auto& character : GetAllObjects()) {
    if (character->isPlaced()) character->Show();
  }
}

void MapManagerCharacterIndex::SetAllCharactersToNeutral() {
  for (const auto& character : GetAllObjects()) {
    const auto* const body = character->characterController();
    if (!body || !body->m_characterAnimator) continue;
    // SetPose reaches the body only while it is shown and not paused, so the animator is also told
    // directly below. The empty pose is remembered for later.
    character->SetPose({}, false, &CharacterAnimator::s_NoBlend, false);
    body->m_characterAnimator->SetIdle(&CharacterAnimator::s_NoBlend);
    body->m_characterAnimator->JumpToIntroEnd();
  }
}

// --- customers

void MapManagerCustomerIndex::RegenerateCustomers(const CustomerConfig* currentConfig) {
  m_charactersToUnload.clear();
  const CustomerConfig* const content = CMS::content()->m_customerConfig.get();
  std::vector<CharacterDefinition*> pool;
  if (content) pool = ExtractValues(content->m_customers);
  // Empty references are dropped before counting, since the loop below dereferences what it draws.
  std::erase(pool, nullptr);
  size_t count = pool.size();
  if (currentConfig) {
    for (const CharacterDefinition* disabled : ExtractValues(currentConfig->m_disabledCustomers))
      std::erase(pool, disabled);
    count = pool.size();
    // The lower bound of 0 comes before the cast, as a negative limit would turn into a huge
    // size_t. With 8 customers, 2 of them disabled, and a limit of 5, count is min(6, 5) = 5.
    if (currentConfig->m_isLimitCustomers)
      count = std::min(count, size_t(std::max(currentConfig->m_maxCustomersPresent, 0)));
  }
  // Everybody active gives up their marker and is listed for unloading. Who is drawn again is
  // struck off that list further down and keeps their body.
  for (const auto& customer : std::exchange(m_allActiveCustomers, {})) {
    if (!customer) continue;
    leave(*customer);
    customer->Hide();
    m_charactersToUnload.push_back(customer);
  }
  for (; count > 0; --count) {
    // The pool can't run dry: count starts no higher than its size, and each round takes one from
    // both. Erasing the entry keeps it from being drawn twice.
    const auto chosen = pool.begin() + m_random.between(0, int32_t(pool.size()));
    MapCharacter& customer = GetOrCreate(**chosen).first;
    pool.erase(chosen);
    if (customer.activeMarker) continue;  // stands in the content's list more than once
    SetCustomerPosition(customer);
    // Also holds for a customer who found no location: they stay hidden, but count as active until
    // the next round.
    m_allActiveCustomers.emplace_back(&customer);
    erase(m_charactersToUnload, customer);
  }
}

void MapManagerCustomerIndex::SetCustomerPosition(MapCharacter& mapCharacter) {
  const Ref<CustomerLocation> location = Injection::Need<MapLocationModel>().GetRandomLocation(false);
  MapSceneObjectDefinition* const marker = location ? markerOf(location->m_marker) : nullptr;
  // A position of all zeros is taken to mean that the marker has none, and the customer is not
  // placed or shown.
  if (!marker || positionOf(*marker) == Vector3()) return;
  mapCharacter.SetCustomerToMarker(*marker, positionOf(*marker), location->m_facing);
  mapCharacter.Show();
}

void MapManagerCustomerIndex::HideAllCharacters(bool clearMarker) {
  for (const auto& customer : m_allActiveCustomers) {
    if (!customer) continue;
    if (clearMarker) leave(*customer);
    customer->Hide();
  }
}

void MapManagerCustomerIndex::RestoreAllCharacters() {
  for (const auto& customer : m_allActiveCustomers) {
    if (customer && customer->isPlaced()) customer->Show();
  }
}

// Pausing leaves them shown, unlike HideAllCharacters, so UnpauseAllCharacters only has to ask
// UpdateVisibility, which brings back those near the camera.
void MapManagerCustomerIndex::PauseAllCharacters() {
  for (const auto& customer : m_allActiveCustomers) {
    if (customer && customer->isCharacterOnMap()) customer->PauseCharacter();
  }
}

void MapManagerCustomerIndex::UnpauseAllCharacters() {
  for (const auto& customer : m_allActiveCustomers) {
    if (customer) customer->UpdateVisibility();
  }
}

void MapManagerCustomerIndex::DeactivateAll() {
  for (const auto& customer : m_allActiveCustomers) {
    if (!customer) continue;
    // The marker goes first: PauseCharacter sees that they have no place any more and lets them
    // walk off instead of vanish.
    leave(*customer);
    customer->PauseCharacter();
  }
}

void MapManagerCustomerIndex::UnloadUnusedCharacters() {
  for (const auto& customer : std::exchange(m_charactersToUnload, {})) {
    // No leave is needed here, as RegenerateCustomers gave up their markers when it listed them.
    if (customer) customer->Unload();
  }
}

// --- critics

void MapManagerCriticIndex::RefreshValidCritics(const MapAreaDefinition* mapArea) {
  const CriticConfig* const content = CMS::content()->m_criticConfig.get();
  // Without an area or a configuration there is no place for critics, and those from before are
  // unloaded.
  if (!mapArea || !content) return UnloadAllCritics();
  for (CharacterDefinition* critic : ExtractValues(content->m_critics)) {
    if (critic) GetOrCreate(*critic);
  }
  // One iterator serves all critics, so each location is looked at once. With A taken and B and C
  // free, the first critic without a marker gets B, the second C, and a third stays without a
  // place.
  auto free = mapArea->m_customerLocations.begin();
  for (const auto& critic : GetAllObjects()) {
    // Who already has a marker keeps it and uses up none of the locations.
    if (critic->activeMarker) {
      critic->Show();
      continue;
    }
    for (; free != mapArea->m_customerLocations.end() && !critic->activeMarker; ++free) {
      MapSceneObjectDefinition* const marker = *free ? markerOf((*free)->m_marker) : nullptr;
      if (!marker || positionOf(*marker) == Vector3() || !isFree(*marker)) continue;
      take(*marker);
      critic->SetCustomerToMarker(*marker, positionOf(*marker), (*free)->m_facing);
      critic->Show();
    }
  }
}

void MapManagerCriticIndex::UnloadAllCritics() {
  for (const auto& critic : GetAllObjects()) {
    // The marker is given up before hiding, so others can have it and the critic no longer counts
    // as placed.
    leave(*critic);
    critic->Hide();
    critic->Unload();
  }
}

void MapManagerCriticIndex::HideAllCharacters(bool clearMarker) {
  for (const auto& critic : GetAllObjects()) {
    if (clearMarker) leave(*critic);
    critic->Hide();
  }
}

// --- of live events

MapManagerDynamicCharacterIndex::MapManagerDynamicCharacterIndex() {
  // The manager of event characters has to exist before this index is made. From then on each of
  // its updates places the characters anew.
  Injection::Need<MetaDynamicCharacterManager>().onCharactersUpdated.add(
      *this, [this] { RefreshValidCharacters(); });
}

void MapManagerDynamicCharacterIndex::RefreshValidCharacters() {
  const auto& events = Injection::Need<MetaDynamicCharacterManager>();
  std::vector<Ref<MapCharacter>> unused;
  for (const auto& character : GetAllObjects()) {
    // Who is reserved for a scene keeps place, pose and body, whatever the events say.
    if (character->isReserved()) continue;
    // This clears the marker but not the position, which the search below uses to find the old
    // place again. Everybody leaves before anyone is placed, so they don't block their own
    // markers.
    leave(*character);
    character->Hide();
    unused.push_back(character);
  }
  for (const DynamicMapCharacterConfig* config : events.GetActiveConfigs()) {
    CharacterDefinition* const definition = config->m_character.value();
    if (!definition) continue;
    std::vector<Ref<CustomerLocation>> free;
    for (const auto& location : config->m_markers) {
      const auto* const marker = location ? markerOf(location->m_marker) : nullptr;
      // Only locations with a marker get in, which is why markerOf can be dereferenced without a
      // check further down.
      if (marker && isFree(*marker)) free.push_back(location);
    }
    MapCharacter& character = GetOrCreate(*definition).first;
    // Each point that the player earns changes an event, and nobody goes elsewhere for that.
    const CustomerLocation* const location = sameOrAny(free, m_random, [&](const auto& place) {
      return positionOf(*markerOf(place->m_marker)) == character.position();
    });
    // With no free location the character stays in the unused list, hidden, and is unloaded at the
    // end.
    if (!location || character.isReserved()) continue;
    MapSceneObjectDefinition& marker = *markerOf(location->m_marker);
    take(marker);
    character.SetCustomerToMarker(marker, positionOf(marker), location->m_facing);
    character.Show();
    // The pose is kept by the same rule as the place: the one held now wins if the list still has
    // it, otherwise one is drawn.
    const CharacterIdlePose* const pose = sameOrAny(config->m_poses, m_random, [&](const auto& taken) {
      return taken && taken->m_pose == character.pose();
    });
    character.SetPose(pose ? pose->m_pose : std::string(), false, &CharacterAnimator::s_NoBlend, false);
    std::erase_if(unused, [&](const auto& item) { return item.get() == &character; });
  }
  // Unloading waits until all configurations are through, so who was placed again keeps their
  // body.
  for (const auto& character : unused) character->Unload();
}

void MapManagerDynamicCharacterIndex::HideAllCharacters(bool clearMarker) {
  for (const auto& character : GetAllObjects()) {
    if (character->isReserved()) continue;
    if (clearMarker) leave(*character);
    // Paused, not hidden: they still count as on the map, and that is how RestoreAll finds them.
    character->PauseCharacter();
  }
}

void MapManagerDynamicCharacterIndex::RestoreAll() {
  for (const auto& character : GetAllObjects()) {
    // Forced, so visibility, animator, behaviour and facing are set again even for those not
    // marked as paused. The camera is not asked.
    if (character->isCharacterOnMap()) character->UnpauseCharacter(true);
  }
}

}  // namespace mirrowen
