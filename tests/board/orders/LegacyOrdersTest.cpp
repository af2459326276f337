/*
 * Plays the order slots of the toy workshop. The solver fills free slots with orders, the tests
 * complete them or let time pass, and the solver is asked again. What it may ask for depends on
 * the tool on the board and on the levels made so far, which makeToys() records. Further tests
 * cover the workshop's own energy, the customer called by the bell and orders that come back from
 * a save.
 */
#include <gtest/gtest.h>

#include <set>

#include "board/managers/CallACustomerManager.h"
#include "board/managers/LoneBoardOwner.h"
#include "board/orders/LegacyOrdersManager.h"
#include "content/data/orders/OrderSlots.h"
#include "support/BoardGame.h"

namespace mirrowen {
namespace {

class LegacyOrdersTest : public BoardGame {
 protected:
  void SetUp() override {
    BoardGame::SetUp();
    // Replaces the board that the base class has set up. The workshop has to be the current one
    // before the needle is put down, and the frame lets the board take notice of it.
    board = boards->CreateBoard(*workshop);
    boards->SetCurrentBoard(*board);
    needle = &put("sewing-needle", {3, 3});
    frame();
  }
  void makeToys(int32_t levels = 3) {
    const auto& path = *Injection::Get<GameMergeModel>()->GetPath(*definition("yarn"))->definition;
    // Marks the levels from 0 to one below the given number, so the default covers 0, 1 and 2.
    for (int32_t level = 0; level < levels; ++level) gameplay->itemDiscovery().SetItemCreated(path, level);
  }
  LegacyOrdersManager& orders() { return dynamic_cast<LegacyOrdersManager&>(*board->orders()); }

