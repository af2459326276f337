#pragma once

#include "content/data/map/MapSceneDefinitions.h"
#include "engine/Event.h"
#include "meta/map/AbstractLoadable.h"

namespace mirrowen {

class AbstractQueueItem;
class CMSObjectMapper;
class LoadAddressableSceneQueueItem;
class MapArea;
class MapArt;
class MapUpgradeDefinition;

// A piece of the town that is there as a whole or not at all: an area with all its looks, its markers, or
// what an upgrade brings.
class MapScene final : public AbstractLoadable {
 public:
  enum class SceneType : int32_t { AreaUnlocked, AreaMarker, MapUpgrade };

  explicit MapScene(MapSceneDefinition& definition);
  ~MapScene() override;

  MapSceneDefinition* definition() const { return m_definition.get(); }
  SceneType sceneType() const { return m_sceneType; }
  MapArea* mapArea() const { return m_mapArea.get(); }
  void SetMapArea(MapArea& area, SceneType type);
  void SetMapUpgrade(const MapUpgradeDefinition& upgrade);

  // Its objects can be found.
  bool isAvailable() const;
  CMSObjectMapper* objectMapper() const;
  // For queues that load it without the camera.
  AbstractQueueItem& loadItem();
  Event<MapScene&> onLoadedAndSetupComplete;

  // Lets the camera load it from now on, if there is anything to see.
  void CreateVisibilityCollider();
  bool StreamingHighPriority() const override;
  // Null while it is not loaded.
  MapArt* art() const;

  void Unload() override;

 private:
  void Load() override;
  void UpdateState() override;
  void onLoaded(AbstractQueueItem& item);

  const Weak<MapSceneDefinition> m_definition;
  Ref<LoadAddressableSceneQueueItem> m_loadItem;
  Weak<SceneObject> m_scene;
  Weak<MapArea> m_mapArea;
  Weak<const MapUpgradeDefinition> m_mapUpgrade;
  SceneType m_sceneType = SceneType::AreaUnlocked;
};

// Load and drop scenes as the camera moves on, two at a time, the important ones first and last.
class MapSceneLoader {
 public:
  void LoadMapScenes(const std::vector<Ref<MapScene>>& scenes, int32_t numberOfScenesLoading);
};
class MapSceneUnloader {
 public:
  // Only while the pictures of the map, in megabytes, take more than they may. True when it dropped any.
  bool UnloadScenes(const std::vector<Ref<MapScene>>& scenes,
                    int32_t numberOfScenesUnloading,
                    int32_t totalMemoryInUse);
};

}  // namespace mirrowen
