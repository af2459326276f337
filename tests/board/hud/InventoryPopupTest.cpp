/*
 * Drives the inventory popup with simulated fingers and compares the slots behind it. The fixture
 * builds the popup from its template under a canvas of its own, and show() opens it and lays it
 * out, so that the centres of cells can serve as finger positions. Tests store the item of one
 * board cell first, then press, move and release, and read the slots as a short string. A larger
 * storage is used to tell scrolling from dragging. Finger positions hold only for the layout they
 * were measured in, so they are taken after show() and measured anew where rows have moved.
 */
#include <gtest/gtest.h>

#include "board/grid/GridBuyback.h"
#include "board/hud/InventoryPopup.h"
#include "board/managers/InventoryManager.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ScrollView.h"
#include "meta/hud/RewardImageDisplay.h"
#include "save/gameplay/InventorySlot.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "support/OpenBoard.h"
#include "ui/input/UILayerUtil.h"

namespace mirrowen {
namespace {

// Four slots are open, the fifth is for sale, and gives a croissant.
class InventoryPopupTest : public OpenBoard {
 protected:
  void SetUp() override {
    OpenBoard::SetUp();
    SceneObject& canvas = world->root().createChild("popups");
    canvas.add<Canvas>();
    // The reference keeps the template loaded while the popup is made from it.
    const Ref<Object> source = Injection::Get<Assets>()->loadNow(guidOfPath("templates/InventoryPopup"));
    popup = dynamic_cast<const Template&>(*source).instantiate(canvas).find<InventoryPopup>();
    popup->Place(nullptr);
  }
  // Stores made before this call are what the popup shows. The layout comes last, since middle()
  // reads the finished positions.
  void show() {
    popup->Show();
    frame(30);
    stage->layOut();
  }
  std::vector<InventoryPopupItemController*> cells() const {
    return popup->m_slotsContainer->findAllBelow<InventoryPopupItemController>();
  }
  static Vector2 middle(const InventoryPopupItemController& cell) {
    return UILayerUtil::CalculateScreenCenter(cell.object());
  }
  // One letter per slot, in order: x holds something, o is free, $ is closed but for sale, - is
  // closed. "xooo$-----" is an item in the first of four open slots, then one for sale and five
  // closed. The lock is looked at first, so what a closed slot may hold does not show.
  std::string inSlots() const {
    std::string all;
    for (const InventorySlot* slot : board().inventory()->GetStandardSlots()) {
      all += slot->m_isLocked ? slot->m_canBePurchased ? '$' : '-' : slot->m_storedEntity ? 'x' : 'o';
    }
    return all;
  }

