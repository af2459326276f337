/*
 * Checks the key that each kind of tutorial object proposes for itself, taken from its data or,
 * where nothing is set, a fixed text or nothing.
 */
#include <gtest/gtest.h>

#include "content/data/tutorials/TutorialObjects.h"

namespace mirrowen {

TEST(TutorialObjects, ProposeAKey) {
  const auto area = [](Vector2Int min, Vector2Int max) {
    auto object = make<TutorialObjectGridArea>();
    object->m_min = min;
    object->m_max = max;
    return object;
  };
  const auto element = [](const char* path) {
    auto object = make<TutorialObjectUI>();
    object->m_elementPath = path;
    return object;
  };
  const auto leaderboard = make<TutorialObjectLeaderboardPlayer>();
  // A name made of spaces counts as no name.
  leaderboard->m_containerName = "  ";
  // An area of one cell names it once, a larger one names both corners. A path gives its last part
  // that isn't empty, so "a/b/c/" gives c and "/" gives nothing.
  const std::pair<Ref<TutorialObject>, const char*> cases[] = {
      {area({2, 5}, {2, 5}), "GridArea_[2,5]"},
      {area({2, 5}, {4, 6}), "GridArea_[2,5_4,6]"},
      {area({-1, 0}, {-1, 0}), "GridArea_[-1,0]"},
      {element("a//b"), "b"},
      {element("a/b/c/"), "c"},
      {element("/"), ""},
      {make<TutorialObjectBubble>(), ""},
      {make<TutorialObjectFreePurchase>(), "FreePurchase None"},
      {make<TutorialObjectQueuedItem>(), "QUEUED ITEM: ENTITY NOT SET"},
      {make<TutorialObjectEntryPoint>(), "EntryPoint NULL"},
      {leaderboard, "LeaderboardPlayer NULL"},
  };
  for (const auto& [object, key] : cases) EXPECT_EQ(object->GetDefaultKey(), key);
}

}  // namespace mirrowen
