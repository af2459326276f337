/*
 * Carries a piece of the town from unloaded to loaded and back. Loading runs through one queue
 * item made on demand, and when it completes the scene root is taken over, given a configured
 * object mapper, and the load state is moved on before listeners hear of it. A canvas rectangle,
 * computed once from the content's corners, tells the camera side where the scene lies. The loader
 * and unloader at the end choose which scenes of a list may change state, under a shared limit for
 * scenes under way.
 */
#include "meta/map/MapScene.h"

#include <algorithm>
#include <cmath>

#include "content/data/map/MapUpgradeDefinitions.h"
#include "engine/SceneObject.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/MapArea.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MapUpgradeToggles.h"
#include "state/QualitySettings.h"

namespace mirrowen {

MapScene::MapScene(MapSceneDefinition& definition) : m_definition(&definition) {}
MapScene::~MapScene() = default;

void MapScene::SetMapArea(MapArea& area, SceneType type) {
  m_mapArea = &area;
  m_sceneType = type;
}

void MapScene::SetMapUpgrade(const MapUpgradeDefinition& upgrade) {
  m_mapUpgrade = &upgrade;
  m_sceneType = SceneType::MapUpgrade;
}

bool MapScene::isAvailable() const { return bool(m_scene); }
CMSObjectMapper* MapScene::objectMapper() const {
  return m_scene ? m_scene->find<CMSObjectMapper>() : nullptr;
}
MapArt* MapScene::art() const { return m_scene ? m_scene->findBelow<MapArt>(Inactive::Include) : nullptr; }
bool MapScene::StreamingHighPriority() const { return m_definition && m_definition->m_streamingHighPriority; }

// Content tells two corners in the world; on the canvas the box between them has eight.
void MapScene::CreateVisibilityCollider() {
  // A rectangle that is already there is kept, so calling this again for a scene costs nothing.
  // Markers and scenes without visual content leave here without one.
  if (cameraArea || m_sceneType == SceneType::AreaMarker || !m_definition ||
      !m_definition->m_hasVisualContent)
    return;
  const Vector3 &a = m_definition->m_renderMin, &b = m_definition->m_renderMax;
  Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (int corner = 0; corner < 8; ++corner) {
    // The bits of the number pick min or max for each axis: corner 5, binary 101, takes a.x, b.y
    // and a.z. All eight are projected because the lowest point on the canvas need not come from
    // the lowest corner in the world.
    const Vector2 p =
        MapProjection::ToCanvas({corner & 1 ? a.x : b.x, corner & 2 ? a.y : b.y, corner & 4 ? a.z : b.z});
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  cameraArea = {low.x, low.y, high.x - low.x, high.y - low.y};
}

AbstractQueueItem& MapScene::loadItem() {
  // The item is made once and shared, so a queue that took it and a later Load() work on the same
  // one, and the handler is attached a single time. A baked scene wins over the plain one as soon
  // as it has a GUID.
  if (!m_loadItem) {
    const bool isBaked = m_definition && !assetGuid(m_definition->m_bakedscene).empty();
    const Guid asset =
        m_definition ? assetGuid(isBaked ? m_definition->m_bakedscene : m_definition->m_scene) : Guid();
    m_loadItem = make<LoadAddressableSceneQueueItem>(asset, &Injection::Need<MapPicture>().object());
    m_loadItem->onComplete.add(*this, [this](AbstractQueueItem& item) { onLoaded(item); });
  }
  return *m_loadItem;
}

void MapScene::Load() {
  AbstractQueueItem& item = loadItem();
  // The state is set before the start: were the item to complete at once, setting it afterwards
  // would overwrite Loaded with Loading.
  SetLoadState(LoadState::Loading);
  item.Start();
}

void MapScene::onLoaded(AbstractQueueItem& item) {
  m_scene = item.isLoaded() ? m_loadItem->SceneAsset() : nullptr;
  if (!m_scene) {
    Log::Error("The loaded scene is not Valid, the indexing will not succeed.\nScene Definition: " +
               (m_definition ? m_definition->id() : "") +
               "\nAsset GUID:" + m_loadItem->assetReference().toString());
    // Dropping the item lets the next loadItem() make a new one. It has to come after the message,
    // which still reads the GUID from it.
    m_loadItem.reset();
    return failLoading();
  }
  CMSObjectMapper* mapper = objectMapper();
  if (!mapper) mapper = &m_scene->add<CMSObjectMapper>();
  mapper->Configure(*m_definition);
  for (const Rect& bounds : mapper->m_cameraBoundsList) Injection::Need<MapCamera>().UpdateBounds(bounds);
  UpdateState();
  ApplyMapUpgrades();
  if (m_mapArea && m_sceneType == SceneType::AreaUnlocked) {
    // Load() sets the Loading state, while a queue that starts the item by itself bypasses Load(),
    // so the two ways in can be told apart here.
    if (loadState() == LoadState::Loading) m_mapArea->animate = false;
    m_mapArea->UpdateObjectActivity();
  }
  SetLoadState(LoadState::Loaded);
  onLoadedAndSetupComplete.raise(*this);
}

void MapScene::Unload() {
  if (loadState() != LoadState::Loaded) return;
  SetLoadState(LoadState::Unloading);
  // Taking the item out of the member means a later load begins with a new one. Without an item,
  // or with one that isn't loaded, there is no unloading to wait for and the state ends at
  // Unloaded right away.
  const Ref<LoadAddressableSceneQueueItem> item = std::exchange(m_loadItem, nullptr);
  if (!item || !item->isLoaded()) return SetLoadState(LoadState::Unloaded);
  item->onComplete.add(*this, [this](AbstractQueueItem&) { SetLoadState(LoadState::Unloaded); });
  item->Unload();
}

void MapScene::UpdateState() {
  if (m_scene && m_scene->activeSelf() != isShown()) m_scene->setActive(isShown());
}

static constexpr int32_t scenesAtOnce = 2;

void MapSceneLoader::LoadMapScenes(const std::vector<Ref<MapScene>>& scenes, int32_t numberOfScenesLoading) {
  for (const bool isImportant : {true, false}) {
    for (const Ref<MapScene>& scene : scenes) {
      // The count passed in covers scenes already loading, and each start adds to it: with one
      // under way, one more starts and the next turn of the loop returns.
      if (numberOfScenesLoading >= scenesAtOnce) return;
      if (scene->StreamingHighPriority() != isImportant || !scene->WantsToLoad()) continue;
      scene->UpdateLoadState();
      ++numberOfScenesLoading;
    }
  }
}

bool MapSceneUnloader::UnloadScenes(const std::vector<Ref<MapScene>>& scenes,
                                    int32_t numberOfScenesUnloading,
                                    int32_t totalMemoryInUse) {
  // Use exactly at the limit is still allowed. A true result tells the caller that its memory
  // figure is out of date.
  if (totalMemoryInUse <= Injection::Need<QualitySettings>().mapMemory.value()) return false;
  bool hasUnloaded = false;
  for (const bool isImportant : {false, true}) {
    for (const Ref<MapScene>& scene : scenes) {
      if (numberOfScenesUnloading >= scenesAtOnce) return hasUnloaded;
      if (scene->StreamingHighPriority() != isImportant || !scene->WantsToUnload()) continue;
      Log::MessageRelease("MapSceneUnloader => Unload Scene: " +
                          (scene->definition() ? scene->definition()->id() : ""));
      scene->UpdateLoadState();
      ++numberOfScenesUnloading;
      hasUnloaded = true;
    }
  }
  return hasUnloaded;
}

}  // namespace mirrowen
