/*
 * Plays what happens when an item is dragged and dropped: it merges, swaps places, moves to a free
 * cell or returns. Drops go through the board's own handling, and the frames after them let the
 * moves finish before the cells are read. Other tests follow the side effects of a merge, such as
 * broken crates and extra purses, and the link by which sand, bubbles and crates stay with the
 * item they lie on.
 */
#include <gtest/gtest.h>

#include "board/GameEvents.h"
#include "board/rules/MergeEffects.h"
#include "board/rules/MergeUtils.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/Recipes.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class MergeAndDropTest : public BoardGame {};

TEST_F(MergeAndDropTest, TwoEqualItemsBecomeTheNextOfTheirPath) {
  std::vector<std::string> told;
  metaBus->Add<GameEvents::ObjectCreated>(
      *clock, [&](const auto& event) { told.push_back("created " + event.entity->definition()->id()); });
  metaBus->Add<GameEvents::ObjectsMerged>(*clock, [&](const auto& event) {
    told.push_back("merged into " + event.resultEntity->definition()->id());
  });
  put("herb", {3, 4});
  GameEntity& dragged = put("herb", {0, 0});
  frame();
  const PlayerMoveEntity& move = drop(dragged, {3, 4});
  // Both events have been told by the time the drop returns, and the creation comes first.
  EXPECT_EQ(told, (std::vector<std::string>{"created potted-plant", "merged into potted-plant"}));
  EXPECT_TRUE(move.get<MatchAction>().target.wasSet());
  frame(3);
  EXPECT_EQ(census(), (std::map<std::string, int>{{"potted-plant", 1}}));
  EXPECT_EQ(at({3, 4}), "potted-plant");
  // The selection passes to the new item.
  EXPECT_TRUE(contexts->game().GetEntities().front()->has<SelectedComponent>());
  EXPECT_EQ(contexts->playerMove().count(), 0u);
}

TEST_F(MergeAndDropTest, WhatMergesWithWhat) {
  // An empty result means that the pair doesn't merge. The two then trade cells, so herb on
  // seedling leaves the herb at {3, 3} and the seedling at {0, 0}. The paella is listed both ways
  // because a recipe must not depend on which item is dragged.
  const struct {
    const char *first, *second, *result;
  } cases[] = {
      {"herb", "seedling", ""},
      {"herb", "shrimp", ""},      // as high, on another path
      {"bouquet", "bouquet", ""},  // the last of its path
      {"cooked-rice", "lobster", "paella"},
      {"lobster", "cooked-rice", "paella"},
      {"cooked-rice", "octopus", ""},
  };
  for (const auto& test : cases) {
    GameEntity& first = put(test.first, {0, 0});
    put(test.second, {3, 3});
    frame();
    drop(first, {3, 3});
    frame(3);
    const std::string expected = *test.result ? test.result : test.first;
    EXPECT_EQ(at({3, 3}), expected) << test.first << " on " << test.second;
    EXPECT_EQ(at({0, 0}), *test.result ? "" : test.second);
    contexts->DestroyAllEntities();
  }
  // Content has lost what they would become.
  CMS::gameplay()->m_recipeDefinitions->GetById("paella")->m_output.clear();
  GameEntity& rice = put("cooked-rice", {0, 0});
  put("lobster", {3, 3});
  frame();
  drop(rice, {3, 3});
  frame(3);
  EXPECT_EQ(at({0, 0}) + " " + at({3, 3}), "lobster cooked-rice");
}

TEST_F(MergeAndDropTest, APurseComesWithTheBetterItemsOfAPath) {
  put("tropical-fish", {3, 3});
  // Two tropical fish make a squid, and the second round merges another squid with it. The two
  // merges together bring one purse.
  for (const char* id : {"tropical-fish", "squid"}) {
    GameEntity& dragged = put(id, {0, 0});
    frame();
    drop(dragged, {3, 3});
    frame(3);
  }
  EXPECT_EQ(census()["purse"], 1);
}

TEST_F(MergeAndDropTest, ANeighbourCountsWithinTheRange) {
  put("herb", {3, 3});
  GameEntity& dragged = put("herb", {0, 0});
  frame();
  // The range is 0.8 cells.
  dropAt(dragged, {4.0f, 3.6f});
  EXPECT_EQ(at({0, 0}), "");
  EXPECT_EQ(at({4, 4}), "herb");
  // Now the distance is 0.6 and 0.2, about 0.63 cells. That is within range, so the herbs merge
  // although the point is nearer to {4, 3}.
  dropAt(dragged, {3.6f, 3.2f});
  frame(2);
  EXPECT_EQ(at({3, 3}), "potted-plant");
}

