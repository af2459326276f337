/*
 * Plays through changing the look of places in town: holding a place, trying looks on the sheet,
 * then confirming, leaving or turning to another place. It also covers previews of what could be
 * bought and of prizes. The fixture builds two places by way of rewards and starts the upgrade
 * task, and the helpers find an object on the screen and touch it there. The checks compare what
 * the picture shows with the choice the upgrade manager keeps, as the two differ while a look is
 * merely being tried.
 */
#include <gtest/gtest.h>

#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/LoadQueue.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MapRedecoration.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/map/MetaItemPreviewDisplayPopup.h"
#include "meta/map/PrizePreview.h"
#include "meta/story/ItemShopManager.h"
#include "meta/story/MapUpgradeManager.h"
#include "meta/story/ProgressionManager.h"
#include "services/PlayerTraitKeys.h"
#include "support/TownGame.h"

namespace mirrowen {
namespace {

// The flower stall and the letter box of the quay have been built, and the player holds a finger on them.
class RedecorationTest : public TownGame {
 protected:
  void makeManagers() override {
    // Progression goes before the base's managers and the upgrade and shop managers after them.
    // The story rewards are added last, when the managers are there.
    add<ProgressionManager>();
    MetaGame::makeManagers();
    upgrades = add<MapUpgradeManager>();
    add<ItemShopManager>();
    addStoryRewards(*rewards);
  }
  void SetUp() override {
    withScreen();
    TownGame::SetUp();
    openScreen();
    // Both places are built before the task begins, so it finds them as a town already played in.
    build(stall);
    build(letterBox);
    task = make<MapUpgradeTask>();
    task->Initialise();
    task->Construct();
    task->SecondaryConstruct();
    // What is new grows for a moment.
    frames(60);
  }
  // As the story would.
  Ref<ShopItemDefinitionUpgradeOption> build(const char* id, int32_t option = 0) {
    // Makes an item for one option of the upgrade and grants it through a reward. The option is
    // part of the id, so building a place twice gives two rows: "test0flowerStall" and
    // "test2flowerStall".
    const auto item = make<ShopItemDefinitionUpgradeOption>();
    item->setId("test" + std::to_string(option) + id);
    item->setGuid(Guid::unique());
    item->m_upgrade.setValue(&upgrade(id));
    item->m_optionIndex = option;
    CMS::content()->m_shopItems->Add(item);
    const auto reward = make<RewardItemShopItem>();
    reward->m_shopItem.setValue(item.get());
    rewards->ApplyReward(ApplyRewardData({reward}));
    return item;
  }

  static MapUpgradeDefinition& upgrade(const char* id) { return *CMS::map()->m_mapUpgrades->GetById(id); }
  // In the midst of what is seen of the object, on the screen.
  Vector2 placeOf(const char* object) {
    // Looks at a point every 5 units in the object's box and keeps those where the object is among
    // the things found. The middle one of the list is taken and not the middle of the box, where
    // there may be nothing of the object: of nine points it is the fifth. If none is found, the
    // test fails and a default point is returned.
    const Rect area = picture().areaOf(object);
    std::vector<Vector2> places;
    for (float x = area.x; x < area.x + area.width; x += 5) {
      for (float y = area.y; y < area.y + area.height; y += 5) {
        if (std::ranges::count(picture().objectsAt({x, y}), object)) places.push_back({x, y});
      }
    }
    EXPECT_FALSE(places.empty()) << object;
    return places.empty() ? Vector2{} : camera().ToScreen(MapProjection::ToPlace(places[places.size() / 2]));
  }
  void hold(const char* object) {
    // 150 frames are long enough for the hold to open the sheet. The place is worked out again for
    // letting go, as the camera may have moved since.
    stage->pointerDown(0, placeOf(object));
    frames(150);
    stage->pointerUp(0, placeOf(object));
    frames(30);
  }
  void tap(const char* object) {
    stage->pointerDown(0, placeOf(object));
    // Two frames are far too short for a hold. No frames follow the release, so a test can tap
    // again before the game has answered.
    frames(2);
    stage->pointerUp(0, placeOf(object));
  }
  MapUpgradeDisplay* sheet() const {
    auto* found = world->root().findBelow<MapUpgradeDisplay>();
    // A sheet that exists but is hidden counts as none.
    return found && found->isShown() ? found : nullptr;
  }
  static MapUpgradeRedecorationState& state() { return *Injection::Get<MapUpgradeRedecorationState>(); }