  // Does not keep the popup alive, the scene does.
  Weak<InventoryPopup> popup;
};

// Tests dereference what at() finds here, so the starting board must have an item in this cell.
constexpr Vector2Int seedlingCell{2, 4};

TEST_F(InventoryPopupTest, ThingsChangePlacesAndComeBackToTheBoard) {
  GridBuyback& buyback = *handler()->buyback();
  // A sale that could still be undone is noted first, to see at the end that taking something out
  // of a slot drops it.
  buyback.Add(*at(seedlingCell), {});
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  show();
  ASSERT_EQ(inSlots(), "xooo$-----");
  ASSERT_EQ(cells().size(), 10u);
  // The dragged picture is checked while the finger is still down and no slot has changed, so it
  // must be visible exactly when the starting slot holds an x.
  const auto drag = [&](int from, int to) {
    stage->pointerDown(0, middle(*cells()[size_t(from)]));
    stage->pointerMove(0, middle(*cells()[size_t(to)]));
    EXPECT_EQ(popup->m_dragHandler->object().activeSelf(), inSlots()[size_t(from)] == 'x');
    stage->pointerUp(0, middle(*cells()[size_t(to)]));
    frame();
  };
  // The item goes from the first slot to the third. Of the two drags after it, one ends on a
  // closed slot and one begins on an empty slot, so the string stays the same.
  drag(0, 2);
  EXPECT_EQ(inSlots(), "ooxo$-----");
  drag(2, 6);  // closed
  drag(1, 2);  // there is nothing in it
  EXPECT_EQ(inSlots(), "ooxo$-----");

  const size_t before = contexts().game().count();
  ASSERT_TRUE(buyback.Peek());
  // Pressed and released on the same cell, it is a tap: the slot is emptied and the board has one
  // entity more.
  stage->pointerDown(0, middle(*cells()[2]));
  pass(TimeSpan::fromSeconds(0.3));  // until the finger came
  stage->pointerUp(0, middle(*cells()[2]));
  frame(3);
  EXPECT_EQ(inSlots(), "oooo$-----");
  EXPECT_EQ(contexts().game().count(), before + 1);
  EXPECT_FALSE(buyback.Peek()) << "what was sold before is gone for good";
}

TEST_F(InventoryPopupTest, WhatIsDroppedBesideTheSlotsIsSeenInItsOwnAgain) {
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  show();
  // A picture counts as seen only if its whole chain of parents is active and it has items, since
  // either alone can be true of an empty cell.
  const RewardImageDisplay& shown = *cells()[0]->m_gameEntityDisplay;
  const auto isSeen = [&] { return shown.object().activeInHierarchy() && shown.HasItems(); };
  const Vector2 outside{5, 5};
  ASSERT_TRUE(isSeen());
  // A finger that rests for 20 frames lifts the item, and its own cell goes empty although the
  // slot still holds it.
  stage->pointerDown(0, middle(*cells()[0]));
  frame(20);
  EXPECT_FALSE(isSeen());
  stage->pointerMove(0, outside);
  stage->pointerUp(0, outside);
  frame();
  EXPECT_TRUE(isSeen());
  EXPECT_EQ(inSlots(), "xooo$-----");

  // The player is called away with it in the hand.
  stage->pointerDown(0, middle(*cells()[0]));
  frame(20);
  EXPECT_FALSE(isSeen());
  // Ends the touch without a release over any place. No frame follows, so the picture must be back
  // in its cell at once.
  stage->releaseAll();
  EXPECT_TRUE(isSeen());
  EXPECT_FALSE(popup->m_dragHandler->object().activeSelf());
}

TEST_F(InventoryPopupTest, ASlotIsBoughtForItsPrice) {
  const int32_t price = board().inventory()->GetNextSlotCost(CurrencyId::Gems);
  // One gem too few: the tap changes no slot and the gift stays on show.
  setBalance(CurrencyId::Gems, float(price) - 1);
  show();
  cells()[4]->m_buySlotButton->click();
  EXPECT_EQ(inSlots(), "oooo$-----");
  EXPECT_TRUE(cells()[4]->m_gift->HasItems());
  setBalance(CurrencyId::Gems, float(price));
  cells()[4]->m_buySlotButton->click();
  // The string is read from the sixth slot on: the next one is now for sale. The bought slot is
  // left out of the comparison, since the gift that came with it may lie there.
  EXPECT_EQ(inSlots().substr(5), "$----");
  EXPECT_FALSE(cells()[4]->m_gift->HasItems());
  EXPECT_EQ(balance(CurrencyId::Gems), 0);
}

// Newer content may have forgotten it.
TEST_F(InventoryPopupTest, WhatNobodyKnowsStaysWhereItIs) {
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  // An empty record replaces the stored item before the popup opens. Nothing can be made of it, so
  // a tap must neither clear the slot nor add an entity to the board.
  board().inventory()->GetStandardSlots()[0]->m_storedEntity = make<GameEntityDto>();
  show();
  const size_t before = contexts().game().count();
  stage->pointerDown(0, middle(*cells()[0]));
  stage->pointerUp(0, middle(*cells()[0]));
  frame(3);
  EXPECT_EQ(inSlots(), "xooo$-----");
  EXPECT_EQ(contexts().game().count(), before);
}

// Eight rows, where four are seen at once.
class LargeStorageTest : public InventoryPopupTest {
 protected:
  // The numbers are changed before the managers are made, so these start with 38 + 2 = 40 slots,
  // which makes eight rows of five.
  void makeManagers() override {
    InventoryDefinition& storage = *CMS::gameplay()->m_inventoryDefinitions->GetById("shed");
    storage.m_freeSlots = 38;
    storage.m_purchasableSlots = 2;
    OpenBoard::makeManagers();
  }
  // 1 is the upper end and 0 the lower one.
  float place() const { return popup->m_scroller->normalizedPosition().y; }
  size_t slotOfItem() const { return inSlots().find('x'); }
  // Lays out after each frame, so that cells are found where scrolling has moved them.
  void wait(int frames) {
    for (; frames > 0; --frames) {
      frame();
      stage->layOut();
    }
  }
};

TEST_F(LargeStorageTest, AQuickFingerMovesTheSlotsAndAPatientOneTheItem) {
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  show();
  wait(2);
  // Kept as points on the screen, because the cells move away from under them. Cell 15 begins the
  // fourth row, the lowest one in sight.
  const Vector2 item = middle(*cells()[0]), below = middle(*cells()[15]);
  EXPECT_FALSE(popup->cellAt(middle(*cells()[39]))) << "nobody sees it there";
  // Press, two moves and release happen within one frame, too quickly to lift anything. The rows
  // follow the finger upwards, so the position falls below 1 and the item stays in slot 0.
  stage->pointerDown(0, below);
  for (const Vector2 finger : {(item + below) * 0.5f, item}) stage->pointerMove(0, finger);
  stage->pointerUp(0, item);
  wait(10);
  EXPECT_LT(place(), 1);
  EXPECT_EQ(slotOfItem(), 0u);

  // Back to the upper end, so that the stored point lies on the item's cell again.
  popup->m_scroller->setNormalizedPosition({0, 1});
  wait(1);
  // Resting for 15 frames, the finger lifts the item and doesn't scroll.
  stage->pointerDown(0, item);
  wait(15);
  ASSERT_TRUE(popup->m_dragHandler->object().activeSelf());
  // Held over the lower end, it brings on the other rows.
  const auto corners = rectOf(cells()[15]->object())->worldCorners();
  // One unit above the lower edge of the last row in sight, so still inside the cell.
  const Vector2 end{below.x, corners[0].y + 1};
  stage->pointerMove(0, end);
  wait(120);
  EXPECT_EQ(place(), 0);
  // Asked before the release, as another cell lies under the finger by now. At the lower end the
  // last row holds slots 35 to 39.
  const auto* target = popup->cellAt(end);
  ASSERT_TRUE(target);
  stage->pointerUp(0, end);
  EXPECT_GT(slotOfItem(), 30u);
  // Also catches an item that is in no slot at all, whose position would pass the check for more
  // than 30.
  EXPECT_EQ(slotOfItem(), size_t(target->definition().m_index));
}

TEST_F(LargeStorageTest, AFingerThatMovesTheSlotsLetsNoOtherTakeTheItem) {
  ASSERT_EQ(board().inventory()->StoreGameEntity(*at(seedlingCell)), InvalidStorageReason::None);
  show();
  wait(2);
  const Vector2 item = middle(*cells()[0]);
  stage->pointerDown(0, item);
  // Moved by 60 before any frame has passed, so the scroller takes the finger and the item
  // doesn't.
  stage->pointerMove(0, item - Vector2{0, 60});
  wait(2);
  ASSERT_TRUE(popup->m_scroller->isDragged());
  // The cell has moved with the rows and is measured again. Fifteen frames of rest would lift the
  // item, were the first finger not scrolling.
  stage->pointerDown(1, middle(*cells()[0]));
  wait(15);
  stage->pointerUp(1, middle(*cells()[0]));
  EXPECT_FALSE(popup->m_dragHandler->object().activeSelf());
  EXPECT_EQ(slotOfItem(), 0u);
  stage->pointerUp(0, item);
  EXPECT_FALSE(popup->m_scroller->isDragged());
}

}  // namespace
}  // namespace mirrowen