TEST_F(MergeAndDropTest, ADropEndsWhereThereIsRoomForIt) {
  GameEntity& rose = put("rose", {0, 0});
  GameEntity& tulip = put("tulip", {1, 0});
  put("herb", {2, 0});
  put("cat-standing", {2, 0});
  frame();
  drop(rose, {5, 5});
  EXPECT_EQ(at({5, 5}), "rose");
  drop(rose, {1, 0});
  EXPECT_EQ(at({1, 0}) + " " + at({5, 5}), "rose tulip");
  // The herb has a cat on it, so there is no swap and the rose stays.
  drop(rose, {2, 0});
  EXPECT_EQ(at({1, 0}), "rose");
  drop(rose, {20, 0});
  EXPECT_EQ(at({1, 0}), "rose");
  LockObject sequence("a sequence");
  // The tulip went to {5, 5} in the swap. Being locked, it can't be moved out of the way, and the
  // rose has to return.
  tulip.Lock(sequence);
  drop(rose, {5, 5});
  EXPECT_EQ(at({1, 0}), "rose");
  frame(3);
  EXPECT_EQ(contexts->playerMove().count(), 0u);
}

TEST_F(MergeAndDropTest, AMergeBreaksTheCratesAroundIt) {
  put("herb", {3, 3});
  put("rose", {3, 4});
  put("sand", {3, 4});
  GameEntity& crate = put("crate", {3, 4});
  put("crate", {4, 4});  // only at the corner
  put("rose", {4, 4});
  GameEntity& dragged = put("herb", {0, 0});
  frame();
  EXPECT_TRUE(crate.has<FollowComponent>());
  drop(dragged, {3, 3});
  frame(3);
  // One merge takes away just the crate. The sand beneath it and the rose remain.
  EXPECT_EQ(at({3, 4}), "rose+sand");
  EXPECT_EQ(census()["crate"], 1);
}

TEST_F(MergeAndDropTest, SandGoesWithTheItemThatItLiesOn) {
  put("herb", {3, 3});
  put("sand", {3, 3});
  GameEntity& dragged = put("herb", {0, 0});
  frame();
  drop(dragged, {3, 3});
  frame(4);
  EXPECT_EQ(census(), (std::map<std::string, int>{{"potted-plant", 1}}));
}

TEST_F(MergeAndDropTest, FollowersStayWithTheirLeader) {
  GameEntity& rose = put("rose", {0, 0});
  GameEntity& bubble = put("bubbles", {0, 0});
  // Sand needs an item to lie on. In an empty cell it finds no leader and is removed within two
  // frames.
  GameEntity& lost = put("sand", {6, 6});
  const Weak<GameEntity> lostSand(&lost);
  frame(2);
  EXPECT_FALSE(lostSand);
  ASSERT_TRUE(bubble.has<FollowComponent>());
  EXPECT_EQ(MergeUtils::IsItemInBubble(rose), &bubble);
  rose.set<GridPositionComponent>(Vector2Int{4, 4});
  // The bubble moves in the same call that moves its leader, without waiting for a frame.
  EXPECT_EQ(bubble.get<GridPositionComponent>().position, (Vector2Int{4, 4}));

  GameEntity& tulip = put("tulip", {1, 1});
  // Naming a new leader also clears the link on the old one and takes the bubble to the tulip's
  // cell.
  bubble.set<FollowComponent>(&tulip);
  EXPECT_FALSE(rose.has<FollowedByComponent>());
  EXPECT_EQ(at({1, 1}), "bubbles+tulip");
  tulip.Destroy();
  // The death of a leader marks its follower at once, while the bubble can still be asked.
  EXPECT_TRUE(bubble.has<DeadComponent>());
}

TEST_F(MergeAndDropTest, MergesSoundHigherUpTheirPathUntilTheOctave) {
  EXPECT_FLOAT_EQ(MergePitch(1), 1);
  // Four semitones above the first level: 2^(4/12) is about 1.2599. Level 8 reaches the octave at
  // 2, and higher levels stay there.
  EXPECT_NEAR(MergePitch(3), 1.2599, 1e-4);
  EXPECT_FLOAT_EQ(MergePitch(8), 2);
  EXPECT_FLOAT_EQ(MergePitch(20), 2);
}

}  // namespace
}  // namespace mirrowen
