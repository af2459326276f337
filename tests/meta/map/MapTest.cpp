/*
 * Plays in the town as a player would and checks what the map loads, draws, opens and follows. The
 * tests warp the camera or put fingers on the stage, let the world run, and then read the camera,
 * the picture, or the scenes and areas of the map's indexes. Loading, gliding and building take
 * several frames, so the number of frames between a cause and its check is part of the test. Where
 * the length of a frame matters, a test runs the world itself with that length. The last test
 * needs no town: it checks the projection between places and the canvas alone.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "content/data/conditions/PlayerConditions.h"
#include "content/data/map/MapAtlasDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "delivery/IPackageDownloadManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/RectTransform.h"
#include "engine/draw/Painter.h"
#include "foundation/LoadQueue.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/map/CMSObjectMapper.h"
#include "meta/map/CameraViewVolume.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MapSection.h"
#include "save/player/PlayerModel.h"
#include "state/QualitySettings.h"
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
    // Rows of another kind fail the cast and are passed over, as are objects of other scenes.
    if (!object || object->m_scene.rowId() != "quay") continue;
    ASSERT_TRUE(CMSObjectMapper::GetObjectForCMSItem(*object)) << object->id();
    EXPECT_GT(picture().areaOf(object->id()).width, 0) << object->id();
  }
}

// Each place as the story finds it, with those before it built.
TEST_F(MapTest, EveryLookHasItsPictureWhereThePlayerChooses) {
  for (const MapUpgradeDefinition& upgrade : *CMS::map()->m_mapUpgrades) {
    // The frames after the warp give the scenes in view time to load before their objects are
    // drawn.
    camera().WarpToLookAtAndDistance(upgrade.m_activeCameraPosition, 8);
    frames(10);
    for (const Ref<MapUpgradeOption>& option : upgrade.m_options) {
      if (!option->m_toggleList) continue;
      for (const auto& object : option->m_toggleList->m_showObjectList) {
        constexpr int size = 240;
        Surface card(size, size);
        Painter painter;
        // The card starts as opaque white, so that what the object paints can be told from what it
        // leaves alone.
        painter.begin(card, Color{1, 1, 1, 1});
        picture().drawObject(object.rowId(), painter, {size, size});
        painter.end();
        // Counts the pixels that are no longer pure white. The card has 240 x 240 = 57,600 of
        // them, and more than 5,000, about nine in a hundred, must be painted. White parts of a
        // picture count as empty.
        int seen = 0;
        for (int y = 0; y < size; ++y)
          seen += size - int(std::count(card.row(y), card.row(y) + size, 0xFFFFFFFF));
        EXPECT_GT(seen, 5000) << upgrade.id() << " " << object.rowId();
      }
    }
    // Hides before it shows, so an object that stands in both lists ends up shown. A missing list
    // changes nothing.
    const auto show = [&](const MapUpgradeToggleList* list) {
      if (!list) return;
      for (const auto& object : list->m_hideObjectList) picture().setShown(object.rowId(), false);
      for (const auto& object : list->m_showObjectList) picture().setShown(object.rowId(), true);
    };
    // Comes after the checks on purpose: the upgrade is first seen unbuilt, then it gets its
    // common look and its first option, and so the next ones find it built.
    show(upgrade.m_toggleList.get());
    if (!upgrade.m_options.empty()) show(upgrade.m_options[0]->m_toggleList.get());
  }
}

TEST_F(MapTest, DropsFarScenesOnlyWhileRoomIsShort) {
  std::ranges::fill(Injection::Get<CameraViewVolume>()->m_typeFactor, 1.f);
  camera().WarpToLookAtAndDistance({8, 4.7f, 34}, 8);
  frames(20);
  // Looks far away from the hill, which was loaded by the first look. It stays loaded for now,
  // since being out of sight is no reason to drop it.
  camera().WarpToLookAtAndDistance({-4, 0, -20}, 8);
  frames(20);
  EXPECT_TRUE(scene("hill").isAvailable());
  MapSceneUnloader unloader;
  const auto scenes = map()->sceneIndex().GetAllObjects();
  const int32_t budget = Injection::Need<QualitySettings>().mapMemory.value();
  // The two calls differ in both numbers: with 0 and exactly the budget nothing has to go, with 1
  // and one more than the budget something does.
  EXPECT_FALSE(unloader.UnloadScenes(scenes, 0, budget));
  EXPECT_TRUE(unloader.UnloadScenes(scenes, 1, budget + 1));
  areas->EjectOffscreenAssets();
  frames(5);
  EXPECT_EQ(scene("hill").loadState(), LoadState::Unloaded);
  EXPECT_FALSE(scene("hill").isAvailable());
  EXPECT_TRUE(scene("quay").isAvailable());
  scene("quay").SetReserved(0);
  // Dropping a scene is not final: looking there again must load it a second time.
  camera().WarpToLookAtAndDistance({8, 4.7f, 34}, 8);
  frames(20);
  EXPECT_TRUE(scene("hill").isAvailable());
}

// Only two load at once: if those that failed kept their places, no other would ever come.
TEST_F(MapTest, TriesAgainWhatFailedToLoad) {
  std::vector<Ref<MapSceneDefinition>> missing;
  for (int i = 0; i < 2; ++i) {
    MapSceneDefinition& row = *missing.emplace_back(make<MapSceneDefinition>());
    // Nothing exists under a guid made just now, so loading these two is bound to fail. Their
    // bounds reach from -50 to 50 both ways, which takes in the place at the hill where the camera
    // looks below, and so they compete with the hill.
    row.setGuid(Guid::unique());
    row.m_hasVisualContent = row.m_streamingHighPriority = true;
    row.m_renderMin = {-50, 0, -50};
    row.m_renderMax = {50, 0, 50};
    map()->sceneIndex().GetOrCreate(row).first.CreateVisibilityCollider();
  }
  const MapScene& failed = *map()->sceneIndex().GetObject(*missing[0]);
  EXPECT_TRUE(failed.WantsToLoad());
  areas->EjectOffscreenAssets();
  camera().WarpToLookAtAndDistance({8, 4.7f, 34}, 8);
  frames(20);
  EXPECT_TRUE(scene("hill").isAvailable());
  // Having failed, it no longer asks to be loaded, and so its place was free for the hill.
  EXPECT_FALSE(failed.WantsToLoad());
  // Some six seconds at sixty frames a second, long enough for further tries. They fail too, and
  // the scene must come to rest as unloaded instead of hanging in between.
  frames(6 * 60);
  EXPECT_EQ(failed.loadState(), LoadState::Unloaded);
}

// The boat that both quarters show is held, drawn and measured once.
TEST_F(MapTest, SharesWhatSeveralScenesShow) {
  // Finds the first place in the scene whose condition speaks of the white hull, has its art read
  // and hands out the shapes. A scene without such a place gives an empty reference.
  const auto boatIn = [&](const char* id) {
    for (MapArt::Place& place : scene(id).art()->places()) {
      if (place.when.find("whiteHull") == std::string::npos) continue;
      MapArt::read(*place.thing);
      return place.thing->shapes;
    }
    return Ref<MapArt::Look>();
  };
  // Two empty references would be equal as well, so without this check the next one could pass
  // with no boat at all.
  ASSERT_TRUE(boatIn("quay"));
  EXPECT_EQ(boatIn("quay"), boatIn("fishMarket"));
}

TEST_F(MapTest, ShowsStandInsForWhatIsNotDownloaded) {
  // Answers that everything is there, but for the atlas, whose answer the test switches between
  // the rounds.
  struct Downloads final : Object, IPackageDownloadManager {
    bool HasAllContentForPackageIndex(int32_t) const override { return true; }
    bool IsAtlasOnDevice(const MapSpriteAtlasDefinition&) const override { return isThere; }
    bool IsItemMissingAssets(const IFeaturePackageDependentItem&) const override { return false; }
    bool IsItemPendingAssetDownload(const IFeaturePackageDependentItem&) const override { return false; }
    bool isThere = false;
    bool RequireItem(const IFeaturePackageDependentItem&) override { return true; }
    bool RequirePackageIndex(int32_t) override { return true; }
  };
  const auto downloads = make<Downloads>();
  Injection::Map<IPackageDownloadManager>(downloads);
  for (const bool isThere : {false, true}) {
    downloads->isThere = isThere;
    const auto area = make<MapAreaDefinition>();
    // New rows with new guids in both rounds, so that the index can't answer with an area from the
    // round before.
    area->setGuid(Guid::unique());
    const auto section = make<MapSectionDefinition>();
    section->m_sectionAtlas.setValue(CMS::map()->m_spriteAtlases->GetById("content0"));
    section->m_mapAreaList.emplace_back().setValue(area.get());
    section->m_placeholderSectionScenes.emplace_back().setValue(CMS::map()->m_mapScenes->GetById("ground"));
    const auto queue = make<LoadQueue>();
    make<MapSection>(*section)->SetupSelfAndAreas(*queue);
    // With the atlas on the device the area is made and nothing is queued. Without it there is no
    // area, and the queue holds the ground scene as the placeholder.
    EXPECT_EQ(bool(map()->areaIndex().GetObject(*area)), isThere);
    EXPECT_EQ(queue->empty(), isThere);
  }
}

TEST_F(MapTest, OpensAreasForAllToSee) {
  MapArea& quay = area("quay");
  EXPECT_TRUE(quay.isLocked());
  EXPECT_TRUE(picture().isShown("quayForlorn"));
  EXPECT_FALSE(picture().isShown("quayCaredFor"));
  EXPECT_FALSE(area("ground").isLocked()) << "has no conditions";
  quay.SetIsLocked(false, true);
  // What counts as shown changes at once, with no frame in between. Just the drawing of it takes
  // time, which is what isBuilding tells below.
  EXPECT_FALSE(picture().isShown("quayForlorn"));
  EXPECT_TRUE(picture().isShown("quayCaredFor"));
  // It is built before their eyes, and quickly for those who have seen enough.
  frames(2);
  EXPECT_TRUE(picture().isBuilding());
  picture().hurry();
  frames(60);
  EXPECT_FALSE(picture().isBuilding());
}

TEST_F(MapTest, FindsWhatAnEventHasBuiltAtTheNextStart) {
  player->mapUpgrades.AddMapAreaRecord(*CMS::map()->m_mapAreas->GetById("sandbank"));
  // Sets the sections up once more, as a start of the game would, so that the record just added is
  // taken into account.
  for (const auto& section : map()->sectionIndex().GetAllObjects())
    section->SetupSelfAndAreas(*make<LoadQueue>());
  EXPECT_FALSE(area("sandbank").isLocked());
}

// What comes with a feature goes with it, and comes back.
TEST_F(MapTest, ShowsAreasWhileTheirConditionsHold) {
  GameFeature& feature = *FeatureModel::GetFeature(GameFeature::Content_GenericCustomers);
  // Evaluating right after the change lets the checks see it without a single frame being run.
  const auto switchTo = [&](bool on) {
    feature.SetRemoteActivationOverride(on);
    feature.SetActive(on);
    map()->areaIndex().EvaluateConditions();
  };
  const auto condition = make<FeatureCondition>();
  for (const auto& row : CMS::settings()->m_features->rows()) {
    if (row->id() == GameFeature::Content_GenericCustomers)
      condition->m_Feature.setValue(static_cast<FeatureDefinition*>(row.get()));
  }
  const auto scene = make<MapSceneDefinition>();
  scene->setGuid(Guid::unique());
  const auto row = make<ConditionalMapAreaDefinition>();
  row->setGuid(Guid::unique());
  row->m_unlockedScene.setValue(scene.get());
  // One condition serves both for loading and for unlocking, so when the feature comes on, the
  // area is there and open in the same step.
  row->m_loadConditions = row->m_unlockConditions = {condition};
  // The area has to be created while its condition doesn't hold, or the first round would not
  // start from nothing.
  switchTo(false);
  MapArea& area = map()->areaIndex().GetOrCreate(*row).first;
  // Off and on twice: the second false shows that the scene goes again, the last true that it
  // comes back.
  for (const bool on : {false, true, false, true}) {
    switchTo(on);
    EXPECT_EQ(area.unlockedScene()->isShown(), on);
  }
  EXPECT_FALSE(area.isLocked());
}

TEST_F(MapTest, FollowsTheFingersAndStaysInTown) {
  Injection::Map<Stage>(stage);
  camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
  frames(1);
  const Vector2 grasped = camera().ToMap({500, 900});
  drag(0, {{500, 900}, {540, 950}, {600, 1000}});
  // The finger has gone from (500, 900) to (600, 1000), and the town with it: what was under the
  // finger at first must still be there, give or take one unit.
  const Vector2 held = camera().ToMap({600, 1000});
  EXPECT_NEAR(held.x, grasped.x, 1);
  EXPECT_NEAR(held.y, grasped.y, 1);

  // A second finger comes and both spread: no jump, then a closer look at the same place.
  const Vector3 before = camera().lookAt();
  stage->pointerDown(1, {700, 1100});
  frames(2);
  EXPECT_NEAR(camera().lookAt().x, before.x, 0.01f);
  const float distance = camera().distance();
  // The fingers were about 141 apart, from (600, 1000) to (700, 1100), and are now about 226, so
  // the camera has to come closer.
  stage->pointerMove(1, {760, 1160});
  frames(1);
  EXPECT_LT(camera().distance(), distance);
  stage->pointerUp(0, {600, 1000});
  stage->pointerUp(1, {760, 1160});
  // Lets any glide from this gesture die away, so that the next throw starts from rest.
  frames(90);

  // Thrown, it glides on until a finger holds it.
  drag(0, {{500, 900}, {470, 900}, {430, 900}});
  stage->pointerUp(0, {430, 900});
  const float thrown = camera().lookAt().x;
  frames(2);
  EXPECT_NE(camera().lookAt().x, thrown);
  stage->pointerDown(0, {500, 900});
  frames(1);
  const float caught = camera().lookAt().x;
  frames(5);
  // Meant exactly: under a finger that doesn't move, the camera may not creep at all.
  EXPECT_EQ(camera().lookAt().x, caught);
  stage->pointerUp(0, {500, 900});

  // However hard it is thrown, it ends at the edge.
  for (int i = 0; i < 12; ++i) {
    drag(0, {{100, 900}, {500, 900}, {1000, 900}});
    stage->pointerUp(0, {1000, 900});
    frames(30);
  }
  // Pulling to the right moves the view to the left, so the left side of what is seen meets the
  // left side of the bounds.
  EXPECT_NEAR(camera().visibleArea().x, camera().m_bounds.x, 1);
}

TEST_F(MapTest, FliesAsFarOnASlowDevice) {
  Injection::Map<Stage>(stage);
  // The finger moves equally fast, however many frames see it.
  const auto throwIt = [this](double frame) {
    camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
    stage->pointerDown(0, {700, 900});
    // The finger goes from 700 to 500 in 0.2 seconds: twelve moves at 1/60, three at 1/15, a
    // single one at 0.2. The limit lies a little below 0.2, since added up fractions may fall just
    // short of it and would bring one move too many.
    for (double passed = 0; passed < 0.199; passed += frame) {
      stage->pointerMove(0, {float(700 - 1000 * (passed + frame)), 900});
      world->runFrame(TimeSpan::fromSeconds(frame));
    }
    stage->pointerUp(0, {500, 900});
    // Taken at the moment of letting go, so that just the glide is measured and not the drag
    // before it.
    const float thrown = camera().visibleArea().x;
    for (double passed = 0; passed < 3; passed += frame) world->runFrame(TimeSpan::fromSeconds(frame));
    return camera().visibleArea().x - thrown;
  };
  const float way = throwIt(1 / 60.0);
  EXPECT_GT(way, 100);
  EXPECT_NEAR(throwIt(1 / 15.0), way, way * 0.1f);
  EXPECT_NEAR(throwIt(0.2), way, way * 0.1f);
}

TEST_F(MapTest, FliesWhenItIsThrownWithinAFrame) {
  Injection::Map<Stage>(stage);
  const auto throwIt = [this](double frame) {
    camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
    const float from = camera().visibleArea().x;
    constexpr double step = 1 / 120.0;
    // The time at which the next frame is due. The moves come every 1/120 of a second, whether a
    // frame sees them or not. At 1/15 the one frame of the drag comes with the eighth move, and
    // two more moves follow before the finger is lifted. At 0.1 the frame would be due with a
    // twelfth move, so the whole throw is over before any frame has run.
    double shown = frame;
    stage->pointerDown(0, {700, 900});
    for (int i = 1; i <= 10; ++i) {
      stage->pointerMove(0, {float(700 - 20 * i), 900});
      if (i * step < shown) continue;
      world->runFrame(TimeSpan::fromSeconds(frame));
      shown += frame;
    }
    stage->pointerUp(0, {500, 900});
    for (double passed = 0; passed < 3; passed += frame) world->runFrame(TimeSpan::fromSeconds(frame));
    // Measured from before the touch, drag and glide together, because with long frames they can't
    // be told apart.
    return camera().visibleArea().x - from;
  };
  const float way = throwIt(1 / 60.0);
  EXPECT_GT(way, 400);
  EXPECT_NEAR(throwIt(1 / 15.0), way, way * 0.25f);
  EXPECT_NEAR(throwIt(0.1), way, way * 0.25f);
}

// A finger that left the screen while a board was open would pinch with the next one for ever.
TEST_F(MapTest, ForgetsFingersWhileItIsAway) {
  camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
  drag(0, {{500, 900}, {540, 950}});
  view->SetMapActive(false);
  // Lifted while the map is away, which is how a finger could be left behind.
  stage->pointerUp(0, {540, 950});
  frames(1);
  view->SetMapActive(true);
  const float distance = camera().distance();
  drag(1, {{700, 1100}, {760, 1160}, {800, 1200}});
  // Were the first finger still counted at (540, 950), the second would move away from it and the
  // camera would come closer.
  EXPECT_EQ(camera().distance(), distance);
  stage->pointerUp(1, {800, 1200});
}

// They come and go by themselves.
TEST_F(MapTest, FollowsAFingerWhoseBubbleHasGone) {
  camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
  SceneObject& bubbles = world->root().createChild("bubbles");
  bubbles.add<Canvas>().m_sortingOrder = 1;
  bubbles.add<WorldBubblesController>();
  SceneObject& bubble = bubbles.createChild("bubble");
  bubble.add<Image>();
  frames(1);
  drag(0, {{540, 960}, {580, 960}});
  const Vector2 grasped = camera().ToMap({580, 960});
  // What the finger came down on vanishes in the middle of the drag. The moves after it must still
  // reach the town.
  bubble.destroy();
  stage->pointerMove(0, {700, 1000});
  frames(1);
  EXPECT_NEAR(camera().ToMap({700, 1000}).x, grasped.x, 1);
  stage->pointerUp(0, {700, 1000});
}

TEST_F(MapTest, GoesWhereItIsSent) {
  camera().WarpToLookAtAndDistance({0, 0, 4}, 10);
  const Ref<Tween> move = camera().MoveToPosition({10, 0, 8}, 80, false);
  // The 80 is no duration, as the move takes about 0.16 seconds. The twenty frames below are more
  // than enough for it.
  EXPECT_NEAR(move->duration(), 0.16f, 0.02f);
  drag(0, {{500, 900}, {300, 950}});
  frames(20);
  EXPECT_NEAR(camera().lookAt().x, 10, 0.1f) << "a finger can't keep it";
  stage->pointerUp(0, {300, 950});

  // Stands for whoever owns the view: the same object is given when the view is set and when it is
  // cleared.
  const Ref<Object> cutscene = make<CameraViewVolume>(camera());
  camera().SetView(*cutscene, 100, {-4, 0, -2}, 8);
  frames(1);
  const Vector2 seen = camera().ToScreen({-4, 0, -2});
  EXPECT_NEAR(seen.x, 540, 1);
  EXPECT_NEAR(seen.y, 960, 1);
  camera().ClearView(*cutscene);
  frames(1);
  // With the view cleared, the camera is back where it was sent before, so that place lies in the
  // middle of the screen again.
  EXPECT_NEAR(camera().ToScreen({10, 0, 8}).x, 540, 1);
}

TEST(MapProjectionTest, GoesThereAndBack) {
  const Vector3 place{7, 2.3f, 12};
  // The canvas has two dimensions and the place three, so the height is lost on the way there and
  // must be given for the way back.
  const Vector3 back = MapProjection::ToPlace(MapProjection::ToCanvas(place), 2.3f);
  EXPECT_NEAR(back.x, place.x, 0.01f);
  EXPECT_NEAR(back.z, place.z, 0.01f);
}

}  // namespace
}  // namespace mirrowen