  Weak<GameEntity> needle;
  const Ref<LoneBoardOwner> workshop =
      make<LoneBoardOwner>(*CMS::gameplay()->m_boardDefinitions->GetById("toyWorkshop"));
};

TEST_F(LegacyOrdersTest, ANewWorkshopBeginsWithSmallThings) {
  orders().solver().Evaluate();
  EXPECT_FALSE(orders().GetCurrentActiveOrders().empty());
  for (const Ref<GameplayOrder>& order : orders().GetCurrentActiveOrders()) {
    for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions()) {
      // Nothing has been made yet, so the items asked for stay at the levels 0 and 1.
      EXPECT_LT(Injection::Get<GameMergeModel>()->GetPath(*item)->GetLevelNumber(*item), 2);
    }
  }
}

TEST_F(LegacyOrdersTest, AWorkshopHasEnergyOfItsOwn) {
  setBalance(CurrencyId::Energy, 5);
  setBalance(CurrencyId::ToyshopEnergy, 5);
  // The generator is filled beforehand, so that the tap can bring something and costs its energy.
  generators->FillInventory(*needle, true);
  tap(*needle);
  EXPECT_EQ(balance(CurrencyId::Energy), 5);
  EXPECT_EQ(balance(CurrencyId::ToyshopEnergy), 4);
}

TEST_F(LegacyOrdersTest, EverySlotAsksForWhatItsEnergyAllows) {
  makeToys();
  for (int round = 0; round < 50; ++round) {
    orders().solver().Evaluate();
    EXPECT_GE(orders().GetCurrentActiveOrders().size(), 2u);
    for (const Ref<GameplayOrder>& order : orders().GetCurrentActiveOrders()) {
      const auto& slot =
          dynamic_cast<const CustomerProceduralOrderSlotDefinition&>(*order->orderSlot->definition());
      int32_t cost = 0;
      for (const GameEntityDefinition* item : order->GetCollectedGameEntityDefinitions()) {
        const int32_t level = Injection::Get<GameMergeModel>()->GetPath(*item)->GetLevelNumber(*item);
        // The levels 0 to 2 have been made, so 3 is one step beyond what the player knows.
        EXPECT_LE(level, 3);
        // An item of level n takes 2^n items of level 0. An order for the levels 1 and 3 thus
        // costs 2 + 8 = 10.
        cost += 1 << level;
      }
      EXPECT_GE(cost, slot.m_energyCostMin);
      EXPECT_LE(cost, slot.m_energyCostMax);
      // Completing frees the slot for the next round.
      EXPECT_TRUE(orders().CompleteOrder(*order));
    }
  }
}

TEST_F(LegacyOrdersTest, ASlotPausesAfterItsOrder) {
  makeToys();
  orders().solver().Evaluate();
  // The slot is found under an id that differs from the one it reports itself.
  GameplayOrderSlot& pausing = *orders().GetSlotById("OrderSlot3");
  EXPECT_EQ(pausing.id(), "mediumValue1");
  ASSERT_TRUE(pausing.hasOpenOrder());
  const auto early = make<ProceduralGameplayOrder>(std::vector{definition("kite")}, CurrencyId::Coins, 5);
  EXPECT_FALSE(orders().AddActiveOrder(early, pausing)) << "somebody sits there";
  EXPECT_TRUE(orders().CompleteOrder(*pausing.order()));
  orders().solver().Evaluate();
  EXPECT_FALSE(pausing.hasOpenOrder());
  // The same order is refused again although the seat is empty now, because the pause applies to
  // orders from outside the solver as well.
  EXPECT_FALSE(orders().AddActiveOrder(early, pausing));
  pass(TimeSpan::fromMinutes(6));
  orders().solver().Evaluate();
  EXPECT_TRUE(pausing.hasOpenOrder());

  EXPECT_TRUE(orders().CompleteOrder(*pausing.order()));
  // No time has passed since the order was completed, so it is the reset alone that ends the
  // pause.
  orders().timedOrderManager()->ResetTimedCustomerSchedules();
  orders().solver().Evaluate();
  EXPECT_TRUE(pausing.hasOpenOrder()) << "testers begin anew with all of them";
}

TEST_F(LegacyOrdersTest, WhoIsCalledComesOnceAtATime) {
  makeToys(5);
  orders().solver().Evaluate();
  CallACustomerManager& bell = *board->callACustomerManager();
  const int32_t price = bell.GetNextCost()->m_amount;
  EXPECT_TRUE(bell.CreateCallACustomerOrder(true));
  EXPECT_EQ(bell.GetNextCost()->m_amount, price) << "what was free makes nothing dearer";
  // The first customer is still waiting, so a second call is turned down.
  EXPECT_FALSE(bell.CreateCallACustomerOrder(false));
  GameplayOrder& order = *orders().callACustomerSlot()->order();
  EXPECT_GT(order.GetPlayerRewardItems().at(0)->m_rewardAmount, 5);
  EXPECT_TRUE(orders().CompleteOrder(order));

  // Without a tool nothing can be made up. Then it is what the content says, and so is the pay.
  needle->set<DeadComponent>();
  // The frame lets the board react to the dead needle before the solver looks for tools.
  frame();
  EXPECT_TRUE(orders().solver().CreateCallACustomerOrder());
  EXPECT_EQ(orders().callACustomerSlot()->order()->GetPlayerRewardItems().at(0)->m_rewardAmount, 5);
}

TEST_F(LegacyOrdersTest, WhoeverWantsWhatTheBoardNeverHasLeavesTheSeat) {
  // Tells whether an order for the item survives a restart. It is seated, saved and loaded into a
  // separate model, from which a new board starts.
  const auto isWaitedFor = [&](const char* item) {
    EXPECT_TRUE(orders().AddActiveOrder(
        make<ProceduralGameplayOrder>(std::vector{definition(item)}, CurrencyId::Coins, 5),
        *orders().callACustomerSlot()));
    const Ref<BoardModel> saved = make<BoardModel>();
    saved->LoadFromDto(board->model()->SaveToDto().get());
    // The seat has to be cleared for the next use of this function, since an occupied slot takes
    // no order.
    orders().callACustomerSlot()->setOrder(nullptr);
    const auto again = make<BoardManager>(*board->definition());
    again->SetModel(*saved);
    again->SetBoardOwner(*workshop);
    again->Initialize();
    return again->callACustomerManager()->HasActiveCallACustomerOrder();
  };
  EXPECT_TRUE(isWaitedFor("kite"));
  // The order was accepted before the save, so it is the start of the new board that drops it.
  EXPECT_FALSE(isWaitedFor("compass"));
}

TEST_F(LegacyOrdersTest, NobodyHasATwinAtTheCounter) {
  makeToys();
  for (int round = 0; round < 100; ++round) {
    orders().solver().Evaluate();
    const auto open = orders().GetCurrentActiveOrders();
    std::set<const CoreCustomerDefinition*> customers;
    for (const Ref<GameplayOrder>& order : open) customers.insert(order->customerDefinition.get());
    // A set holds a customer once, so equal sizes mean that no two open orders share one.
    EXPECT_EQ(customers.size(), open.size());
    // The completed order moves along with the round. With three open orders it is index 0, 1, 2
    // and then 0 again, so different seats become free.
    if (!open.empty()) orders().CompleteOrder(*open[size_t(round) % open.size()]);
    // Six minutes are enough for a pause to end, so a freed slot can be filled again in the next
    // round.
    pass(TimeSpan::fromMinutes(6));
  }
}

}  // namespace
}  // namespace mirrowen
