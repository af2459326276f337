/*
 * Checks what the player sees on an opened board against the state of the rules. Fingers, spawned
 * items or changed components set something off, frames let views and sequences play, and the
 * tests then look at the scene objects through EntityViewUtility. An item and its view are
 * separate entities in separate contexts, so many tests check that both end together: no lock,
 * sequence or view may stay behind. Several watch every frame in between, because a flicker would
 * not show in the final state.
 */
#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameplayGridController.h"
#include "board/grid/SpawnSolver.h"
#include "board/hud/ItemActions.h"
#include "board/managers/BonusItemManager.h"
#include "board/screen/GameplayBackgroundDimmingController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/ViewAndSequenceComponents.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class BoardViewTest : public OpenBoard {
 protected:
  // Null for an empty cell and also for an item that has no view.
  static SceneObject* viewAt(Vector2Int cell) {
    const GameEntity* item = at(cell);
    const auto* shown = item ? EntityViewUtility::GetSceneObject(*item) : nullptr;
    return shown ? &shown->object() : nullptr;
  }
  static size_t count(const ViewMatcher& matcher) { return contexts().view().GetGroup(matcher).count(); }
  static size_t sequences() { return count(ViewMatcher().AllOf<SequenceViewComponent>()); }
  // Items that a running sequence holds back are locked, so this has to fall to 0 when the show is
  // over.
  static size_t lockedItems() {
    return contexts().game().GetGroup(GameMatcher().AllOf<LockedComponent>()).count();
  }
};

constexpr Vector2Int bucket{3, 3};

TEST_F(BoardViewTest, AMergeIsShownOnceAndLetsGoOfWhatItMade) {
  // Right after the drop the merge has one sequence, and that holds at least one item locked.
  // Ninety frames later both must be gone, and the herb must be visible.
  drag(seedling, otherSeedling);
  EXPECT_EQ(sequences(), 1u);
  EXPECT_GT(lockedItems(), 0u);
  frame(90);
  EXPECT_EQ(sequences(), 0u);
  EXPECT_EQ(lockedItems(), 0u);
  EXPECT_EQ(contexts().playerMove().count(), 0u);
  ASSERT_TRUE(viewAt(otherSeedling));
  EXPECT_TRUE(viewAt(otherSeedling)->activeInHierarchy());
  EXPECT_EQ(at(otherSeedling)->definition()->id(), "herb");
  EXPECT_FALSE(viewAt(seedling));
}

TEST_F(BoardViewTest, WhatAMergeMadeCanBeDraggedOnWhileItsPurseAndItsBubbleStillFly) {
  drag(seedling, otherSeedling);
  frame(90);
  for (int i = 0; i < 4; ++i) levelUp();
  constexpr Vector2Int other{3, 4}, free{4, 3};
  const GameEntityDefinition& tulip = *CMS::gameplay()->m_gameEntities->GetById("tulip");
  for (const Vector2Int cell : {seedling, other}) SpawnSolver::SpawnGameEntityDefinition(cell, tulip);
  frame(10);
  // A static flag, so it is switched off again right after the one merge that needs it. Left on,
  // it would reach into later merges and other tests.
  BonusItemManager::forceBubbleSpawn = true;
  drag(seedling, other);
  BonusItemManager::forceBubbleSpawn = false;
  frame(15);
  // The merge's own sequence and those of the purse and the bubble are all still running, yet the
  // rose can already be dragged.
  EXPECT_EQ(sequences(), 3u);
  const GameEntity* rose = at(other);
  ASSERT_EQ(rose->definition()->id(), "rose");
  drag(other, free);
  // The same entity, not a copy made by the drop.
  EXPECT_EQ(at(free), rose);
}

