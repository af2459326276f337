/*
 * Checks the smaller parts that scenes and screens of the town are made of: things that hide for a
 * view, shaking signs, groups that replace each other, evening light, previews, shop cells and
 * lesson films. Most tests put a part on an object of their own below the world's root, set its
 * fields by hand, run some frames and read the result. The tests about light instead add up or
 * compare the pixels the game has drawn.
 */
#include "content/CMSService.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "content/data/shops/ShopDefinition.h"
#include "economy/CurrencyManager.h"
#include "engine/Hash.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "meta/MetaPreviewRunner.h"
#include "meta/cutscenes/CanvasImpulseListener.h"
#include "meta/cutscenes/CutsceneCamera.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "meta/hud/MetaHudController.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapObjectController.h"
#include "meta/map/MapPicture.h"
#include "meta/map/ViewVisibilityBehaviour.h"
#include "meta/story/CustomItemShopCell.h"
#include "meta/story/ItemShopManager.h"
#include "meta/tutorials/TutorialWidgets.h"
#include "support/RunningGame.h"
#include "ui/widgets/AssetImage.h"

namespace mirrowen {
namespace {

// What scenes and screens of the town can be made of, in the running game.
class TownPartsTest : public GameWithoutLessons {
 protected:
  TownPartsTest() {
    back();
    // Has the stage draw with every frame, as the tests about light read its pixels.
    app.stage().drawInterval = 1;
  }
  SceneObject& object(const char* name) { return app.world().root().createChild(name); }
};

TEST_F(TownPartsTest, ThingsMakeRoomForAView) {
  auto& camera = Injection::Need<MapCamera>();
  auto& picture = Injection::Need<MapPicture>();
  picture.setShown("boatSpot", true);
  SceneObject &roof = object("roof"), &gone = object("gone");
  // Already off before the view has to do with it, so it must still be off at the end: the view
  // may bring back only what it has hidden itself.
  gone.setActive(false);
  auto& view = object("view").add<ViewVisibilityBehaviour>();
  view.m_obscures = {&roof, &gone};
  view.m_mapObjects = "boatSpot";
  const Rect area = camera.visibleArea();
  // The view covers just what the camera sees now. As the camera keeps looking at the same place,
  // only the zoom decides from here on.
  view.m_corner = {area.x, area.y};
  view.m_size = {area.width, area.height};
  // The limit lies between the two factors tried below: at 1 the roof stays, at 0 it makes room.
  view.minZoom = 0.5f;
  const auto lookFrom = [&](float zoomFactor) {
    camera.WarpToLookAtAndDistance(camera.lookAt(), camera.GetDistanceFromZoomFactor(zoomFactor));
    frames(3);
    return roof.activeSelf();
  };
  EXPECT_TRUE(lookFrom(1));
  EXPECT_FALSE(lookFrom(0));
  EXPECT_FALSE(picture.isShown("boatSpot"));
  EXPECT_TRUE(lookFrom(1));
  EXPECT_TRUE(picture.isShown("boatSpot"));
  view.setEnabled(false);
  // Disabled first, so that it no longer follows the camera, and then told by hand to hide the
  // roof. The repeated call must not take the roof for something that was off before, or Activate
  // would leave it off.
  view.Deactivate();
  view.Deactivate();
  EXPECT_FALSE(lookFrom(1)) << "others decide now";
  view.Activate();
  EXPECT_TRUE(roof.activeSelf());
  EXPECT_FALSE(gone.activeSelf());
}

TEST_F(TownPartsTest, ASignShakesWithTheTownAndComesToRest) {
  SceneObject& sign = object("sign");
  sign.add<CanvasImpulseListener>();
  // Refers to the field itself, so it follows the sign as the frames move it.
  Vector2& place = needRect(sign).m_anchoredPosition = {30, 40};
  for (const bool isLeft : {false, true}) {
    auto scene = make<CutsceneCamera>();
    scene->Shake(2, 1);
    frames(30);
    EXPECT_NE(place, (Vector2{30, 40}));
    // In the second round the camera goes away in the middle of its shaking. The sign must find
    // its way back without it and not stop where it was.
    if (isLeft) scene.reset();
    frames(60);
    EXPECT_NEAR(place.x, 30, 0.01);
    EXPECT_NEAR(place.y, 40, 0.01);
  }
}

TEST_F(TownPartsTest, OneGroupStandsInPlaceOfAnother) {
  SceneObject &owner = object("owner"), &ruin = object("ruin"), &house = object("house");
  auto& controller = owner.add<MapObjectController>();
  // Without a group toggle, hiding and showing turn the owner itself off and on.
  controller.Hide(false);
  EXPECT_FALSE(owner.activeSelf());
  controller.Show(true);
  EXPECT_TRUE(owner.activeSelf());
  auto& toggle = owner.add<MapObjectGroupToggle>();
  toggle.m_shownObjects = {&house};
  toggle.m_hiddenObjects = {&ruin};
  // Now that there is a toggle, hiding swaps the two groups, and the owner stays on.
  controller.Hide(true);
  EXPECT_TRUE(ruin.activeSelf() && !house.activeSelf() && owner.activeSelf());
  controller.Show(true);
  EXPECT_TRUE(house.activeSelf() && !ruin.activeSelf());
}

TEST_F(TownPartsTest, EveningFallsOverAllOfTheViewAtOnce) {
  // Adds up one colour channel over an upright strip, whose sides are given as parts of the width.
  const auto brightness = [this](float from, float to) {
    const Surface& seen = app.picture();
    uint64_t sum = 0;
    for (int y = 0; y < seen.height(); ++y)
      for (int x = int(from * float(seen.width())); x < int(to * float(seen.width())); ++x)
        sum += (seen.row(y)[x] >> 8) & 255;
    return double(sum);
  };
  frames(30);
  const double west = brightness(0, 0.3f), east = brightness(0.7f, 1);
  Injection::Need<MapPicture>().setShown("dusk", true, true);
  frames(30);
  // Each strip is compared with itself by day, so it doesn't matter that the two show different
  // things. Both must have lost more than three in a hundred, and nearly the same share.
  const double westLater = brightness(0, 0.3f) / west, eastLater = brightness(0.7f, 1) / east;
  EXPECT_LT(westLater, 0.97);
  EXPECT_NEAR(westLater, eastLater, 0.03);
}

TEST_F(TownPartsTest, LanternsShineThroughTheEvening) {
  auto& picture = Injection::Need<MapPicture>();
  picture.setShown("paperLanterns", true);
  Injection::Need<MapCamera>().WarpToLookAtAndDistance({0.7f, 4.5f, 6.2f}, 8);
  // Looks for the brightest pixel in the middle fifth of the picture both ways, where the camera
  // has the lanterns.
  const auto brightest = [this] {
    const Surface& seen = app.picture();
    uint32_t most = 0;
    for (int y = seen.height() * 2 / 5; y < seen.height() * 3 / 5; ++y)
      for (int x = seen.width() * 2 / 5; x < seen.width() * 3 / 5; ++x)
        most = std::max(most, (seen.row(y)[x] >> 8) & 255);
    return most;
  };
  frames(60);
  const uint32_t byDay = brightest();
  picture.setShown("festiveEvening", true);
  frames(60);
  // If the brightest was 200 by day, it must stay above 170 with the lanterns, and fall below 150
  // once they are gone.
  EXPECT_GT(brightest(), byDay * 0.85);
  picture.setShown("paperLanterns", false);
  frames(60);
  EXPECT_LT(brightest(), byDay * 0.75) << "it is dark without them";
}

// Is completed after five updates and remembers whether it was shut down.
struct Show final : Object, IMetaUpdatable, IMetaCompletable, IMetaShutdown {
  void Update() override { ++updates; }
  bool IsCompleted() const override { return updates >= 5; }
  void Shutdown() override { isShutDown = true; }
  void Abort() override {}

