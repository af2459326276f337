#include <gtest/gtest.h>

#include <cmath>

#include "content/data/map/MapDatabase.h"
#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Surface.h"
#include "foundation/LoadQueue.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/ComponentTypes.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MapTasks.h"
#include "meta/map/MetaMainCameraController.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// The real town on a screen of 1080 x 1920.
class MapTest : public MetaGame {
 protected:
  void SetUp() override {
    MetaGame::SetUp();
    types.addBasic(mapTypes());
    Injection::Map<Assets>(make<Assets>(*world, assetPath(""), types));
    world->layout.add(*stage, [this] { stage->layOut(); });
    const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/map/Map"));
    view = dynamic_cast<Template&>(*source).instantiate(world->root()).find<MetaMainCameraController>();
    Injection::Map<MetaMainCameraController>(Ref(view));
    frames(1);
    for (const Ref<IManager>& manager : MakeMapManagers()) {
      managers.push_back(manager);
      manager->Initialize();
    }
    areas = make<AreaHandlingTask>(*first, *last);
    areas->Initialise();
    run(*first);
    areas->Construct();
    areas->SecondaryConstruct();
    run(*last);
  }
  void TearDown() override { world->root().destroy(); }

  void frames(int count) {
    for (int i = 0; i < count; ++i) {
      if (areas) areas->Update();
      world->runFrame(TimeSpan::fromSeconds(1 / 60.0));
    }
  }
  void run(LoadQueue& queue) {
    queue.Start();
    for (int i = 0; i < 200 && queue.isRunning(); ++i) world->runFrame(TimeSpan::fromSeconds(1 / 60.0));
    EXPECT_FALSE(queue.isRunning());
  }
  MapScene& scene(const char* id) {
    return *map()->sceneIndex().GetObject(*CMS::map()->m_mapScenes->GetById(id));
  }
  MapArea& area(const char* id) {
    return *map()->areaIndex().GetObject(*CMS::map()->m_mapAreas->GetById(id));
  }
  static MapManager* map() { return Injection::Get<MapManager>(); }
  MapCamera& camera() const { return *view->m_camera; }
  MapPicture& picture() const { return *view->m_picture; }
  void drag(int id, std::initializer_list<Vector2> way) {
    stage->pointerDown(id, *way.begin());
    for (const Vector2 place : way) {
      stage->pointerMove(id, place);
      frames(1);
    }
  }

  TemplateTypes types;
  Ref<Stage> stage = make<Stage>(*world);
  Ref<LoadQueue> first = make<LoadQueue>(), last = make<LoadQueue>();
  MetaMainCameraController* view = nullptr;
  Ref<AreaHandlingTask> areas;
};

TEST_F(MapTest, LoadsWhatTheCameraSees) {
  EXPECT_TRUE(scene("quay").isAvailable());
  EXPECT_TRUE(scene("ground").isAvailable());
  // Everything that content names in it can be found, and is drawn somewhere.
  for (const auto& row : CMS::map()->m_mapObjects->rows()) {
    const auto* object = dynamic_cast<const MapSceneObjectDefinition*>(row.get());
    if (!object || object->m_scene.rowId() != "quay") continue;
    ASSERT_TRUE(CMSObjectMapper::GetObjectForCMSItem(*object)) << object->id();
    EXPECT_GT(picture().areaOf(object->id()).width, 0) << object->id();
  }
}

TEST_F(MapTest, DropsFarScenesOnlyWhileRoomIsShort) {
  std::ranges::fill(Injection::Get<CameraViewVolume>()->m_typeFactor, 1.f);
  camera().WarpToLookAtAndDistance({8, 4.7f, 34}, 8);
  frames(20);
  camera().WarpToLookAtAndDistance({-4, 0, -20}, 8);
  frames(20);
  EXPECT_TRUE(scene("hill").isAvailable());
  areas->EjectOffscreenAssets();
  frames(5);
  EXPECT_EQ(scene("hill").loadState(), LoadState::Unloaded);
  EXPECT_FALSE(scene("hill").isAvailable());
  EXPECT_TRUE(scene("quay").isAvailable());
  scene("quay").SetReserved(0);
  camera().WarpToLookAtAndDistance({8, 4.7f, 34}, 8);
  frames(20);
  EXPECT_TRUE(scene("hill").isAvailable());
}

TEST_F(MapTest, OpensAreasForAllToSee) {
  MapArea& quay = area("quay");
  EXPECT_TRUE(quay.isLocked());
  EXPECT_TRUE(picture().isShown("quayForlorn"));
  EXPECT_FALSE(picture().isShown("quayCaredFor"));
  EXPECT_FALSE(area("ground").isLocked()) << "has no conditions";
  quay.SetIsLocked(false, true);
  EXPECT_FALSE(picture().isShown("quayForlorn"));
  EXPECT_TRUE(picture().isShown("quayCaredFor"));
}

TEST_F(MapTest, FollowsTheFingersAndStaysInTown) {
  camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
  frames(1);
  const Vector2 grasped = camera().ToMap({500, 900});
  drag(0, {{500, 900}, {540, 950}, {600, 1000}});
  const Vector2 held = camera().ToMap({600, 1000});
  EXPECT_NEAR(held.x, grasped.x, 1);
  EXPECT_NEAR(held.y, grasped.y, 1);

  // A second finger comes and both spread: no jump, then a closer look at the same place.
  const Vector3 before = camera().lookAt();
  stage->pointerDown(1, {700, 1100});
  frames(2);
  EXPECT_NEAR(camera().lookAt().x, before.x, 0.01f);
  const float distance = camera().distance();
  stage->pointerMove(1, {760, 1160});
  frames(1);
  EXPECT_LT(camera().distance(), distance);
  stage->pointerUp(0, {600, 1000});
  stage->pointerUp(1, {760, 1160});
  frames(90);

  // However hard it is thrown, it ends at the edge.
  for (int i = 0; i < 12; ++i) {
    drag(0, {{100, 900}, {500, 900}, {1000, 900}});
    stage->pointerUp(0, {1000, 900});
    frames(30);
  }
  EXPECT_NEAR(camera().visibleArea().x, camera().m_bounds.x, 1);
}

TEST_F(MapTest, GoesWhereItIsSent) {
  camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
  const Ref<Tween> move = camera().MoveToPosition({10, 0, 8}, 80, false);
  EXPECT_NEAR(move->duration(), 0.16f, 0.02f);
  drag(0, {{500, 900}, {300, 950}});
  frames(20);
  EXPECT_NEAR(camera().lookAt().x, 10, 0.1f) << "a finger can't keep it";
  stage->pointerUp(0, {300, 950});

  const Ref<Object> cutscene = make<CameraViewVolume>(camera());
  camera().SetView(*cutscene, 100, {-4, 0, -2}, 8);
  frames(1);
  const Vector2 seen = camera().ToScreen({-4, 0, -2});
  EXPECT_NEAR(seen.x, 540, 1);
  EXPECT_NEAR(seen.y, 960, 1);
  camera().ClearView(*cutscene);
  frames(1);
  EXPECT_NEAR(camera().ToScreen({10, 0, 8}).x, 540, 1);
}

TEST(MapProjectionTest, GoesThereAndBack) {
  const Vector3 place{7, 2.3f, 12};
  const Vector3 back = MapProjection::ToPlace(MapProjection::ToCanvas(place), 2.3f);
  EXPECT_NEAR(back.x, place.x, 0.01f);
  EXPECT_NEAR(back.z, place.z, 0.01f);
}

}  // namespace
}  // namespace mirrowen
