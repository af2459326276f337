#include <gtest/gtest.h>

#include "board/hud/InventoryPopup.h"
#include "board/managers/InventoryManager.h"
#include "engine/canvas/Button.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/gameplay/InventorySlot.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

// Four slots are open, the fifth is for sale, and gives a croissant.
class InventoryPopupTest : public OpenBoard {
 protected:
  void SetUp() override {
    OpenBoard::SetUp();
    SceneObject& canvas = world->root().createChild("popups");
    canvas.add<Canvas>();
    const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/InventoryPopup"));
    popup = dynamic_cast<const Template&>(*source).instantiate(canvas).find<InventoryPopup>();
    popup->Place(nullptr);
  }
  void show() {
    popup->Show();
    frame(30);
    stage->layOut();
  }
  std::vector<InventoryPopupItemController*> cells() const {
    return popup->m_slotsContainer->findAllBelow<InventoryPopupItemController>();
  }
  static Vector2 middle(const InventoryPopupItemController& cell) {
    const auto corners = rectOf(cell.object())->worldCorners();
    return {(corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2};
  }
  std::string inSlots() const {
    std::string all;
    for (const InventorySlot* slot : board().inventory()->GetStandardSlots()) {
      all += slot->m_isLocked ? slot->m_canBePurchased ? '$' : '-' : slot->m_storedEntity ? 'x' : 'o';
    }
    return all;
  }

  Weak<InventoryPopup> popup;
};

constexpr Vector2Int seedlingCell{2, 4};

TEST_F(InventoryPopupTest, ThingsChangePlacesAndComeBackToTheBoard) {
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  show();
  ASSERT_EQ(inSlots(), "xooo$-----");
  ASSERT_EQ(cells().size(), 10u);
  const auto drag = [&](int from, int to) {
    stage->pointerDown(0, middle(*cells()[size_t(from)]));
    stage->pointerMove(0, middle(*cells()[size_t(to)]));
    EXPECT_EQ(popup->m_dragHandler->object().activeSelf(), inSlots()[size_t(from)] == 'x');
    stage->pointerUp(0, middle(*cells()[size_t(to)]));
    frame();
  };
  drag(0, 2);
  EXPECT_EQ(inSlots(), "ooxo$-----");
  drag(2, 6);  // closed
  drag(1, 2);  // there is nothing in it
  EXPECT_EQ(inSlots(), "ooxo$-----");

  const size_t before = contexts().game().count();
  stage->pointerDown(0, middle(*cells()[2]));
  stage->pointerUp(0, middle(*cells()[2]));
  frame(3);
  EXPECT_EQ(inSlots(), "oooo$-----");
  EXPECT_EQ(contexts().game().count(), before + 1);
}

TEST_F(InventoryPopupTest, WhatIsDroppedBesideTheSlotsIsSeenInItsOwnAgain) {
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  show();
  const RewardImageDisplay& shown = *cells()[0]->m_gameEntityDisplay;
  const auto isSeen = [&] { return shown.object().activeInHierarchy() && shown.HasItems(); };
  const Vector2 outside{5, 5};
  ASSERT_TRUE(isSeen());
  stage->pointerDown(0, middle(*cells()[0]));
  frame(20);
  EXPECT_FALSE(isSeen());
  stage->pointerMove(0, outside);
  stage->pointerUp(0, outside);
  frame();
  EXPECT_TRUE(isSeen());
  EXPECT_EQ(inSlots(), "xooo$-----");
}

TEST_F(InventoryPopupTest, ASlotIsBoughtForItsPrice) {
  const int32_t price = board().inventory()->GetNextSlotCost(CurrencyId::Gems);
  setBalance(CurrencyId::Gems, float(price) - 1);
  show();
  cells()[4]->m_buySlotButton->click();
  EXPECT_EQ(inSlots(), "oooo$-----");
  setBalance(CurrencyId::Gems, float(price));
  cells()[4]->m_buySlotButton->click();
  EXPECT_EQ(inSlots().substr(5), "$----");
  EXPECT_EQ(balance(CurrencyId::Gems), 0);
}

}  // namespace
}  // namespace mirrowen
