/*
 * Builds the town from its map template in the order that its parts need: assets and layout, then
 * the view with its camera and picture, then the map managers, and at last the areas in two rounds
 * of loading. Tests then move it on with frames() and reach into it by content ids. Tests with
 * popups call withScreen() before SetUp() and openScreen() after it, so that the theme, the stage
 * and the player are there first.
 */
#pragma once

#include "content/data/map/MapDatabase.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Theme.h"
#include "foundation/LoadQueue.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapTasks.h"
#include "meta/map/MetaMainCameraController.h"
#include "state/QualitySettings.h"
#include "support/MetaGame.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// The real town on a screen of 1080 x 1920.
class TownGame : public MetaGame {
 protected:
  using MetaGame::MetaGame;
  void SetUp() override {
    MetaGame::SetUp();
    Injection::Map<QualitySettings>(make<QualitySettings>(8192, 8));
    Injection::Map<Assets>(make<Assets>(*world, assetPath("")));
    world->layout.add(*stage, [this] { stage->layOut(); });
    const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/map/Map"));
    view = dynamic_cast<Template&>(*source).instantiate(world->root()).find<MetaMainCameraController>();
    Injection::Map<MetaMainCameraController>(Ref(view));
    // The view gets one frame of its own before the managers start; areas is still null then,
    // which is why frames() asks for it.
    frames(1);
    for (const Ref<IManager>& manager : MakeMapManagers()) {
      managers.push_back(manager);
      manager->Initialize();
    }
    // The task spreads its loading over both queues. What is in the first has to be there before
    // anything is constructed, and the last one runs after both steps of construction.
    areas = make<AreaHandlingTask>(*first, *last);
    areas->Initialise();
    run(*first);
    areas->Construct();
    areas->SecondaryConstruct();
    run(*last);
  }
  void TearDown() override { world->root().destroy(); }

  // For tests in which popups come up: before and after the town is there.
  void withScreen() {
    Theme::use(Theme::load(assetPath("theme.json")));
    Injection::Map<Stage>(stage);
    Injection::Map<IPlayerModel>(player);
  }
  void openScreen() {
    const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/Screen"));
    auto* const screen =
        dynamic_cast<Template&>(*source).instantiate(world->root()).find<OstrelUIController>();
    // The controller is mapped before it is initialized, so that it can be found meanwhile; its
    // popup controller follows once the layers are shown.
    Injection::Map<OstrelUIController>(Ref(screen));
    screen->Initialize();
    screen->ShowAllLayers();
    Injection::Map<MoravelUIPopupController>(Ref(screen->popupController()));
  }

  // Each frame is a sixtieth of a second, so frames(60) is one second for the stage and the world.
  void frames(int count) {
    for (int i = 0; i < count; ++i) {
      stage->update(1 / 60.f);
      if (areas) areas->Update();
      world->runFrame(TimeSpan::fromSeconds(1 / 60.0));
    }
  }
  void run(LoadQueue& queue) {
    queue.Start();
    // Gives the queue at most 200 frames, about 3.3 seconds of the world's time. Only the world
    // runs here, not the stage or the areas. A queue that is still busy fails the test but doesn't
    // stop it.
    for (int i = 0; i < 200 && queue.isRunning(); ++i) world->runFrame(TimeSpan::fromSeconds(1 / 60.0));
    EXPECT_FALSE(queue.isRunning());
  }
  // The id has to be in the content and its scene in the index, since both results are used
  // unchecked; the same goes for area().
  MapScene& scene(const char* id) {
    return *map()->sceneIndex().GetObject(*CMS::map()->m_mapScenes->GetById(id));
  }
  MapArea& area(const char* id) {
    return *map()->areaIndex().GetObject(*CMS::map()->m_mapAreas->GetById(id));
  }
  static MapManager* map() { return Injection::Get<MapManager>(); }
  MapCamera& camera() const { return *view->m_camera; }
  MapPicture& picture() const { return *view->m_picture; }
  // Needs at least one place. The finger goes down at the first and gets a frame after each move,
  // the one to the first place included: three places take three frames. It stays down at the end,
  // so a test that wants it lifted does that itself.
  void drag(int id, std::initializer_list<Vector2> way) {
    stage->pointerDown(id, *way.begin());
    for (const Vector2 place : way) {
      stage->pointerMove(id, place);
      frames(1);
    }
  }

  Ref<Stage> stage = make<Stage>(*world);
  Ref<LoadQueue> first = make<LoadQueue>(), last = make<LoadQueue>();
  MetaMainCameraController* view = nullptr;
  Ref<AreaHandlingTask> areas;
};

}  // namespace mirrowen
