/*
 * Runs the people of the town: keeps the places for customers, sets up story characters, critics
 * and customers, and lets nameless ones fill in. CharacterHandlingTask first notes in
 * ProcessProgression which responder holds whom, places people in Construct, then subscribes to
 * events and queues loads in SecondaryConstruct. Events either change customers at once or set
 * flags in MapCustomerManager, which Update acts on when neither a board nor a scene is in the
 * way. GenericCustomersTask works on the same manager and does nothing per frame unless its
 * feature was enabled in Initialise.
 */
#include "meta/characters/CharacterTasks.h"

#include "board/grid/IGridHandler.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/map/CustomerConfiguration.h"
#include "content/data/shared/ContentDatabase.h"
#include "delivery/IPackageDownloadManager.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/characters/DisabledMarkerIndicator.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/MapManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static MapManager& map() { return Injection::Need<MapManager>(); }
static MapCustomerManager& customers() { return Injection::Need<MapCustomerManager>(); }
static MapLocationModel& locations() { return Injection::Need<MapLocationModel>(); }
static const CustomerConfig* activeCustomerConfig() {
  return Injection::Need<ProgressionManager>().GetActiveCustomerConfig();
}

// Also false while there is no MetaUpdateExecutor, which is why it is asked for with Get and not
// with Need.
static bool hasExecutors() {
  const auto* const executor = Injection::Get<MetaUpdateExecutor>();
  return executor && executor->hasExecutors();
}

bool obeyAboutCustomers(const std::string& command) {
  // Without a location model there is no town to change, so even a known command counts as not
  // understood.
  if (!Injection::Get<MapLocationModel>()) return false;
  if (command == "town full") {
    // A reference into the model, so the flip below changes the model itself and saying the
    // command twice brings the old state back.
    bool& isFull = locations().IsUseAllCustomerLocations_ForTestingOnly;
    isFull = !isFull;
    customers().ChangeCustomersNow();
    Log::MessageRelease(isFull ? "Customers take every place in the parts of town that the story has opened"
                               : "Customers come and go as usual");
  } else if (command == "town empty") {
    customers().PreventGenericCustomersForTesting();
    Log::MessageRelease("Nobody without a name comes to town until it is built anew");
  } else if (command == "town closed") {
    // The flag outlives this call: RearrangeCustomersOnMap reads it to draw the marks anew after
    // each change of places.
    bool& isMarked = locations().IsHighlightDisabledMarkersForTesting;
    isMarked = !isMarked;
    isMarked ? DisabledMarkerIndicator::ShowAll() : DisabledMarkerIndicator::HideAll();
    Log::MessageRelease(!isMarked ? "Places where nobody may stand are marked no more"
                        : locations().disabledMarkers().empty()
                            ? "Nothing is marked: nobody is kept from any place now"
                            : "Places where nobody may stand are marked");
  } else {
    return false;
  }
  return true;
}

// Somebody of the story may stand there already: so all places are given out anew.
static void letCustomersIn(const MapArea& area) {
  // Customers change only if the model answers true. This matters because the end of each cutscene
  // asks this for every area, not just for one newly opened.
  if (locations().OnMapAreaAvailable(area)) customers().ChangeCustomersNow();
}

void MapLocationUpdateTask::Construct() {
  auto& upgrades = Injection::Need<MapUpgradeManager>();
  // The lookup starts from the areas, upgrades and customer configuration as they are now. The
  // handlers added below then pass on only what changes later.
  customers().GenerateLookup(
      map().areaIndex().GetAllObjects(), upgrades.GenerateActiveUpgradeList(), activeCustomerConfig());
  upgrades.onMapUpgradeAddedOrUpdate.add(
      *this, [](const MapUpgradeDefinition& upgrade) { locations().OnMapUpgradeAdded(upgrade); });
  map().areaIndex().onMapAreaAvailable.add(*this, [](MapArea& area) { letCustomersIn(area); });
  hearMeta<ProgressionChangedEvent>(*this, [](const ProgressionChangedEvent& event) {
    const auto* const node = dynamic_cast<const AbstractStoryProgressionNode*>(event.node.get());
    // A node that is not part of the story turns to null in the cast and is passed over.
    if (node && locations().ProcessProgressionChange(*node)) customers().ChangeCustomersNow();
  });
}