  static constexpr const char *stall = "flowerStall", *letterBox = "letterBox";
  MapUpgradeManager* upgrades = nullptr;
  Ref<MapUpgradeTask> task;
};

TEST_F(RedecorationTest, ShowsEachLookAndKeepsTheChosenOne) {
  EXPECT_TRUE(picture().isShown("proudTent"));
  hold("proudTent");
  ASSERT_TRUE(sheet());
  // Selecting changes the picture at once, but nothing is kept until it is confirmed.
  sheet()->SelectByUIIndex(1);
  EXPECT_FALSE(picture().isShown("proudTent"));
  sheet()->OnClickConfirm();
  frames(30);
  // Hidden ones are searched too, so the sheet must be gone and not just out of sight.
  EXPECT_FALSE(world->root().findBelow<MapUpgradeDisplay>(Inactive::Include)) << "it keeps its pictures";
  EXPECT_FALSE(state().isRedecorating());
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(upgrade(stall)), 1);
}

TEST_F(RedecorationTest, ATapOnAnotherPlaceDecidesAndTurnsToIt) {
  hold("proudTent");
  ASSERT_TRUE(sheet());
  sheet()->SelectByUIIndex(2);
  frames(40);
  // Taps the other place without having confirmed the first. The look tried last, the third, has
  // to be kept for the stall all the same.
  tap("redLetterBox");
  frames(1);
  // The next sheet is on its way: who taps on means nothing by it.
  tap("glassHouse");
  frames(90);
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(upgrade(stall)), 2);
  EXPECT_TRUE(picture().isShown("glassHouse"));
  ASSERT_TRUE(sheet());
  EXPECT_EQ(sheet()->upgrade(), &upgrade(letterBox));
  // One change is counted: turning to the letter box is none by itself.
  EXPECT_EQ(player->segmentation.traits.GetInt(PlayerTraitKeys::ChangeDecorationCount), 1);
}

TEST_F(RedecorationTest, WhoLeavesTownInBetweenHasChosenNothing) {
  hold("proudTent");
  sheet()->SelectByUIIndex(1);
  task->Exit();
  EXPECT_FALSE(state().isRedecorating());
  // The old look is back as soon as the task has been left, with no frame run in between.
  EXPECT_TRUE(picture().isShown("proudTent"));
  EXPECT_FALSE(picture().isShown("quickParasol"));
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(upgrade(stall)), 0);
}

TEST_F(RedecorationTest, TheBackKeyLeavesAPlaceAsItWas) {
  hold("proudTent");
  ASSERT_TRUE(sheet());
  sheet()->SelectByUIIndex(1);
  // Unlike a tap on another place, going back drops the look that was being tried.
  stage->back.raise();
  frames(60);
  EXPECT_FALSE(sheet());
  EXPECT_FALSE(state().isRedecorating());
  EXPECT_TRUE(picture().isShown("proudTent"));
  EXPECT_EQ(upgrades->LookupSelectedIndexForUpgrade(upgrade(stall)), 0);
}

TEST_F(RedecorationTest, WhoComesBackToTownFindsItAtRest) {
  // Leaves long enough for the town to go quiet, then waits 90 frames, in which a sheet left over
  // from before would show itself.
  const auto goAndComeBack = [this] {
    view->SetMapActive(false);
    frames(2);
    view->SetMapActive(true);
    frames(90);
  };
  hold("proudTent");
  ASSERT_TRUE(sheet());
  stage->back.raise();
  frames(60);
  goAndComeBack();
  EXPECT_FALSE(sheet());
  // Let go before the ring was full.
  stage->pointerDown(0, placeOf("proudTent"));
  frames(50);
  stage->pointerUp(0, placeOf("proudTent"));
  goAndComeBack();
  EXPECT_FALSE(sheet());
}

TEST_F(RedecorationTest, PlacesAreOnlyChangedByHoldingThem) {
  tap("proudTent");
  frames(90);
  EXPECT_FALSE(sheet());
  stage->pointerDown(0, placeOf("proudTent"));
  // 45 frames are too few where the 150 of hold() are enough. The wait afterwards makes sure that
  // no sheet comes late.
  frames(45);
  stage->pointerUp(0, placeOf("proudTent"));
  frames(60);
  EXPECT_FALSE(sheet()) << "not held for long enough";
}

