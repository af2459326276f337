#include <gtest/gtest.h>

#include "board/hud/CelebrationController.h"
#include "engine/canvas/Label.h"
#include "support/OpenBoard.h"

using namespace mirrowen;

using CelebrationTest = OpenBoard;

TEST_F(CelebrationTest, EachHasItsOwnWordsAndEnd) {
  auto& celebrations = *screen->object().findBelow<CelebrationController>();
  const auto words = [&] {
    std::string all;
    for (CelebrationElement* element : celebrations.object().findAllBelow<CelebrationElement>()) {
      all += element->m_titleFields[0]->m_text + " ";
    }
    return all;
  };
  celebrations.ShowCelebration(CelebrationType::Default, "Hurray");
  frame(40);
  celebrations.ShowCelebration(CelebrationType::Booster, "Twins");
  frame(2);
  EXPECT_EQ(words(), "Hurray Twins ");
  frame(60);
  EXPECT_EQ(words(), "Twins ");
  frame(60);
  EXPECT_EQ(words(), "");
}