// What the story says goes before what levels say, and what comes later before what came first.
void CharacterHandlingTask::ProcessProgression() {
  const auto& progression = Injection::Need<ProgressionManager>();
  // Each step overwrites activeResponder, so the last one written holds. If somebody has one
  // responder from the player level and two from the story, they go in that order and the second
  // of the story remains. Swapping the timelines would let levels win over the story. Nobody is
  // loaded here.
  for (const ProgressionTimeline* timeline :
       {static_cast<const ProgressionTimeline*>(progression.playerLevel()),
        static_cast<const ProgressionTimeline*>(progression.storyProgressionPath())}) {
    if (!timeline) continue;
    for (const auto& responder : timeline->responders.GetActiveResponders<CharacterPoseResponder>()) {
      CharacterDefinition* const character =
          responder->content() ? responder->content()->m_character.value() : nullptr;
      if (character) map().characterIndex().GetOrCreate(*character).first.activeResponder = responder;
    }
  }
}

// They come to the area of an event that awaits players at the end of the story, for as long as that is on.
static void refreshCritics() {
  // Stays null when no such event is running, and the critics are refreshed with null then too.
  // The first event that names an area decides; one without an area lets the next be tried.
  const MapAreaDefinition* area = nullptr;
  for (const ILiveOpEvent* event : RunningEvents()) {
    if (!area && event->isEndOfContentEvent() && event->IsRunningEventLogic())
      area = event->eventDefinition().m_mapArea.value();
  }
  map().criticIndex().RefreshValidCritics(area);
}

void CharacterHandlingTask::Construct() {
  // Story characters, critics and dynamic characters have to be set up before
  // RearrangeCustomersOnMap, which collects the markers they use. Run earlier, it would not see
  // those places as taken.
  map().characterIndex().SetupUnlockedCharacters();
  refreshCritics();
  Injection::Need<ILiveOpsManager>().onEventChange.add(*this, [](const ILiveOpEvent& event) {
    // It does not matter whether the event began or ended, as refreshCritics goes through all
    // running events again.
    if (event.isEndOfContentEvent()) refreshCritics();
  });
  map().dynamicCharacterIndex().RefreshValidCharacters();
  RearrangeCustomersOnMap();
}

void CharacterHandlingTask::SecondaryConstruct() {
  // Only noted here. The change itself waits until the board has closed and Update runs again.
  hearMeta<OrderCompletedEvent>(*this, [](const auto&) { customers().IsChangeCustomersNeeded = true; });
  hearMeta<CutsceneStartedEvent>(*this,
                                 [](const auto&) { map().dynamicCharacterIndex().HideAllCharacters(false); });
  hearMeta<CutsceneEndedEvent>(*this, [](const auto&) {
    map().dynamicCharacterIndex().RestoreAll();
    map().dynamicCharacterIndex().RefreshValidCharacters();
    map().customerIndex().RestoreAllCharacters();
    customers().UnpauseAllGenericCustomers();
    // Where an area has just been opened, people come at once.
    for (const auto& area : map().areaIndex().GetAllObjects()) letCustomersIn(*area);
  });
  auto& board = Injection::Need<IGridHandler>();
  board.onHandlerReady.add(*this, [this](IGridHandler&) { onBoardOpened(); });
  board.onHandlerDisabled.add(*this, [this](IGridHandler&) { onBoardClosed(); });
  // Puts into the queue those who would be seen first: placed, not loaded yet and within view by
  // the camera flag. Others are skipped, and so is anybody whose loadItem() is null.
  const MapCharacterIndex* const kinds[] = {
      &map().characterIndex(), &map().customerIndex(), &map().criticIndex(), &map().dynamicCharacterIndex()};
  for (const MapCharacterIndex* kind : kinds) {
    for (const auto& character : kind->GetAllObjects()) {
      if (!character->isPlaced() || character->loadState() != LoadState::Unloaded ||
          !character->CheckCameraHandlerFlag(VisibleFlag))
        continue;
      if (AbstractQueueItem* item = character->loadItem()) m_moduleLoadQueue->Add(Ref(item));
    }
  }
}