TEST_F(RedecorationTest, AScenesPlacesAreItsOwn) {
  // Does nothing when updated: that it is registered is what counts.
  struct Scene final : Object, IMetaUpdatable {
    void Update() override {}
  };
  const auto scene = make<Scene>();
  const auto executor = make<MetaUpdateExecutor>();
  Injection::Map<MetaUpdateExecutor>(executor);
  stage->pointerDown(0, placeOf("proudTent"));
  frames(35);
  // The scene begins in the midst of the hold. The 35 frames before and the 115 after make up the
  // 150 that would otherwise open the sheet.
  executor->RegisterExecutor(*scene);
  frames(115);
  stage->pointerUp(0, placeOf("proudTent"));
  EXPECT_FALSE(sheet()) << "it has begun while the finger was there";
  // The scene goes first, so that in the next hold the ignored upgrade is the one reason left for
  // no sheet to open.
  executor->UnregisterExecutor(*scene);
  upgrades->IgnoreMapUpgrade(upgrade(stall));
  hold("proudTent");
  EXPECT_FALSE(sheet());
  upgrades->UnIgnoreMapUpgrade(upgrade(stall));
  hold("proudTent");
  EXPECT_TRUE(sheet());
}

TEST_F(RedecorationTest, WhatIsBoughtTakesTheOldOnesPlaceAndCanBeChosenAgain) {
  const MapUpgradeDefinition& place = upgrade(letterBox);
  EXPECT_EQ(GetAvailableVariants(place).size(), 2u);
  Injection::Get<ItemShopManager>()->PurchaseItem(*CMS::content()->m_shopItems->GetById("goldenLetterBox"));
  EXPECT_TRUE(picture().isShown("goldenLetterBox"));
  EXPECT_FALSE(picture().isShown("redLetterBox"));
  // The letter box had two looks to choose from. The bought one joins them and doesn't replace
  // one, though in the picture it took the place of the red one.
  EXPECT_EQ(GetAvailableVariants(place).size(), 3u);
}

TEST_F(RedecorationTest, ThereIsRoomForAllThatAPlaceCanLookLike) {
  for (const char* item : {"goldenLetterBox", "parcelPost"}) {
    Injection::Get<ItemShopManager>()->PurchaseItem(*CMS::content()->m_shopItems->GetById(item));
  }
  frames(60);
  hold("parcelPost");
  ASSERT_TRUE(sheet());
  frames(30);
  RectTransform& button = needRect(*sheet()->m_button);
  const auto options = sheet()->object().findAllBelow<MapUpgradeOptionDisplay>();
  // The two looks that were there from the start and the two just bought.
  ASSERT_EQ(options.size(), 4u);
  for (const MapUpgradeOptionDisplay* option : options) {
    EXPECT_GT(needRect(option->object()).worldCorners()[0].y, button.worldCorners()[2].y);
  }
}

TEST_F(RedecorationTest, WhatHangsInTheAirIsChangedLikeAnyOther) {
  build("lights");
  frames(60);
  const Rect lanterns = picture().areaOf("paperLanterns");
  // Brings the lanterns into view first, since a finger can only be put on what is on the screen.
  camera().WarpToLookAtAndDistance(MapProjection::ToPlace({lanterns.x, lanterns.y}), 12);
  frames(2);
  hold("paperLanterns");
  ASSERT_TRUE(sheet());
  EXPECT_EQ(sheet()->upgrade(), &upgrade("lights"));
  // Beside it is nothing but air.
  EXPECT_FALSE(std::ranges::count(picture().objectsAt({lanterns.x + 5, lanterns.y + 5}), "paperLanterns"));
}

// A boat's hull is painted at the fish market, and then she sails.
TEST_F(RedecorationTest, WhatHasMovedAwayIsLookedAtWhereItIs) {
  // The hull comes first: it is held below, after the sail has taken the boat elsewhere.
  build("minaHull");
  build("minaSail");
  frames(60);
  camera().WarpToLookAtAndDistance(upgrade("minaSail").m_activeCameraPosition, 12);
  frames(2);
  hold("redHull");
  ASSERT_TRUE(sheet());
  // Gives the camera time to get to the boat, which need not be where the hull was painted.
  frames(60);
  const Rect boat = picture().areaOf("redHull");
  const Rect seen = camera().visibleArea();
  // Two opposite corners inside mean that the whole box of the boat is in view.
  EXPECT_TRUE(seen.contains({boat.x, boat.y}) && seen.contains({boat.right(), boat.bottom()}));
}

// Whatever is loaded shows the town as it was chosen before.
TEST_F(RedecorationTest, ALookStaysWhileItIsTriedAlsoWhenMoreOfTheTownIsLoaded) {
  hold("proudTent");
  ASSERT_TRUE(sheet());
  sheet()->SelectByUIIndex(1);
  // Takes the hill away and loads it again through a queue of its own while the new look is still
  // unconfirmed. The kept choice is still the old tent, and loading must not bring it back.
  scene("hill").Unload();
  const auto loading = make<LoadQueue>();
  loading->Add(Ref(&scene("hill").loadItem()));
  loading->Start();
  frames(20);
  ASSERT_TRUE(scene("hill").isAvailable());
  EXPECT_TRUE(picture().isShown("quickParasol"));
  EXPECT_FALSE(picture().isShown("proudTent"));
}