TEST_F(BoardViewTest, AMergePushesItsNeighboursUnlessTheyOrTheirViewsAreFirm) {
  // All three lie around the cell where the merge happens. The first rose lies under sand, the
  // second is made firm on its item and the third on its view, so only index 0 may move; the sand,
  // index 3, must keep still too.
  constexpr Vector2Int cells[] = {{5, 4}, {4, 5}, {4, 3}};
  const GameEntityDefinition& rose = *CMS::gameplay()->m_gameEntities->GetById("rose");
  std::vector<GameEntity*> items;
  for (const Vector2Int cell : cells) items.push_back(&SpawnSolver::SpawnGameEntityDefinition(cell, rose));
  items.push_back(at(cells[0]));  // the sand on it
  ASSERT_TRUE(items.back()->has<FollowComponent>());
  frame(10);
  items[1]->add<IgnoreImpulseComponent>();
  EntityViewUtility::GetView(*items[2])->add<IgnoreImpulseComponent>();
  drag(seedling, otherSeedling);
  // A spring can come and go between two frames, so everything that ever had one within the 60
  // frames is collected.
  std::set<size_t> pushed;
  for (int i = 0; i < 60; ++i) {
    frame();
    for (size_t item = 0; item < items.size(); ++item) {
      if (EntityViewUtility::GetView(*items[item])->has<ViewSpringComponent>()) pushed.insert(item);
    }
  }
  EXPECT_EQ(pushed, std::set<size_t>{0});
}

// What it eats and how it goes are one show: two let it vanish, come back and vanish again.
TEST_F(BoardViewTest, WhoWasFedLeavesForGood) {
  constexpr Vector2Int cat{3, 0}, free{3, 4};
  const GameEntityDefinition& fish = *CMS::gameplay()->m_gameEntities->GetById("fish");
  SpawnSolver::SpawnGameEntityDefinition(free, fish);
  frame(10);
  // Weak, because the cat is destroyed during the loop. The loop checks it before each use of the
  // view, so seen is not touched after the cat has gone.
  const Weak<GameEntity> eater(at(cat));
  const SceneObject& seen = *viewAt(cat);
  drag(free, cat);
  bool isLeaving = false;
  for (int i = 0; i < 120 && eater; ++i) {
    // Half its size marks the cat as leaving. From then on it must stay below that in every frame,
    // otherwise it has popped up again.
    const bool isSmall = seen.place.scale.x < 0.5f;
    EXPECT_TRUE(isSmall || !isLeaving) << "it is back in frame " << i;
    isLeaving |= isSmall;
    frame();
  }
  EXPECT_TRUE(isLeaving);
  // What the cat leaves behind on its cell.
  EXPECT_EQ(at(cat)->definition()->id(), "backpack");
}

// What it frees would stay shut.
TEST_F(BoardViewTest, WhoWasFedOpensWhatStandsAroundItInASlowFrameToo) {
  constexpr Vector2Int cat{3, 0}, beside{2, 0}, free{3, 4};
  SpawnSolver::SpawnGameEntityDefinition(free, *CMS::gameplay()->m_gameEntities->GetById("fish"));
  frame(10);
  // The crate stands right next to the cat, and feeding the cat has to open it.
  ASSERT_EQ(at(beside)->definition()->id(), "crate");
  drag(free, cat);
  frame(40);
  // The rules come before the timelines in a frame, and know how long it took.
  world->time.now += 1;
  tasks.Update();
  frame(60);
  EXPECT_NE(at(beside)->definition()->id(), "crate");
}

// The device was busy with something else.
TEST_F(BoardViewTest, AFrameLongerThanAMergeLeavesNothingLockedOrOutOfShape) {
  drag(seedling, otherSeedling);
  // Five seconds in one frame take the merge from start to end in a single step, so nothing in
  // between gets a frame of its own.
  world->runFrame(TimeSpan::fromSeconds(5));
  tasks.Update();
  frame(10);
  EXPECT_EQ(sequences(), 0u);
  EXPECT_EQ(lockedItems(), 0u);
  EXPECT_EQ(at(otherSeedling)->definition()->id(), "herb");
  // Exactly 1: a skipped animation must still write its last value.
  EXPECT_EQ(viewAt(otherSeedling)->place.scale.x, 1);
}