// Update sets this in each frame that it is not held back, so it is cleared only when the task
// ends.
void CharacterHandlingTask::Exit() { customers().isTownWatched = false; }

void CharacterHandlingTask::onBoardOpened() {
  // From here on Update returns early, so nobody is rearranged and no visibility is refreshed
  // until onBoardClosed.
  m_isCoreGameRunning = true;
  // Those of a scene that has begun meanwhile stay: the board closes for it.
  if (!hasExecutors()) map().characterIndex().HideAllCharacters(false);
  map().customerIndex().PauseAllCharacters();
  customers().PauseAllGenericCustomers();
}

void CharacterHandlingTask::onBoardClosed() {
  m_isCoreGameRunning = false;
  // A scene that has begun meanwhile shows only those who take part.
  if (!hasExecutors()) map().characterIndex().RestoreAllCharacters();
  map().customerIndex().UnpauseAllCharacters();
  // Set at each closing, whether or not an order was served. RearrangeCustomersOnMapIfNeeded looks
  // at the other flag to tell the two cases apart.
  customers().IsGoodTimeToChangeCustomers = true;
}

// Everybody leaves first, and only then it is settled who may stand where: so no place is lost.
void CharacterHandlingTask::RearrangeCustomersOnMap() {
  const CustomerConfig* const config = activeCustomerConfig();
  map().customerIndex().DeactivateAll();
  customers().PoolAllActiveGenericCustomers();
  customers().ApplyCustomerConfigRestrictions(config);
  // Gathers the markers of story characters, critics and dynamic characters. Customers are not
  // asked, since they were all deactivated above and their places can be given out again.
  std::vector<MapSceneObjectDefinition*> stillUsed = map().characterIndex().usedMarkers();
  for (const MapCharacterIndex* kind :
       {static_cast<const MapCharacterIndex*>(&map().criticIndex()),
        static_cast<const MapCharacterIndex*>(&map().dynamicCharacterIndex())}) {
    for (MapSceneObjectDefinition* marker : kind->usedMarkers()) stillUsed.push_back(marker);
  }
  // The order counts: places are returned with the full list of those still in use, then the
  // available ones are worked out, and only then are customers chosen for them. Unloading comes
  // last, so it goes by the new choice and not by the old one.
  locations().ReturnAll(stillUsed);
  locations().RefreshAvailableCustomerLocations();
  map().customerIndex().RegenerateCustomers(config);
  map().customerIndex().UnloadUnusedCharacters();
  // The closed places may have changed with the configuration. ShowAll removes the old marks
  // before it draws new ones.
  if (locations().IsHighlightDisabledMarkersForTesting) DisabledMarkerIndicator::ShowAll();
}

void CharacterHandlingTask::RearrangeCustomersOnMapIfNeeded() {
  // Both flags are needed, and the first is used up either way. Order served, board closed: both
  // are true, the next Update rearranges and both are false. Board closed without an order: the
  // first is cleared and nothing moves, so an order served later waits for the next closing.
  if (!std::exchange(customers().IsGoodTimeToChangeCustomers, false)) return;
  if (std::exchange(customers().IsChangeCustomersNeeded, false)) RearrangeCustomersOnMap();
}

void CharacterHandlingTask::Update() {
  // The flags are not touched on this way out, so a change that falls due during a scene is made
  // in the first frame after it.
  if (hasExecutors() || m_isCoreGameRunning) return;
  customers().isTownWatched = true;
  RearrangeCustomersOnMapIfNeeded();
  for (const MapCharacterIndex* kind :
       {static_cast<const MapCharacterIndex*>(&map().characterIndex()),
        static_cast<const MapCharacterIndex*>(&map().customerIndex()),
        static_cast<const MapCharacterIndex*>(&map().criticIndex()),
        static_cast<const MapCharacterIndex*>(&map().dynamicCharacterIndex())}) {
    for (const auto& character : kind->GetAllObjects()) character->UpdateVisibility();
  }
  for (const auto& customer : customers().ActiveGenericCustomers()) customer->UpdateVisibility();
  // Finishes what CharacterResponderProcessor::Deactivate began: story characters who are no
  // longer used are unloaded here, a frame or more later.
  map().characterIndex().UnloadUnusedCharacters();
}

