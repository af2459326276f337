#pragma once

#include "foundation/LoadQueue.h"
#include "foundation/ModuleTask.h"
#include "meta/map/MapAreaMemoryStatistics.h"
#include "meta/map/MapScene.h"

namespace mirrowen {

class IManager;

// The managers of the town, each mapped, in the order in which they start.
std::vector<Ref<IManager>> MakeMapManagers();

// Lets areas that depend on conditions hear of changes while the meta game runs.
class MapManagerTask final : public IModuleTask, public IEnterTask, public IExitTask {
 public:
  void Enter() override;
  void Exit() override;
};

class ClickableMapObjectState;
class MapUpgradeRedecorationState;

// Shows the places in town as the player has chosen them, and lets them choose anew.
class MapUpgradeTask final : public IModuleTask,
                             public IInitialiseTask,
                             public IConstructTask,
                             public ISecondaryConstructTask,
                             public IExitTask {
 public:
  ~MapUpgradeTask() override;

  void Initialise() override;
  void Construct() override;
  void SecondaryConstruct() override;
  void Exit() override;

 private:
  Ref<MapUpgradeRedecorationState> m_redecorationState;
  Ref<ClickableMapObjectState> m_clickableState;
};

// Sets the town up and loads of it what the camera sees: before the player comes, and while they look around.
class AreaHandlingTask final : public IModuleTask,
                               public IInitialiseTask,
                               public IConstructTask,
                               public ISecondaryConstructTask,
                               public IUpdateTask,
                               public IApplicationPauseTask {
 public:
  // What the first waits for is there before the town is put together, what the second waits for before it is
  // seen.
  AreaHandlingTask(LoadQueue& loadQueue, LoadQueue& secondaryLoadQueue)
      : m_moduleLoadQueue(&loadQueue), m_moduleSecondaryLoadQueue(&secondaryLoadQueue) {}

  void Initialise() override;
  void Construct() override;
  void SecondaryConstruct() override;
  void Update() override;
  void OnApplicationPause() override;
  void OnApplicationUnpause() override {}

  static void EjectOffscreenAssets();
  // Logs the pictures of all loaded scenes in the next frame.
  static void PrintMapTextureStats() { s_printMemoryTextureStats = true; }

 private:
  static bool s_printMemoryTextureStats;

  const Ref<LoadQueue> m_moduleLoadQueue, m_moduleSecondaryLoadQueue;
  MapSceneLoader m_mapSceneLoader;
  MapSceneUnloader m_mapSceneUnloader;
  MapAreaMemoryStatistics m_mapAreaMemoryStatistics;
  int32_t m_totalMemoryInUse = 0;
  double m_nextCount = 0;
};

}  // namespace mirrowen