// What the player could buy, and what then becomes of the town.
TEST_F(RedecorationTest, ShowsWhatCouldBeBoughtInItsPlace) {
  // Never granted and not added to the shop items, so what the picture shows of it comes from the
  // preview alone.
  const auto item = make<ShopItemDefinitionUpgradeOption>();
  item->m_upgrade.setValue(&upgrade(stall));
  item->m_optionIndex = 2;
  const auto runner = make<MetaItemPreviewRunner>();
  std::string told;
  runner->onCancel.add(*clock, [&](const std::string& name, int32_t option) {
    told += name + " " + std::to_string(option) + "; ";
    // Cleaning up is left to the listener. The one for confirming doesn't do it, as the cancel
    // report follows there too.
    runner->Cleanup();
  });
  runner->onSelectionConfirmed.add(*clock, [&](const std::string& name, int32_t option) {
    told += name + " " + std::to_string(option) + "; ";
  });
  const auto popup = [] {
    return Injection::Get<MoravelUIPopupController>()->GetPopupOfType<MetaItemPreviewDisplayPopup>();
  };
  for (const bool buys : {false, true}) {
    MetaItemPreviewData data;
    data.shopItem = item.get();
    data.trackingItemName = "glass";
    data.canBuy = true;
    runner->Configure(data);
    runner->Start();
    frames(40);
    ASSERT_TRUE(popup());
    EXPECT_TRUE(picture().isShown("glassHouse"));
    EXPECT_FALSE(picture().isShown("proudTent"));
    buys ? popup()->OnConfirm() : popup()->OnCancel();
    frames(40);
    EXPECT_FALSE(popup());
    // The new one comes with whoever grants it; so far the old one is still the player's.
    EXPECT_TRUE(picture().isShown("proudTent"));
    EXPECT_FALSE(picture().isShown("glassHouse"));
  }
  // The round that is cancelled adds "glass -1; ", the one that is confirmed "glass 0; glass -1;
  // ". So a purchase ends with the same report as a refusal, and with it comes the cleanup.
  EXPECT_EQ(told, "glass -1; glass 0; glass -1; ");
}

TEST_F(RedecorationTest, APrizeTakesThePlaceOfTheOldLookBeforeThePlayersEyes) {
  const auto prize = build(stall, 2);
  PrizePreview preview;
  // The prize has been granted already, yet the preview begins with the old look, so that the
  // player can see the change happen.
  preview.show(PrizePreview::dataOfGiven(*prize, ""));
  EXPECT_TRUE(picture().isShown("proudTent"));
  EXPECT_FALSE(picture().isShown("glassHouse"));
  frames(150);
  EXPECT_FALSE(picture().isShown("proudTent"));
  EXPECT_TRUE(picture().isShown("glassHouse"));
}

// A finger on the screen holds popups back.
TEST_F(RedecorationTest, APrizeThatIsNoLongerShownBringsNoPopup) {
  const auto prize = build(stall, 2);
  auto& popups = *Injection::Get<MoravelUIPopupController>();
  PopupBlocker finger(popups, PopupIntentFlags::None);
  finger.Enable();
  PrizePreview preview;
  preview.show(PrizePreview::dataOfGiven(*prize, ""));
  frames(60);
  // Ended before the finger is lifted: what was waiting has to be forgotten, or it would pop up as
  // soon as the way is free.
  preview.end();
  finger.Disable();
  frames(60);
  EXPECT_FALSE(popups.HasAnyActivePopups());
}

// An event that gives it lives longer than the town.
TEST_F(RedecorationTest, TheGameMayEndWhileAPrizeIsLookedAt) {
  const auto prize = build(stall, 2);
  PrizePreview preview;
  preview.show(PrizePreview::dataOfGiven(*prize, ""));
  frames(150);
  // The town is taken down while the preview is still open, so ending it must do without what it
  // was showing in.
  endMeta();
  EXPECT_NO_THROW(preview.end());
}

// The game may be built anew while it is looked at, and before its turn.
TEST_F(RedecorationTest, APrizeIsShownOnlyWhileTheTownIsThere) {
  PrizeInTown look(*build(stall, 2), "");
  look.Start();
  EXPECT_TRUE(look.isRunning());
  // With the map gone the look counts as over, though no one has ended it. Starting it again must
  // do nothing either.
  map()->Destroy();
  EXPECT_FALSE(look.isRunning());
  look.Start();
  EXPECT_FALSE(look.isRunning());
}

}  // namespace
}  // namespace mirrowen