TEST_F(BoardViewTest, WhatIsHeldFollowsTheFingerAboveAllElseAndReturnsAmongTheOthers) {
  // The common parent of the views at rest, remembered to check that the view returns to it.
  const SceneObject* const cells = viewAt(seedling)->parent();
  stage->pointerDown(0, place(seedling));
  frame();
  stage->pointerMove(0, place({3, 4}));
  frame();
  stage->pointerMove(0, place({3, 5}));
  frame(2);
  SceneObject* const held = viewAt(seedling);
  // While held, the view hangs in a container of its own, which puts it above the others. The item
  // still belongs to its old cell until the drop, so viewAt finds it there.
  EXPECT_EQ(held->parent(), handler()->gridController()->m_handlingContainer.get());
  const Vector3 shown = held->worldPosition();
  EXPECT_NEAR(shown.x, place({3, 5}).x, 3);
  EXPECT_NEAR(shown.y, place({3, 5}).y, 3);
  // Beside the board, so the item flies home instead of moving.
  stage->pointerUp(0, place({3, 10}));
  frame(2);
  // Takes the selection away from the seedling, which would otherwise keep its view out of the
  // common parent.
  press(otherSeedling);  // what is selected stays above the others
  frame(30);
  EXPECT_EQ(viewAt(seedling)->parent(), cells);
}

TEST_F(BoardViewTest, WhatWasHoppingAsItsViewWentStandsOnTheGroundAgain) {
  SceneObject& seen = *viewAt(bucket);
  const auto heightOf = [&seen] { return rectOf(*seen.child("item/content"))->m_anchoredPosition.y; };
  const float still = heightOf();
  EntityViewUtility::Animate(at(bucket), "Hop");
  frame(6);
  // Makes sure that the hop is really under way. Without this the test would also pass with no
  // animation at all.
  EXPECT_GT(heightOf(), still + 2);
  // Switching the view off and on cuts the hop short. The content must then be back at exactly its
  // old height and not stay where it was in the air.
  seen.setActive(false);
  seen.setActive(true);
  frame(3);
  EXPECT_EQ(heightOf(), still);
}

TEST_F(BoardViewTest, NoChestCallsWhileAnotherOpens) {
  constexpr Vector2Int backpack{3, 4}, luggage{4, 3};
  const auto put = [](const char* id, Vector2Int cell) {
    SpawnSolver::SpawnGameEntityDefinition(cell, *CMS::gameplay()->m_gameEntities->GetById(id));
  };
  put("backpack", backpack);
  put("luggage", luggage);
  frame(10);
  EXPECT_TRUE(viewAt(backpack)->child("alert")->activeSelf());
  // Opening the luggage switches off the call of the backpack, which could be opened just as well.
  ItemActions::Execute(ItemAction::OpenChest, *at(luggage));
  frame(10);
  EXPECT_FALSE(viewAt(backpack)->child("alert")->activeSelf());
}

TEST_F(BoardViewTest, NothingLandsInABagThatIsStillLeaving) {
  constexpr Vector2Int besideBucket{3, 4};
  GameEntity& bag = SpawnSolver::SpawnGameEntityDefinition(
      besideBucket, *CMS::gameplay()->m_gameEntities->GetById("backpack"));
  bag.set<GeneratorInventoryComponent>(1);
  // Four of five are already given, so the one item in the inventory is the last and the bag
  // leaves once it is taken.
  bag.set<GeneratorTallyComponent>(std::vector<int32_t>(), 4);  // of five
  frame(60);
  // The first press on each selects and the second taps. The bag gives up its last item and starts
  // to leave, and at once the bucket looks for a free cell. The bag's cell must not be chosen
  // while it is still going.
  for (const Vector2Int cell : {besideBucket, besideBucket, bucket, bucket}) press(cell);
  frame(60);
  EXPECT_FALSE(at(besideBucket));
}

TEST_F(BoardViewTest, AGeneratorLeavesItsPlaceToTheNextItemAtOnce) {
  constexpr Vector2Int free{4, 3};
  const GameEntity* generator = at(bucket);
  // Selects and then taps the bucket, so it is dragged away while it is still busy giving
  // something out.
  for (int taps = 0; taps < 2; ++taps) press(bucket);
  drag(bucket, free);
  ASSERT_EQ(at(free), generator);
  drag(seedling, bucket);
  // The seedling has left its cell, so the place where the bucket stood took it without waiting.
  EXPECT_FALSE(at(seedling));
}