void GenericCustomersTask::Initialise() {
  GameFeature* const feature =
      Injection::Need<FeatureModel>().GetFeature(GameFeature::Content_GenericCustomers);
  const GenericCustomerDefinition* const settings = CMS::content()->m_genericCustomer.get();
  if (!feature || !settings) return;
  // Subscribed before the checks below, so it is there even if the feature is off now. It acts
  // only on switching off: a feature that comes on later does not enable customers through this
  // handler.
  feature->onActiveChanged.add(*this, [](GameFeature& changed) {
    if (changed.IsActive() || !customers().IsGenericCustomersEnabled) return;
    Log::MessageRelease("GenericCustomers::Disabling Feature : Generic Customers");
    customers().ReturnAllCustomers();
    customers().IsGenericCustomersEnabled = false;
  });
  const auto* const packages = Injection::Get<IPackageDownloadManager>();
  // Without a package manager nothing counts as missing. With one, assets that are absent or still
  // to be downloaded keep the customers off.
  const bool isMissing = packages && (packages->IsItemPendingAssetDownload(*settings) ||
                                      packages->IsItemMissingAssets(*settings));
  if (!feature->IsActive() || isMissing) return;
  Log::MessageRelease("GenericCustomer::InitialiseGenericCustomersTask:Activating generic customers");
  customers().IsGenericCustomersEnabled = true;
}

void GenericCustomersTask::SecondaryConstruct() { customers().PopulateLocationsWithCharacters(); }

void GenericCustomersTask::Update() {
  if (!customers().IsGenericCustomersEnabled) return;
  customers().PopulateLocationsWithCharacters();
  animate();
}

// Keeps at most one nod going. The one who nods is remembered in m_animatedCharacter until they
// are done, then either a pause starts or somebody else is picked.
void GenericCustomersTask::animate() {
  constexpr float maxBlinkPause = 2;
  auto* const animated = dynamic_cast<GenericCustomer*>(m_animatedCharacter.get());
  if (GenericCustomerReskin* look = animated ? animated->reskinObject() : nullptr) {
    // Waits for the nod to end, but only while its customer is loaded and in view and no scene
    // plays. Otherwise the animation is reset at once, so it is not left halfway.
    if (!hasExecutors() && animated->isLoadedAndVisible() && !look->IsAnimationComplete()) return;
    look->ResetAnimation();
  }
  m_animatedCharacter = nullptr;
  const std::vector<GenericCustomer*> visible = customers().visibleGenericCharacters();
  if (hasExecutors() || visible.empty()) return;
  // The pause runs down only while somebody is visible and no scene plays.
  if (m_blinkPauseTimeout > 0) {
    m_blinkPauseTimeout -= float(Injection::Need<World>().time.delta);
    return;
  }
  Random chance = Random::unpredictable();
  // The fewer are in view, the likelier a pause of two seconds: 0.5 for one, 0.25 for two, about
  // 0.17 for three, and none from four on. So a lone customer does not nod without a break.
  const float pauseProbability = visible.size() > 3 ? 0 : 0.5f / float(visible.size());
  if (chance.unit() < pauseProbability) {
    m_blinkPauseTimeout = maxBlinkPause;
    return;
  }
  GenericCustomer* const chosen = visible[size_t(chance.between(0, int32_t(visible.size())))];
  // Without a reskin object nobody is remembered, and the next frame draws again.
  if (!chosen->reskinObject()) return;
  chosen->reskinObject()->DoAnimation();
  m_animatedCharacter = chosen;
}

void GenericCustomersTask::Dispose() {
  // The same two steps as when the feature goes off, so nobody is left standing and Update does
  // nothing afterwards.
  customers().ReturnAllCustomers();
  customers().IsGenericCustomersEnabled = false;
}

}  // namespace mirrowen
