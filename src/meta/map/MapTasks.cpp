/*
 * Ties the town to the stages of the module: managers are mapped first, then tasks initialise,
 * construct, construct a second time, update and exit. The area task fills the scene index from
 * the sections, gives the scenes their rectangles, queues what the camera sees, and from then on
 * streams scenes in and out as frames pass. The other tasks keep area conditions up to date and
 * register the states that handle input on places in town. Steps rely on the earlier ones, since
 * rectangles and visibility need the index to be filled.
 */
#include "meta/map/MapTasks.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "meta/characters/MapCustomerManager.h"
#include "meta/characters/MapLocationModel.h"
#include "meta/characters/MetaDynamicCharacterManager.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/ClickableMapObject.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapDebugDisplay.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapRedecoration.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/map/MetaMainCameraController.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "ui/framework/MoravelLoadingScreenController.h"
#include "ui/framework/MoravelUICameraEffectController.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

std::vector<Ref<IManager>> MakeMapManagers() {
  const auto map = Injection::Map<MapManager>();
  // The location model is mapped here but isn't among the managers returned.
  Injection::Map<MapLocationModel>();
  const auto customers = Injection::Map<MapCustomerManager>();
  const auto guests = Injection::Map<MetaDynamicCharacterManager>();
  return {map, customers, guests};
}

bool AreaHandlingTask::s_printMemoryTextureStats = false;

void MapManagerTask::Enter() {
  MapManagerAreaIndex& areas = Injection::Need<MapManager>().areaIndex();
  // The area index is both the key of this entry and what the callback holds by reference, so
  // Exit() must remove it with the same object.
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      areas,
      ConditionUpdater::Progression | ConditionUpdater::LiveOp | ConditionUpdater::FeatureFlag,
      [&areas] { areas.EvaluateConditions(); });
}

void MapManagerTask::Exit() {
  Injection::Need<ConditionUpdater>().RemoveConditionUpdater(Injection::Need<MapManager>().areaIndex());
}

MapUpgradeTask::~MapUpgradeTask() = default;

void MapUpgradeTask::Initialise() {
  // Both states are made and mapped here but registered in SecondaryConstruct(), so each can be
  // found by injection before either is registered.
  m_redecorationState = make<MapUpgradeRedecorationState>();
  m_clickableState = make<ClickableMapObjectState>();
  Injection::Map<MapUpgradeRedecorationState>(m_redecorationState);
  Injection::Map<ClickableMapObjectState>(m_clickableState);
  ShowScenesOfMapUpgrades();
}

void MapUpgradeTask::Construct() { ApplyMapUpgrades(); }

void MapUpgradeTask::SecondaryConstruct() {
  m_redecorationState->Register();
  m_clickableState->Register();
}

void MapUpgradeTask::Exit() {
  m_redecorationState->Unregister();
  m_clickableState->Unregister();
}

void AreaHandlingTask::Initialise() {
  Log::MessageRelease("MapSceneUnloader => Initialise");
  MetaMainCameraController::Open().JoinMeta();
  // Stays set through the setup and is cleared by the first Update().
  Injection::Need<MapPicture>().isWaiting = true;
  for (const auto& section : CMS::map()->m_mapSections->rows()) {
    // Rows of another type give null in the cast and are passed over.
    if (auto* row = dynamic_cast<MapSectionDefinition*>(section.get())) {
      Injection::Need<MapManager>().sectionIndex().GetOrCreate(*row).first.SetupSelfAndAreas(
          *m_moduleLoadQueue);
    }
  }
}

void AreaHandlingTask::Construct() {
  // Runs after Initialise(), where the sections create their scenes; with an empty index there
  // would be nothing to give a rectangle to.
  for (const auto& scene : Injection::Need<MapManager>().sceneIndex().GetAllObjects())
    scene->CreateVisibilityCollider();
}

void AreaHandlingTask::SecondaryConstruct() {
  // The view is brought up to date before the loop asks which scenes the camera sees.
  Injection::Need<CameraViewVolume>().Generate();
  for (const auto& scene : Injection::Need<MapManager>().sceneIndex().GetAllObjects()) {
    if (scene->loadState() == LoadState::Unloaded && scene->isShown() &&
        scene->CheckCameraHandlerFlag(VisibleFlag)) {
      // This queues the scene's own load item instead of going through Load(), so the secondary
      // queue can wait for it. The state remains Unloaded until the item completes.
      m_moduleSecondaryLoadQueue->Add(Ref(&scene->loadItem()));
      if (scene->mapArea() && scene->mapArea()->definition())
        Injection::Need<MapLocationModel>().SetAreaVisible(*scene->mapArea()->definition());
    }
  }
}

void AreaHandlingTask::Update() {
  Injection::Need<CameraViewVolume>().Generate();
  const auto* const screen = Injection::Get<OstrelUIController>();
  const auto* const dark = screen ? screen->object().find<MoravelUICameraEffectController>() : nullptr;
  const auto* const loading = Injection::Get<MoravelLoadingScreenController>();
  auto& picture = Injection::Need<MapPicture>();
  picture.rests = dark && dark->isSeen();
  picture.hurries = loading && loading->isVisible();
  picture.isWaiting = false;
  picture.comingScale = Injection::Need<MapCamera>().comingScale();
  // One list serves loading, unloading and counting in this frame. The lambda reads the states
  // when it is called, so scenes that have just started loading are taken into account by the
  // later count.
  const auto scenes = Injection::Need<MapManager>().sceneIndex().GetAllObjects();
  const auto count = [&](LoadState state) {
    return int32_t(
        std::ranges::count_if(scenes, [state](const auto& scene) { return scene->loadState() == state; }));
  };
  m_mapSceneLoader.LoadMapScenes(scenes, count(LoadState::Loading));
  // Pictures come and go while nothing else changes, so they are counted anew every second.
  const double now = Injection::Need<World>().time.unscaledNow;
  // The memory figure is the one from the last count and starts at 0.
  const bool hasUnloaded =
      m_mapSceneUnloader.UnloadScenes(scenes, count(LoadState::Unloading), m_totalMemoryInUse);
  // Dropping a scene forces a count at once; otherwise the next frames would go on unloading
  // against the old figure. A count at 10.0 seconds sets the next regular one to 11.0.
  if (hasUnloaded || now >= m_nextCount) {
    m_totalMemoryInUse = m_mapAreaMemoryStatistics.GetTextureMemoryInUse(scenes);
    m_nextCount = now + 1;
  }
  MapDebugDisplay::Tell(m_mapAreaMemoryStatistics.summary());
  // The exchange clears the request as it reads it, so one call to PrintMapTextureStats() logs
  // once.
  if (std::exchange(s_printMemoryTextureStats, false)) MapAreaMemoryStatistics::PrintMapTextureStats(scenes);
}

// Unlike MapSceneUnloader, this looks neither at the memory limit nor at how many scenes are
// already unloading, so it can drop many in one go. Being static, it leaves the task's memory
// figure as it was.
void AreaHandlingTask::EjectOffscreenAssets() {
  for (const auto& scene : Injection::Need<MapManager>().sceneIndex().GetAllObjects()) {
    if (scene->WantsToUnload()) scene->UpdateLoadState();
  }
}

void AreaHandlingTask::OnApplicationPause() {
  // The feature switches the unloading off: while it is active, a pause drops nothing.
  if (!FeatureModel::IsFeatureActive(GameFeature::ANRInvestigations_OnPause_DisableMetaUnload))
    EjectOffscreenAssets();
}

}  // namespace mirrowen
