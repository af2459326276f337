/*
 * Plays a booster through from the board to its panel: the scissors are pressed, a rose is chosen
 * as the target, and the button confirms it. The button must stay hidden until there is a target,
 * and one use is taken off the scissors only once the rose is gone.
 */
#include <gtest/gtest.h>

#include "board/entities/GameComponents.h"
#include "board/hud/ItemDescription.h"
#include "board/hud/MergerUIBoosterConfirmationPanel.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

TEST_F(OpenBoard, ABoosterAsksForItsTargetAndThenForAWord) {
  const Vector2Int there{3, 2}, target{3, 4};
  const auto put = [&](const char* id, Vector2Int cell) {
    GameEntity& item = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById(id));
    item.set<GridPositionComponent>(cell);
    frame(10);
  };
  const auto& panel = *screen->boosterConfirmationPanel()->find<MergerUIBoosterConfirmationPanel>();
  const auto& use = *panel.m_confirmationButtonWrapper;
  put("rose", target);
  put("scissors", there);
  EXPECT_FALSE(panel.isVisible());
  // Weak references don't keep the items alive, so the one to the rose turns false once the rose
  // is destroyed.
  const Weak<GameEntity> rose(at(target)), scissors(at(there));
  EXPECT_TRUE(ItemDescription::TextOf(*scissors).ends_with("Cuts left: 3."));
  press(there);
  press(there);
  frame(30);
  ASSERT_TRUE(panel.isShown());
  // The panel is up but has no target yet, so there is nothing to confirm.
  EXPECT_FALSE(use.activeSelf());
  EXPECT_NE(panel.m_boosterDescriptionText->m_text, "");
  press(target);
  frame(10);
  ASSERT_TRUE(use.activeSelf());
  use.find<Button>()->click();
  frame(60);
  EXPECT_FALSE(rose);
  EXPECT_FALSE(panel.isVisible());
  EXPECT_TRUE(ItemDescription::TextOf(*scissors).ends_with("Cuts left: 2."));
}

}  // namespace
}  // namespace mirrowen