  int updates = 0;
  bool isShutDown = false;
};

TEST_F(TownPartsTest, APreviewHasTheScreenUntilItIsOver) {
  const auto first = make<Show>(), second = make<Show>();
  MetaPreviewRunner::CreateActiveRunner().Initialize(first);
  frames(2);
  // The first has not completed after two frames. The new runner must shut it down at once and not
  // wait for it.
  MetaPreviewRunner::CreateActiveRunner().Initialize(second);
  EXPECT_TRUE(first->isShutDown);
  frames(40);
  // This one ends by itself after its five updates. Then no runner is left and the buttons are
  // back.
  EXPECT_TRUE(second->isShutDown);
  EXPECT_FALSE(MetaPreviewRunner::HasActiveRunner());
  EXPECT_TRUE(Injection::Need<MetaHudController>().isShown());
}

TEST_F(TownPartsTest, AShopCellSellsItsDecorationOnce) {
  SceneObject& place = object("cell");
  // The cell is put together by hand here, so the animator needs the parameters that are read
  // below.
  place.add<Animator>().m_parameters = {{"isPurchased"}, {"isReadytoBuy"}};
  auto& cell = place.add<CustomItemShopCell>();
  cell.m_icon = &place.add<AssetImage>();
  cell.m_itemTitle = &place.createChild("title").add<Label>();
  cell.m_buyButton = &place.createChild("buy").add<CurrencyButtonContent>();
  cell.m_animator = place.find<Animator>();
  const auto slot = make<CustomItemShopSlotDefinition>();
  const auto reward = make<RewardItemShopItem>();
  reward->m_shopItem.setValue(CMS::content()->m_shopItems->GetById("marketTable"));
  slot->m_items = {reward};
  slot->m_currencyId = CurrencyId::Gems;
  slot->m_cost = 100'000;
  int asked = 0;
  cell.onItemSelected.add(place, [&](const CustomItemShopSlotDefinition&) { ++asked; });

  cell.Initialize(*slot);
  EXPECT_EQ(cell.m_animator->getBool("isReadytoBuy"), false);
  // Exactly the price is enough to be ready to buy.
  Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::Gems)->SetValue(100'000, true);
  cell.UpdateVisuals();
  EXPECT_EQ(cell.m_animator->getBool("isReadytoBuy"), true);
  // Pressing the button just asks the listener. The purchase itself is made by the next line,
  // through the shop manager.
  cell.OnBuyButton();
  Injection::Need<ItemShopManager>().PurchaseItem(*reward->m_shopItem.value());
  cell.UpdateVisuals();
  EXPECT_TRUE(cell.IsBought());
  cell.OnBuyButton();
  // The second press, after the purchase, must not have asked again.
  EXPECT_EQ(asked, 1);
}

TEST_F(TownPartsTest, WhatLeadsOnComesOnceAFilmWasSeen) {
  const Ref<Object> source = Injection::Need<Assets>().loadNow(guidOfPath("templates/ScissorsLesson"));
  SceneObject& lesson = dynamic_cast<const Template&>(*source).instantiate(object("lesson"));
  const Animator& tick = *lesson.find<TutorialVideoPlayer>()->m_animator;
  // The film is still running after 200 frames and must be over by 260, so the sign to go on has
  // to come in between.
  frames(200);
  EXPECT_FALSE(tick.getBool("ShowContinue"));
  frames(60);
  EXPECT_TRUE(tick.getBool("ShowContinue"));
}

}  // namespace
}  // namespace mirrowen
