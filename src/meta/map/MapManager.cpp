/*
 * Finds or makes one object for each content definition, and ties areas to their scenes. Making an
 * area also makes its unlocked scene and its marker scene in the scene index, and
 * EvaluateConditions later shows, hides and unlocks what depends on conditions. Initialize has to
 * run before the accessors that return references, as these dereference what it made. Destroy
 * tells its listeners first, then lets go of people, their container and the scenes.
 */
#include "meta/map/MapManager.h"

#include "foundation/Injection.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/map/MapPicture.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// Passes on the event of the single scene, so that one listener at the index hears of scenes made
// later too.
void MapManagerSceneIndex::ProcessNewItem(MapScene& scene) {
  scene.onLoadedAndSetupComplete.add(*this, [this](MapScene& loaded) { onMapSceneLoaded.raise(loaded); });
}

void MapManagerSceneIndex::ClearAllReservedScenes() {
  for (const Ref<MapScene>& scene : GetAllObjects()) scene->ClearReservedAll();
}

void MapManagerSceneIndex::RemoveScene(const MapSceneDefinition& definition) {
  // Scenes that have finished unloading are let go here, at the next removal, and not at the
  // moment when they finish.
  std::erase_if(m_leaving, [](const auto& scene) { return scene->loadState() == LoadState::Unloaded; });
  // A reference of its own: remove() drops both that the index holds, and Unload still needs the
  // scene.
  const Ref<MapScene> scene(GetObject(definition));
  if (!scene || !scene->isAvailable()) return;
  m_leaving.push_back(scene);
  // From here on GetOrCreate makes a fresh scene for this definition, even while the old one is
  // still unloading.
  remove(definition);
  scene->Unload();
}

// Runs before GetOrCreate stores the area: until it returns, GetObject does not find it, so
// listeners have to use the reference they are given.
void MapManagerAreaIndex::ProcessNewItem(MapArea& area) {
  MapManagerSceneIndex& scenes = Injection::Need<MapManager>().sceneIndex();
  const MapAreaDefinition& definition = *area.definition();
  const auto sceneOf = [&](const VeskItemReference<MapSceneDefinition>& reference, MapScene::SceneType type) {
    MapSceneDefinition* const row = reference.value();
    if (!row || row->m_isEmpty) return std::pair<MapScene*, bool>(nullptr, false);
    const auto [scene, isNew] = scenes.GetOrCreate(*row);
    if (isNew) scene.SetMapArea(area, type);
    return std::pair(&scene, isNew);
  };
  const auto [unlocked, isUnlockedNew] =
      sceneOf(definition.m_unlockedScene, MapScene::SceneType::AreaUnlocked);
  if (const auto* conditional = dynamic_cast<const ConditionalMapAreaDefinition*>(&definition);
      conditional && isUnlockedNew) {
    const bool isThere =
        DataConditionalResolver::Instance().Resolve(conditional->m_loadConditions, ResolveLogic::All);
    isThere ? unlocked->Show() : unlocked->Hide();
  }
  const auto [marker, isMarkerNew] = sceneOf(definition.m_markerScene, MapScene::SceneType::AreaMarker);
  area.setScenes(unlocked, marker);
  if (isMarkerNew && !area.isLocked()) onMapAreaAvailable.raise(area);
}

// Goes over a copy of the list, as listeners may make further areas meanwhile. An area can be
// unlocked here, but is not locked again.
void MapManagerAreaIndex::EvaluateConditions() {
  DataConditionalResolver& conditions = DataConditionalResolver::Instance();
  for (const Ref<MapArea>& area : GetAllObjects()) {
    const auto* definition = dynamic_cast<const ConditionalMapAreaDefinition*>(area->definition());
    if (!definition || definition->m_loadConditions.empty()) continue;
    MapScene* const scene = area->unlockedScene();
    if (conditions.Resolve(definition->m_loadConditions, ResolveLogic::All)) {
      if (scene && !scene->isShown()) scene->Show();
      if (area->isLocked() && conditions.ResolveNotEmpty(definition->m_unlockConditions, ResolveLogic::All)) {
        area->SetIsLocked(false, definition->m_animateUnlock);
        onMapAreaAvailable.raise(*area);
      }
    } else if (scene && scene->isShown()) {
      scene->Hide();
    }
    if (scene) scene->UpdateLoadState();
  }
}

MapManager::MapManager() = default;
MapManager::~MapManager() = default;

void MapManager::Initialize() {
  m_sectionIndex = make<MapManagerSectionIndex>();
  m_areaIndex = make<MapManagerAreaIndex>();
  m_sceneIndex = make<MapManagerSceneIndex>();
  m_characterIndex = make<MapManagerCharacterIndex>();
  m_customerIndex = make<MapManagerCustomerIndex>();
  m_criticIndex = make<MapManagerCriticIndex>();
  m_dynamicCharacterIndex = make<MapManagerDynamicCharacterIndex>();
}

// People of a live event are just looked up; the one of the story is made if there is none yet.
MapCharacter& MapManager::GetMapCharacterForCutscene(CharacterDefinition& definition) const {
  MapCharacter* guest = m_dynamicCharacterIndex->GetObject(definition);
  return guest ? *guest : m_characterIndex->GetOrCreate(definition).first;
}

SceneObject* MapManager::characterContainer() {
  // Those of a running event may be wanted before the town is there.
  auto* const picture = Injection::Get<MapPicture>();
  // Made at the first call that finds the picture; before that, callers get null.
  if (!m_characterContainer && picture && !m_isDestroyed)
    m_characterContainer = &picture->object().createChild("Character Container Bounds");
  return m_characterContainer.get();
}

MapManagerCharacterIndex& MapManager::characterIndex() const { return *m_characterIndex; }
MapManagerCustomerIndex& MapManager::customerIndex() const { return *m_customerIndex; }
MapManagerCriticIndex& MapManager::criticIndex() const { return *m_criticIndex; }
MapManagerDynamicCharacterIndex& MapManager::dynamicCharacterIndex() const {
  return *m_dynamicCharacterIndex;
}

void MapManager::Destroy() {
  // Raised while the indexes still exist, so that listeners can use them.
  onDestroy.raise();
  onDestroy.clear();
  m_dynamicCharacterIndex.reset();
  m_criticIndex.reset();
  m_customerIndex.reset();
  m_characterIndex.reset();
  if (m_characterContainer) m_characterContainer->destroy();
  m_sectionIndex.reset();
  m_areaIndex.reset();
  m_sceneIndex.reset();
  m_isDestroyed = true;
}

}  // namespace mirrowen
