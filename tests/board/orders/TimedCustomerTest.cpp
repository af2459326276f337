#include "board/hud/MergerUIGoalsController.h"
#include "board/hud/MergerUIGoalsCustomerItem.h"
#include "board/items/GameMergeModel.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "support/OpenBoard.h"

namespace mirrowen {
namespace {

// From the schedule to the card on the screen, and back into nothing.
class TimedCustomerTest : public OpenBoard {
 protected:
  GameplayOrder* timedOrder() const {
    const GameplayOrderSlot* slot = board().orders()->timedOrderManager()->timedSlot();
    return slot && slot->hasOpenOrder() ? slot->order() : nullptr;
  }
};

TEST_F(TimedCustomerTest, WhoWaitsTooLongLeavesTheScreen) {
  const GameEntityDefinition* herb = CMS::gameplay()->m_gameEntities->GetById("herb");
  gameplay->itemDiscovery().SetItemCreated(*Injection::Get<GameMergeModel>()->GetPath(*herb)->definition, 3);
  levelUp();
  levelUp();
  frame(180);
  const Weak<GameplayOrder> order = timedOrder();
  ASSERT_TRUE(order);
  EXPECT_TRUE(goals().GetCustomerForOrder(*order));
  pass(TimeSpan::fromHours(4));
  frame(300);
  EXPECT_FALSE(timedOrder());
  EXPECT_TRUE(!order || !goals().GetCustomerForOrder(*order));
}

}  // namespace
}  // namespace mirrowen
