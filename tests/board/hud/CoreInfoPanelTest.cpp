#include <gtest/gtest.h>

#include "board/hud/CoreInfoPanel.h"
#include "board/hud/MergerUIBuybackPanel.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

class CoreInfoPanelTest : public OpenBoard {
 protected:
  CoreInfoPanel& panel() { return *screen->object().findBelow<CoreInfoPanel>(); }
  // Of the buttons that are there.
  void clickOnly() {
    std::vector<Button*> buttons;
    for (Button* button : panel().object().findAllBelow<Button>()) {
      if (&button->object() != &panel().object()) buttons.push_back(button);
    }
    ASSERT_EQ(buttons.size(), 1u);
    buttons[0]->click();
    frame(30);
  }
};

TEST_F(CoreInfoPanelTest, TheSelectedItemCanBeThrownAwayAndComesBack) {
  const Vector2Int seedling{2, 4};
  frame(2);
  EXPECT_FALSE(panel().target());
  EXPECT_FALSE(panel().m_item->activeSelf());
  press(seedling);
  frame(10);
  ASSERT_EQ(panel().target(), at(seedling));
  EXPECT_EQ(panel().m_name->m_text, "Seedling");
  clickOnly();
  EXPECT_FALSE(at(seedling));
  EXPECT_FALSE(panel().m_item->activeSelf());
  ASSERT_TRUE(panel().m_buyback->object().activeSelf());
  clickOnly();
  EXPECT_TRUE(at(seedling));
  EXPECT_FALSE(panel().m_buyback->object().activeSelf());
}

}  // namespace
}  // namespace mirrowen