TEST_F(BoardViewTest, HiddenItemsShrinkAwayAndComeBack) {
  const SceneObject& seen = *viewAt(seedling);
  at(seedling)->set<HiddenComponent>();
  frame(6);
  // Partway after six frames shows that the item shrinks gradually and doesn't just vanish.
  EXPECT_GT(seen.place.scale.x, 0.2f);
  EXPECT_LT(seen.place.scale.x, 0.8f);
  frame(12);
  EXPECT_EQ(seen.place.scale.x, 0);
  at(seedling)->remove<HiddenComponent>();
  frame(18);
  EXPECT_EQ(seen.place.scale.x, 1);
}

TEST_F(BoardViewTest, WhatStandsUnderACrateIsSeenOnceThatBreaks) {
  constexpr Vector2Int corner{0, 0};
  // Sorted with the topmost first, so front is the crate and back is what lies deepest. The latter
  // has its view switched off for as long as it is covered.
  const auto items = handler()->grid()->GetNode(corner)->GetEntitiesDepthSorted();
  ASSERT_GE(items.size(), 2u);
  const auto isSeen = [](GameEntity* item) {
    const auto* shown = item ? EntityViewUtility::GetSceneObject(*item) : nullptr;
    return shown && shown->object().activeInHierarchy();
  };
  // Weak, so that isSeen gets null once the crate is destroyed, and answers false.
  const Weak<GameEntity> crate(items.front()), hidden(items.back());
  EXPECT_TRUE(isSeen(crate.get()));
  EXPECT_FALSE(isSeen(hidden.get()));
  crate->get<HealthComponent>().setCurrentHealth(0);
  // The health was changed in place, so the change has to be announced for the rules to act on it.
  crate->announce<HealthComponent>();
  for (int i = 0; i < 60; ++i) {
    frame();
    // Checked in each frame: the hidden item must appear no later than the crate disappears.
    EXPECT_TRUE(isSeen(crate.get()) || isSeen(hidden.get())) << "neither in frame " << i;
  }
  EXPECT_FALSE(crate);
  EXPECT_TRUE(isSeen(hidden.get()));
}

TEST_F(BoardViewTest, WhatIsSeenBreakingIsGoneOnlyThen) {
  GameEntity& rock = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById("rock"));
  // Created by hand and placed on the seedling's cell, without SpawnSolver.
  rock.set<GridPositionComponent>(seedling);
  frame(10);
  const Weak<GameEntity> lasting(&rock);
  rock.get<HealthComponent>().setCurrentHealth(0);
  rock.announce<HealthComponent>();
  frame(6);
  // With its health gone the rock is only marked dead and stays while its breaking is shown. It is
  // destroyed some frames later.
  ASSERT_TRUE(lasting && lasting->has<DeadComponent>());
  frame(20);
  EXPECT_FALSE(lasting);
}

TEST_F(BoardViewTest, TheBoardIsDarkOnlyForAsLongAsItIsTold) {
  auto& dimming = *screen->object().find<GameplayBackgroundDimmingController>();
  const auto& shade = *dimming.m_animators[0]->object().find<CanvasGroup>();
  for (const bool isDark : {true, false}) {
    dimming.SetEnabled(isDark);
    frame(30);
    // Thirty frames are enough to reach the full value both ways, fading in and fading out.
    EXPECT_EQ(shade.m_alpha, isDark ? 1 : 0);
  }
}

TEST_F(BoardViewTest, EveryItemHasOneViewAlsoAfterTheBoardWasLeft) {
  // Every item on the grid should have exactly one view. The views drop to 0 when the board is
  // left and come back in the same number, so none are kept or made twice.
  const size_t items = contexts().game().GetGroup(GameMatcher().AllOf<GridPositionComponent>()).count();
  EXPECT_EQ(count(ViewMatcher().AllOf<view::ViewComponent>()), items);
  leave();
  EXPECT_EQ(count(ViewMatcher().AllOf<view::ViewComponent>()), 0u);
  open();
  EXPECT_EQ(count(ViewMatcher().AllOf<view::ViewComponent>()), items);
}

}  // namespace
}  // namespace mirrowen
