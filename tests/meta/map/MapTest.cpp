#include <gtest/gtest.h>

#include <cmath>

#include "engine/canvas/RectTransform.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/MapProjection.h"
#include "support/TownGame.h"

namespace mirrowen {
namespace {

using MapTest = TownGame;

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
